/*
 * Checks how the queue groups requests into batches, repeats them and ends them when transfers or
 * answers go wrong. The constructor opens a session with a UserInfoRequest and then clears the
 * server's list, so the tests count their own batches alone. Most tests set a fault, a status or
 * an answer on the scripted server, put requests in the queue and run frames until it is idle or
 * an error shows. The clock is fake, so time limits and pauses pass only when a test advances it.
 */
using Microsoft.Extensions.Time.Testing;
using Ostrel.Frame.Net;

namespace Ostrel.Game.Tests.Net;

public sealed class ServerQueueTests : IDisposable
{
    private readonly FakeTimeProvider time = new();
    private readonly MemorySaver saver = new();
    private readonly ScriptedServer server = new();
    private readonly TestClient client;

    public ServerQueueTests()
    {
        client = new TestClient(new ServerController(new Uri("http://server"), "key"), "", time, server, saver);
        // Without an open session the scripted server would note a violation for the first
        // ordinary batch.
        Queue.AcceptRequest(new UserInfoRequest("1", "1", "test", "test", true), null);
        client.RunUntil(() => Queue.IsIdle);
        server.Batches.Clear();
    }

    private ServerQueue Queue => client.Session.Queue;

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Requests_of_one_frame_travel_together_twenty_at_most()
    {
        for (var i = 1; i <= 25; i++) Buy(i);
        client.RunUntil(() => Queue.IsIdle);

        Assert.Equal([20, 5], server.Batches.Select(batch => batch.Actions.Count));
        // Ids start again at 1 in each of the two batches, so an id names a request only within
        // its batch.
        Assert.Equal(Enumerable.Range(1, 20), server.Batches[0].Actions.Select(action => action.Id));
        Assert.Equal(Enumerable.Range(1, 5), server.Batches[1].Actions.Select(action => action.Id));
        Assert.Equal(server.Batches[0].RequestId + 1, server.Batches[1].RequestId);
    }

    [Fact]
    public void Waiting_requests_ride_along_first_or_go_together_when_flushed_or_too_many()
    {
        // Three waiting requests do not set off a transfer by themselves. The fourth does, and the
        // waiting ones travel ahead of it in the order they came.
        for (var i = 1; i <= 3; i++) Buy(i, wait: true);
        client.Frame();
        Assert.Empty(server.Batches);
        Buy(4);
        client.RunUntil(() => Queue.IsIdle);

        // Eleven waiting requests are enough to leave without a flush or an ordinary request.
        for (var i = 5; i <= 15; i++) Buy(i, wait: true);
        client.RunUntil(() => Queue.IsIdle);

        Buy(16, wait: true);
        Queue.FlushRequests();
        client.RunUntil(() => Queue.IsIdle);

        Assert.Equal([[1, 2, 3, 4], Enumerable.Range(5, 11), [16]], server.Batches.Select(batch => batch.Actions.OfType<BuyCoinsRequest>().Select(coins => coins.Amount)));
    }

    [Fact]
    public void A_request_with_a_password_travels_alone_and_is_not_kept_on_the_device()
    {
        // The server takes the first batch but does not answer, so the line stays busy and the
        // saved copy can be looked at.
        server.NextFault = () => Fault.Hangs;
        Buy(1);
        Queue.AcceptRequest(new JoinClanRequest("clan", "open sesame"), null);
        Buy(2);
        client.Frame();
        Assert.Contains("buy_coins", saver.GetString("lastBatch"));

        server.NextFault = () => Fault.None;
        // A minute of fake time runs the hanging transfer into its limit, which shows the error
        // confirmed below.
        time.Advance(TimeSpan.FromMinutes(1));
        client.RunUntil(() => client.Errors.Count > 0);
        // The fault is chosen before a batch is counted. The repeated first batch and the one with
        // the password both find a count of 1 and get through; anything later hangs.
        server.NextFault = () => server.Batches.Count == 1 ? Fault.None : Fault.Hangs;
        client.Errors.Dequeue().Resume();
        client.RunUntil(() => server.Batches.Count == 2);

        Assert.IsType<JoinClanRequest>(Assert.Single(server.Batches[1].Actions));
        // The password would be readable in the saved batch, so nothing may be left under this key
        // while such a request travels.
        Assert.Equal("", saver.GetString("lastBatch"));
    }

    [Theory]
    [InlineData(Fault.LostOnTheWay, 200, 1, "STR_NO_CONNECTION")]
    [InlineData(Fault.Hangs, 200, 1, "STR_NO_CONNECTION")]
    [InlineData(Fault.WebPage, 200, 2, "STR_NO_SERVER")]
    [InlineData(Fault.None, 507, 507, "STR_CANNOT_SAVE")]
    [InlineData(Fault.None, 502, 502, "STR_NO_SERVER")]
    [InlineData(Fault.None, 900, 900, "STR_USER_DATA_NOT_FOUND")]
    public void A_failed_transfer_is_shown_once_and_its_confirmation_sends_the_same_batch_again(Fault fault, int status, int code, string message)
    {
        (server.NextFault, server.Status) = (() => fault, status);
        // The cases differ in how far the batch gets: with Hangs and WebPage the server has
        // already made the purchase, in the others it has not seen it. The checks at the end hold
        // for both.
        var purchase = Buy(1);
        client.RunUntil(() =>
        {
            // Advancing the time with every look lets limits and pauses pass without real waiting.
            time.Advance(TimeSpan.FromSeconds(5));
            return client.Errors.Count > 0;
        });

        var error = Assert.Single(client.Errors);
        Assert.Equal((code, message), (error.Code, error.Message));
        // The request stays open while the error is shown, so its caller is not told of a failure
        // that a repeat can still mend.
        Assert.Null(purchase.End);

        (server.NextFault, server.Status) = (() => Fault.None, 200);
        error.Resume();
        client.RunUntil(() => purchase.End is not null);
        // One purchase and one noted batch mean that the repeat had the same text: a changed one
        // would have been booked again.
        Assert.Equal((RequestEnd.Answered, 1), (purchase.End, server.Purchases[1]));
        Assert.Single(server.Batches);
    }

    [Fact]
    public void Who_knows_that_the_server_is_away_is_not_told_again_at_once()
    {
        server.NextFault = () => Fault.LostOnTheWay;
        var purchase = Buy(1);
        client.RunUntil(() => client.Errors.Count > 0);
        client.Errors.Dequeue().Resume();
        // After the confirmation the line keeps failing for five seconds, and the player must not
        // see a second error in that time.
        for (var second = 0; second < 5; second++)
        {
            client.Frame();
            time.Advance(TimeSpan.FromSeconds(1));
        }
        Assert.Empty(client.Errors);

        server.NextFault = () => Fault.None;
        // No confirmation is given here, so the queue has to try again by itself as the seconds
        // pass.
        client.RunUntil(() =>
        {
            time.Advance(TimeSpan.FromSeconds(1));
            return purchase.End is not null;
        });
        Assert.Equal((RequestEnd.Answered, 0), (purchase.End, client.Errors.Count));
    }

    [Theory]
    [InlineData(500, "STR_SERVER_INTERNAL_ERROR", 1, 0)]
    [InlineData(903, "STR_OLD_CLIENT", 0, 1)]
    public void Some_failures_end_in_a_restart_or_at_the_store(int status, string message, int restarts, int stores)
    {
        server.Status = status;
        var purchase = Buy(1);
        client.RunUntil(() => client.Errors.Count > 0);

        var error = Assert.Single(client.Errors);
        Assert.Equal((status, message), (error.Code, error.Message));
        // The saved batch must be gone before the player confirms, or the next start would find it
        // and could send it again.
        Assert.False(saver.HasKey("lastBatch"));

        error.Resume();
        // Messages are counted before the next frame, because a restart clears them. With 903 the
        // store page has put one there; with 500 the restart is asked for but not yet carried out.
        Assert.Equal(stores, client.Messages.Count);
        client.Frame();
        Assert.Equal(restarts, client.Restarts);
        // The restart disposes of the old session, which fails its open requests. At the store
        // nothing restarts, and the purchase stays open.
        Assert.Equal(restarts == 1 ? RequestEnd.Failed : null, purchase.End);
    }

    [Fact]
    public void A_refusal_is_shown_once_and_restarts_unless_the_caller_wants_to_know()
    {
        server.Answer = _ => new EmptyResponse { Status = "Refused", Message = "Invalid/clan" };
        GetClanInfoResponse? info = null;
        EmptyResponse? chat = null;
        // These two requests get their refusal through the callback, with Success false and the
        // server's message, and no error is shown to the player.
        var silent = Queue.AcceptRequest(new GetClanInfoRequest("clan"), response => info = response);
        Queue.AcceptRequest(new SendClanChatMessageRequest("hi"), response => chat = response);
        client.RunUntil(() => Queue.IsIdle);

        Assert.Equal((RequestEnd.Refused, false, "Invalid/clan"), (silent.End, info!.Success, info.Message));
        Assert.Null(info.Clan);
        Assert.False(chat!.Success);
        Assert.Empty(client.Errors);

        // For this kind of request the callback is not run on a refusal; the player gets the error
        // instead, and two refusals in one batch show it once.
        var called = false;
        var loud = Queue.AcceptRequest(new LeaveClanRequest(), _ => called = true);
        Queue.AcceptRequest(new LeaveClanRequest(), null);
        client.RunUntil(() => Queue.IsIdle);

        Assert.Equal((RequestEnd.Refused, false), (loud.End, called));
        Assert.Equal("STR_WARNING_USER_CHANGED", Assert.Single(client.Errors).Message);
    }

    [Fact]
    public void Who_comes_too_late_is_told_so_and_plays_on()
    {
        // With an Excuse the player sees that text in place of the general warning, and the queue
        // goes on after the confirmation.
        server.Answer = _ => new EmptyResponse { Status = "Refused", Message = "The offer is gone.", Excuse = "STR_TOO_LATE" };
        var called = false;
        var late = Queue.AcceptRequest(new BuyCardsOfferRequest(0, "Peasant1"), _ => called = true);
        client.RunUntil(() => Queue.IsIdle);

        Assert.Equal((RequestEnd.Refused, false), (late.End, called));
        var error = Assert.Single(client.Errors);
        Assert.Equal("STR_TOO_LATE", error.Message);
        error.Resume();
        Assert.False(Queue.IsStopped);
    }

    [Fact]
    public void An_answer_that_cannot_be_read_arrives_empty_and_one_that_is_missing_fails()
    {
        StartPvpMissionResponse? start = null;
        // The default answer is an EmptyResponse, which does not fit this request. The callback
        // still runs, with Success true and a Seed of 0, so End is what tells such an answer from
        // a real one.
        var unreadable = Queue.AcceptRequest(new StartPvpMissionRequest("arena", 0), response => start = response);
        client.RunUntil(() => Queue.IsIdle);
        Assert.Equal((RequestEnd.Failed, true, 0), (unreadable.End, start!.Success, start.Seed));

        // A hole in a list makes the whole answer count as unreadable, so that no screen meets a
        // null record.
        server.Answer = _ => new GetLeaderboardResponse { Records = [null!] };
        var holed = Queue.AcceptRequest(new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false), null);
        client.RunUntil(() => Queue.IsIdle);
        Assert.Equal(RequestEnd.Failed, holed.End);

        server.Answer = _ => new EmptyResponse();
        server.NextFault = () => Fault.MissingReaction;
        // Both travel in one batch and the first reaction is cut out. The second purchase is still
        // answered, so reactions are matched by id and not by place.
        var (missing, next) = (Buy(1), Buy(2));
        client.RunUntil(() => Queue.IsIdle);
        Assert.Equal((RequestEnd.Failed, RequestEnd.Answered), (missing.End, next.End));
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_callback_that_fails_harms_nobody_else()
    {
        // The exception must stay with its own request: the second one in the batch is answered,
        // and the first counts as answered too.
        var first = Queue.AcceptRequest(new RefreshRequest(), _ => throw new InvalidOperationException("a screen's mistake"));
        var second = Buy(1);
        client.RunUntil(() => Queue.IsIdle);

        Assert.Equal((RequestEnd.Answered, RequestEnd.Answered), (first.End, second.End));
    }

    [Fact]
    public void A_new_world_is_announced_at_once_or_after_the_reward_was_shown()
    {
        var announced = new List<string>();
        // This client has not booted, so its own handler cancels the restart and the queue can be
        // used on through all three versions.
        client.Session.OnNewWorldVersion += handling => announced.Add(handling.Version);

        server.WorldVersion = "2";
        Queue.AcceptRequest(new RefreshRequest(), null);
        client.RunUntil(() => Queue.IsIdle);
        Assert.Equal(["2"], announced);

        server.WorldVersion = "3";
        // The reply to a purchase carries version 3, but the news is held back so that the reward
        // can be shown first.
        Buy(1);
        client.RunUntil(() => Queue.IsIdle);
        Assert.Equal(["2"], announced);

        // The held news comes out inside this call, before any frame runs, and the request that
        // set it off is dropped as failed.
        var dropped = Buy(2);
        Assert.Equal(["2", "3"], announced);
        Assert.Equal(RequestEnd.Failed, dropped.End);
        Assert.Equal("3", client.Session.WorldVersion);

        // The reply to a later batch announces what the first one held back, so nothing is left for the next request.
        server.WorldVersion = "4";
        // The purchases fill one batch to the brim, so the refresh has to go in a second one.
        for (var i = 1; i <= RequestBatch.MaxActions; i++) Buy(i);
        Queue.AcceptRequest(new RefreshRequest(), null);
        client.RunUntil(() => Queue.IsIdle);
        var next = Buy(21);
        client.RunUntil(() => next.End is not null);
        Assert.Equal(["2", "3", "4"], announced);
        Assert.Equal(RequestEnd.Answered, next.End);
    }

    [Fact]
    public void A_change_of_the_profile_stops_the_old_ones_requests()
    {
        // No frame has run yet, so the purchase is still in the queue when the user changes, and
        // it must fail at once and not be sent in the new user's name.
        var left = Buy(1);
        client.Session.ChangeUser("u2", "s9", 40);
        Assert.Equal(RequestEnd.Failed, left.End);

        client.Frame();
        Queue.AcceptRequest(new UserInfoRequest("1", "1", "test", "test", true), null);
        client.RunUntil(() => Queue.IsIdle);

        var batch = Assert.Single(server.Batches);
        // The third argument of ChangeUser is the number of the next batch, not of the last one:
        // 40 goes out as 40.
        Assert.Equal(("u2", "s9", 40), (batch.Key, batch.SessionKey, batch.RequestId));
    }

    /// <summary>
    /// The amount also serves as a name, by which the tests find a purchase in the batches and in
    /// the server's Purchases.
    /// </summary>
    private SentRequest Buy(int amount, bool wait = false) => Queue.AcceptRequest(new BuyCoinsRequest(amount), null, wait);
}
