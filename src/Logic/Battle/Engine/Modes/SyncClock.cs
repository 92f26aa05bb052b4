using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;
using static Ostrel.Logic.Protocol.RealTime.SyncPvpBattle;

namespace Ostrel.Logic.Battle.Engine.Modes;

/// <summary>
/// Tells how far a real-time battle may go on. The server says again and again up to which battle time every play is known;
/// the battle never runs past that, so no play can come too late, and follows as closely and evenly as the line allows.
/// </summary>
public sealed class SyncClock
{
    /// <summary>What the battle keeps in hand, so that it does not stop whenever a message takes a little longer.</summary>
    private const int Reserve = 20;

    /// <summary>Over how long the least that was in hand is looked at.</summary>
    private const int Window = 1000;

    /// <summary>A battle that stands still for so long is seen to.</summary>
    private const int Standstill = 1000;

    private readonly TimeProvider time;
    private int known;
    private double played;
    private long? last;
    private double leastInHand;
    private double leastSoFar = double.MaxValue;
    private double windowLeft = Window;
    private double standing;

    public SyncClock(IPvpServerConnection server, TimeProvider time)
    {
        this.time = time;
        server.SetHandler(EventType.Pinged, Hear);
        server.SetHandler(EventType.Disconnected, _ => GoOn());
        server.SetHandler(EventType.BattleUpdated, message =>
        {
            if (SyncPvpBattle.From(message).State is BattleState.Finished or BattleState.Cancelled)
                GoOn();
        });
    }

    /// <summary>Whether the battle has stopped, as the server is not heard any more.</summary>
    public bool IsHeldUp => standing > Standstill;

    /// <summary>What the battle has to run to the next frame, in milliseconds.</summary>
    public int Advance()
    {
        var now = time.GetTimestamp();
        var elapsed = last is { } before ? time.GetElapsedTime(before, now).TotalMilliseconds : 0;
        last = now;

        // Who has fallen behind hurries, the more the farther; who lives from hand to mouth slows down a little.
        var done = (int)played;
        played += elapsed * Math.Max(0.9, 1 + (leastInHand - Reserve) / Window);
        Watch(known - played, elapsed);
        played = Math.Min(played, known);
        standing = played < known ? 0 : standing + elapsed;
        return (int)played - done;
    }

    private void Watch(double inHand, double elapsed)
    {
        leastSoFar = Math.Min(leastSoFar, inHand);
        windowLeft -= elapsed;
        if (windowLeft > 0)
            return;
        (leastInHand, leastSoFar, windowLeft) = (Math.Max(0, leastSoFar), double.MaxValue, Window);
    }

    /// <summary>No play comes any more, and it takes a step for the battle to notice.</summary>
    private void GoOn() => known += 2 * BattleLogic.FRAME_LIMIT_MS;

    private void Hear(PvpServerEvent message)
    {
        if (message.Payload?["time"] is { } until)
            known = Math.Max(known, until.GetValue<int>());
    }
}
