using System.Collections.Concurrent;
using System.Security.Cryptography;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using Ostrel.Server.Store;

namespace Ostrel.Server.Live;

/// <summary>Where players meet for battles in real time: whoever waits too long fights somebody whom the server plays.</summary>
internal sealed class LiveArena(GameStore store, World world, TimeProvider clock, ILogger log) : IAsyncDisposable
{
    public const string Path = "/live";

    private const string Ticket = "ticket";

    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(4);

    private readonly Settlement settlement = new(store, world, clock);
    private readonly CancellationTokenSource stopping = new();

    /// <summary>By player: who has asked and has not come yet.</summary>
    private readonly ConcurrentDictionary<string, Guest> invited = [];

    private readonly Lock door = new();
    private readonly Dictionary<LiveBattle, Task> battles = [];
    private Seat? waiting;

    /// <summary>Lets the player in once, by a path that nobody can guess.</summary>
    /// <param name="battlefield">Where he could fight.</param>
    public string Invite(UserInfo player, Mission battlefield)
    {
        var ticket = RandomNumberGenerator.GetHexString(32, lowercase: true);
        invited[player.Key] = new Guest(ticket, player, battlefield);
        return $"{Path}?{Ticket}={ticket}";
    }

    /// <summary>The player does not want to wait any longer.</summary>
    public void Withdraw(string player)
    {
        lock (door)
        {
            invited.TryRemove(player, out _);
            if (waiting?.Player.Key == player)
                TurnAway();
        }
    }

    /// <summary>Seats whoever comes with a ticket, and stays with him until he leaves.</summary>
    public async Task Receive(HttpContext context)
    {
        if (!context.WebSockets.IsWebSocketRequest)
            throw new BadHttpRequestException("Live battles are fought over a WebSocket.");
        var ticket = context.Request.Query[Ticket].ToString();
        var guest = invited.Values.FirstOrDefault(guest => guest.Ticket == ticket);
        if (guest is null)
            throw new BadHttpRequestException("This ticket lets nobody in.", StatusCodes.Status403Forbidden);

        using var line = await context.WebSockets.AcceptWebSocketAsync();
        var seat = new Seat(guest.Player, line);
        Place(seat, guest);
        if (await seat.Serve() is { } complaint)
            log.LogWarning("Sent {Player} out of the live arena: {Reason}", guest.Player.Id, complaint);
        lock (door)
        {
            if (waiting == seat)
                waiting = null;
        }
    }

    public async ValueTask DisposeAsync()
    {
        await stopping.CancelAsync();
        Task[] running;
        lock (door)
        {
            TurnAway();
            running = [.. battles.Values];
        }
        await Task.WhenAll(running);
    }

    private void Place(Seat seat, Guest guest)
    {
        lock (door)
        {
            if (!invited.TryRemove(new(guest.Player.Key, guest)))
            {
                // He has withdrawn on his way in, or his ticket was used meanwhile.
                seat.Dismiss();
                return;
            }
            foreach (var battle in battles.Keys)
                battle.Leave(guest.Player.Key);
            if (waiting is { IsGone: false } other && other.Player.Key != seat.Player.Key)
            {
                waiting = null;
                Begin(other, seat, guest.Battlefield);
                return;
            }
            TurnAway();
            waiting = seat;
        }
        _ = SendStandIn(seat, guest.Battlefield);
    }

    private void TurnAway()
    {
        waiting?.Dismiss();
        waiting = null;
    }

    private async Task SendStandIn(Seat seat, Mission battlefield)
    {
        try
        {
            await Task.Delay(LongestWait, clock, stopping.Token);
            var madeUp = await store.Read(connection => new Society(connection, world, clock.GetUtcNow()).FindStandIn(seat.Player));
            lock (door)
            {
                if (waiting != seat)
                    return;
                waiting = null;
                Begin(seat, new Seat(madeUp, null), battlefield);
            }
        }
        catch (OperationCanceledException)
        {
            // The server stops.
            seat.Dismiss();
        }
        catch (Exception error)
        {
            log.LogError(error, "Nobody could be found for a player who waits");
            seat.Dismiss();
        }
    }

    private void Begin(Seat left, Seat right, Mission battlefield)
    {
        var field = new SyncPvpBattle.Field(battlefield.EnvironmentId, battlefield.Length, battlefield.Id, battlefield.Id);
        var battle = new LiveBattle(world, left, right, field, settlement, log);
        left.Battle = right.Battle = battle;
        battles[battle] = Fight(battle);
    }

    private async Task Fight(LiveBattle battle)
    {
        // It may be over at once, but not before it stands among the others.
        await Task.Yield();
        try
        {
            await battle.Run(stopping.Token);
        }
        catch (Exception error)
        {
            log.LogError(error, "A live battle broke off");
        }
        lock (door)
            battles.Remove(battle);
    }

    private sealed record Guest(string Ticket, UserInfo Player, Mission Battlefield);
}
