using System.Security.Cryptography;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Server.Content;
using Ostrel.Server.Friends;
using Ostrel.Server.Handlers;
using Ostrel.Server.Live;
using Ostrel.Server.Pennies;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Protocol;

/// <summary>
/// Answers batches, each once however often it is sent: the reply is kept in the same transaction as what the batch did.
/// </summary>
internal sealed class BatchDesk(GameStore store, World world, TimeProvider clock, ILogger log, LiveArena? arena = null, Bells? bells = null, Receipts? receipts = null)
{
    private readonly Methods methods = new(arena, bells ??= new(clock), receipts, clock);

    /// <summary>Each new player is kept for good: a whole school can begin within an hour, and nobody fills the disk.</summary>
    private readonly Patience newcomers = new(1000, TimeSpan.FromDays(1), clock);

    /// <summary>Each session is remembered for good, too.</summary>
    private readonly Patience openings = new(100, TimeSpan.FromHours(1), clock);

    /// <summary>When the made-up players have lived on last, in ticks: batches come on many threads.</summary>
    private long lived;

    /// <param name="data">The text that the batch was read from.</param>
    public async Task<string> Answer(RequestBatch batch, ReadOnlyMemory<byte> data, Caller? caller = null)
    {
        var fingerprint = SHA256.HashData(data.Span);
        if (!OpensSession(batch))
            await LetOthersLive();

        // Games ask for what they may have, so a batch is run in one go. After a refusal it is run again step by step.
        return await store.Transact(connection => TryAnswer(connection, batch, fingerprint, caller ?? new(), stepByStep: false))
            ?? (await store.Transact(connection => TryAnswer(connection, batch, fingerprint, caller ?? new(), stepByStep: true)))!;
    }

    /// <summary>When the clan's chat changed last; 0 when there is no such clan.</summary>
    public async Task<long> ChatChanged(string? clan)
    {
        if (clan is null)
            return 0;
        if (await store.Read(connection => Meet(connection).Company.IsAboutToAct(clan)))
        {
            await store.Transact(connection => Meet(connection).Company.Act(clan));
        }
        return await store.Read(connection => Meet(connection).Clans.Find(clan)?.Changed ?? 0);
    }

    /// <summary>
    /// Answers a first batch to nobody, so that the first player does not wait for code that has never run. What the made-up
    /// players have done meanwhile is told once he has his profile.
    /// </summary>
    public async Task Prepare()
    {
        var boot = new RequestBatch(RequestBatch.NewUserKey, "", 0, null,
        [
            new UserInfoRequest("", "", "", "", false) { Id = 1 },
            new GetExperimentsRequest([]) { Id = 2 },
        ]);
        try
        {
            await store.Transact<string>(connection =>
            {
                TryAnswer(connection, RequestBatch.FromJson(boot.ToJson()), [], new(), stepByStep: false);
                return null;
            });
        }
        catch (Exception error)
        {
            log.LogError(error, "New players could not begin");
        }
    }

    /// <summary>By the clock of the place: at night the made-up players sleep.</summary>
    private Society Meet(SqliteConnection connection) => new(connection, world, clock.GetLocalNow()) { Bells = bells };

    private static bool OpensSession(RequestBatch batch) => batch.Actions.Exists(action => action is UserInfoRequest);

    /// <summary>Whatever goes wrong with the made-up players, the real ones can play.</summary>
    private async Task LetOthersLive()
    {
        var now = clock.GetUtcNow().Ticks;
        if (Math.Abs(now - Volatile.Read(ref lived)) < Society.Step.Ticks)
            return;
        try
        {
            await store.Transact(connection => Meet(connection).LiveOn(Random.Shared));
        }
        catch (Exception error) when (!GameStore.HasFailed(error))
        {
            log.LogError(error, "The made-up players cannot live on");
        }
        Volatile.Write(ref lived, now);
    }

    /// <returns>Null when an action was refused and nothing may be kept; never with <paramref name="stepByStep"/>.</returns>
    private string? TryAnswer(SqliteConnection connection, RequestBatch batch, byte[] fingerprint, Caller caller, bool stepByStep)
    {
        // Its secret is part of the batch, and may have been changed by it.
        var known = connection.FindAccount(batch.Key);
        var beginAnew = new RequestBatchResponse { LastResponseId = batch.RequestId + 1, ResponseCode = RequestBatchResponse.Start };
        if (known is not null && known.Request == batch.RequestId && fingerprint.AsSpan().SequenceEqual(known.Batch))
            return (connection.LastReply(known) is { } last ? RequestBatchResponse.FromJson(last) with { Time = clock.GetUtcNow() } : beginAnew).ToJson();

        // Others know a player's key, so it opens nothing by itself.
        var account = known?.Admits(batch.SessionKey) == true ? known : null;

        // Only the device that opened the last session may go on, and only where it left off. An opening that comes again
        // after others was lost on the way: its sender begins anew, under the next number.
        var opens = OpensSession(batch);
        if (opens ? account is not null && connection.HasOpened(account, fingerprint)
            : batch.Key != RequestBatch.NewUserKey && (account is null || account.Session != batch.SessionKey || account.Request + 1 != batch.RequestId))
        {
            return beginAnew.ToJson();
        }

        if (account is null)
            newcomers.Take(caller.Place);
        else if (opens)
            openings.Take(account.Key);
        account ??= Account.Create();
        if (opens)
            account = account.NextSession();
        if (TryRun(connection, batch, ref account, caller, stepByStep)?.ToJson() is not { } reply)
            return null;
        if (opens)
            connection.NoteOpening(account, fingerprint);
        connection.Save(account with { Request = batch.RequestId, Batch = fingerprint }, reply);
        return reply;
    }

    private RequestBatchResponse? TryRun(SqliteConnection connection, RequestBatch batch, ref Account account, Caller caller, bool stepByStep)
    {
        var time = clock.GetUtcNow();
        var society = Meet(connection);
        var file = PlayerFile.Open(connection, account.Key);
        var visit = file.IsNew
            ? NewPlayer.Begin(account.Key, society.NewPublicId(), world, time, Random.Shared)
            : file.Read(world, time, Random.Shared);
        if (file.Unreadable.Count > 0)
            log.LogError("Parts of a player's profile cannot be read and begin anew: {Sections}", string.Join(", ", file.Unreadable));
        (visit.ServerAddress, visit.Language, visit.Place) = (caller.Address, caller.Language, caller.Place);
        society.Visitor = visit;
        visit.BringUpToNow(running => society.Event(visit.Key, running).PlayersPosition, () => society.Cohort(visit.Key, visit.CurrentLeague).PlayersPosition);

        var reactions = new List<RequestBatchResponse.Reaction>(batch.Actions.Count);
        foreach (var action in batch.Actions)
        {
            var before = stepByStep ? visit.Copy() : null;
            if (stepByStep)
                connection.Execute("SAVEPOINT step");
            ActionResponse answer;
            try
            {
                visit.Reason = action.Type;
                answer = methods.Answer(visit, society, action);
            }
            catch (Exception error) when (!GameStore.HasFailed(error))
            {
                if (before is null)
                    return null;
                // What was refused leaves no trace.
                connection.Execute("ROLLBACK TO step");
                society.Visitor = visit = before;
                answer = Refuse(action, error);
                visit.WantsEverything |= error is RefusedException;
            }
            reactions.Add(RequestBatchResponse.Reaction.To(action.Id, answer));
        }

        // What the actions have earned shows at once.
        visit.RenewQuests();
        visit.DeliverLetters();
        var news = file.Save(visit, sent: true);
        if (file.LooksDifferent && !visit.IsGivenUp)
            society.Publish(visit);
        if (visit.LocksOthersOut)
            account = account.LockOthersOut();
        return new RequestBatchResponse
        {
            LastResponseId = batch.RequestId + 1,
            ResponseCode = RequestBatchResponse.Ok,
            Time = time,
            Updates = new BatchUpdates
            {
                Key = batch.Key == account.Key ? null : account.Key,
                SessionKey = batch.SessionKey == account.Session ? null : account.Session,
                WorldVersion = world.Data.Version,
                UserProfile = news,
                MatchProfile = visit.Match,
            },
            Reactions = reactions,
        };
    }

    private EmptyResponse Refuse(ActionRequest action, Exception error)
    {
        var refusal = error as ImpossibleRequestException;
        if (refusal is not null)
            log.LogWarning("Refused {Method}: {Reason}", action.Type, refusal.Message);
        else
            log.LogError(error, "{Method} failed", action.Type);
        return new() { Status = "Refused", Message = refusal?.Message ?? "The server could not do this.", Excuse = (refusal as RefusedException)?.TextId };
    }
}

/// <param name="Address">Where the client has reached this server.</param>
/// <param name="Language">In which the player reads.</param>
/// <param name="Place">Where he sits, as <see cref="Call.Asker"/>.</param>
internal sealed record Caller(string Address = "", string Language = TextFolder.Complete, string Place = "");
