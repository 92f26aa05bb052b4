using Ostrel.Logic.Definitions;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Rules;

/// <summary>The player's way over the map.</summary>
internal static class Map
{
    /// <summary>Missions of the chapters behind the player count as won without a record.</summary>
    public static bool HasWon(this Visit visit, string missionId) =>
        visit.Progress.Records.Exists(won => won.MissionId == missionId)
        || visit.Data.Missions.TryGetValue(missionId, out var mission) && mission.League >= 1 && mission.League < visit.Progress.MapLeague;

    public static bool IsOpen(this Visit visit, Mission mission) =>
        mission.League <= visit.Progress.MapLeague
        && (string.IsNullOrEmpty(mission.PreviousMissionId) || visit.HasWon(mission.PreviousMissionId));

    /// <summary>Notes the first win of a mission and opens the next region once the main path of this one is done.</summary>
    public static void NoteWin(this Visit visit, Mission mission)
    {
        var progress = visit.Progress;
        progress.Records.Add(new ProgressSection.MissionWon(mission.Id));
        var regions = visit.Data.MapProgress.ElementAtOrDefault(progress.MapLeague - 1)?.Count ?? 0;
        while (progress.MapRegion < regions && MainPath(visit, progress.MapRegion).All(other => visit.HasWon(other.Id)))
            progress.MapRegion++;
    }

    private static IEnumerable<Mission> MainPath(Visit visit, int region) => visit.Data.Missions.Values.Where(mission =>
        mission.League == visit.Progress.MapLeague && mission.Tier == region && mission.MissionType is (MissionTypes.MapMain or MissionTypes.MapPvp));
}
