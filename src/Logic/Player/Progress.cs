namespace Ostrel.Logic.Player;

/// <summary>How far the player has come on the map and in battle.</summary>
public sealed class Progress : ICampaignProgress
{
    public int MapLeague { get; set; }
    public int MapRegion { get; set; }
    public int LeaguesFinished { get; set; }
    public HashSet<string> CompletedMissions { get; set; } = [];
    public int MinionsKilled { get; set; }
    public int PveBattlesWon { get; set; }
    public int PvpBattlesWon { get; set; }

    /// <summary>Counts every mission of the chapters behind the player as completed.</summary>
    public void UpdateMapProgress(IData data)
    {
        foreach (var mission in data.Missions.Values)
            if (Campaign.IsBehind(mission, MapLeague)) CompletedMissions.Add(mission.Id);
    }

    public bool HasRecord(string missionId) => CompletedMissions.Contains(missionId);

    public void ResetProgress() => CompletedMissions.Clear();
}
