using Ostrel.Logic.Definitions;

namespace Ostrel.Balance;

/// <summary>How the starting deck does in every mission of the map, at the level that the mission expects.</summary>
internal static class MissionReport
{
    private const int Cores = 4;

    /// <param name="from">The first chapter that is played.</param>
    public static void Print(Data data, int battlesPerMission, int from)
    {
        var deck = data.StartingGear.Select(item => item.Value).Where(data.Units.ContainsKey).ToList();
        var battles = new Battles(data);
        var level = 1;
        Console.WriteLine("| mission | opponent | level | won | seconds |\n|---|---|---|---|---|");
        foreach (var mission in data.Missions.Values.Where(mission => mission.MissionType != MissionTypes.Event && mission.League >= from).OrderBy(mission => (mission.League, mission.Tier, mission.Order)))
        {
            // Scripted opponents state the level; those between them go by the last one.
            level = mission.EnemyTeam?.Level ?? level;
            var outcomes = new Outcome[battlesPerMission];
            Parallel.For(0, battlesPerMission, new ParallelOptions { MaxDegreeOfParallelism = Cores }, battle =>
                outcomes[battle] = battles.Campaign(mission, deck, level, battle));
            var won = outcomes.Count(outcome => outcome.Result == Result.Won) * 100.0 / battlesPerMission;
            Console.WriteLine($"| {mission.Id} | {mission.EnemyTeam?.Name ?? "another player"} | {level} | {won:0} % | {outcomes.Average(outcome => outcome.Seconds):0} |");
        }
    }
}
