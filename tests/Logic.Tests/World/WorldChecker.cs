using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Ai;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.World;

/// <summary>
/// Reads a whole world document as the game and its players would, and says what would break or never be met.
/// Every problem names the table, the row and the member.
/// </summary>
internal sealed partial class WorldChecker
{
    private const string FirstMission = "l01_t01_pve01";

    private static readonly JsonSerializerOptions Strict = new()
    {
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter(), new CustomIntConverter(), new CustomByteConverter(), new NumberConverter(), new FlagConverter(), new TextConverter() },
    };

    private readonly JsonElement text;
    private readonly IReadOnlySet<string> texts;
    private readonly JsonDb world;
    private readonly Globals settings;
    private readonly List<string> problems = [];

    private WorldChecker(string document, IReadOnlySet<string> texts)
    {
        this.texts = texts;
        text = JsonDocument.Parse(document).RootElement;
        world = JsonSerializer.Deserialize<JsonDb>(document, Strict)!;
        settings = new(world.Globals!);
    }

    /// <param name="texts">The keys that the texts have.</param>
    public static List<string> Check(string document, IReadOnlySet<string> texts)
    {
        WorldChecker checker;
        try
        {
            checker = new(document, texts);
        }
        catch (JsonException e)
        {
            return [$"{e.Path}: {e.Message}"];
        }
        checker.CheckTables();
        checker.CheckReferences();
        checker.CheckTexts();
        checker.CheckLevels();
        checker.CheckCards();
        checker.CheckPerks();
        checker.CheckSpells();
        checker.CheckCampaign();
        checker.CheckScripts();
        checker.CheckArena();
        checker.CheckChests();
        checker.CheckQuests();
        checker.CheckEvents();
        checker.CheckShop();
        checker.CheckSettings();
        return checker.problems;
    }

    private void Problem(string table, string row, string member, string what) => problems.Add($"{table}, {row}, {member}: {what}");

    private void Require(bool holds, string table, string row, string member, string what)
    {
        if (!holds) Problem(table, row, member, what);
    }

    private void CheckTables()
    {
        foreach (var table in typeof(JsonDb).GetProperties().Where(table => table.GetValue(world) is null))
            problems.Add($"{table.Name}: the table is missing");
        foreach (var (path, row) in WorldReferences.Walk(text).Where(step => step.Path.Length == 2))
            if (row.ValueKind == JsonValueKind.Object && row.TryGetProperty("Id", out var id))
                Require(id.GetString() == path[1] || int.TryParse(path[1], out _), path[0], path[1], "Id", $"is \"{id}\"");
    }

    private void CheckReferences()
    {
        var names = new Dictionary<string, IEnumerable<string>>
        {
            ["Missions"] = Missions,
            ["Scripts"] = world.Ai!.Definitions.Keys,
            ["Keywords"] = [.. world.Keywords!.Keys, .. Enum.GetNames<UnitTypes>()],
            ["OstrelGear"] = world.OstrelGear!.Select(gear => gear.ID),
        };
        HashSet<string> Known(string table) =>
            [.. names.TryGetValue(table, out var known) ? known : text.GetProperty(table).EnumerateObject().Select(row => row.Name)];

        var known = WorldReferences.All.Select(reference => reference.Names).Distinct().ToDictionary(table => table, Known);
        var named = known.Keys.ToDictionary(table => table, _ => new HashSet<string>());
        foreach (var (path, value) in WorldReferences.Walk(text))
        {
            foreach (var (pattern, table) in WorldReferences.All.Where(reference => WorldReferences.Fits(reference.Path, path)))
            {
                // A pattern that ends in "*" over a row means the row's own name.
                var name = value.ValueKind == JsonValueKind.String ? value.GetString()! : path[^1];
                if (name.Length == 0 || pattern.EndsWith("SkillName", StringComparison.Ordinal) && !IsUnitSkill(path)) continue;
                Require(known[table].Contains(name), path[0], path[1], string.Join('.', path[2..]), $"there is no \"{name}\" in {table}");
                if (pattern != "ChestContent.*") named[table].Add(name);
            }
        }
        named["Perks"].Add("Cleave");
        foreach (var table in WorldReferences.NeverIdle)
            foreach (var idle in known[table].Except(named[table])) problems.Add($"{table}, {idle}: nothing names it, so nobody will ever meet it");
    }

    /// <summary>Other perks name a picture there, not a skill.</summary>
    private bool IsUnitSkill(string[] path) =>
        path[1..^1].Aggregate(text.GetProperty(path[0]), Step).GetProperty("Type").GetString() == "CastEffect";

    private static JsonElement Step(JsonElement at, string step) => at.ValueKind == JsonValueKind.Array ? at[int.Parse(step)] : at.GetProperty(step);

    private void CheckTexts()
    {
        foreach (var (path, value) in WorldReferences.Walk(text))
        {
            if (value.ValueKind != JsonValueKind.String || value.GetString() is not { } key || !key.StartsWith("STR_", StringComparison.Ordinal)) continue;
            // A card has a name for every star; the key holds a 1 in its place.
            var keys = path is ["Minions", _, "Name"] ? Enumerable.Range(1, 5).Select(stars => key.Replace("1", stars.ToString())) : [key];
            foreach (var missing in keys.Where(one => !texts.Contains(one))) Problem(path[0], path[1], string.Join('.', path[2..]), $"there is no text {missing}");
        }
    }

    private void CheckLevels()
    {
        foreach (var rarity in Rarities.All)
        {
            var top = settings.GetMaxUnitLevel(rarity);
            foreach (var column in new[] { "Copies", "Damage", "HP", "SC", "Evo", "Xp" })
            {
                var levels = (List<int>)typeof(StatsProgression).GetProperty(rarity + column)!.GetValue(world.UnitStatsProgression)!;
                Require(levels.Count == top, "UnitStatsProgression", rarity, column, $"{levels.Count} levels instead of {top}");
                Require(levels.TrueForAll(value => value > 0) && levels.SequenceEqual(levels.Order()), "UnitStatsProgression", rarity, column, "falls from one level to the next");
            }
        }
        Require(world.UserProgression!.Count == settings.MaxOstrelLevel, "UserProgression", "all", "count", $"{world.UserProgression.Count} levels instead of {settings.MaxOstrelLevel}");
        Require(world.UserHealth!.Count == world.UserProgression.Count + 1, "UserHealth", "all", "count", "must be one longer than UserProgression");
    }

    private void CheckCards()
    {
        var leagues = LeaguesOf(Globals.FIRST_ARENA).Count;
        foreach (var (id, card) in world.Minions!)
        {
            void Card(bool holds, string member, string what) => Require(holds, "Minions", id, member, what);
            Card(Enum.TryParse<UnitTypes>(card.Type, out _), nameof(card.Type), $"\"{card.Type}\" is no unit type");
            Card(Rarities.All.Contains(card.Rarity), nameof(card.Rarity), $"\"{card.Rarity}\" is no rarity");
            Card(Knows(() => TraitDecoder.GetTraitForSize(card.Size)), nameof(card.Size), $"\"{card.Size}\" is no size");
            Card(Knows(() => TraitDecoder.GetTraitForFaction(card.Faction)), nameof(card.Faction), $"battles do not know \"{card.Faction}\"");
            Card(card.EnergyCost >= 1 && card.EnergyCost <= settings.EnergyMax, nameof(card.EnergyCost), "can never be paid");
            Card(card.Cooldown > 0, nameof(card.Cooldown), "computer opponents divide by it");
            Card(card.Stars is >= 1 and <= 5, nameof(card.Stars), "must be 1 to 5");
            Card(world.MinionPerks!.ContainsKey(id), nameof(world.MinionPerks), "the card has no row there");
            Card(card.UnlockedInLeague >= 0 && card.UnlockedInLeague <= leagues, nameof(card.UnlockedInLeague), $"there are {leagues} leagues");
            Card(!card.InTheGame || !id.StartsWith("MB_", StringComparison.Ordinal), nameof(card.InTheGame), "a mini-boss is nobody's card");
            if (card.Type == nameof(UnitTypes.Spell)) continue;
            Card(card.Health > 0, nameof(card.Health), "must be above 0");
            Card(card.Range > 0, nameof(card.Range), "must be above 0");
            Card(card.AttackSpeed > 0, nameof(card.AttackSpeed), "must be above 0");
            Card(card.IsRanged == card.ProjectileSpeed > 0, nameof(card.ProjectileSpeed), "ranged units need it, others do not");
            Card(!card.IsRanged || card.Range > 1.5, nameof(card.Range), "too short for a ranged unit");
        }
        foreach (var (league, unlocks) in world.LeagueUnlocks!)
            foreach (var unlock in unlocks)
                Require(world.Minions.TryGetValue(unlock.UnlockId ?? "", out var card) && card.UnlockedInLeague == int.Parse(league), "LeagueUnlocks", league, unlock.UnlockId ?? "", "the card names another league");
        foreach (var (id, card) in world.Minions.Where(row => row.Value.UnlockedInLeague > 0))
            Require(world.LeagueUnlocks[card.UnlockedInLeague.ToString()].Exists(unlock => unlock.UnlockId == id), "Minions", id, nameof(card.UnlockedInLeague), "the league does not list it");
        Require(world.Keywords!.Keys.Except(Enum.GetNames<UnitTypes>()).Count() <= 27, "Keywords", "all", "count", "27 fit beside the unit types");
    }

    private void CheckPerks()
    {
        foreach (var (unit, perks) in world.MinionPerks!)
        {
            Require(world.Minions!.ContainsKey(unit), "MinionPerks", unit, "key", "there is no such unit");
            foreach (var perk in perks) Require(perk.Star is >= 1 and <= 5, "MinionPerks", unit, perk.Perk, "its star must be 1 to 5");
        }
        foreach (var skill in UnitSkills())
            Require(world.PerkConstructs!.TryGetValue(skill, out var construct) && construct.TryGetProperty("AutoAim", out _), "PerkConstructs", skill, "AutoAim", "must be given");
        foreach (var unit in world.Minions!.Keys) CheckSummons(unit, []);
    }

    private IEnumerable<string> UnitSkills() =>
        WorldReferences.Walk(text.GetProperty("PerkConstructs")).Where(step => step.Path[^1] == "Type" && step.Value.GetString() == "CastEffect")
            .Select(step => step.Path[..^1].Aggregate(text.GetProperty("PerkConstructs"), Step).GetProperty("SkillName").GetString()!);

    /// <summary>Units that call each other would never stop.</summary>
    private void CheckSummons(string unit, string[] callers)
    {
        if (callers.Contains(unit))
        {
            Problem("MinionPerks", unit, string.Join(" calls ", callers) + " calls " + unit, "nobody may call themselves");
            return;
        }
        var constructs = world.PerkConstructs!.Where(row => world.MinionPerks![unit].Exists(perk => perk.Perk == row.Key)).Select(row => row.Value);
        foreach (var call in constructs.SelectMany(construct => WorldReferences.Walk(construct)).Where(step => step.Path[^1] == "UnitId"))
            CheckSummons(call.Value.GetString()!, [.. callers, unit]);
    }

    private void CheckSpells()
    {
        foreach (var (id, spell) in world.Spells!)
        {
            Require(SpellId().IsMatch(id), "Spells", id, "Id", "must be letters and a digit");
            Require(spell.Type == id[..^1], "Spells", id, nameof(spell.Type), $"must be {id[..^1]}");
            Require(spell.Cooldown > 0, "Spells", id, nameof(spell.Cooldown), "must be above 0");
            Require(world.Minions!.TryGetValue(id, out var card) && card.Type == nameof(UnitTypes.Spell), "Spells", id, "Minions", "there is no spell card of that name");
        }
        foreach (var (id, card) in world.Minions!.Where(row => row.Value.Type == nameof(UnitTypes.Spell)))
        {
            Require(card.Speciality == id, "Minions", id, nameof(card.Speciality), "a spell card is its own speciality");
            Require(world.MinionPerks![id] is [var perk, ..] && (perk.Perk == id || perk.Perk + "1" == id), "MinionPerks", id, "first perk", "must name the spell");
        }
    }

    private void CheckCampaign()
    {
        var main = world.Missions!.Select(row => (Id: row.Key, row.Value.League, row.Value.Region, row.Value.Order, From: row.Value.UnlocksThrough, Camp: row.Value.Type is "Boss" or "MinorBoss"))
            .Concat(world.PvpMissions!.Select(row => (Id: row.Key, row.Value.League, row.Value.Region, row.Value.Order, From: row.Value.UnlocksThrough, Camp: false)))
            .Where(mission => mission.League > 0).OrderBy(mission => (mission.League, mission.Region, mission.Order)).ToList();
        Require(main.Count > 0 && main[0].Id == FirstMission && string.IsNullOrEmpty(main[0].From), "Missions", FirstMission, "UnlocksThrough", "the campaign begins here and needs nothing before it");
        var reached = "";
        foreach (var mission in main)
        {
            var table = world.Missions!.ContainsKey(mission.Id) ? "Missions" : "PvpMissions";
            Require(mission.Id.StartsWith($"l{mission.League:00}_t{mission.Region:00}_", StringComparison.Ordinal), table, mission.Id, "Region", "does not fit its id");
            Require((mission.From ?? "") == reached, table, mission.Id, "UnlocksThrough", $"the road comes from \"{reached}\"");
            if (!mission.Camp) reached = mission.Id;
            Require(world.MapProgress!.Count >= mission.League && world.MapProgress[mission.League - 1].Count >= mission.Region, table, mission.Id, "Region", "the map has no such region");
        }
        for (var chapter = 1; chapter <= world.MapProgress!.Count; chapter++)
        {
            for (var region = 1; region <= world.MapProgress[chapter - 1].Count; region++)
                Require(main.Exists(mission => mission.League == chapter && mission.Region == region), "MapProgress", $"{chapter}", $"{region}", "the region is empty");
            Require(world.MapLeagueRewards!.Count >= chapter && world.MapLeagueRewards[chapter - 1].LastMission == main.Last(mission => mission.League == chapter && !mission.Camp).Id,
                "MapLeagueRewards", $"{chapter - 1}", "LastMission", "must be the chapter's last on the road");
        }
        foreach (var (id, mission) in world.Missions!)
        {
            Require(mission.EnrageTimer > 0, "Missions", id, nameof(mission.EnrageTimer), "the storm would begin at once");
            Require(world.Ai!.Missions.TryGetValue(id, out var script) && script.PatternId == mission.AIPattern, "Missions", id, nameof(mission.AIPattern), "Ai.Missions says otherwise");
        }
        foreach (var (id, mission) in world.PvpMissions!)
            Require(mission.TeamPower > 0 && mission.TeamPower <= mission.MaxTeamPower, "PvpMissions", id, nameof(mission.TeamPower), "must lie between 1 and MaxTeamPower");
        foreach (var mission in Missions.Except(world.Env!.MissionEnvironments!.Keys)) Problem("Env", "MissionEnvironments", mission, "is missing");
        Require(world.Ai!.Missions.ContainsKey("l00_t00_tut1001"), "Ai", "Missions", "l00_t00_tut1001", "every mission without a script of its own leans on it");
    }

    private void CheckScripts()
    {
        foreach (var (id, script) in world.Ai!.Definitions)
        {
            void Script(bool holds, string member, string what) => Require(holds, "Ai", id, member, what);
            var team = script.EnemyTeam!;
            Script(team.Health > 0 && team.Level >= 1, "EnemyTeam", "needs health and a level");
            Script(team.Units is { Count: > 0 }, "EnemyTeam.Units", "is empty");
            foreach (var unit in team.Units ?? [])
            {
                Script(unit.HealthModifier > 0 && unit.DamageModifier > 0, $"EnemyTeam.{unit.UnitId}", "its modifiers would leave nothing of it");
                Script(world.Minions!.TryGetValue(unit.UnitId, out var card) && unit.Level >= 1 && unit.Level <= settings.GetMaxUnitLevel(card.Rarity), $"EnemyTeam.{unit.UnitId}", "there is no such level");
            }
            Script(script.States.Keys.SequenceEqual(Enumerable.Range(0, script.States.Count)), "States", "must be numbered from 0 without gaps");

            var entered = new HashSet<int>();
            void Enter(int state)
            {
                if (!script.States.TryGetValue(state, out var found) || !entered.Add(state)) return;
                foreach (var way in found.Transitions) foreach (var next in way.NextRandomState ?? [way.NextState]) Enter(next);
            }
            Enter(script.BeginningState);
            foreach (var (key, state) in script.States)
            {
                Script(entered.Contains(key), $"States.{key}", "no way leads there");
                Script(state.Id == key, $"States.{key}.Id", $"is {state.Id}");
                var cards = team.Units?.Count ?? 0;
                Script((script.DirectSpawnRate ? state.FixedSpawnRate.Count : state.Ratios.Count) >= cards && state.ImmediateSpawns.Count >= cards, $"States.{key}", $"its lists must be as long as the team, {cards}");
                foreach (var way in state.Transitions)
                    Script(Enum.IsDefined(way.Event) && (way.NextRandomState ?? [way.NextState]).TrueForAll(script.States.ContainsKey), $"States.{key}.Transitions", $"{way.Event} leads nowhere");
            }
        }
    }

    private void CheckArena()
    {
        foreach (var arena in new[] { Globals.FIRST_ARENA, Globals.TROPHY_ARENA })
        {
            var leagues = LeaguesOf(arena);
            Require(leagues.Count > 0, "Leagues", arena, "count", "the arena has no league");
            for (var i = 0; i < leagues.Count; i++)
                Require(leagues[i].Start == (i == 0 ? 0 : leagues[i - 1].End + 1) && leagues[i].End > leagues[i].Start, "Leagues", $"{arena} {leagues[i].League}", "Start", "leaves a gap or runs backwards");
        }
        for (var league = 0; league <= LeaguesOf(Globals.FIRST_ARENA).Count; league++)
            Require(world.AIEnergyCoefs!.ContainsKey(league), "AIEnergyCoefs", $"{league}", "key", "is missing");
    }

    private List<LeagueDefinition> LeaguesOf(string arena) => [.. world.Leagues!.Where(league => league.Arena == arena).OrderBy(league => league.Start)];

    private void CheckChests()
    {
        var leagues = LeaguesOf(Globals.FIRST_ARENA).Count;
        foreach (var (type, ids) in world.ChestProgression!) Require(ids.Count >= leagues, "ChestProgression", type, "count", $"needs a chest for each of the {leagues} leagues");
        Require(world.ChestChain!.TryGetValue("Default", out var chain) && chain.Count > 0, "ChestChain", "Default", "count", "arena victories draw from it");
        foreach (var (id, chest) in world.ChestDefs!)
        {
            Require(world.ChestContent!.ContainsKey(id), "ChestDefs", id, "ChestContent", "the chest is empty");
            Require(chest.MinSC <= chest.MaxSC && chest.MinHC <= chest.MaxHC, "ChestDefs", id, "MaxSC", "lies below its minimum");
        }
        foreach (var (id, lists) in world.ChestContent!)
            foreach (var list in lists)
                Require(list.MinAmount >= 1 && list.MaxAmount >= list.MinAmount && list.IncludeChance is > 0 and <= 1, "ChestContent", id, list.ItemList ?? "", "its amounts or chance make no sense");
        foreach (var (id, list) in world.ItemListDefs!) Require(Rarities.All.Contains(list.RarityHint ?? ""), "ItemListDefs", id, nameof(list.RarityHint), "is no rarity");
        foreach (var rarity in Rarities.All) Require(world.ClanDonations!.ContainsKey(rarity), "ClanDonations", rarity, "key", "is missing");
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
            foreach (var task in quest.Tasks ?? [])
            {
                Quest(Enum.TryParse<QuestDefinition.TaskType>(task.Type, out var type) && type != QuestDefinition.TaskType.none, "Tasks", $"\"{task.Type}\" is no task");
                Quest(task.Count > 0, $"Tasks.{task.Type}", "its count must be above 0");
                Quest(type switch
                {
                    QuestDefinition.TaskType.finishMission => Missions.Contains(task.Param ?? ""),
                    QuestDefinition.TaskType.killedMinionInFaction or QuestDefinition.TaskType.leveledMinionFromFaction => world.Factions!.ContainsKey(task.Param ?? ""),
                    QuestDefinition.TaskType.killedMinionType or QuestDefinition.TaskType.gotMinionType => Enum.TryParse<UnitTypes>(task.Param, out _),
                    QuestDefinition.TaskType.gotMinionWithRarity or QuestDefinition.TaskType.donateCardsOfRarity => Rarities.All.Contains(task.Param ?? ""),
                    _ => true,
                }, $"Tasks.{task.Type}", $"there is no \"{task.Param}\"");
            }
            foreach (var condition in quest.Unlock ?? [])
                Quest(condition.Type switch { "Quest" => world.Quests.ContainsKey(condition.Value), "Mission" => Missions.Contains(condition.Value), "Level" or "League" or "Trophies" => int.TryParse(condition.Value, out _), _ => false }, "Unlock", $"{condition.Type} \"{condition.Value}\" never comes true");
        }
        for (var league = 1; league <= LeaguesOf(Globals.FIRST_ARENA).Count; league++)
            foreach (var difficulty in new[] { "Easy", "Normal" })
                Require(world.Quests.ContainsKey($"PvpQuestArenaLeague{league:00}{difficulty}"), "Quests", $"PvpQuestArenaLeague{league:00}{difficulty}", "key", "is missing");
    }

    private void CheckEvents()
    {
        foreach (var (id, happening) in world.LiveOpsEvents!)
        {
            void Event(bool holds, string member, string what) => Require(holds, "LiveOpsEvents", id, member, what);
            var tiers = happening.RewardTiers ?? [];
            var missions = world.LiveOpsMissions!.TryGetValue(id, out var rows) ? rows : [];
            Event(happening.EventId == id, nameof(happening.EventId), $"is \"{happening.EventId}\"");
            Event(tiers.Count > 0 && tiers.Select(tier => tier.Points).SequenceEqual(tiers.Select(tier => tier.Points).Distinct().Order()), nameof(happening.RewardTiers), "their points must rise");
            Event((happening.MissionIds ?? []).SequenceEqual(missions.Select(mission => mission.Id)), nameof(happening.MissionIds), "LiveOpsMissions lists others");
            switch (happening.EventType)
            {
                case "SoloGrind":
                    Event(tiers[^1].Points == missions.Count && happening.SkippingCosts?.Count == missions.Count, nameof(happening.SkippingCosts), "steps, prices and the last tier's points must match");
                    break;
                case "DungeonLoot":
                    Event(tiers.Count <= 31 && tiers[^1].Points == tiers.Count && tiers.TrueForAll(tier => tier.DropChance > 0), nameof(happening.RewardTiers), "at most 31 items, numbered, each with a chance");
                    break;
                case "Hunter":
                    Event(tiers.TrueForAll(tier => tier.GetHunterIds().TrueForAll(world.Minions!.ContainsKey)), "HunterId", "names an unknown unit");
                    Event(world.CustomSettings!.TryGetValue(id, out var hunt) && hunt.HunterCounter is { Enabled: true, RarityPoints.Count: 5 }, "CustomSettings", "nothing would be counted");
                    break;
                case "BeatThemUp":
                    Event(world.CustomSettings!.TryGetValue(id, out var beating) && beating.DamageCounter is { Enabled: true, DamageTiers.Count: > 0 }, "CustomSettings", "nothing would be counted");
                    break;
                default:
                    Event(false, nameof(happening.EventType), $"\"{happening.EventType}\" is unknown");
                    break;
            }
        }
    }

    private void CheckShop()
    {
        var coins = world.StoreItems!["CoinShop"];
        Require(coins.Select(item => item.Amount).Distinct().Count() == coins.Count, "StoreItems", "CoinShop", "Amount", "the amount names the pack and must be its own");
        Require(coins.Exists(item => item.Value == settings.FreeCoinsId), "StoreItems", "CoinShop", "Value", $"the free {settings.FreeCoinsId} are missing");
        Require(world.StoreItems["ChestShop"].Exists(item => item.Value == settings.FreeChestId), "StoreItems", "ChestShop", "Value", $"the free {settings.FreeChestId} is missing");
        Require(world.StorePackages!["Android"].Exists(package => package.ID == settings.FreeAndroidGemsId && package.Type == "free"), "StorePackages", "Android", "ID", "the free gems are missing");
        foreach (var purchase in new[] { "Retry", "Replace_map", "Replace_arena" })
            Require(world.CumulativeCosts!.ContainsKey(purchase), "CumulativeCosts", purchase, "key", "is missing");
        Require(world.StartingGear!.Count(item => world.Minions!.ContainsKey(item.Value ?? "")) == 6, "StartingGear", "all", "Value", "a new player needs a whole team of 6");
    }

    private void CheckSettings()
    {
        foreach (var (key, value) in world.Globals!.Where(setting => MissionId().IsMatch(setting.Value)))
            Require(Missions.Contains(value), "Globals", key, "value", $"there is no mission \"{value}\"");
        foreach (var (path, value) in WorldReferences.Walk(text.GetProperty("TutorialFlow")))
            if (value.ValueKind == JsonValueKind.String && MissionId().IsMatch(value.GetString()!))
                Require(Missions.Contains(value.GetString()!), "TutorialFlow", path[0], path[^1], $"there is no mission \"{value}\"");
        string[] battles = [CustomSettings.Default, settings.MapArena, "Pve", "Hotseat", "Sync", .. world.LiveOpsEvents!.Keys, .. Missions];
        foreach (var (key, rules) in world.CustomSettings!)
        {
            void Rules(bool holds, string member, string what) => Require(holds, "CustomSettings", key, member, what);
            Rules(battles.Contains(key), "key", "no battle asks for it");
            Rules(rules.EnergyPreset is null || rules.EnergyPreset.CooldownOverdriveCoef >= 1, "EnergyPreset.CooldownOverdriveCoef", "below 1 a card is never ready again");
            Rules(rules.EnergyPreset is not { EnergyStepsEnabled: true } energy || energy.EnergySteps?[0].MaxEnergy == energy.EnergyStepsInitialMaxEnergy, "EnergyPreset.EnergySteps", "must begin with the initial maximum");
            Rules(rules.TimePhases is not { Enabled: true } || rules.BattleEggs is { Enabled: true } || rules.DamageCounter is { Enabled: true } || rules.HunterCounter is { Enabled: true }, "TimePhases", "a match on time that counts nothing is always lost");
        }
    }

    private HashSet<string> Missions => field ??= [.. world.Missions!.Keys, .. world.PvpMissions!.Keys, .. world.LiveOpsMissions!.Values.SelectMany(list => list).Select(mission => mission.Id)];

    private static bool Knows(Func<int> trait)
    {
        try
        {
            return trait() > 0;
        }
        catch (NotSupportedException)
        {
            return false;
        }
    }

    [GeneratedRegex("^[A-Za-z]+[0-9]$")]
    private static partial Regex SpellId();

    [GeneratedRegex("^l[0-9]{2}_t[0-9]{2}_")]
    private static partial Regex MissionId();
}
