using System.Globalization;
using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions;

namespace Ostrel.Balance;

/// <summary>How players with the decks that they have by then do in every mission of the map.</summary>
internal sealed class MissionReport(Data data, int battlesPerMission)
{
    /// <summary>After so many halvings it is found within two percent.</summary>
    private const int Steps = 7;

    private readonly Battles battles = new(data);
    private readonly Course course = new(data);

    /// <param name="from">The first chapter that is played.</param>
    public void Print(int from)
    {
        Console.WriteLine("| mission | opponent | deck | won | seconds |\n|---|---|---|---|---|");
        foreach (var mission in Map().Where(mission => mission.League >= from))
        {
            var (won, seconds) = Play(mission);
            Console.WriteLine($"| {mission.Id} | {mission.EnemyTeam?.Name ?? "another player"} | {course.DeckAt(mission):0.0} | {100 * won:0} % | {seconds:0} |");
        }
    }

    /// <summary>Makes opponents stronger or weaker until each is beaten as often as the course has it, and writes that down.</summary>
    /// <param name="worldFolder">Where the definitions lie.</param>
    /// <param name="from">The first chapter.</param>
    /// <param name="fromRegion">The first region there.</param>
    public void Tune(string worldFolder, int from, int fromRegion)
    {
        foreach (var mission in Map().Where(mission => (mission.League, mission.Tier).CompareTo((from, fromRegion)) >= 0))
        {
            var (weakest, strongest) = (0.4, 2.5);
            var (team, power, most) = (mission.EnemyTeam, mission.TeamPower, mission.MaxTeamPower);
            var pressure = team?.SpawnPressure ?? 0;
            for (var step = 0; step < Steps; step++)
            {
                var times = Math.Sqrt(weakest * strongest);
                if (team is not null) team.SpawnPressure = (float)Math.Round(pressure * times, 3);
                else (mission.TeamPower, mission.MaxTeamPower) = ((int)(power * times), (int)(most * times));
                if (Play(mission).Won > course.WinsAt(mission)) weakest = times;
                else strongest = times;
            }

            var (table, value) = team is null ? ("PvpMissions", $"{mission.TeamPower}–{mission.MaxTeamPower}") : ("Ai", $"{team.SpawnPressure}");
            var file = Path.Combine(worldFolder, table, $"Chapter{mission.League}.json");
            var json = File.ReadAllText(file);
            json = team is null
                ? Replace(Replace(json, "TeamPower", mission.TeamPower), "MaxTeamPower", mission.MaxTeamPower)
                : Replace(json, "SpawnPressure", team.SpawnPressure);
            File.WriteAllText(file, json);
            Console.WriteLine($"{mission.Id}: {value}");

            string Replace(string text, string field, float number) =>
                new Regex($"(\"{mission.Id}\": {{.*?\"{field}\": )[0-9.]+", RegexOptions.Singleline).Replace(text, $"${{1}}{number.ToString(CultureInfo.InvariantCulture)}", 1);
        }
    }

    private IEnumerable<Mission> Map() => data.Missions.Values.Where(mission => mission.League > 0 && mission.MissionType != MissionTypes.Event).OrderBy(Course.PlaceOf);

    private (double Won, double Seconds) Play(Mission mission)
    {
        var outcomes = new Outcome[battlesPerMission];
        Parallel.For(0, battlesPerMission, Battles.AtOnce, battle =>
        {
            var luck = new Random(battle);
            var player = course.Meet(mission, luck);
            outcomes[battle] = battles.Campaign(mission, player, battles.SparringPartner(mission, player.LastKnownLevel, luck), battle);
        });
        return (outcomes.Average(outcome => (int)outcome.Result / 2.0), outcomes.Average(outcome => outcome.Seconds));
    }
}
