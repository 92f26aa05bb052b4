/*
 * Turns the events of many players into tables that can be printed as text or drawn elsewhere.
 * Insights.Of runs one method for each question; each picks events by name, groups them and
 * condenses every group into a Row. Percent and Middle do the arithmetic, and NameOf decides which
 * battles count as the same one. The code relies on each player's happenings being in order of
 * time, since first tries, last results and pauses are read from their positions. Keys that an
 * event lacks come back as empty text or 0 and do not fail.
 */
using System.Globalization;
using System.Text;
using Ostrel.Logic.Definitions;

namespace Ostrel.Reports;

/// <summary>An answer in rows.</summary>
/// <param name="Columns">What the figures of each row mean; the first one is drawn as a bar.</param>
internal sealed record Table(string Title, IReadOnlyList<string> Columns, IReadOnlyList<Row> Rows)
{
    /// <summary>
    /// Padding only fills up and never cuts: a name of 30 characters pushes the figures of its row
    /// 4 places to the right.
    /// </summary>
    private const int NameWidth = 26;
    private const int Width = 12;

    public override string ToString()
    {
        var text = new StringBuilder($"{Title}\n");
        text.Append(new string(' ', NameWidth)).AppendJoin("", Columns.Select(static column => column.PadLeft(Width))).AppendLine();
        foreach (var row in Rows) text.Append(row.Name.PadRight(NameWidth)).AppendJoin("", row.Figures.Select(static figure => Write(figure).PadLeft(Width))).AppendLine();
        return text.ToString();
    }

    /// <summary>
    /// Whole figures lose their decimal, others keep one: 12 gives "12" and 12.34 gives "12.3",
    /// with a point in every culture.
    /// </summary>
    public static string Write(double figure) => figure.ToString(figure == Math.Floor(figure) ? "0" : "0.0", CultureInfo.InvariantCulture);
}

/// <summary>
/// Figures stand in the order of the table's Columns, and nothing checks that their numbers agree.
/// The first figure also sets the length of the bar, so a row needs at least one.
/// </summary>
internal sealed record Row(string Name, params IReadOnlyList<double> Figures);

/// <summary>What one wants to know of many players.</summary>
internal static class Insights
{
    /// <summary>What was met less often says little.</summary>
    private const int FewestBattles = 3;
    /// <summary>
    /// In seconds; a pause of exactly this length is already left out.
    /// </summary>
    private const double LongestPause = 600;

    /// <summary>What battles against players on the map name as their arena.</summary>
    private const string MapArena = "Map";

    /// <summary>
    /// Keys under which a menu_performance event holds its frame rates; each gets a row of its own
    /// in Speed.
    /// </summary>
    private static readonly string[] Sections = ["CardsContent", "ShopContent", "YVArenaContent"];

    public static IReadOnlyList<Table> Of(IReadOnlyList<PlayerReport> players) =>
    [
        Stops(players), Lessons(players), Regions(players), Missions(players), Lengths(players), Cards(players), Speed(players), Loading(players), Answers(players),
    ];

    /// <summary>Where players are when they stop: how many came so far, after how long, how many no further, and whether that was after a defeat.</summary>
    private static Table Stops(IReadOnlyList<PlayerReport> players)
    {
        // The highest max_level in any of a player's events is where he stopped. Without such a
        // number it is 0.
        var ends = players.Select(static player => (Player: player, Highest: (int)player.Happenings.Select(StageOf).DefaultIfEmpty().Max())).ToList();
        return new Table("How far players come", ["reached", "minutes", "stopped", "stopped %", "defeated %"], [.. ends.Select(static end => end.Highest).Distinct().Order().Select(stage =>
        {
            // Only stages at which somebody stopped get a row. If four players end at 0, 2, 2 and
            // 5, the row of stage 2 has 3 reached and 2 stopped, thus 66.7 %. In the last row
            // everybody who reached it has stopped, so it shows 100 %.
            var (reached, stopped) = (ends.FindAll(end => end.Highest >= stage), ends.FindAll(end => end.Highest == stage));
            // Only the very last battle of a player decides. Whoever has fought none does not
            // count as defeated.
            var defeated = stopped.Count(static end => end.Player.Of("level_end").LastOrDefault()?.Text("level_result") == "failed");
            return new Row(
                stage < 1 ? "no stage won" : $"stage {stage}",
                reached.Count, Middle(reached.Select(end => end.Player.MinutesUntil(happening => StageOf(happening) >= stage))), stopped.Count, Percent(stopped.Count, reached.Count), Percent(defeated, stopped.Count));
        })]);

        static double StageOf(Happening happening) => happening.Number("max_level");
    }

    /// <summary>
    /// Distinct is applied to each player before the parts are counted, so a lesson that somebody
    /// repeats counts once for him. With 3 of 4 players a part shows 75 %.
    /// </summary>
    private static Table Lessons(IReadOnlyList<PlayerReport> players) => new("Lessons finished", ["players", "of all %"],
    [
        .. players.SelectMany(static player => player.Of("tutorial_step").Select(static step => step.Text("part")).Distinct())
            .CountBy(static part => part).OrderByDescending(static part => part.Value)
            .Select(part => new Row(part.Key, part.Value, Percent(part.Value, players.Count))),
    ]);

    /// <summary>A region's missions together: each alone is met too seldom to tell how hard the way is.</summary>
    private static Table Regions(IReadOnlyList<PlayerReport> players)
    {
        // The first seven characters of a mission's name are its region, so names that pass the
        // filter below must be at least that long.
        const int nameLength = 7;
        // One entry for each player and mission, with his results in the order in which he fought.
        // A mission that one player tries ten times thus weighs no more than one he tries once.
        var missions = players.SelectMany(static player => player.Of("level_end").GroupBy(NameOf).Where(static battles => battles.Key.StartsWith("l0", StringComparison.Ordinal) && !battles.Key.StartsWith("l00", StringComparison.Ordinal))
            .Select(battles => (Player: player, Region: battles.Key[..nameLength], Won: battles.Select(static battle => battle.Text("level_result") == "passed").ToList())));
        // Lost, lost, won counts under "of three" but not under "first won"; a victory at the
        // fourth try counts under neither. The shares are of pairs of player and mission, while
        // the last column counts each player once.
        return new Table("How hard each region is", ["first won %", "of three %", "players"],
        [
            .. missions.GroupBy(static mission => mission.Region).OrderBy(static region => region.Key, StringComparer.Ordinal).Select(static region => new Row(
                region.Key,
                Percent(region.Count(static mission => mission.Won[0]), region.Count()),
                Percent(region.Count(static mission => mission.Won.Take(3).Contains(true)), region.Count()),
                region.Select(static mission => mission.Player).Distinct().Count())),
        ]);
    }

    /// <summary>Whoever has lost once will hardly win with the same deck: the first try tells more than all of them.</summary>
    private static Table Missions(IReadOnlyList<PlayerReport> players) => new("Battles that are lost most", ["first lost %", "lost %", "left %", "battles", "seconds"],
    [
        .. players.SelectMany(static player => player.Of("level_end")).GroupBy(NameOf)
            .Where(static mission => mission.Count() >= FewestBattles)
            .Select(mission => new Row(
                mission.Key,
                Percent(players.Count(player => FirstTry(player, mission.Key) == "failed"), players.Count(player => FirstTry(player, mission.Key) is not null)),
                Percent(mission.Count(static battle => battle.Text("level_result") == "failed"), mission.Count()),
                Percent(mission.Count(static battle => battle.Text("level_result") == "not finished"), mission.Count()),
                mission.Count(),
                Middle(mission.Select(Seconds))))
            .OrderByDescending(static row => row.Figures[0]).Take(20),
    ]);

    /// <summary>
    /// One row for each level_mode, then one for the pauses between battles, which have no mode and
    /// are gathered over all players.
    /// </summary>
    private static Table Lengths(IReadOnlyList<PlayerReport> players) => new("How long battles last, in seconds", ["half", "nine in ten", "battles"],
    [
        .. players.SelectMany(static player => player.Of("level_end")).GroupBy(static battle => battle.Text("level_mode"))
            .Select(static mode => new Row(mode.Key, Middle(mode.Select(Seconds)), Middle(mode.Select(Seconds), 0.9), mode.Count())),
        Between([.. players.SelectMany(Pauses)]),
    ]);

    /// <summary>What lies between the end of a battle and the next one. Whoever was away for long has not waited.</summary>
    private static IEnumerable<double> Pauses(PlayerReport player)
    {
        // Other events are dropped first, so that whatever happens in the menu does not part an
        // end from the next start.
        var battles = player.Happenings.Where(static happening => happening.Name is "level_start" or "level_end").ToList();
        // Each event is paired with its successor, and only an end followed by a start is a pause.
        // Start, end, start, end gives three pairs, of which the middle one stays. Two starts in a
        // row yield nothing.
        return battles.Zip(battles.Skip(1))
            .Where(static pair => pair is ({ Name: "level_end" }, { Name: "level_start" }))
            .Select(static pair => (pair.Second.Time - pair.First.Time).TotalSeconds).Where(static seconds => seconds < LongestPause);
    }

    private static Row Between(List<double> pauses) => new("from one to the next", Middle(pauses), Middle(pauses, 0.9), pauses.Count);

    private static Table Cards(IReadOnlyList<PlayerReport> players)
    {
        // Each of these events is one card in one battle and carries the battle's result itself.
        // The share is therefore taken of all level_end events: 30 entries in 40 battles make 75
        // %.
        var battles = players.SelectMany(static player => player.Of("level_end_unit")).ToList();
        var all = players.Sum(static player => player.Of("level_end").Count());
        return new Table("Cards in the team", ["of battles %", "won %", "level"],
        [
            .. battles.GroupBy(static card => card.Text("unit_id")).OrderByDescending(static card => card.Count())
                .Select(card => new Row(
                    card.Key, Percent(card.Count(), all), Percent(card.Count(static battle => battle.Text("level_result") == "passed"), card.Count()), card.Average(static battle => battle.Number("unit_level")))),
        ]);
    }

    private static Table Speed(IReadOnlyList<PlayerReport> players)
    {
        var battles = players.SelectMany(static player => player.Of("battle_performance")).Select(static battle => battle.Number("fps")).ToList();
        // One event holds figures for several sections. A section that is missing reads as 0 and
        // is filtered out below, or it would drag the middle down.
        var menus = players.SelectMany(static player => player.Of("menu_performance")).ToList();
        // Here the low end shows the bad cases, so the second column takes the place 0.1, where
        // tables of waiting times take 0.9.
        return new Table("Frames a second", ["half", "one in ten", "measured"],
        [
            new Row("battles", Middle(battles), Middle(battles, 0.1), battles.Count),
            .. Sections.Select(section => (section, menus.Select(menu => menu.Number(section)).Where(static fps => fps > 0).ToList()))
                .Select(static menu => new Row(menu.section, Middle(menu.Item2), Middle(menu.Item2, 0.1), menu.Item2.Count)),
        ]);
    }

    /// <summary>
    /// Any event whose name ends in _load_time gets a row, so a new one appears without a change
    /// here. Durations are multiplied by 1000: 0.35 becomes 350.
    /// </summary>
    private static Table Loading(IReadOnlyList<PlayerReport> players) => new("Waiting, in milliseconds", ["half", "nine in ten", "times"],
    [
        .. players.SelectMany(static player => player.Happenings).Where(static happening => happening.Name.EndsWith("_load_time", StringComparison.Ordinal)).GroupBy(static load => load.Name)
            .Select(static load => (load.Key, Times: load.Select(static time => time.Number("duration") * 1000).ToList()))
            .Select(static load => new Row(load.Key.Replace("_load_time", "", StringComparison.Ordinal), Middle(load.Times), Middle(load.Times, 0.9), load.Times.Count)),
    ]);

    /// <summary>They are asked once, when they have come some way.</summary>
    private static Table Answers(IReadOnlyList<PlayerReport> players)
    {
        // The share is of the answers given, not of all players, so those without an answer do not
        // lower it.
        var answers = players.SelectMany(static player => player.Of("like_game")).Select(static answer => answer.Text("like")).ToList();
        return new Table("Whether players like it", ["of all %", "players"], [.. answers.CountBy(static answer => answer).Select(answer => new Row(answer.Key, Percent(answer.Value, answers.Count), answer.Value))]);
    }

    /// <summary>The mission, or else the arena: its battles are fought on the battlefields of missions.</summary>
    private static string NameOf(Happening battle) => battle.Text("level_mode") == nameof(BattleModes.Sync) ? "live arena"
        : battle.Text("level_arena_name") is "" or MapArena ? battle.Text("level_name")
        : battle.Text("level_arena_name");

    /// <summary>
    /// Null only if the player never fought this battle. Missions depends on that to divide by
    /// those who met it, not by everybody.
    /// </summary>
    private static string? FirstTry(PlayerReport player, string mission) => player.Of("level_end").FirstOrDefault(battle => NameOf(battle) == mission)?.Text("level_result");

    private static double Seconds(Happening battle) => battle.Number("level_duration") / 1000;

    /// <summary>
    /// Multiplying by 100.0 first keeps the division from being one of integers: 1 of 3 gives 33.3.
    /// With nothing to divide by, the share is 0.
    /// </summary>
    private static double Percent(int part, int all) => all == 0 ? 0 : 100.0 * part / all;

    /// <summary>
    /// Takes the value that stands at the given part of the sorted list, without averaging
    /// neighbours. Of four values, 0.5 picks index 2, the upper of the two in the middle; of ten,
    /// 0.9 picks index 9, the largest. The limit keeps a place of 1 inside the list, and an empty
    /// list gives 0.
    /// </summary>
    private static double Middle(IEnumerable<double> values, double place = 0.5)
    {
        var sorted = values.Order().ToList();
        return sorted.Count == 0 ? 0 : sorted[(int)Math.Min(sorted.Count - 1, sorted.Count * place)];
    }
}
