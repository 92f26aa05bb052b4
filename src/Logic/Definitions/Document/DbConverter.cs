/*
 * Builds a Data from a parsed JsonDb. Convert reads Globals first, then fills the Data in one
 * object initializer, handing many tables on as they are and reshaping units, user levels,
 * missions, stat tables and leagues in private helpers. Steps that need finished tables, such as
 * the keyword links, run after that. Tables handed on are still the document's own objects and
 * some are edited in place, so a JsonDb should be converted only once. A missing required table or
 * a row that breaks a checked rule ends the conversion with a WorldDocumentException that says
 * where.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>Turns the tables of the world document into what the game reads.</summary>
public static class DbConverter
{
    /// <summary>
    /// Used when a mission has no environment row, and also when random decks are enabled with an
    /// OverrideLevelLength of 0.
    /// </summary>
    private const int DefaultMissionLength = 17;
    private const string DefaultEnvironment = "Env_01_a_forest";

    /// <summary>The mission whose enemies stand in for missions without a script.</summary>
    private const string FallbackMission = Globals.LessonMissionId;

    public static Data Convert(JsonDb document)
    {
        // Built ahead of the initializer because ConvertUnits needs the base movement speed from
        // it.
        var globals = new Globals(Required(document.Globals, nameof(document.Globals)));
        var data = new Data
        {
            Version = document.Version ?? "",
            AiDb = document.Ai ?? new(),
            Globals = globals,
            Units = ConvertUnits(document, globals),
            UserLevels = ConvertUserLevels(document),
            Missions = ConvertMissions(document),
            MapProgress = document.MapProgress ?? [],
            Spells = document.Spells ?? [],
            CumulativeCosts = document.CumulativeCosts ?? [],
            UnitStats = ConvertLevelTables(Required(document.UnitStatsProgression, nameof(document.UnitStatsProgression))),
            StartingGear = document.StartingGear ?? [],
            Factions = document.Factions ?? [],
            Perks = document.Perks ?? [],
            StoreItems = document.StoreItems ?? [],
            StorePackages = document.StorePackages ?? [],
            Quests = document.Quests ?? [],
            Leagues = ConvertLeagues(Required(document.Leagues, nameof(document.Leagues))),
            PvpMissionRewards = document.PvpMissionRewards ?? [],
            TutorialFlow = document.TutorialFlow ?? [],
            SlotChests = document.ChestDefs ?? [],
            SlotChestProgression = document.ChestProgression ?? [],
            EnemyOstrels = document.EnemyOstrels ?? [],
            MapLeagueRewards = document.MapLeagueRewards ?? [],
            SpecialMissionRewards = document.SpecialMissionRewards ?? [],
            OverrideChests = document.OverrideChests ?? [],
            AIEnergyCoefs = document.AIEnergyCoefs ?? [],
            LeagueUnlocks = ConvertLeagueUnlocks(Required(document.LeagueUnlocks, nameof(document.LeagueUnlocks))),
            SpeedTexts = document.SpeedTexts ?? [],
            PerkConstructs = document.PerkConstructs ?? [],
            InviteTasks = document.Invites ?? [],
            OstrelGear = document.OstrelGear ?? [],
            RandomDecks = document.RandomDecks ?? new(),
            Keywords = document.Keywords ?? [],
            ChestChain = document.ChestChain ?? [],
            KeywordSequences = document.KeywordSequences ?? [],
            PartyTemplates = document.PartyTemplates,
            CustomSettings = document.CustomSettings ?? [],
            ClanChestTiers = document.ClanChestTiers ?? [],
            ClanDonations = document.ClanDonations ?? [],
            LiveOpsEvents = document.LiveOpsEvents ?? [],
            LiveOpsMissions = document.LiveOpsMissions ?? [],
            ItemListDefs = document.ItemListDefs ?? [],
            ChestContent = document.ChestContent ?? [],
            Env = document.Env ?? new(),
        };
        // Needs both Units and Keywords in place, so it cannot be part of the initializer above.
        LinkKeywords(data);
        // Row refuses the document when the default row is absent, so CustomSettings is in effect
        // a required table although the initializer accepts a missing one. The combined result
        // replaces the row under the same key.
        data.CustomSettings[CustomSettings.Default] = CustomSettings.CreateEmpty()
            .Combine(Row(data.CustomSettings, CustomSettings.Default, nameof(data.CustomSettings)));
        // Scales the event objects in place: a document value of 5 becomes 5000. A second pass
        // over the same objects would make it 5000000.
        foreach (var liveOpsEvent in data.LiveOpsEvents.Values) liveOpsEvent.StaminaReplenish *= 1000;
        return data;
    }

    /// <summary>The member that the text names, or the default for an empty or unknown one.</summary>
    public static TEnum ParseEnum<TEnum>(string? text, TEnum defaultValue) where TEnum : struct, Enum =>
        Enum.TryParse<TEnum>(text, out var value) ? value : defaultValue;

    /// <summary>
    /// Units are stored under row.Id, not under the table key, which serves only to name the row in
    /// an error. If two rows share an Id, the later one replaces the earlier.
    /// </summary>
    private static DbDictionary<string, UnitDefinition> ConvertUnits(JsonDb document, Globals globals)
    {
        var units = new DbDictionary<string, UnitDefinition>();
        var rows = Required(document.Minions, nameof(document.Minions));
        // Returning here lets a document without units omit MinionPerks and TimingDb, which are
        // required from this point on.
        if (rows.Count == 0) return units;

        var perkRows = Required(document.MinionPerks, nameof(document.MinionPerks));
        var timings = Required(document.TimingDb?.AttackTimings, "TimingDb.AttackTimings");
        var durations = Required(document.TimingDb?.AttackDurations, "TimingDb.AttackDurations");
        var baseSpeed = globals.MinionBaseMovemementSpeed;
        foreach (var (key, row) in rows)
        {
            // The type must not be empty because LinkKeywords later turns it into a keyword of its
            // own.
            if (row.Type.Length == 0) throw Refuse("Minions", key, "Type", "a unit type");
            // A positive range also puts a one-star Cleave perk in front of the perks from
            // MinionPerks. With a SplashRange of 0 the unit gets only the perks listed there, or
            // none.
            var splash = row.SplashRange > 0;
            // Without an entry in AttackTimings the attack takes 30% of AttackSpeed. An
            // AttackSpeed of 2 then gives a timing of 0.6 and a cooldown of 1.4. If the table
            // gives 2.5 instead, the cooldown is held at 0 and not -0.5. AttackDuration is looked
            // up separately and falls back to the full AttackSpeed.
            var attackTiming = timings.TryGetValue(row.Id, out var timing) ? timing : row.AttackSpeed * 0.3f;
            units[row.Id] = new()
            {
                Id = row.Id,
                PrototypeId = row.Id,
                Name = row.Name,
                Description = row.Description,
                Faction = row.Faction,
                Stars = row.Stars,
                Cooldown = row.Cooldown,
                EnergyCost = row.EnergyCost,
                AttackCoef = row.Damage,
                HealthCoef = row.Health,
                MovementSpeed = row.MovementSpeed * baseSpeed,
                AttackSpeedCoef = row.AttackSpeed,
                AttackSpeed = attackTiming,
                AttackCooldown = Math.Max(0, row.AttackSpeed - attackTiming),
                AttackDuration = durations.TryGetValue(row.Id, out var duration) ? duration : row.AttackSpeed,
                Range = row.Range,
                Ranged = row.IsRanged,
                ProjectileSpeed = row.ProjectileSpeed,
                Splash = splash,
                SplashRange = row.SplashRange,
                StunDuration = 1.5f,
                FirstKillDrop = row.FirstKillDrop,
                XPModifier = row.XPModifier,
                Perks =
                [
                    .. splash ? [new UnitPerk { Perk = "Cleave", Star = 1 }] : (ReadOnlySpan<UnitPerk>)[],
                    .. perkRows.TryGetValue(row.Id, out var perks) ? perks : [],
                ],
                UnitSize = row.Size,
                UnitType = row.Type,
                Rarity = row.Rarity,
                PowerScore = row.PowerScore,
                InTheGame = row.InTheGame,
                UnlockedInGame = row.UnlockedInGame,
                UnlockedInShop = row.UnlockedInShop,
                UnlockedInLeague = row.UnlockedInLeague,
                ComingSoon = row.Soon,
                BuilderRange = row.BuilderRange,
                EnergyLevelIncrease = row.EnergyLevelIncrease,
                Speciality = row.Speciality,
                UsageLimit = row.UsageLimit,
            };
        }
        return units;
    }

    /// <summary>
    /// Writes health into the rows of UserProgression and returns that same list, so the document's
    /// rows change too.
    /// </summary>
    private static List<UserLevelDefinition> ConvertUserLevels(JsonDb document)
    {
        var levels = Required(document.UserProgression, nameof(document.UserProgression));
        if (levels.Count == 0) return levels;

        // Entry 0 belongs to no level.
        var health = Required(document.UserHealth, nameof(document.UserHealth));
        // The offset of one makes the last level read health[levels.Count]. Three levels therefore
        // need at least four entries, and the levels get entries 1, 2 and 3. Further entries are
        // ignored.
        if (health.Count <= levels.Count)
            throw new WorldDocumentException($"Table UserHealth: expected {levels.Count + 1} entries, one more than UserProgression has, found {health.Count}.");
        for (var i = 0; i < levels.Count; i++) levels[i].Health = health[i + 1];
        return levels;
    }

    /// <summary>
    /// Merges three tables into one map, in the order campaign, PvP, events. Add creates a fresh
    /// mission each time, so an id that returns in a later table replaces the earlier mission
    /// completely and keeps none of its values.
    /// </summary>
    private static DbDictionary<string, Mission> ConvertMissions(JsonDb document)
    {
        var missions = new DbDictionary<string, Mission>();
        foreach (var (id, row) in Required(document.Missions, nameof(document.Missions)))
        {
            var mission = Add(id);
            mission.MissionType = row.Type is "Boss" or "MinorBoss" ? MissionTypes.MapCamp : MissionTypes.MapMain;
            // The script is found by row.Id, while the mission itself is stored under the table
            // key.
            mission.EnemyTeam = FindEnemyTeam(document, row.Id);
            mission.PreviousMissionId = row.UnlocksThrough;
            mission.League = row.League;
            mission.Tier = row.Region;
            mission.Order = row.Order;
            mission.EnrageTimer = row.EnrageTimer;
            mission.CustomSetings = row.CustomSetings;
            mission.MapIcon = row.MapIcon;
        }
        // PvP missions get no enemy team from the Ai tables here; they carry a range of team power
        // instead.
        foreach (var (id, row) in Required(document.PvpMissions, nameof(document.PvpMissions)))
        {
            var mission = Add(id);
            mission.MissionType = MissionTypes.MapPvp;
            mission.PreviousMissionId = row.UnlocksThrough;
            mission.League = row.League;
            mission.Tier = row.Region;
            mission.Order = row.Order;
            mission.TeamPower = row.TeamPower;
            mission.MaxTeamPower = row.MaxTeamPower;
            mission.CustomSetings = row.CustomSetings;
            mission.MapIcon = row.MapIcon;
        }
        // The keys of this table name lists, not missions, so the lists are flattened and the id
        // comes from the row. The table is optional, unlike the two before it.
        foreach (var row in (document.LiveOpsMissions ?? []).Values.SelectMany(rows => rows))
        {
            var mission = Add(row.Id);
            mission.MissionType = MissionTypes.Event;
            mission.EnemyTeam = FindEnemyTeam(document, row.Id);
            mission.Order = row.Order;
            mission.TeamPower = row.TeamPower;
            mission.MaxTeamPower = row.MaxTeamPower;
            mission.CustomSetings = row.CustomSetings;
            // Event missions take their icon from Type, where the other two kinds use MapIcon.
            mission.MapIcon = row.Type;
            mission.EnrageTimer = row.EnrageTimer;
        }
        return missions;

        // Stores the new mission and returns the same object, so what the loops assign afterwards
        // ends up in the table.
        Mission Add(string id)
        {
            // Env is demanded only once there is a mission to add. A mission without a row there
            // is allowed: it yields null and gets the default environment and length.
            var environment = Required(document.Env, nameof(document.Env)).MissionEnvironments.GetValueOrDefault(id);
            // The order of the cases decides the length. With an environment length of 12,
            // disabled or absent random decks give 12, an enabled override of 9 gives 9, and an
            // enabled override of 0 gives 17. A missing environment gives 17 even when an override
            // is set.
            return missions[id] = new()
            {
                Id = id,
                EnvironmentId = environment?.Environment ?? DefaultEnvironment,
                Length = (environment, document.RandomDecks) switch
                {
                    (null, _) or (_, { Enabled: true, OverrideLevelLength: 0 }) => DefaultMissionLength,
                    (_, { Enabled: true } decks) => decks.OverrideLevelLength,
                    _ => environment.Length,
                },
            };
        }
    }

    /// <summary>
    /// Goes from mission to script to definition through PatternId. Only a missing script has a
    /// fallback; a missing fallback script or a PatternId without a definition refuses the
    /// document. The definition's team may itself be null, which is passed on.
    /// </summary>
    private static EnemyDefinition? FindEnemyTeam(JsonDb document, string missionId)
    {
        var ai = Required(document.Ai, nameof(document.Ai));
        if (!ai.Missions.TryGetValue(missionId, out var script)) script = Row(ai.Missions, FallbackMission, "Ai.Missions");
        return Row(ai.Definitions, script.PatternId, "Ai.Definitions").EnemyTeam;
    }

    private static UnitStatsProgression ConvertLevelTables(StatsProgression rows) => new()
    {
        Progressions = new()
        {
            [Rarities.Common] = Table(rows.CommonCopies, rows.CommonDamage, rows.CommonHP, rows.CommonSC, rows.CommonEvo, rows.CommonXp),
            [Rarities.Rare] = Table(rows.RareCopies, rows.RareDamage, rows.RareHP, rows.RareSC, rows.RareEvo, rows.RareXp),
            [Rarities.Epic] = Table(rows.EpicCopies, rows.EpicDamage, rows.EpicHP, rows.EpicSC, rows.EpicEvo, rows.EpicXp),
            [Rarities.Legendary] = Table(
                rows.LegendaryCopies, rows.LegendaryDamage, rows.LegendaryHP, rows.LegendarySC, rows.LegendaryEvo, rows.LegendaryXp),
            [Rarities.Ultimate] = Table(
                rows.UltimateCopies, rows.UltimateDamage, rows.UltimateHP, rows.UltimateSC, rows.UltimateEvo, rows.UltimateXp),
        },
    };

    /// <summary>
    /// All six parameters have the same type, so the compiler cannot notice two swapped lists. Keep
    /// each call in this order.
    /// </summary>
    private static UnitStatsProgression.Progression Table(
        List<int> copies, List<int> damage, List<int> hp, List<int> sc, List<int> evo, List<int> xp) =>
        new() { Copies = copies, Damage = damage, HP = hp, SC = sc, Evo = evo, XpGain = xp };

    /// <summary>
    /// Rows with Starts of 400, 0 and 200 in one arena come out as 0, 200, 400. Equal Starts keep
    /// their document order.
    /// </summary>
    private static Dictionary<string, List<LeagueDefinition>> ConvertLeagues(List<LeagueDefinition> rows) =>
        rows.GroupBy(l => l.Arena).ToDictionary(arena => arena.Key, arena => arena.OrderBy(l => l.Start).ToList());

    private static DbDictionary<int, List<LeagueUnlock>> ConvertLeagueUnlocks(DbDictionary<string, List<LeagueUnlock>> rows)
    {
        var unlocks = new DbDictionary<int, List<LeagueUnlock>>();
        foreach (var (key, row) in rows)
        {
            // Different texts can mean the same number: "1" and "01" both parse to 1, and the
            // second is refused because TryAdd finds the league taken. The invariant culture keeps
            // parsing independent of the device's settings.
            if (!int.TryParse(key, NumberStyles.Integer, CultureInfo.InvariantCulture, out var league) || !unlocks.TryAdd(league, row))
                throw new WorldDocumentException($"Table LeagueUnlocks, row {key}: expected the number of a league that has no row yet.");
        }
        return unlocks;
    }

    /// <summary>Tells each unit its keywords, and makes every unit type a keyword.</summary>
    private static void LinkKeywords(Data data)
    {
        // This loop must finish before the next one starts. The next adds each unit to the list of
        // its type, and running it first would make this loop give those units the type keyword
        // again.
        foreach (var (keyword, ids) in data.Keywords)
        {
            foreach (var id in ids)
            {
                // An id without a unit stops the conversion; it is not skipped.
                if (!data.Units.TryGetValue(id, out var unit)) throw Refuse("Keywords", keyword, id, "a unit of the table Minions");
                unit.Keywords.Add(keyword);
            }
        }
        // For units A and B of type Beast and a document keyword Fire listing A, A ends with Fire
        // and Beast, B with Beast, and Keywords gains Beast with A and B. New keys may be added
        // here because the loop enumerates Units, not Keywords.
        foreach (var unit in data.Units.Values)
        {
            unit.Keywords.Add(unit.UnitType);
            if (!data.Keywords.TryGetValue(unit.UnitType, out var ids)) data.Keywords[unit.UnitType] = ids = [];
            ids.Add(unit.Id);
        }
    }

    /// <summary>
    /// Rejects only null; an empty table passes. The NotNull attribute lets the compiler treat the
    /// argument as present after the call.
    /// </summary>
    private static T Required<T>([NotNull] T? table, string name) where T : class =>
        table ?? throw new WorldDocumentException($"Table {name}: expected, but the document has none.");

    /// <summary>
    /// Turns the failed lookup into a WorldDocumentException that names table and row.
    /// JSONDataFactory.Load passes that type on unchanged, while other exceptions get a general
    /// message around them.
    /// </summary>
    private static T Row<T>(DbDictionary<string, T> table, string key, string name)
    {
        try
        {
            return table[key];
        }
        catch (KeyNotFoundException e)
        {
            throw new WorldDocumentException($"Table {name}, row {key}: expected, but the table has none.", e);
        }
    }

    /// <summary>
    /// Returns the exception and leaves the throw to the caller, so the compiler sees that the path
    /// ends there.
    /// </summary>
    private static WorldDocumentException Refuse(string table, string row, string member, string expected) =>
        new($"Table {table}, row {row}, member {member}: expected {expected}.");
}
