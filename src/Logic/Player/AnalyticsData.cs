namespace Ostrel.Logic.Player;

/// <summary>Counters that the server keeps for analytics. Times are milliseconds.</summary>
public sealed class AnalyticsData
{
    public long LastSessionStartTimestamp { get; set; }
    public long SessionNumber { get; set; }
    public long TotalTimeInGameInPreviousSessions { get; set; }
    public long PvpMatchesPlayed { get; set; }
    public long PveMatchesPlayed { get; set; }
    public int PaymentCount { get; set; }

    /// <summary>Total play time up to the given Unix second.</summary>
    public long TimeInGame(long utcNow) => TotalTimeInGameInPreviousSessions + utcNow * 1000 - LastSessionStartTimestamp;
}
