using System.Text.Json;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>
/// Carries requests to the server in batches, one at a time. A batch keeps its text for life: after a lost reply, also
/// after the program was killed, the same text is sent again, and the server, which knows it, repeats its reply.
/// </summary>
public sealed class ServerQueue : IRequestQueue, IDisposable
{
    /// <summary>More waiting requests than this do not wait for company.</summary>
    private const int MaxDelayed = 10;

    private static readonly BaseLog Log = Logging.Get("net");

    private readonly Session session;
    private readonly UserSerializer serializer;
    private readonly ServerConnection connection;
    private readonly ISessionHost host;
    private readonly IScheduler scheduler;
    private readonly IScheduledAction job;

    private readonly List<ActionOrder> delayed = [];
    private readonly List<ActionOrder> upload = [];

    private State state = State.Idle;

    /// <summary>The batch that has no reply yet; there while in flight or broken.</summary>
    private Batch? batch;

    private Task<string>? transfer;

    /// <summary>The request id of the next batch.</summary>
    private int lastResponseId;

    private bool replayConsidered;

    /// <summary>A new world version that waits for the next request, so that a reward is shown before the restart.</summary>
    private string? delayedWorldVersion;

    public ServerQueue(Session session, UserSerializer serializer, ServerConnection connection, ISessionHost host, IScheduler scheduler)
    {
        this.session = session;
        this.serializer = serializer;
        this.connection = connection;
        this.host = host;
        this.scheduler = scheduler;
        lastResponseId = serializer.ReadLastResponseId();
        job = scheduler.Add(_ => Update());
    }

    private enum State
    {
        /// <summary>Nothing is on its way: the next batch may go.</summary>
        Idle,

        InFlight,

        /// <summary>The transfer failed, the player was told, and his confirmation decides.</summary>
        Broken,

        /// <summary>Only a new session helps.</summary>
        Stopped,
    }

    /// <summary>Whether every request accepted so far has ended.</summary>
    public bool IsIdle => (state is State.Idle or State.Stopped) && upload.Count == 0 && delayed.Count == 0;

    /// <summary>Whether the server is being asked for something at this moment.</summary>
    public bool IsInFlight => state == State.InFlight;

    /// <summary>Whether only a new session will carry requests again.</summary>
    public bool IsStopped => state == State.Stopped;

    public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait = false) where T : ActionResponse
    {
        var sent = new SentRequest();
        if (state == State.Stopped)
        {
            sent.Complete(RequestEnd.Failed);
        }
        else if (delayedWorldVersion is { } version)
        {
            // A restart follows: the request is not sent any more.
            delayedWorldVersion = null;
            session.FireWorldUpdate(version);
            sent.Complete(RequestEnd.Failed);
        }
        else
        {
            (wait ? delayed : upload).Add(new ActionOrder(request, sent, response => Answer(sent, callback, response)));
            if (delayed.Count > MaxDelayed) FlushRequests();
        }
        return sent;
    }

    public void FlushRequests()
    {
        upload.AddRange(delayed);
        delayed.Clear();
    }

    /// <summary>Sends the batch in flight again after a failure.</summary>
    public void Retry()
    {
        if (state != State.Broken) return;
        state = State.InFlight;
        transfer = connection.SendRequestBatchAgain(batch!.Text);
    }

    /// <summary>Ends every request that is still on its way. A batch in flight is sent again by the next session.</summary>
    public void Dispose()
    {
        scheduler.Remove(job);
        state = State.Stopped;
        var orders = (batch?.Orders ?? []).Concat(upload).Concat(delayed).ToList();
        upload.Clear();
        delayed.Clear();
        batch = null;
        foreach (var order in orders) order.Sent.Complete(RequestEnd.Failed);
    }

    private void Update()
    {
        if (state == State.InFlight && transfer!.IsCompleted) Receive(transfer);
        if (upload.Count > 0 && session.User is { } user) AnswerLocally(user);
        if (state == State.Idle && upload.Count > 0) Send();
    }

    private void AnswerLocally(User user)
    {
        var orders = upload.FindAll(order => session.LocalServer.HandledBy(order.Request));
        upload.RemoveAll(orders.Contains);
        Deliver(orders.ConvertAll(order => (order, (ActionResponse?)session.LocalServer.Process(user, order.Request))));
    }

    private void Send()
    {
        batch = LostBatch() ?? CollectUploadQueue();
        if (batch is null) return;
        state = State.InFlight;
        transfer = connection.SendRequestBatch(batch.Text);
    }

    /// <summary>The batch whose reply the last run of the game did not live to see.</summary>
    private Batch? LostBatch()
    {
        if (replayConsidered) return null;
        replayConsidered = true;
        return serializer.ReadLastRequest() is { } last && last.RequestId == lastResponseId ? new Batch(last.Text, last.RequestId, [], IsReplay: true) : null;
    }

    private Batch? CollectUploadQueue()
    {
        upload.InsertRange(0, delayed);
        delayed.Clear();

        // A request with a password or token travels alone, since its batch is not kept on the device.
        var secret = upload[0].Request.Method.Secret;
        var orders = secret ? upload.Take(1).ToList() : upload.Take(RequestBatch.MaxActions).TakeWhile(order => !order.Request.Method.Secret).ToList();
        upload.RemoveRange(0, orders.Count);
        for (var i = 0; i < orders.Count; i++) orders[i].Request.Id = i + 1;

        try
        {
            var text = new RequestBatch(session.UserKey, session.SessionKey, lastResponseId, session.WorldVersion, orders.ConvertAll(order => order.Request)).ToJson();
            if (!secret) serializer.SaveLastRequest(text);
            return new Batch(text, lastResponseId, orders);
        }
        catch (Exception error) when (error is JsonException or ArgumentException or NotSupportedException)
        {
            Log.Error($"A batch cannot be written: {error.Message}");
            foreach (var order in orders) order.Sent.Complete(RequestEnd.Failed);
            return null;
        }
    }

    private void Receive(Task<string> transfer)
    {
        List<(ActionOrder Order, ActionResponse? Response)> answers;
        try
        {
            var body = transfer.GetAwaiter().GetResult();
            answers = batch!.IsReplay ? AcceptRepeatedReply(body) : AcceptReply(body);
        }
        catch (NetException error)
        {
            state = State.Broken;
            if (error.Reset || IsOldClient(error.Code)) serializer.ClearLastRequest();
            OnError(error.TextKey, error.Code, error.Reset);
            return;
        }
        catch (Exception error)
        {
            state = State.Broken;
            Log.Error($"The reply cannot be used: {error.Message}");
            OnError("STR_NO_SERVER", NetException.UnreadableReply, reset: false);
            return;
        }
        Deliver(answers);
    }

    /// <summary>Nobody waits for the answers of a replay, and the boot that follows brings the whole profile: only the keys count.</summary>
    private List<(ActionOrder Order, ActionResponse? Response)> AcceptRepeatedReply(string body)
    {
        var reply = JsonSerializer.Deserialize<RepeatedReply>(body, Wire.Replies) ?? throw new JsonException("The reply is null");
        if (reply.ResponseCode == RequestBatchResponse.Start) StartOver(reply.ResponseId);
        else Finish(reply.ResponseId, reply.Updates?.Key, reply.Updates?.SessionKey);
        return [];
    }

    /// <summary>Brings the profile up to date and reads what each request of the batch was answered.</summary>
    private List<(ActionOrder Order, ActionResponse? Response)> AcceptReply(string body)
    {
        var reply = RequestBatchResponse.FromJson(body);
        if (reply.ResponseCode == RequestBatchResponse.Start)
        {
            StartOver(reply.LastResponseId);
            return [];
        }
        if (reply.ResponseCode != RequestBatchResponse.Ok) throw new JsonException($"The reply's code is \"{reply.ResponseCode}\"");

        var (orders, updates) = (batch!.Orders, reply.Updates!);
        session.Clock.SetServerTime(reply.Time!.Value);
        session.UserUpdater.UpdateFrom(updates.UserProfile ?? new ProfileSections(), updates.MatchProfile);
        if (state == State.Stopped) return [];

        Finish(reply.LastResponseId, updates.Key, updates.SessionKey);
        TrackWorldChange(updates.WorldVersion, delay: orders.Exists(order => order.Request.Method.DelaysWorldChange));
        return orders.ConvertAll(order => (order, ReadResponse(order.Request, reply.Reactions)));
    }

    /// <summary>The batch has its reply: from here on it is never sent again.</summary>
    private void Finish(int responseId, string? userKey, string? sessionKey)
    {
        session.UserKey = userKey ?? session.UserKey;
        session.SessionKey = sessionKey ?? session.SessionKey;
        Remember(responseId);
        batch = null;
        state = State.Idle;
    }

    /// <summary>In this order: a program killed in between finds a batch whose id has passed, and leaves it.</summary>
    private void Remember(int responseId)
    {
        lastResponseId = responseId == batch!.RequestId ? responseId + 1 : responseId;
        serializer.SaveLastResponseId(lastResponseId);
        serializer.ClearLastRequest();
    }

    private void StartOver(int responseId)
    {
        Remember(responseId);
        Dispose();
        session.FireUserDesync();
    }

    private void TrackWorldChange(string? version, bool delay)
    {
        if (string.IsNullOrEmpty(version) || version == session.WorldVersion) return;
        delayedWorldVersion = delay ? version : null;
        if (!delay) session.FireWorldUpdate(version);
    }

    /// <summary>What the server answered to the request; null when it did not.</summary>
    private ActionResponse? ReadResponse(ActionRequest request, List<RequestBatchResponse.Reaction> reactions)
    {
        if (reactions.Find(reaction => reaction.Id == request.Id) is not { Detail: var detail })
        {
            Log.Error($"The server did not answer {request.Type}");
            return null;
        }
        ActionResponse response;
        try
        {
            response = request.ParseResponse(detail);
            (response as IServerTimed)?.ToLocalTime(session.Clock);
        }
        catch (Exception error)
        {
            response = ReadStatus(detail);

            // A refusal has nothing else to tell.
            if (response.Success) Log.Error($"Failed to parse {request.Type} response: {error.Message}");
            response.Message ??= error.Message;
        }
        response.Id = request.Id;
        response.OriginalRequest = request;
        return response;
    }

    private static ActionResponse ReadStatus(JsonElement detail)
    {
        try
        {
            return detail.Deserialize<ActionResponse>(Wire.Replies) ?? new ActionResponse();
        }
        catch (JsonException)
        {
            return new ActionResponse();
        }
    }

    private void Deliver(List<(ActionOrder Order, ActionResponse? Response)> answers)
    {
        foreach (var (order, response) in answers)
        {
            // A callback may have begun the game anew.
            if (response is null || state == State.Stopped) order.Sent.Complete(RequestEnd.Failed);
            else order.Answer(response);
        }
        var refusals = answers.FindAll(answer => answer is { Response.Success: false, Order.Request.Method.Silent: false }).ConvertAll(answer => answer.Response!);
        if (refusals.Count == 0 || state == State.Stopped) return;
        if (refusals.Find(static refusal => refusal.Excuse is null) is { } impossible)
        {
            Log.Error($"{impossible.OriginalRequest!.Type} was refused: {impossible.Message}");
            OnError(impossible.Message?.StartsWith("Invalid/", StringComparison.Ordinal) == true ? "STR_WARNING_USER_CHANGED" : "STR_SERVER_INTERNAL_ERROR", impossible.ResponseCode, reset: true);
        }
        else session.FireNetError(new NetError(0, host.GetText(refusals[0].Excuse!), static () => { }));
    }

    /// <summary>A response that could not be read reaches the caller as an empty one of its kind.</summary>
    private static void Answer<T>(SentRequest sent, Action<T>? callback, ActionResponse response) where T : ActionResponse
    {
        if (response.Success || response.OriginalRequest!.Method.Silent) callback.Raise(response as T ?? Empty<T>(response));
        sent.Complete(!response.Success ? RequestEnd.Refused : response is T ? RequestEnd.Answered : RequestEnd.Failed);
    }

    private static T Empty<T>(ActionResponse response) where T : ActionResponse
    {
        var empty = Activator.CreateInstance<T>();
        (empty.Message, empty.Status, empty.ResponseCode) = (response.Message, response.Status, response.ResponseCode);
        return empty;
    }

    /// <summary>Tells the player, whose confirmation sends the batch again, begins the game anew, or leads to a newer client.</summary>
    private void OnError(string textKey, int code, bool reset)
    {
        Action resume = IsOldClient(code) ? host.OpenStorePage : reset ? host.Restart : Retry;
        session.FireNetError(new NetError(code, host.GetText(textKey), resume, IsTriedAgain: resume == Retry));
    }

    private static bool IsOldClient(int code) => code is ServerStatus.OldClient or ServerStatus.OldVersion;

    /// <summary>One accepted request.</summary>
    private sealed record ActionOrder(ActionRequest Request, SentRequest Sent, Action<ActionResponse> Answer);

    private sealed record Batch(string Text, int RequestId, List<ActionOrder> Orders, bool IsReplay = false);

    private sealed record RepeatedReply(int ResponseId, string? ResponseCode = null, RepeatedReply.Keys? Updates = null)
    {
        public sealed record Keys(string? Key = null, string? SessionKey = null);
    }
}
