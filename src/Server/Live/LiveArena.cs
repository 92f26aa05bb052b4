using System.Collections.Concurrent;
using System.Security.Cryptography;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Live;

/// <summary>Where players meet for battles in real time: whoever waits too long fights somebody whom the server plays.</summary>
internal sealed class LiveArena(GameStore store, World world, TimeProvider clock, ILogger log) : IAsyncDisposable
{
    public const string Path = "/live";

    private const string Player = "player";
    private const string Ticket = "ticket";

    /// <summary>From the invitation until the player must have come.</summary>
    private static readonly TimeSpan LongestWay = TimeSpan.FromMinutes(1);

    /// <summary>Until the server sends somebody whom it plays.</summary>
    private static readonly TimeSpan ShortestWait = TimeSpan.FromSeconds(4);

    /// <summary>The same while somebody real is here, who may want to fight, too.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(12);

    /// <summary>A friend may have to finish his soup first.</summary>
    private static readonly TimeSpan LongestWaitForFriend = TimeSpan.FromSeconds(45);

    private readonly Settlement settlement = new(store, world, clock);
    private readonly CancellationTokenSource stopping = new();

    /// <summary>By player: who has asked and has not come yet.</summary>
    private readonly ConcurrentDictionary<string, Guest> invited = [];

    /// <summary>
    /// Battles that came to nothing, by player: somebody may come to each only to run away again. After some of them the server plays
    /// the next opponents, and nobody has to find out who spoils it.
    /// </summary>
    private readonly Patience disappointments = new(3, TimeSpan.FromMinutes(10), clock);

    private readonly Lock door = new();
    private readonly Dictionary<LiveBattle, Task> battles = [];

    /// <summary>Who would fight any stranger.</summary>
    private readonly List<Seat> waiting = [];

    /// <summary>By player: who waits for a friend, and for whom.</summary>
    private readonly Dictionary<string, (Seat Seat, string Friend)> appointments = [];

    /// <summary>Lets the player in once, by a path that nobody can guess.</summary>
    /// <param name="battlefield">Where he could fight.</param>
    /// <param name="friend">The key of the only one he wants to fight.</param>
    public string Invite(UserInfo player, Mission battlefield, string? friend = null)
    {
        foreach (var (key, late) in invited)
        {
            if (IsLate(late))
                invited.TryRemove(new(key, late));
        }
        var ticket = RandomNumberGenerator.GetHexString(32, lowercase: true);
        invited[player.Key] = new Guest(ticket, player, battlefield, friend, clock.GetTimestamp());
        return $"{Path}?{Player}={player.Key}&{Ticket}={ticket}";
    }

    /// <summary>Whether that friend has come, or is on his way, to fight this very player.</summary>
    public bool IsWaitingFor(string player, string friend)
    {
        lock (door)
            return invited.TryGetValue(friend, out var guest) && !IsLate(guest) ? guest.Friend == player : appointments.TryGetValue(friend, out var other) && other.Friend == player && !other.Seat.IsGone;
    }

    /// <summary>The friends whom the player lets wait.</summary>
    public List<UserInfo> CallersOf(string player)
    {
        lock (door)
        {
            return [.. invited.Values.Select(static guest => guest.Player).Concat(appointments.Values.Select(static appointment => appointment.Seat.Player))
                .Where(friend => IsWaitingFor(player, friend.Key) && !IsWaitingFor(friend.Key, player))];
        }
    }

    /// <summary>Whether the battle with that key has still to be settled.</summary>
    public bool IsOpen(string battle)
    {
        lock (door)
            return battles.Keys.Any(running => running.Key == battle && !running.IsSettled);
    }

    /// <summary>The player does not want to wait any longer.</summary>
    public void Withdraw(string player)
    {
        lock (door)
        {
            invited.TryRemove(player, out _);
            GetUp(player);
        }
    }

    /// <summary>Seats whoever comes with a ticket, and stays with him until he leaves.</summary>
    public async Task Receive(HttpContext context)
    {
        if (!context.WebSockets.IsWebSocketRequest)
            throw new BadHttpRequestException("Live battles are fought over a WebSocket.");
        var query = context.Request.Query;
        if (!invited.TryGetValue(query[Player].ToString(), out var guest) || guest.Ticket != query[Ticket] || IsLate(guest))
            throw new BadHttpRequestException("This ticket lets nobody in.", StatusCodes.Status403Forbidden);

        using var line = await context.WebSockets.AcceptWebSocketAsync();
        var seat = new Seat(guest.Player, line);
        Place(seat, guest);
        if (await seat.Serve() is { } complaint)
            log.LogWarning("Sent {Player} out of the live arena: {Reason}", guest.Player.Id, complaint);
        lock (door)
        {
            waiting.Remove(seat);
            if (appointments.TryGetValue(guest.Player.Key, out var appointment) && appointment.Seat == seat)
                appointments.Remove(guest.Player.Key);
        }
    }

    public async ValueTask DisposeAsync()
    {
        await stopping.CancelAsync();
        Task[] running;
        lock (door)
        {
            foreach (var seat in waiting.Concat(appointments.Values.Select(static appointment => appointment.Seat)))
                seat.Dismiss();
            waiting.Clear();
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
            // Nobody sits in two places.
            GetUp(guest.Player.Key);
            foreach (var battle in battles.Keys)
                battle.Leave(guest.Player.Key);
            if (guest.Friend is { } friend)
            {
                Meet(seat, friend, guest.Battlefield);
                return;
            }
            if (TakeStranger(seat) is { } other)
            {
                Begin(other, seat, guest.Battlefield);
                return;
            }
            waiting.Add(seat);
        }
        _ = SendStandIn(seat, guest.Battlefield);
    }

    /// <summary>The most alike of those who wait, if both have a chance: there are trophies to lose.</summary>
    private Seat? TakeStranger(Seat seat)
    {
        if (disappointments.IsLostWith(seat.Player.Key))
            return null;
        var other = waiting.Where(other => !other.IsGone && !disappointments.IsLostWith(other.Player.Key)).MinBy(Compare);
        return other is not null && Compare(other) <= Society.StillFair && waiting.Remove(other) ? other : null;

        double Compare(Seat other) => (double)Math.Max(seat.Player.TeamPower, other.Player.TeamPower) / Math.Min(seat.Player.TeamPower, other.Player.TeamPower);
    }

    /// <summary>Two friends fight as soon as both are there.</summary>
    private void Meet(Seat seat, string friend, Mission battlefield)
    {
        var player = seat.Player.Key;
        if (appointments.TryGetValue(friend, out var other) && other.Friend == player && !other.Seat.IsGone)
        {
            appointments.Remove(friend);
            Begin(other.Seat, seat, battlefield, forFun: true);
            return;
        }
        appointments[player] = (seat, friend);
        _ = EndAppointment(seat);
    }

    private async Task EndAppointment(Seat seat)
    {
        await Task.Delay(LongestWaitForFriend, clock, stopping.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        lock (door)
        {
            if (appointments.TryGetValue(seat.Player.Key, out var appointment) && appointment.Seat == seat)
                seat.Dismiss();
        }
    }

    /// <summary>The player waits no longer, for anybody.</summary>
    private void GetUp(string player)
    {
        if (waiting.Find(seat => seat.Player.Key == player) is { } stranger)
        {
            waiting.Remove(stranger);
            stranger.Dismiss();
        }
        if (appointments.Remove(player, out var appointment))
            appointment.Seat.Dismiss();
    }

    private async Task SendStandIn(Seat seat, Mission battlefield)
    {
        try
        {
            await Task.Delay(ShortestWait, clock, stopping.Token);
            if (!disappointments.IsLostWith(seat.Player.Key) && await Ask(society => society.HasCompany(seat.Player.Key)))
                await Task.Delay(LongestWait - ShortestWait, clock, stopping.Token);
            var madeUp = await Ask(society => society.FindStandIn(seat.Player));
            lock (door)
            {
                if (waiting.Remove(seat))
                    Begin(seat, new Seat(madeUp, null), battlefield);
            }
        }
        catch (Exception error)
        {
            if (!stopping.IsCancellationRequested)
                log.LogError(error, "Nobody could be found for a player who waits");
            lock (door)
            {
                // Meanwhile he may fight somebody who came.
                if (waiting.Remove(seat))
                    seat.Dismiss();
            }
        }

        Task<T> Ask<T>(Func<Society, T> question) => store.Read(connection => question(new Society(connection, world, clock.GetUtcNow())));
    }

    /// <param name="forFun">Nobody wins or loses more than the battle, or friends would take turns in winning.</param>
    private void Begin(Seat left, Seat right, Mission battlefield, bool forFun = false)
    {
        var field = new SyncPvpBattle.Field(battlefield.EnvironmentId, battlefield.Length, battlefield.Id, battlefield.Id);
        var battle = new LiveBattle(world, left, right, field, forFun ? null : settlement, log);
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
        {
            battles.Remove(battle);
            foreach (var player in battle.Disappointed.Where(player => !disappointments.IsLostWith(player)))
                disappointments.Take(player);
        }
    }

    private bool IsLate(Guest guest) => clock.GetElapsedTime(guest.Invited) >= LongestWay;

    private sealed record Guest(string Ticket, UserInfo Player, Mission Battlefield, string? Friend, long Invited);
}
