using System.Globalization;
using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions;

namespace Ostrel.Balance;

/// <summary>How players with the decks that they have by then do in every mission of the map.</summary>
internal sealed class MissionReport(Data data, int battlesPerMission)
{
    /// <summary>How much an opponent's strength changes after the first battle. Later ones change it less and less.</summary>
    private const double FirstStep = 0.2;

    private readonly Battles battles = new(data);
    private readonly Course course = new(data);

    /// <summary>A row for each region, the missions' percentages in the order of the road.</summary>
    /// <param name="from">The first chapter that is played.</param>
    public void Print(int from)
    {
        Console.WriteLine("| chapter, region | deck | won on the road | in the camp | winners never hit | seconds |\n|---|---|---|---|---|---|");
        foreach (var region in Map().Where(mission => mission.League >= from).GroupBy(static mission => (mission.League, mission.Tier)))
        {
            var played = region.Select(mission => (Mission: mission, Outcomes: Play(mission))).ToLookup(static row => row.Mission.MissionType == MissionTypes.MapCamp);
            var all = played.SelectMany(static rows => rows).SelectMany(static row => row.Outcomes).ToList();
            Console.WriteLine($"| {region.Key.League}, {region.Key.Tier} | {course.DeckAt(region.First()):0}–{course.DeckAt(region.Last()):0} | {Won(played[false])} | {Won(played[true])} | {Untouched(all):0} % | {all.Average(static outcome => outcome.Seconds):0} |");
        }

        static string Won(IEnumerable<(Mission Mission, Outcome[] Outcomes)> rows) => string.Join(' ', rows.Select(static row => $"{Wins(row.Outcomes):0}").DefaultIfEmpty("–"));
    }

    /// <summary>A row for each of some missions.</summary>
    public void Print(IEnumerable<string> missions)
    {
        Console.WriteLine("| mission | opponent | deck | won | winners never hit | seconds |\n|---|---|---|---|---|---|");
        foreach (var mission in Map().Where(mission => missions.Any(mission.Id.StartsWith)))
        {
            var outcomes = Play(mission);
            Console.WriteLine($"| {mission.Id} | {mission.EnemyTeam?.Name ?? "another player"} | {course.DeckAt(mission):0.0} | {Wins(outcomes):0} % | {Untouched(outcomes):0} % | {outcomes.Average(static outcome => outcome.Seconds):0} |");
        }
    }

    /// <summary>
    /// Opponents get a little weaker with each battle that they win and stronger with each that they lose, until they are beaten
    /// as often as the course has it. Then that is written down.
    /// </summary>
    /// <param name="worldFolder">Where the definitions lie.</param>
    /// <param name="isMeant">Whose opponents.</param>
    public void Tune(string worldFolder, Func<Mission, bool> isMeant)
    {
        var missions = Map().Where(isMeant).ToList();
        Parallel.ForEach(missions, Battles.AtOnce, Tune);
        foreach (var mission in missions)
        {
            var (table, value) = mission.EnemyTeam is { } team ? ("Ai", $"{team.SpawnPressure}") : ("PvpMissions", $"{mission.TeamPower}–{mission.MaxTeamPower}");
            var file = Path.Combine(worldFolder, table, $"Chapter{mission.League}.json");
            var json = File.ReadAllText(file);
            json = mission.EnemyTeam is null
                ? Replace(Replace(json, "TeamPower", mission.TeamPower), "MaxTeamPower", mission.MaxTeamPower)
                : Replace(json, "SpawnPressure", mission.EnemyTeam.SpawnPressure);
            File.WriteAllText(file, json);
            Console.WriteLine($"{mission.Id}: {value}");

            string Replace(string text, string field, float number) =>
                new Regex($"(\"{mission.Id}\": {{.*?\"{field}\": )[0-9.]+", RegexOptions.Singleline).Replace(text, $"${{1}}{number.ToString(CultureInfo.InvariantCulture)}", 1);
        }
    }

    private void Tune(Mission mission)
    {
        var (team, power, most) = (mission.EnemyTeam, mission.TeamPower, mission.MaxTeamPower);
        var pressure = team?.SpawnPressure ?? 0;
        var (strength, sum) = (0.0, 0.0);
        for (var battle = 0; battle < battlesPerMission; battle++)
        {
            Strengthen(strength);
            strength += FirstStep / Math.Sqrt(battle + 1) * ((int)Play(mission, battle).Result / 2.0 - course.WinsAt(mission));
            // The first half only leads there.
            if (battle >= battlesPerMission / 2) sum += strength;
        }

        Strengthen(sum / (battlesPerMission - battlesPerMission / 2));

        void Strengthen(double exponent)
        {
            var times = Math.Exp(exponent);
            if (team is not null) team.SpawnPressure = (float)Math.Round(pressure * times, 3);
            else (mission.TeamPower, mission.MaxTeamPower) = ((int)Math.Round(power * times), (int)Math.Round(most * times));
        }
    }

    private IEnumerable<Mission> Map() => data.Missions.Values.Where(mission => mission.League > 0 && mission.MissionType != MissionTypes.Event).OrderBy(Course.PlaceOf);

    private static double Wins(IEnumerable<Outcome> outcomes) => outcomes.Average(static outcome => (int)outcome.Result * 50.0);

    private static double Untouched(IEnumerable<Outcome> outcomes) =>
        outcomes.Where(static outcome => outcome.Result == Result.Won).Select(static outcome => outcome.Health < 1 ? 0.0 : 100).DefaultIfEmpty().Average();

    private Outcome[] Play(Mission mission)
    {
        var outcomes = new Outcome[battlesPerMission];
        Parallel.For(0, battlesPerMission, Battles.AtOnce, battle => outcomes[battle] = Play(mission, battle));
        return outcomes;
    }

    private Outcome Play(Mission mission, int seed)
    {
        var luck = new Random(seed);
        var (player, skill) = course.Meet(mission, luck);
        return battles.Campaign(mission, player, battles.SparringPartner(mission, player.LastKnownLevel, luck), seed, watch: new Learner(skill, luck).Watch);
    }
}
