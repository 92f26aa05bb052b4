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

    /// <param name="from">The first chapter that is played.</param>
    public void Print(int from)
    {
        Console.WriteLine("| mission | opponent | deck | won | of these untouched | seconds |\n|---|---|---|---|---|---|");
        foreach (var mission in Map().Where(mission => mission.League >= from))
        {
            var (won, untouched, seconds) = Play(mission);
            Console.WriteLine($"| {mission.Id} | {mission.EnemyTeam?.Name ?? "another player"} | {course.DeckAt(mission):0.0} | {100 * won:0} % | {100 * untouched:0} % | {seconds:0} |");
        }
    }

    /// <summary>
    /// Opponents get a little weaker with each battle that they win and stronger with each that they lose, until they are beaten
    /// as often as the course has it. Then that is written down.
    /// </summary>
    /// <param name="worldFolder">Where the definitions lie.</param>
    /// <param name="from">The first chapter.</param>
    /// <param name="fromRegion">The first region there.</param>
    public void Tune(string worldFolder, int from, int fromRegion)
    {
        var missions = Map().Where(mission => (mission.League, mission.Tier).CompareTo((from, fromRegion)) >= 0).ToList();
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

    private (double Won, double Untouched, double Seconds) Play(Mission mission)
    {
        var outcomes = new Outcome[battlesPerMission];
        Parallel.For(0, battlesPerMission, Battles.AtOnce, battle => outcomes[battle] = Play(mission, battle));
        return (
            outcomes.Average(outcome => (int)outcome.Result / 2.0),
            outcomes.Where(outcome => outcome.Result == Result.Won).Select(outcome => outcome.Health < 1 ? 0.0 : 1).DefaultIfEmpty().Average(),
            outcomes.Average(outcome => outcome.Seconds));
    }

    private Outcome Play(Mission mission, int seed)
    {
        var luck = new Random(seed);
        var (player, skill) = course.Meet(mission, luck);
        return battles.Campaign(mission, player, battles.SparringPartner(mission, player.LastKnownLevel, luck), seed, watch: new Learner(skill, luck).Watch);
    }
}
