/*
 * Holds the world's arena, chests, quests and shop against the rules that the game and its players
 * rely on. Four checks read the deserialised tables in world, one of them also the ids in
 * settings, and hand each rule to Require, which notes a broken one in the shared list of problems
 * and lets the check go on, so a single run can report many slips. LeaguesOf gives them an arena's
 * leagues in order; the number in the first arena decides how many coefficients, chests and quests
 * other tables need. The checks change no table, so their order matters only for the order of the
 * report.
 */
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Tests.World;

/// <summary>The arena and all that is won, earned and sold.</summary>
internal sealed partial class WorldChecker
{
    /// <summary>
    /// The leagues of an arena must follow each other without a gap or an overlap: the first starts
    /// at 0, each next one right after the end of the one before. If one ends at 99, the next must
    /// start at 100. An end equal to its start is refused as well.
    /// </summary>
    private void CheckArena()
    {
        foreach (var arena in new[] { Globals.FIRST_ARENA, Globals.TROPHY_ARENA })
        {
            var leagues = LeaguesOf(arena);
            Require(leagues.Count > 0, "Leagues", arena, "count", "the arena has no league");
            for (var i = 0; i < leagues.Count; i++)
                Require(leagues[i].Start == (i == 0 ? 0 : leagues[i - 1].End + 1) && leagues[i].End > leagues[i].Start, "Leagues", $"{arena} {leagues[i].League}", "Start", "leaves a gap or runs backwards");
        }
        // The bound is inclusive: eight leagues need the nine keys 0 to 8.
        for (var league = 0; league <= LeaguesOf(Globals.FIRST_ARENA).Count; league++)
            Require(world.AIEnergyCoefs!.ContainsKey(league), "AIEnergyCoefs", $"{league}", "key", "is missing");
    }

    /// <summary>
    /// Sorted by Start, since CheckArena compares each league with the one before it; the order in
    /// the document is free.
    /// </summary>
    private List<LeagueDefinition> LeaguesOf(string arena) => [.. world.Leagues!.Where(league => league.Arena == arena).OrderBy(league => league.Start)];

    private void CheckChests()
    {
        var leagues = LeaguesOf(Globals.FIRST_ARENA).Count;
        // A longer list is accepted; only too few chests are a slip.
        foreach (var (type, ids) in world.ChestProgression!) Require(ids.Count >= leagues, "ChestProgression", type, "count", $"needs a chest for each of the {leagues} leagues");
        Require(world.ChestChain!.TryGetValue("Default", out var chain) && chain.Count > 0, "ChestChain", "Default", "count", "arena victories draw from it");
        foreach (var (id, chest) in world.ChestDefs!)
        {
            Require(world.ChestContent!.ContainsKey(id), "ChestDefs", id, "ChestContent", "the chest is empty");
            // Both pairs report under MaxSC, so look at MinHC and MaxHC, too, when this line
            // appears.
            Require(chest.MinSC <= chest.MaxSC && chest.MinHC <= chest.MaxHC, "ChestDefs", id, "MaxSC", "lies below its minimum");
        }
        // Equal amounts are allowed, a chance of 0 is not: such a list could never be drawn.
        foreach (var (id, lists) in world.ChestContent!)
            foreach (var list in lists)
                Require(list.MinAmount >= 1 && list.MaxAmount >= list.MinAmount && list.IncludeChance is > 0 and <= 1, "ChestContent", id, list.ItemList ?? "", "its amounts or chance make no sense");
        foreach (var (id, list) in world.ItemListDefs!) Require(Rarities.All.Contains(list.RarityHint ?? ""), "ItemListDefs", id, nameof(list.RarityHint), "is no rarity");
        foreach (var rarity in Rarities.All) Require(world.ClanDonations!.ContainsKey(rarity), "ClanDonations", rarity, "key", "is missing");
        // Zip pairs each tier with the next one, so 10, 20, 20 fails at its second pair. One tier
        // alone gives no pair, and All would hold for it, hence the count.
        Require(world.ClanChestTiers!.Count >= 2 && world.ClanChestTiers.Zip(world.ClanChestTiers.Skip(1)).All(tiers => tiers.First.Victories < tiers.Second.Victories), "ClanChestTiers", "all", "Victories", "must rise over at least two tiers");
    }

    private void CheckQuests()
    {
        foreach (var (id, quest) in world.Quests!)
        {
            void Quest(bool holds, string member, string what) => Require(holds, "Quests", id, member, what);
            Quest(quest.Category is "Easy" or "Normal" or "Hard", nameof(quest.Category), $"\"{quest.Category}\" is unknown");
            Quest(quest.RewardSC + quest.RewardHC > 0 || !string.IsNullOrEmpty(quest.RewardChest) || !string.IsNullOrEmpty(quest.RewardCard), "RewardSC", "there is no reward");
            Quest(quest.Tasks is { Count: > 0 }, nameof(quest.Tasks), "there is nothing to do");
            // Missing tasks were reported just above; the empty list only lets the remaining rules
            // run.
            foreach (var task in quest.Tasks ?? [])
            {
                // A failed parse sets type to the enum's default, and the two rules below still
                // judge the task, so one wrong word can bring more than one line.
                Quest(Enum.TryParse<QuestDefinition.TaskType>(task.Type, out var type) && type != QuestDefinition.TaskType.none, "Tasks", $"\"{task.Type}\" is no task");
                Quest(task.Count > 0, $"Tasks.{task.Type}", "its count must be above 0");
                // What Param must name depends on the type: a mission, a faction, a unit type or a
                // rarity. Types not listed here pass with whatever Param they have.
                Quest(type switch
                {
                    QuestDefinition.TaskType.finishMission => Missions.Contains(task.Param ?? ""),
                    QuestDefinition.TaskType.killedMinionInFaction or QuestDefinition.TaskType.leveledMinionFromFaction => world.Factions!.ContainsKey(task.Param ?? ""),
                    QuestDefinition.TaskType.killedMinionType or QuestDefinition.TaskType.gotMinionType => Enum.TryParse<UnitTypes>(task.Param, out _),
                    QuestDefinition.TaskType.gotMinionWithRarity or QuestDefinition.TaskType.donateCardsOfRarity => Rarities.All.Contains(task.Param ?? ""),
                    _ => true,
                }, $"Tasks.{task.Type}", $"there is no \"{task.Param}\"");
            }
            // Quests and missions must exist, while the three number conditions need only be whole
            // numbers: Level "5" passes, Level "five" is reported. An unknown type falls to false.
            foreach (var condition in quest.Unlock ?? [])
                Quest(condition.Type switch { "Quest" => world.Quests.ContainsKey(condition.Value), "Mission" => Missions.Contains(condition.Value), "Level" or "League" or "Trophies" => int.TryParse(condition.Value, out _), _ => false }, "Unlock", $"{condition.Type} \"{condition.Value}\" never comes true");
        }
        // Counts from 1 and pads to two digits, so the first league needs
        // PvpQuestArenaLeague01Easy and PvpQuestArenaLeague01Normal.
        for (var league = 1; league <= LeaguesOf(Globals.FIRST_ARENA).Count; league++)
            foreach (var difficulty in new[] { "Easy", "Normal" })
                Require(world.Quests.ContainsKey($"PvpQuestArenaLeague{league:00}{difficulty}"), "Quests", $"PvpQuestArenaLeague{league:00}{difficulty}", "key", "is missing");
    }

    private void CheckShop()
    {
        var coins = world.StoreItems!["CoinShop"];
        // Amounts of 100, 500 and 100 leave two distinct ones for three packs, and that is
        // reported.
        Require(coins.Select(item => item.Amount).Distinct().Count() == coins.Count, "StoreItems", "CoinShop", "Amount", "the amount names the pack and must be its own");
        Require(coins.Exists(item => item.Value == settings.FreeCoinsId), "StoreItems", "CoinShop", "Value", $"the free {settings.FreeCoinsId} are missing");
        Require(world.StoreItems["ChestShop"].Exists(item => item.Value == settings.FreeChestId), "StoreItems", "ChestShop", "Value", $"the free {settings.FreeChestId} is missing");
        // Both prices may be 0, so an item can be free.
        foreach (var item in world.StoreItems.Values.SelectMany(static shop => shop))
            Require(item.SC == 0 || item.HC == 0, "StoreItems", item.Name, "SC", "players are shown a single price");
        Require(world.StorePackages!["Android"].Exists(package => package.ID == settings.FreeAndroidGemsId && package.Type == "free"), "StorePackages", "Android", "ID", "the free gems are missing");
        foreach (var purchase in new[] { "Retry", "Replace_map", "Replace_arena" })
            Require(world.CumulativeCosts!.ContainsKey(purchase), "CumulativeCosts", purchase, "key", "is missing");
        // Rows that name no card are passed over, so other gear may stand in the list. A card that
        // is listed twice counts twice.
        Require(world.StartingGear!.Count(item => world.Minions!.ContainsKey(item.Value ?? "")) == 6, "StartingGear", "all", "Value", "a new player needs a whole team of 6");
    }
}
