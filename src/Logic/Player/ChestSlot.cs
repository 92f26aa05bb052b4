namespace Ostrel.Logic.Player;

/// <summary>A place for a chest won in the arena. Times are milliseconds.</summary>
public sealed class ChestSlot
{
    /// <summary>So many chests can wait at once.</summary>
    public const int Places = 4;

    /// <summary>The chain by which victories in the arena bring them.</summary>
    public const string Chain = "Default";

    public int SlotId { get; set; }
    public Status ChestStatus { get; set; }
    public long UnlockingFrom { get; set; }
    public long AvailableFrom { get; set; }
    public long ReceivedAt { get; set; }
    public string ChestId { get; set; } = "";
    public int FromLeague { get; set; }
    public int AdWatchesAvailable { get; set; }

    /// <summary>Whether it can be opened; the server may not have been asked since its time has come.</summary>
    /// <param name="now">In Unix milliseconds.</param>
    public bool IsReady(long now) => ChestStatus == Status.Ready || ChestStatus == Status.Unlocking && now > AvailableFrom;

    public enum Status
    {
        Locked = 0,
        Unlocking = 1,
        Ready = 2,
    }
}
