namespace Ostrel.Server.Rules;

/// <summary>The player's way over the map.</summary>
internal static class Map
{
    /// <summary>Notes the first win of a mission, which may open the next region.</summary>
    public static void NoteWin(this Visit visit, Mission mission)
    {
        visit.Progress.Records.Add(new ProgressSection.MissionWon(mission.Id));
        visit.Progress.MapRegion = visit.Campaign.GetReachedTier();
    }
}
