/*
 * Tells where the world document names something that lies in another table. Walk yields each step
 * of the document with its path, Fits holds a path against a pattern, and All gives for each
 * pattern the table in which the name must be found. WorldChecker.CheckReferences brings the three
 * together and reports rows of the NeverIdle tables that no reference has named. For a new kind of
 * reference a row in All is enough, unless its names are not the keys of a table at the top of the
 * document; then CheckReferences has to be told where they are.
 */
using System.Text.Json;

namespace Ostrel.Logic.Tests.World;

/// <summary>
/// Which members of the world document name something else. Paths run table, row, member; "*" is any one step.
/// </summary>
internal static class WorldReferences
{
    /// <summary>
    /// The name is the value itself where the path ends at a string, otherwise the last step:
    /// Minions.*.Faction looks at the member's text, Ai.Missions.* at the key of the row. Member
    /// names must be spelt as in the document, CustomSetings and Overriden included, for Fits
    /// compares them letter by letter and a pattern that fits nothing reports nothing.
    /// CheckReferences reads a table and a row from each path, so a pattern needs at least two
    /// steps.
    /// </summary>
    public static readonly (string Path, string Names)[] All =
    [
        ("Minions.*.Faction", "Factions"),
        ("Minions.*.Speciality", "Spells"),
        ("Minions.*.UnlockedInGame", "Missions"),
        ("MinionPerks.*.*.Perk", "Perks"),
        ("Perks.*.ReplacesPerk", "Perks"),
        ("PerkConstructs.**.UnitId", "Minions"),
        ("PerkConstructs.**.SpellType", "Spells"),
        ("PerkConstructs.**.SkillName", "PerkConstructs"),
        ("TimingDb.*.*", "Minions"),
        ("Keywords.*.*", "Minions"),
        ("KeywordSequences.*.Keywords.*", "Keywords"),
        ("PartyTemplates.*.Keywords.*", "Keywords"),

        ("Missions.*.UnlocksThrough", "Missions"),
        ("Missions.*.EnemyOstrel", "EnemyOstrels"),
        ("Missions.*.AIPattern", "Scripts"),
        ("Missions.*.CustomSetings", "CustomSettings"),
        ("PvpMissions.*.UnlocksThrough", "Missions"),
        ("PvpMissions.*.CustomSetings", "CustomSettings"),
        ("Env.MissionEnvironments.*", "Missions"),
        ("Ai.Missions.*", "Missions"),
        ("Ai.Missions.*.PatternId", "Scripts"),
        ("Ai.Definitions.*.EnemyTeam.Name", "EnemyOstrels"),
        ("Ai.Definitions.*.EnemyTeam.SkinId", "EnemyOstrels"),
        ("Ai.Definitions.*.EnemyTeam.Units.*.UnitId", "Minions"),
        ("Ai.Definitions.*.EnemyTeam.Units.*.ExtraPerks.*", "Perks"),
        ("LiveOpsEvents.*.HunterPerk", "Perks"),
        ("MapProgress.*.*.TileQuestId", "Quests"),
        ("MapProgress.*.*.SilverChest", "ChestDefs"),
        ("MapProgress.*.*.GoldenChest", "ChestDefs"),
        ("MapLeagueRewards.*.LastMission", "Missions"),
        ("MapLeagueRewards.*.Reward", "ChestDefs"),
        ("SpecialMissionRewards.*", "Missions"),
        ("SpecialMissionRewards.*.SpecialCardReward", "Minions"),
        ("SpecialMissionRewards.*.OneTimeCardReward", "Minions"),
        ("OverrideChests.*", "Missions"),
        ("OverrideChests.*.Overriden", "ChestDefs"),

        ("Leagues.*.LeagueVictoryCard", "Minions"),
        ("Leagues.*.LeagueVictoryChest", "ChestDefs"),
        ("Leagues.*.GoldenChest", "ChestDefs"),
        ("Leagues.*.SilverChest", "ChestDefs"),
        ("Leagues.*.WoodenChest", "ChestDefs"),
        ("LeagueUnlocks.*.*.UnlockId", "Minions"),
        ("ChestContent.*", "ChestDefs"),
        ("ChestContent.*.*.ItemList", "ItemListDefs"),
        ("ChestProgression.*.*", "ChestDefs"),
        ("ChestChain.*.*", "ChestProgression"),
        ("ClanChestTiers.*.ChestId", "ChestDefs"),
        ("StoreItems.*.*.Unlock", "Missions"),
        ("StoreItems.ChestShop.*.Value", "ChestProgression"),
        ("StoreItems.ChestShop.*.VipValue", "ChestProgression"),

        ("Quests.*.RewardChest", "ChestDefs"),
        ("Quests.*.RewardCard", "Minions"),
        ("Invites.*.RewardChest", "ChestDefs"),
        ("Invites.*.RewardCard", "Minions"),
        ("LiveOpsEvents.*.MissionIds.*", "Missions"),
        ("LiveOpsEvents.*.RewardTiers.*.ChestId", "ChestDefs"),
        ("LiveOpsEvents.*.RewardTiers.*.CardId", "Minions"),
        ("LiveOpsEvents.*.RewardTiers.*.GearId", "OstrelGear"),
        ("LiveOpsEvents.*.LadderRewards.*.ChestId", "ChestDefs"),
        ("LiveOpsEvents.*.LadderRewards.*.CardId", "Minions"),
        ("LiveOpsEvents.*.LadderRewards.*.GearId", "OstrelGear"),
        ("LiveOpsMissions.*", "LiveOpsEvents"),
        ("LiveOpsMissions.*.*.ChestType", "ChestProgression"),
        ("LiveOpsMissions.*.*.CustomSetings", "CustomSettings"),
    ];

    /// <summary>Tables whose every row must be named by somebody, or players would never meet it.</summary>
    public static readonly string[] NeverIdle = ["Perks", "Scripts", "EnemyOstrels", "ItemListDefs", "ChestDefs", "Factions"];

    /// <summary>Every step of the document below its tables: a member, a row or an entry, with the way to it.</summary>
    public static IEnumerable<(string[] Path, JsonElement Value)> Walk(JsonElement value, params string[] path)
    {
        // The root has no path and is left out. A holder comes before what it holds: { "A": { "B":
        // [7] } } gives A, A.B and A.B.0.
        if (path.Length > 0) yield return (path, value);
        // Entries of a list are named by their position, counted from 0; plain values have nothing
        // below them and end the descent.
        IEnumerable<(string Name, JsonElement Value)> steps = value.ValueKind switch
        {
            JsonValueKind.Object => value.EnumerateObject().Select(member => (member.Name, member.Value)),
            JsonValueKind.Array => value.EnumerateArray().Select((entry, index) => (index.ToString(), entry)),
            _ => [],
        };
        // Each step gets a new array, so a path that a caller keeps does not change later.
        foreach (var (name, below) in steps)
            foreach (var step in Walk(below, [.. path, name])) yield return step;
    }

    /// <summary>"**" stands for one or more steps.</summary>
    public static bool Fits(string pattern, string[] path)
    {
        var steps = pattern.Split('.');
        var any = Array.IndexOf(steps, "**");
        // Zip stops at the shorter side, so without the equal lengths Minions.*.Faction would also
        // fit deeper paths below that member.
        if (any < 0) return steps.Length == path.Length && steps.Zip(path).All(Same);
        // Compares the head before "**" and the tail after it, and leaves the middle free.
        // PerkConstructs.**.UnitId has three steps; for PerkConstructs.A.0.UnitId the first and
        // the last are compared, and A.0 is the middle. The length rule keeps at least one step
        // for it, so PerkConstructs.UnitId does not fit. Only the first "**" of a pattern has this
        // meaning.
        return path.Length >= steps.Length && steps[..any].Zip(path).All(Same) && steps[(any + 1)..].Zip(path[^(steps.Length - any - 1)..]).All(Same);

        // A star stands for a whole step, not for a part of a name.
        static bool Same((string Wanted, string Found) step) => step.Wanted == "*" || step.Wanted == step.Found;
    }
}
