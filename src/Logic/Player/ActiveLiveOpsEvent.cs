namespace Ostrel.Logic.Player;

/// <summary>Whoever has so many points in an event waits there until a time comes.</summary>
public interface IEventPhase
{
    int PointLimit { get; }
    long UnlocksAt { get; }
}

/// <summary>Where the player stands in a timed event. Times are milliseconds.</summary>
public sealed class ActiveLiveOpsEvent
{
    public string Id { get; set; } = "";

    /// <summary>Points.</summary>
    public int Progress { get; set; }

    public Statuses Status { get; set; }
    public long StartTime { get; set; }
    public long EndTime { get; set; }
    public long GraceEndTime { get; set; }
    public int Stamina { get; set; }
    public long LastStaminaTick { get; set; }

    /// <summary>Index of the last claimed reward tier, -1 for none.</summary>
    public int RewardTierClaimed { get; set; }

    public int PeriodLenght { get; set; }
    public int PeriodUses { get; set; }
    public List<Phase> Phases { get; set; } = [];

    public enum Statuses
    {
        UNSUPPORTED = 0,
        WAITING = 1,
        READY = 2,
        ONGOING = 3,
        CLOSING = 4,
        CLOSED = 5,
    }

    public sealed class Phase : IEventPhase
    {
        public long UnlocksAt { get; set; }
        public int PointLimit { get; set; }
    }
}
