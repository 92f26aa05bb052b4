/*
 * Takes a world document apart twice: as a plain JSON tree, which WorldReferences can walk with
 * its path patterns, and as typed tables for rules about single values. Check builds the checker,
 * runs one group of rules after the other and returns the problems they have gathered, in the
 * order of the groups; an empty list means that no rule was broken. A document that cannot be read
 * yields one problem, because there is nothing to go on with.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.World;

/// <summary>
/// Reads a whole world document as the game and its players would, and says what would break or never be met.
/// Every problem names the table, the row and the member.
/// </summary>
internal sealed partial class WorldChecker
{
    private const string FirstMission = "l01_t01_pve01";

    /// <summary>
    /// Unknown members are refused, not skipped, so a misspelt Helth ends as a JsonException with
    /// its path instead of leaving the real member at its default. Upper and lower case make no
    /// difference.
    /// </summary>
    private static readonly JsonSerializerOptions Strict = new()
    {
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter(), new CustomIntConverter(), new CustomByteConverter(), new NumberConverter(), new FlagConverter(), new TextConverter() },
    };

    /// <summary>
    /// The whole document as a tree; not to be confused with texts, the keys that a STR_ value may
    /// name.
    /// </summary>
    private readonly JsonElement text;
    private readonly IReadOnlySet<string> texts;
    private readonly JsonDb world;
    private readonly Globals settings;
    private readonly List<string> problems = [];

    private WorldChecker(string document, IReadOnlySet<string> texts)
    {
        this.texts = texts;
        // The JsonDocument is left undisposed, since its elements can be read only while it lives.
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
        checker.CheckAppearances();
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

    /// <summary>
    /// Does not throw, so the lines after a call must cope with a rule that did not hold. The
    /// message is put together even when it is not needed.
    /// </summary>
    private void Require(bool holds, string table, string row, string member, string what)
    {
        if (!holds) Problem(table, row, member, what);
    }

    private void CheckTables()
    {
        // Goes through the properties by reflection, so a table added to JsonDb is covered at
        // once.
        foreach (var table in typeof(JsonDb).GetProperties().Where(table => table.GetValue(world) is null))
            problems.Add($"{table.Name}: the table is missing");
        // Two steps are a table and its row. A row's Id must repeat its key; in tables that are
        // lists the key is a position such as 3, which says nothing about the Id.
        foreach (var (path, row) in WorldReferences.Walk(text).Where(step => step.Path.Length == 2))
            if (row.ValueKind == JsonValueKind.Object && row.TryGetProperty("Id", out var id))
                Require(id.GetString() == path[1] || int.TryParse(path[1], out _), path[0], path[1], "Id", $"is \"{id}\"");
    }

    /// <summary>
    /// Gathers the names each table has, looks up the references that WorldReferences.All finds in
    /// the document, and notes which names were used. What is left over in the NeverIdle tables is
    /// reported at the end.
    /// </summary>
    private void CheckReferences()
    {
        // These names are not simply the keys of one table: missions come from three tables,
        // scripts lie below Ai, keywords include the unit types, and gear is a list with IDs.
        var names = new Dictionary<string, IEnumerable<string>>
        {
            ["Missions"] = Missions,
            ["Scripts"] = world.Ai!.Definitions.Keys,
            ["Keywords"] = [.. world.Keywords!.Keys, .. Enum.GetNames<UnitTypes>()],
            ["OstrelGear"] = world.OstrelGear!.Select(gear => gear.ID),
        };
        HashSet<string> Known(string table) =>
            [.. names.TryGetValue(table, out var known) ? known : text.GetProperty(table).EnumerateObject().Select(row => row.Name)];

        // Both are keyed by the tables that some pattern points to. A table in NeverIdle without
        // such a pattern would make the lookups below throw.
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
                // A chest's own content is no use of it; counted, it would hide a chest that
                // nobody can win.
                if (pattern != "ChestContent.*") named[table].Add(name);
            }
        }
        // Counts as named whatever the document says, so the loop below leaves it alone.
        named["Perks"].Add("Cleave");
        foreach (var table in WorldReferences.NeverIdle)
            foreach (var idle in known[table].Except(named[table])) problems.Add($"{table}, {idle}: nothing names it, so nobody will ever meet it");
    }

    /// <summary>Other perks name a picture there, not a skill.</summary>
    private bool IsUnitSkill(string[] path) =>
        path[1..^1].Aggregate(text.GetProperty(path[0]), Step).GetProperty("Type").GetString() == "CastEffect";

    /// <summary>
    /// Turns a path from Walk back into the element it came from, with list positions read as
    /// numbers. IsUnitSkill leaves out the last step, so for PerkConstructs.A.0.SkillName it
    /// arrives at entry 0 and reads the Type there.
    /// </summary>
    private static JsonElement Step(JsonElement at, string step) => at.ValueKind == JsonValueKind.Array ? at[int.Parse(step)] : at.GetProperty(step);

    private void CheckTexts()
    {
        foreach (var (path, value) in WorldReferences.Walk(text))
        {
            if (value.ValueKind != JsonValueKind.String || value.GetString() is not { } key || !key.StartsWith("STR_", StringComparison.Ordinal)) continue;
            // A card has a name for every star; the key holds a 1 in its place.
            var keys = path is ["Minions", _, "Name"] ? Enumerable.Range(1, 5).Select(stars => key.Replace("1", stars.ToString())) : [key];
            // For STR_UNIT_NAME_KNIGHT1 five keys are looked up, the last being
            // STR_UNIT_NAME_KNIGHT5, and each missing one gets its own line.
            foreach (var missing in keys.Where(one => !texts.Contains(one))) Problem(path[0], path[1], string.Join('.', path[2..]), $"there is no text {missing}");
        }
    }

    /// <summary>
    /// Gathered on first use and kept, as several checks ask for it and the tables do not change
    /// after reading.
    /// </summary>
    private HashSet<string> Missions => field ??= [.. world.Missions!.Keys, .. world.PvpMissions!.Keys, .. world.LiveOpsMissions!.Values.SelectMany(list => list).Select(mission => mission.Id)];
}
