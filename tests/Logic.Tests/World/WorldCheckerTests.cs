/*
 * Proves the checker from both sides: the game's own world with its English texts must give no
 * problem at all, and the same world with a single member spoilt must give the problem that
 * belongs to it. The spoiling happens on a parsed copy, which goes through WorldChecker.Check like
 * the real one.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.World;

public sealed class WorldCheckerTests
{
    /// <summary>
    /// Put together once and shared as a string; each case parses its own copy, so no change
    /// reaches the next case.
    /// </summary>
    private static readonly string Document = WorldFolder.Join(WorldFolder.In(GameContent.Folder));
    private static readonly HashSet<string> Texts = ReadTexts();

    [Fact]
    public void Nothing_in_the_games_own_world_would_break_or_never_be_met()
    {
        var problems = WorldChecker.Check(Document, Texts);
        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }

    /// <summary>
    /// Each case holds a path, the new value as JSON, hence the inner quotes, and the beginning of
    /// the expected line; null removes the member. Numbers in the expectations, such as 8 leagues
    /// and 20 levels, follow from the game's world and change with it.
    /// </summary>
    [Theory]
    [InlineData("Minions.Knight1.Faction", "\"Vilagers\"", "Minions, Knight1, Faction: there is no \"Vilagers\" in Factions")]
    [InlineData("Minions.Knight1.EnergyCost", "11", "Minions, Knight1, EnergyCost: can never be paid")]
    [InlineData("Minions.Knight1.Name", "\"STR_UNIT_NAME_NIGHT1\"", "Minions, Knight1, Name: there is no text STR_UNIT_NAME_NIGHT2")]
    [InlineData("Minions.Knight1.Helth", "4", "$.Minions.Knight1.Helth: ")]
    [InlineData("MinionPerks.Goblin1", """[{ "Perk": "Open_Door", "Star": 1 }]""", "MinionPerks, Goblin1, Goblin1 calls Goblin1: nobody may call themselves")]
    [InlineData("Missions.l01_t01_pve02.UnlocksThrough", "\"l01_t01_pve03\"", "Missions, l01_t01_pve02, UnlocksThrough: the road comes from \"l01_t01_pve01\"")]
    [InlineData("Ai.Definitions.l01_t01_pve02.States.0.FixedSpawnRate", "[3]", "Ai, l01_t01_pve02, States.0: its lists must be as long as the team, 2")]
    [InlineData("Ai.Definitions.l01_t01_pve01.States.0.FixedSpawnRate", "[18, 0]", "Ai, l01_t01_pve01, EnemyTeam.Grandpa1: never comes")]
    [InlineData("Ai.Definitions.l01_t01_pve02.States.0.Transitions", "[]", "Ai, l01_t01_pve02, States.1: no way leads there")]
    [InlineData("UnitStatsProgression.EpicHP", "[1, 2]", "UnitStatsProgression, Epic, HP: 2 levels instead of 20")]
    [InlineData("ChestProgression.silver", "[\"silver_1\"]", "ChestProgression, silver, count: needs a chest for each of the 8 leagues")]
    [InlineData("Quests.Daily_Kill30.Tasks", """[{ "Type": "sleptLate", "Count": 1 }]""", "Quests, Daily_Kill30, Tasks: \"sleptLate\" is no task")]
    [InlineData("CustomSettings.default.EnergyPreset.CooldownOverdriveCoef", "0", "CustomSettings, default, EnergyPreset.CooldownOverdriveCoef: below 1")]
    [InlineData("Ai.Definitions.l05_t01_pve01.EnemyTeam.Units.3.UnitId", "\"Healing1\"", "Minions, Shield1, key: nobody ever meets it")]
    [InlineData("MinionPerks.Knight1", null, "Minions, Knight1, MinionPerks: the card has no row there")]
    public void A_slip_is_named_with_its_table_row_and_member(string member, string? value, string expected)
    {
        var world = JsonNode.Parse(Document)!;
        var steps = member.Split('.');
        // Stops one step above the member, because it is set or removed through its holder. A step
        // into a list is a position, like the 0 after States.
        var holder = steps[..^1].Aggregate(world, static (node, step) => node is JsonArray list ? list[int.Parse(step)]! : node[step]!);
        // Setting a name that is not there adds it; that is how Helth comes into the row.
        if (value is null) holder.AsObject().Remove(steps[^1]);
        else holder[steps[^1]] = JsonNode.Parse(value);

        // One slip may break several rules, and a reading error ends in the library's words, so
        // only the start of one line is compared.
        Assert.Contains(WorldChecker.Check(world.ToJsonString(), Texts), problem => problem.StartsWith(expected, StringComparison.Ordinal));
    }

    /// <summary>
    /// Runs while the class is initialised, so a key that comes twice, even in two different files,
    /// or an empty text fails the tests before they begin.
    /// </summary>
    private static HashSet<string> ReadTexts()
    {
        var texts = new HashSet<string>();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(GameContent.Folder, "Texts/Texts_English"), "*.json"))
            foreach (var text in JsonDocument.Parse(File.ReadAllText(file)).RootElement.EnumerateObject())
            {
                Assert.True(texts.Add(text.Name), $"{file}: {text.Name} is given twice");
                Assert.False(string.IsNullOrEmpty(text.Value.GetString()), $"{file}: {text.Name} is empty");
            }
        return texts;
    }
}
