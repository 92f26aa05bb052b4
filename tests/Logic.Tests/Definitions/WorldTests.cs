/*
 * Checks how world data is read: from the game's own folder, from changed copies of TestWorld, and
 * from separate files joined into one text. The tests cover what loading derives, such as attack
 * rhythm, keywords and mission types, and what it refuses, with the names that the message must
 * hold. Source stands in for storage where a cached world and a built-in one compete. The first
 * two tests read the real content, so an edit to the game's data can fail them with no change in
 * code.
 */
using System.Text.Json.Nodes;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.Definitions;

public sealed class WorldTests
{
    [Fact]
    public void The_games_own_world_loads()
    {
        var data = JSONDataFactory.LoadFrom(GameContent.Folder);
        Assert.NotEmpty(data.Units);
    }

    /// <summary>A boss may stand out; what comes after it is still no weaker than a stage long before.</summary>
    [Fact]
    public void Opponents_on_the_road_look_stronger_from_region_to_region()
    {
        var data = JSONDataFactory.LoadFrom(GameContent.Folder);
        // The pattern leaves out bosses, missions without an enemy team and those of league 0. The
        // key compares league first, then tier, which gives the order along the road.
        var regions = data.Missions.Values.Where(static mission => mission is { League: > 0, EnemyTeam.Boss: false })
            .GroupBy(static mission => (mission.League, mission.Tier)).OrderBy(static region => region.Key)
            .Select(region => region.Average(data.Utils.GetOpponentPower)).ToList();
        // A list equal to its sorted self never falls, though neighbouring regions may be equally
        // strong.
        Assert.Equal(regions.Order(), regions);
        var start = data.Missions.Values.Where(static mission => mission is { League: 1, Tier: 1, MissionType: MissionTypes.MapMain }).OrderBy(static mission => mission.Order)
            .Select(data.Utils.GetOpponentPower).ToList();
        // Distinct makes this stricter: in the first region two missions of equal power fail as
        // well.
        Assert.Equal(start.Distinct().Order(), start);
        var boss = data.Missions["l01_t01_pve10"];
        Assert.True(data.Utils.GetOpponentPower(boss) > data.Utils.GetOpponentPower(data.Missions["l01_t01_pve08"]));
    }

    /// <summary>
    /// A half goes to the even neighbour, so 7.5 gives 8 but 6.5 gives 6. The way a number is
    /// written does not matter: 1e2 is a whole number too.
    /// </summary>
    [Theory]
    [InlineData("7.0", 7)]
    [InlineData("7.5", 8)]
    [InlineData("6.5", 6)]
    [InlineData("-0.5", 0)]
    [InlineData("1e2", 100)]
    public void Whole_numbers_are_rounded_to_the_nearest_even(string written, int expected) =>
        Assert.Equal(expected, TestWorld.Load(w => w["Minions"]!["Knight1"]!["EnergyCost"] = JsonNode.Parse(written)).Units["Knight1"].EnergyCost);

    [Fact]
    public void Members_are_found_in_any_case_and_unknown_ones_are_skipped()
    {
        var data = TestWorld.Load(w =>
        {
            var knight = w["Minions"]!["Knight1"]!.AsObject();
            knight["stars"] = 2.5;
            // The tree tells "stars" and "Stars" apart. With the old member left in, both would be
            // in the text and the test would not show which one was read.
            knight.Remove("Stars");
            knight["Hat"] = new JsonObject { ["Colour"] = "red" };
            // An enum may be given as its number instead of its name; 1 is Left.
            w["Env"]!["MissionEnvironments"]!["pve1"]!["CameraStartPosition"] = 1;
            w["Weather"] = new JsonArray(1, 2);
        });
        Assert.Equal(2, data.Units["Knight1"].Stars);
        Assert.Equal(CameraStartPosition.Left, data.Env.MissionEnvironments["pve1"].CameraStartPosition);
    }

    /// <summary>
    /// Each row holds the dotted path of the node to replace, its new value as JSON text, and the
    /// parts that the message must contain. The value "null" puts a JSON null in place and does not
    /// remove the member. For UserHealth the parts 4 and 3 are the counts needed and found.
    /// </summary>
    public static TheoryData<string, string, string[]> BrokenWorlds => new()
    {
        { "Minions.Knight1.EnergyCost", "\"5\"", ["Minions", "Knight1", "EnergyCost", "a whole number", "\"5\""] },
        { "Minions.Knight1.EnergyCost", "null", ["Minions", "Knight1", "EnergyCost", "a whole number", "null"] },
        { "Minions.Knight1.Stars", "256", ["Minions", "Knight1", "Stars", "from 0 to 255", "256"] },
        { "Minions.Knight1.Damage", "\"much\"", ["Minions", "Knight1", "Damage", "a number", "much"] },
        { "Minions.Knight1.Type", "\"\"", ["Minions", "Knight1", "Type", "a unit type"] },
        { "Minions.Knight1", "[]", ["Minions", "Knight1"] },
        { "Env.MissionEnvironments.pve1.CameraStartPosition", "\"Top\"", ["Env", "pve1", "CameraStartPosition"] },
        { "Keywords", """{ "Brute": [ "Nobody" ] }""", ["Keywords", "Brute", "Nobody"] },
        { "LeagueUnlocks", """{ "one": [] }""", ["LeagueUnlocks", "one"] },
        { "LeagueUnlocks", """{ "1": [], " 1": [] }""", ["LeagueUnlocks", " 1"] },
        { "CustomSettings", "{}", ["CustomSettings", "default"] },
        { "UserHealth", "[ 0, 100, 120 ]", ["UserHealth", "4", "3"] },
        { "Ai.Missions", "{}", ["Ai.Missions", "l00_t00_tut1001"] },
        { "TimingDb.AttackDurations", "null", ["TimingDb.AttackDurations"] },
        { "Leagues", "null", ["Leagues"] },
        { "Minions.Knight1", "null", ["Minions", "Knight1", "a row", "null"] },
    };

    [Theory]
    [MemberData(nameof(BrokenWorlds))]
    public void A_broken_rule_is_refused_by_name(string place, string value, string[] named)
    {
        var path = place.Split('.');
        var failure = Assert.Throws<WorldDocumentException>(() => TestWorld.Load(w =>
        {
            JsonNode node = w;
            // Walks to the parent of the last step, so all steps but the last must exist in
            // TestWorld. The last may be new, as with Keywords. A path of one step changes the
            // document's root.
            foreach (var step in path[..^1]) node = node[step]!;
            node[path[^1]] = JsonNode.Parse(value);
        }));
        Assert.All(named, part => Assert.Contains(part, failure.Message));
    }

    /// <summary>
    /// Lines are counted from 1: the bad text comes after the first line break.
    /// </summary>
    [Fact]
    public void Text_that_is_no_json_is_refused_with_its_line() =>
        Assert.Contains("line 2", Assert.Throws<WorldDocumentException>(() => JSONDataFactory.Load("{ \"Version\": \"7\",\n oops")).Message);

    [Fact]
    public void Units_get_their_attack_rhythm_speed_splash_and_keywords()
    {
        var data = TestWorld.Load(w =>
        {
            w["Minions"]!["Knight1"]!["SplashRange"] = 2;
            w["TimingDb"]!["AttackTimings"]!["Archer1"] = 2.5;
            w["Keywords"] = new JsonObject { ["Brute"] = new JsonArray("Knight1") };
        });
        var knight = data.Units["Knight1"];
        // Without a timing of its own the blow takes 0.3 of the cycle of 1, and the cooldown is
        // the remaining 0.7.
        Assert.Equal((0.3f, 0.7f, 1f), (knight.AttackSpeed, knight.AttackCooldown, knight.AttackDuration));
        Assert.Equal(2, knight.MovementSpeed); // the base speed of 1.9 counts as 1
        // The splash range adds Cleave in front of the perk from the table.
        Assert.Equal(["Cleave", "Brutalo"], knight.Perks.Select(p => p.Perk));
        // A unit's type becomes a keyword as well, and the table of keywords lists the unit under
        // it in return.
        Assert.Equal(["Brute", "Tank"], knight.Keywords);
        Assert.Equal(["Knight1"], data.Keywords["Tank"]);
        // Here the blow of 2.5 is longer than the cycle of 2; the cooldown stops at 0 and does not
        // become -0.5.
        Assert.Equal((2.5f, 0f, 2f), (data.Units["Archer1"].AttackSpeed, data.Units["Archer1"].AttackCooldown, data.Units["Archer1"].AttackDuration));
    }

    [Fact]
    public void Missions_come_from_three_tables()
    {
        var data = TestWorld.Load(w =>
        {
            w["PvpMissions"] = JsonNode.Parse("""{ "pvp1": { "League": 2, "Region": 3, "Order": 4, "TeamPower": 50, "MapIcon": "Goldenchest" } }""");
            w["LiveOpsMissions"] = JsonNode.Parse("""{ "feast": [ { "Id": "feast1", "Order": 1, "Type": "Cake" } ] }""");
        });
        var (boss, second, pvp, feast) = (data.Missions["pve1"], data.Missions["pve2"], data.Missions["pvp1"], data.Missions["feast1"]);
        // The type Boss makes pve1 a MapCamp. It has no row in Ai.Missions and gets the team of
        // l00_t00_tut1001, "Easy", as feast1 does below.
        Assert.Equal((MissionTypes.MapCamp, "Env_lake", 20, "Easy"), (boss.MissionType, boss.EnvironmentId, boss.Length, boss.EnemyTeam?.Name));
        // Without a row in Env a mission gets the default forest and a length of 17.
        Assert.Equal((MissionTypes.MapMain, "Env_01_a_forest", 17, "Hard"), (second.MissionType, second.EnvironmentId, second.Length, second.EnemyTeam?.Name));
        // A pvp mission gets no enemy team, not even the fallback one.
        Assert.Equal((MissionTypes.MapPvp, 2, 3, null), (pvp.MissionType, pvp.League, pvp.Tier, pvp.EnemyTeam));
        // An event's mission belongs to no league, so its league is 0, and its Type is kept as the
        // map icon.
        Assert.Equal((MissionTypes.Event, 0, "Cake", "Easy"), (feast.MissionType, feast.League, feast.MapIcon, feast.EnemyTeam?.Name));
    }

    /// <summary>
    /// With random decks on, the mission's own length of 20 no longer counts: an override of 24
    /// replaces it, and 0 leads to the usual 17. A mission without an environment keeps 17 either
    /// way.
    /// </summary>
    [Theory]
    [InlineData(0, 17)]
    [InlineData(24, 24)]
    public void Random_decks_set_the_length_of_missions_with_an_environment(int length, int expected)
    {
        var data = TestWorld.Load(w => w["RandomDecks"] = new JsonObject { ["Enabled"] = true, ["OverrideLevelLength"] = length });
        Assert.Equal((expected, 17), (data.Missions["pve1"].Length, data.Missions["pve2"].Length));
    }

    [Fact]
    public void Leagues_are_sorted_and_unlocks_found_by_number()
    {
        var data = TestWorld.Load(w =>
        {
            w["Leagues"] = JsonNode.Parse("""[ { "Arena": "arena", "Start": 400 }, { "Arena": "Event", "Start": 1 }, { "Arena": "arena", "Start": 0 }, { "Arena": "arena", "Start": 200 } ]""");
            w["LeagueUnlocks"] = JsonNode.Parse("""{ "3": [ { "UnlockType": "unit" } ] }""");
            w["AIEnergyCoefs"] = JsonNode.Parse("""{ "3": { "InitialEnergy": 4 } }""");
            w["LiveOpsEvents"] = JsonNode.Parse("""{ "feast": { "StaminaReplenish": 3600 } }""");
        });
        // Leagues are grouped by arena before sorting, so the "Event" row with start 1 does not
        // turn up between 0 and 200.
        Assert.Equal([0, 200, 400], data.Leagues["arena"].Select(l => l.Start));
        Assert.Equal("unit", data.LeagueUnlocks[3][0].UnlockType);
        // A league without a row of its own starts with 10.
        Assert.Equal((4, 10), (data.Utils.GetInitialAIEnergy(3), data.Utils.GetInitialAIEnergy(4)));
        // The document gives seconds, the loaded event milliseconds: 3600 x 1000.
        Assert.Equal(3_600_000, data.LiveOpsEvents["feast"].StaminaReplenish);
    }

    [Fact]
    public void Tables_that_may_be_missing_are_empty_and_default_rules_are_complete()
    {
        var data = TestWorld.Load();
        Assert.Empty(data.Quests);
        Assert.Empty(data.PerkConstructs);
        // Unlike the tables above, this one is null when missing, so code that reads it has to
        // check.
        Assert.Null(data.PartyTemplates);
        var rules = data.CustomSettings[CustomSettings.Default];
        // The document's default set names only CardCost. Loading fills in the other rules with
        // the neutral 1, so they can be read without a check.
        Assert.Equal((0.5f, 1f, 1f), (rules.CardCost!.Coef, rules.Movement!.Coef, rules.OstrelDefense!.HealthMultiplier));
    }

    [Fact]
    public void A_missing_key_is_named()
    {
        // Assert.Throws accepts only this exact type, so a plain KeyNotFoundException without the
        // key would fail.
        var failure = Assert.Throws<DetailedKeyNotFoundException<string>>(() => TestWorld.Load().Units["Ghost9"]);
        Assert.Equal(("Ghost9", "The key \"Ghost9\" was not present in the dictionary."), (failure.Key, failure.Message));
    }

    [Fact]
    public void A_downloaded_world_that_does_not_load_gives_way_to_the_built_in_one()
    {
        var source = new Source { Cached = TestWorld.Text(w => w["Version"] = "8"), BuiltIn = TestWorld.Text() };
        Assert.Equal("8", new JSONDataFactory(source).Create().Version);
        // The first text breaks off after 200 characters and is no JSON; the second is valid JSON
        // with an empty row for a unit. Both are built before the loop starts, while Cached still
        // holds the good text.
        foreach (var damaged in new[] { source.Cached[..200], TestWorld.Text(w => w["Minions"]!["Ghost9"] = null) })
        {
            source.Cached = damaged;
            Assert.Equal("7", new JSONDataFactory(source).Create().Version);
            // The damaged copy is deleted, so the next start does not stumble over it again.
            Assert.Null(source.Cached);
        }
        Assert.Equal("7", new JSONDataFactory(source).Create().Version);
    }

    [Fact]
    public void Files_are_joined_into_one_document()
    {
        using var folder = new TemporaryFolder();
        folder.Write("Version.json", "\"7\"");
        // Trailing commas and comments are allowed in the files, and neither reaches the joined
        // text.
        folder.Write("Units/b.json", """{ "B": { "Id": "B" }, }""");
        folder.Write("Units/deep/a.json", """{ "A": { "Id": "A" } } // the first letter""");
        folder.Write("Steps/1.json", "[1]");
        folder.Write("Steps/2.json", "[2, 3]");
        var joined = WorldFolder.Join(folder.Path);
        // A folder's name becomes the member, and files in deeper folders are merged into it as if
        // they lay side by side. Arrays are strung together, objects united. The version gets a
        // suffix after "7-".
        Assert.StartsWith("""{"Steps":[1,2,3],"Units":{"B":{"Id":"B"},"A":{"Id":"A"}},"Version":"7-""", joined);

        folder.Write("Steps/2.json", "[2, 4]");
        // The suffix depends on the content: one changed number is enough for another version.
        Assert.NotEqual(VersionOf(joined), VersionOf(WorldFolder.Join(folder.Path)));

        // The same row in two files is refused, with both files named, so neither silently wins.
        folder.Write("Units/c.json", """{ "A": { "Id": "A" } }""");
        var twice = Assert.Throws<WorldDocumentException>(() => WorldFolder.Join(folder.Path)).Message;
        Assert.All(["Units.A.Id", "a.json", "c.json"], part => Assert.Contains(part, twice));

        // Version is the last member, so after splitting at the quotes its text is the last piece
        // but one; only the closing brace follows.
        static string VersionOf(string world) => world.Split('"')[^2];

        // The file is written again for each case, so the duplicate row from before is gone and
        // only this error is left.
        folder.Write("Units/c.json", "{\n \"C\" }");
        var broken = Assert.Throws<WorldDocumentException>(() => WorldFolder.Join(folder.Path)).Message;
        Assert.All(["c.json", "line 2"], part => Assert.Contains(part, broken));

        // A member given twice within one file is refused too.
        folder.Write("Units/c.json", """{ "C": { "Id": "C", "Id": "D" } }""");
        Assert.Contains("c.json", Assert.Throws<WorldDocumentException>(() => WorldFolder.Join(folder.Path)).Message);
    }

    [Fact]
    public void A_column_can_be_read_from_another_name()
    {
        // The star stands for any row's key. The mapping ends up on the type of the row,
        // PveMission, and so holds for all missions. A path that leads to no known type gives
        // IgnoredType.
        var mapping = new ABDbMapping(new Dictionary<string, string> { ["Missions/*/EnrageTimer"] = "EnrageTimerB" });
        Assert.Equal("EnrageTimerB", mapping.ResolverMap[typeof(PveMission)]["EnrageTimer"]);
        Assert.Equal(typeof(ABDbMapping.IgnoredType), ABDbMapping.GetTokenType(["Nothing", "*", "EnrageTimer"]));
    }

    [Fact]
    public void Hunters_of_the_tier_in_force_score_by_rarity()
    {
        var feast = new LiveOpsEvent { RewardTiers = [new() { HunterId = "A,B" }, new() { HunterId = "C" }] };
        var counter = new BattleHunterCounter { RarityPoints = [1, 2, 3, 5, 8] };
        var legendary = Rarities.IndexOf("Legendary");
        // Ids are split at the comma and compared whole, so "AB" and "A " score nothing. Legendary
        // has index 3, which picks 5 from the points.
        Assert.Equal([5, 5, 0, 0], new[] { "A", "B", "AB", "A " }.Select(id => counter.GetScore(feast.GetTierInForce(-1)!.GetHunterIds(), id, legendary)));
        Assert.Equal("C", feast.GetTierInForce(1)!.HunterId);
        // Without hunters the score is 0, so a caller may pass null.
        Assert.Equal(0, counter.GetScore(null, "A", legendary));
    }

    /// <summary>
    /// Keeps both worlds in memory. A null Cached means that nothing was downloaded, and since
    /// deleting sets it to null, a test can see that the factory threw the copy away.
    /// </summary>
    private sealed class Source : IWorldSource
    {
        public string? Cached { get; set; }
        public string BuiltIn { get; init; } = "";

        public string? ReadCachedWorld() => Cached;
        public void DeleteCachedWorld() => Cached = null;
        public string ReadBuiltInWorld() => BuiltIn;
    }
}
