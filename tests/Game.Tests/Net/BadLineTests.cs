/*
 * Plays a thousand random runs of a client that buys coins from a scripted server over a failing
 * line. Each run introduces itself, makes sixty steps of buying, flushing and killing, then
 * repairs the line and waits until the queue is idle. Afterwards the server's record of purchases
 * is compared with the client's balance and with what each request was told. The seed drives the
 * choices of a run and time is a fake clock moved by hand, so no run waits for real delays.
 */
using Microsoft.Extensions.Time.Testing;
using Ostrel.Frame.Net;

namespace Ostrel.Game.Tests.Net;

/// <summary>A player buys coins over a line on which everything goes wrong, and restarts or loses the program in between.</summary>
public sealed class BadLineTests
{
    private const int Seeds = 1000;

    private static readonly Fault[] Faults = Enum.GetValues<Fault>();

    /// <summary>Each run stays on its thread, as the game does. The test's own thread would leave a part to others: programs that are long gone would go on sending.</summary>
    [Fact]
    public Task Nothing_is_applied_twice_nothing_is_lost_and_every_request_ends_once() =>
        Task.Run(static () => Parallel.For(0, Seeds, new ParallelOptions { MaxDegreeOfParallelism = 2 }, static seed =>
        {
            try
            {
                using var run = new Run(seed);
                run.Play();
            }
            catch (Exception error)
            {
                // The seed goes into the message because it is what is needed to play the same
                // choices again.
                throw new InvalidOperationException($"Seed {seed}: {error.Message}", error);
            }
        }));

    private sealed class Run : IDisposable
    {
        private readonly Random random;
        private readonly FakeTimeProvider time = new();
        private readonly MemorySaver saver = new();
        private readonly ScriptedServer server = new();
        private readonly TestClient client;
        private readonly List<Purchase> purchases = [];

        public Run(int seed)
        {
            random = new Random(seed);
            // Which purchases are refused depends on the amount alone, so a batch sent twice gets
            // the same verdict and Check can work it out later.
            server.Answer = action => action is BuyCoinsRequest coins && IsRefused(coins.Amount)
                ? new EmptyResponse { Status = "Refused", Message = "No" }
                : new EmptyResponse();
            client = new TestClient(new ServerController(new Uri("http://server"), "key"), "", time, server, saver);
            // The batch has to be noted while the session is ending, before the next one sends it
            // and it is no longer waiting.
            client.Ending += NoteBatchInFlight;
        }

        public void Dispose()
        {
            client.Dispose();
            server.Dispose();
        }

        public void Play()
        {
            // Two answers in five draw from all faults, and None is among them, so real faults are
            // somewhat rarer than that.
            server.NextFault = () => random.Next(5) < 2 ? Faults[random.Next(Faults.Length)] : Fault.None;
            Introduce();
            for (var step = 0; step < 60; step++)
            {
                if (random.Next(2) == 0) Buy();
                if (random.Next(10) == 0) client.Session.Queue.FlushRequests();
                if (random.Next(25) == 0) Kill();
                Frame();
            }

            // From here on nothing fails, so whatever is still queued or waiting to be sent again
            // can reach its end.
            server.NextFault = () => Fault.None;
            client.Session.Queue.FlushRequests();
            client.RunUntil(() =>
            {
                Frame();
                return client.Session.Queue.IsIdle;
            });
            Introduce();

            Assert.Empty(server.Violations);
            // Purchases holds a count for each amount, so the sum is the number of purchases
            // applied and not the total of their amounts. One applied twice would show here and in
            // Check.
            Assert.Equal(server.Purchases.Values.Sum(), client.Session.UserProfile.SoftCurrency);
            Assert.All(purchases, Check);
        }

        private static bool IsRefused(int amount) => amount % 23 == 0;

        private void Check(Purchase purchase)
        {
            var made = server.Purchases.GetValueOrDefault(purchase.Amount);
            Assert.InRange(made, 0, 1);
            // A request that has ended must have called back exactly once, and one without an end
            // not at all. Having no end is allowed only if the program was killed meanwhile, and
            // then the purchase may have been made or not.
            Assert.Equal(purchase.Sent.End is null ? 0 : 1, purchase.Ends);
            Assert.True(purchase.Sent.End is not null || purchase.Killed, $"Purchase {purchase.Amount} never ended");
            if (purchase.Sent.End == RequestEnd.Answered) Assert.Equal(1, made);
            if (purchase.Sent.End == RequestEnd.Refused) Assert.Equal(0, made);
            // A batch that was saved as unanswered is sent again by the next session, so its
            // purchase must arrive even if nobody is left to hear of it.
            if (purchase.WasInFlight && !IsRefused(purchase.Amount)) Assert.Equal(1, made);
        }

        private void Buy()
        {
            // Amounts run 1, 2, 3 and so on, and serve as the purchase's identity: the server
            // counts by them, and amount 7 is found at index 6. Amounts 23 and 46 are the ones
            // refused within sixty steps.
            var purchase = new Purchase(purchases.Count + 1);
            purchases.Add(purchase);
            purchase.Sent = client.Session.Queue.AcceptRequest(new BuyCoinsRequest(purchase.Amount), null, wait: random.Next(4) == 0)
                .Finally(() => purchase.Ends++);
        }

        /// <summary>A session begins with the client's introduction, and nothing else is asked before it is answered.</summary>
        private void Introduce()
        {
            while (true)
            {
                var session = client.Session;
                RequestEnd? end = null;
                session.Queue.AcceptRequest(new UserInfoRequest("1", "1", "test", "test", true), null).Finally(ended => end = ended);
                client.RunUntil(() =>
                {
                    client.Frame();
                    time.Advance(TimeSpan.FromSeconds(5));
                    ConfirmErrors();
                    if (random.Next(50) == 0) Kill();
                    // A killed session may never end its request, so a change of session also
                    // stops the waiting; the loop then introduces the new one.
                    return end is not null || client.Session != session;
                });
                if (client.Session == session && end == RequestEnd.Answered) return;
            }
        }

        private void Frame()
        {
            var session = client.Session;
            client.Frame();
            time.Advance(TimeSpan.FromSeconds(5));
            // In about a third of the frames errors stay unconfirmed, so the client also has to
            // cope with a player who does not react at once.
            if (random.Next(3) > 0) ConfirmErrors();
            if (client.Session != session) Introduce();
        }

        private void ConfirmErrors()
        {
            while (client.Errors.TryDequeue(out var error)) error.Resume();
        }

        private void Kill()
        {
            // Open purchases are marked before the client is killed, while their state is still
            // that of the living session. The mark stays through later kills.
            foreach (var purchase in purchases) purchase.Killed |= purchase.Sent.End is null;
            client.Kill();
        }

        private void NoteBatchInFlight()
        {
            if (new UserSerializer(saver).ReadLastRequest() is not { } batch) return;
            // The batch may hold other requests too, so only the purchases are picked out.
            foreach (var coins in RequestBatch.FromJson(batch.Text).Actions.OfType<BuyCoinsRequest>()) purchases[coins.Amount - 1].WasInFlight = true;
        }
    }

    private sealed class Purchase(int amount)
    {
        public int Amount { get; } = amount;
        public SentRequest Sent { get; set; } = null!;
        public int Ends { get; set; }
        public bool Killed { get; set; }

        /// <summary>Its batch had no reply when the session ended: the next one sends it again.</summary>
        public bool WasInFlight { get; set; }
    }
}
