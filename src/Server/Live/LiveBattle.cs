using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;
using static Ostrel.Logic.Protocol.RealTime.PvpServerAction;
using static Ostrel.Logic.Protocol.RealTime.SyncPvpBattle;

namespace Ostrel.Server.Live;

/// <summary>Two players, their lines and the referee between them, from the moment they have met until the battle is settled.</summary>
/// <param name="settlement">Gives and takes what it is about; null when it is only for fun.</param>
internal sealed class LiveBattle(World world, Seat left, Seat right, Field field, Settlement? settlement, ILogger log)
{
    /// <summary>The players' own programs notice first that time is up.</summary>
    private const int Overtime = 5000;

    /// <summary>Whoever runs away sooner gives a victory away, but nobody a fight.</summary>
    private const int ShortestFight = 30_000;

    private static readonly TimeSpan Step = TimeSpan.FromMilliseconds(BattleLogic.FRAME_LIMIT_MS);

    /// <summary>How long a slow machine may load the battle.</summary>
    private static readonly TimeSpan LongestLoading = TimeSpan.FromMinutes(1);

    /// <summary>How long the players may look at the result before the line is closed.</summary>
    private static readonly TimeSpan Aftermath = TimeSpan.FromMinutes(1);

    private readonly Lock turn = new();
    private SyncPvpBattle state = new()
    {
        Key = Guid.NewGuid().ToString("N"),
        Seed = Random.Shared.Next(),
        Player1 = left.Player,
        Player2 = right.Player,
        State = BattleState.Filled,
        Battlefield = field,
    };
    private LiveReferee? referee;
    private TimeSpan work;
    private int plays;
    private string? story;

    /// <summary>The log of a battle that has been fought out. The players' own programs see the end a moment later, and then tell the same.</summary>
    public string? Story
    {
        get
        {
            lock (turn)
                return referee?.Result is null ? null : story ??= JsonSerializer.Serialize(referee.Record);
        }
    }

    public string Key => state.Key!;

    /// <summary>What it has brought is kept.</summary>
    public bool IsSettled { get; private set; }

    /// <summary>
    /// The keys of two strangers whose battle broke off before it was a fight. Friends meet on purpose, and somebody whom the server
    /// plays runs away from nobody.
    /// </summary>
    public string[] Disappointed => settlement is not null && !right.IsServers && referee is null or { Result: null, Time: < ShortestFight }
        ? [left.Player.Key, right.Player.Key]
        : [];

    private Seat[] Seats => [left, right];

    private int Longest => world.Data.Globals.PvpBattleDurationLimitSec * 1000;

    private bool IsBroken => left.IsGone || right.IsGone;

    /// <summary>Fights it out. A server that stops leaves it unsettled: nobody has lost.</summary>
    public async Task Run(CancellationToken stopping)
    {
        try
        {
            Tell(state);
            if (await Wait(() => left.IsReady && right.IsReady, LongestLoading, stopping) && !IsBroken)
                await Fight(stopping);
            else
                Tell(state with { State = BattleState.Cancelled });
        }
        catch (OperationCanceledException)
        {
            // The server stops.
        }
        finally
        {
            foreach (var seat in Seats)
                seat.Dismiss();
        }
    }

    /// <summary>Whoever comes for another battle has left this one.</summary>
    public void Leave(string player)
    {
        foreach (var seat in Seats)
        {
            if (seat.Player.Key == player)
                seat.Leave();
        }
    }

    /// <summary>What one of the two players says.</summary>
    public void Hear(Seat seat, PvpServerAction action)
    {
        lock (turn)
        {
            switch (action.Type)
            {
                case ActionType.Ready:
                    seat.IsReady = true;
                    break;
                case ActionType.Ping:
                    seat.Send((referee?.Pulse ?? new(PvpServerEvent.EventType.Pinged)).Serialize());
                    break;
                case ActionType.UseCard or ActionType.Taunt when referee is { Result: null }:
                    plays++;
                    referee.Play(seat == right, action);
                    break;
                case ActionType.Finish or ActionType.SendRecord:
                    Compare(seat, action);
                    break;
            }
        }
    }

    private async Task Fight(CancellationToken stopping)
    {
        lock (turn)
            referee = new LiveReferee(world, state, right.IsServers, TellBoth);
        Tell(state = state with { State = BattleState.Started });
        var clock = Stopwatch.StartNew();
        using var steps = new PeriodicTimer(Step);
        while (referee.Result is null && !IsBroken && referee.Time < Longest + Overtime)
        {
            await steps.WaitForNextTickAsync(stopping);
            lock (turn)
            {
                var began = Stopwatch.GetTimestamp();
                referee.Advance((int)(clock.ElapsedMilliseconds * world.BattleSpeed));
                work += Stopwatch.GetElapsedTime(began);
            }
        }

        // Lines are cut, too, when the server stops.
        if (referee.Result is null)
            stopping.ThrowIfCancellationRequested();
        await End(referee.Result);
        log.LogInformation("The live battle {Key} of {Seconds} s took {Work} ms of work, {Plays} plays and {Kilobytes} kB",
            state.Key, referee.Time / 1000, (int)work.TotalMilliseconds, plays, (left.BytesSent + right.BytesSent) / 1000);
        await Wait(() => Seats.All(static seat => seat.IsServers || seat.IsGone), Aftermath, stopping);
    }

    /// <summary>Whoever leaves has lost, unless time is up: then nobody has won.</summary>
    private async Task End(BattleResult? result)
    {
        var (isFoughtOut, isTimeUp) = (result is not null, referee!.Time >= Longest);
        result ??= new BattleResult(isTimeUp || left.IsGone == right.IsGone ? null : left.IsGone);
        var winner = result.RightHasWon switch { true => right, false => left, null => null };
        state = state with { State = isFoughtOut ? BattleState.Finished : BattleState.Cancelled, Winner = winner?.Player.Key };

        // Two who have both left have both lost.
        var isDrawn = winner is null && (isFoughtOut || isTimeUp);
        var answers = settlement is null ? Seats.ToDictionary(seat => seat.Player.Key, _ => new FinishPvpMissionResponse { Trophies = 0, NewLeagueReached = false }) : await settlement.Settle(
            Key,
            referee.Time,
            (left.Player, Verdict.Of(referee.Record, CombatSide.Player, left == winner, isDrawn)),
            (right.Player, Verdict.Of(referee.Record, CombatSide.Enemy, right == winner, isDrawn)));
        IsSettled = true;
        foreach (var seat in Seats)
        {
            var message = state.ToEvent();
            message.Payload!["result"] = JsonSerializer.SerializeToNode(answers.GetValueOrDefault(seat.Player.Key), Wire.Replies);
            seat.Send(message.Serialize());
        }
    }

    /// <summary>The players fight a moment behind the referee, so neither can know the end before him.</summary>
    private void Compare(Seat seat, PvpServerAction action)
    {
        if (referee is { Result: { } result } && (action.Type == ActionType.Finish
            ? action.Payload?["winner"]?.ToString() != "true" || result.RightHasWon == (seat == right)
            : (action.Payload?["record"] as JsonObject)?["Record"]?.ToJsonString() == Story))
            return;
        log.LogWarning("{Player} tells another end of the live battle {Key}", seat.Player.Id, state.Key);
        seat.Send(new PvpServerException("The battle went another way. What the server has seen counts.").Serialize());
        if (referee?.Result is null)
            seat.Dismiss();
    }

    private void Tell(SyncPvpBattle news) => TellBoth(news.ToEvent());

    private void TellBoth(PvpServerEvent news)
    {
        var text = news.Serialize();
        left.Send(text);
        right.Send(text);
    }

    /// <returns>False when the time is over or somebody has gone before.</returns>
    private async Task<bool> Wait(Func<bool> condition, TimeSpan longest, CancellationToken stopping)
    {
        var clock = Stopwatch.StartNew();
        while (!condition())
        {
            if (clock.Elapsed > longest || state.State == BattleState.Filled && IsBroken)
                return false;
            await Task.Delay(Step, stopping);
        }
        return true;
    }
}
