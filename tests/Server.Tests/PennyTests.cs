/*
 * Follows a purchase between the store and the game. A Customer visits the store over HTTP with
 * his player's key and session, sees wares, pennies and receipts, and may place an order. The
 * player then hands the receipt's text to the game in a ClaimPurchaseRequest, and a later visit
 * names the receipt's id in Received, after which the store stops showing it. The tests break this
 * path at each step, or turn the clock and fill the purse by hand to see subscriptions and pocket
 * money through.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Json;
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>The store: what is paid is given, once, to whoever has paid it.</summary>
public sealed class PennyTests
{
    private const string Pack = "gems_1", Hen = "hen";

    [Fact]
    public async Task What_is_paid_is_given_once_whatever_is_lost_on_the_way()
    {
        await using var server = await TestServer.StartAsync();
        var (player, customer) = await MeetAsync(server);
        var package = (await server.WorldAsync()).StorePackages["Android"].Find(static package => package.ID == Pack)!;
        var gems = player.Profile.Property!.Hard;
        var before = (await customer.VisitAsync()).Pennies;

        // The answer is lost, the order is sent again, then the game ends.
        var order = new StoreOrder("order", Pack, (await customer.VisitAsync()).Wares[Pack].Pennies);
        // The first answer is thrown away as if it had been lost. The second visit carries the
        // same order id, so the price may leave the purse once and no more.
        await customer.VisitAsync(new("English") { Order = order });
        var again = await customer.VisitAsync(new("English") { Order = order });
        Assert.Equal(before - order.Pennies, again.Pennies);

        // The server ends, too: receipts of before are worth nothing, and there is a new one.
        await server.RestartAsync();
        await player.BootAsync();
        Assert.Contains("worth nothing", await player.RefusedAsync(new ClaimPurchaseRequest(again.Receipts.Single().Text)));
        // The purchase outlives the restart although its old receipt text does not: a visit issues
        // a new text for the same order.
        var receipt = (await customer.VisitAsync()).Receipts.Single();
        Assert.Equal(package.GemAmount + package.BonusGems, (await player.AskAsync(new ClaimPurchaseRequest(receipt.Text))).Reward.Hard);

        // The game ends before the store hears that it was handed over.
        receipt = (await customer.VisitAsync()).Receipts.Single();
        // A second claim is accepted but marked as not new. That lets the game report the receipt
        // to the store even if it ended right after the first claim.
        Assert.False((await player.AskAsync(new ClaimPurchaseRequest(receipt.Text))).IsNew);
        Assert.Empty((await customer.VisitAsync(new("English") { Received = [receipt.Id] })).Receipts);
        // Even after the receipt was handed over, the old order id buys nothing and brings no
        // receipt back. The two sums below confirm it: gems once, pennies once.
        Assert.Empty((await customer.VisitAsync(new("English") { Order = order })).Receipts);
        Assert.Equal(gems + package.GemAmount + package.BonusGems, player.Profile.Property.Hard);
        Assert.Equal(before - order.Pennies, (await customer.VisitAsync()).Pennies);
    }

    [Fact]
    public async Task Nobody_uses_a_strangers_receipt_or_a_changed_or_old_one()
    {
        await using var server = await TestServer.StartAsync();
        var (player, customer) = await MeetAsync(server);
        var thief = await TestPlayer.BeginAsync(server);
        var receipt = (await customer.BuyAsync(Pack)).Text;
        // A receipt is two parts joined by a dot: the body says what was bought, the seal vouches
        // for it.
        var (body, seal) = (receipt.Split('.')[0], receipt.Split('.')[1]);
        var better = Convert.ToBase64String("""{"Id":"x","Player":"me","Ware":"gems_5","Issued":"2030-01-07T12:00:00+00:00"}"""u8).TrimEnd('=');

        Assert.Contains("somebody else's", await thief.RefusedAsync(new ClaimPurchaseRequest(receipt)));
        // Tries missing parts, a foreign body under a real seal, a body with its last four
        // characters changed, one part too many, characters outside the alphabet, and lost
        // capitals, which matter in Base64.
        foreach (var wrong in new[] { "", ".", body, $"{body}.", $"{better}.{seal}", $"{body[..^4]}AAAA.{seal}", $"{receipt}.{seal}", "§.§", receipt.ToLowerInvariant() })
            await player.RefusedAsync(new ClaimPurchaseRequest(wrong));
        // Two days are enough to make a receipt too old. The purchase itself does not lapse, as
        // the visit below gets a fresh text for it.
        server.Clock.Advance(TimeSpan.FromDays(2));
        await player.BootAsync();
        await player.RefusedAsync(new ClaimPurchaseRequest(receipt));

        // He still gets what he has paid for.
        Assert.True((await player.AskAsync(new ClaimPurchaseRequest((await customer.VisitAsync()).Receipts.Single().Text))).IsNew);
    }

    [Fact]
    public async Task Only_the_player_opens_his_purse_and_pays_no_more_than_he_has_read_or_has()
    {
        await using var server = await TestServer.StartAsync();
        var (_, customer) = await MeetAsync(server);
        var counter = await customer.VisitAsync();
        // First throws if the purse could pay for everything, so the shop needs a ware dearer than
        // a new player's pennies.
        var dear = counter.Wares.First(ware => ware.Value.Pennies > counter.Pennies);

        // One penny below the price, a ware beyond his means, an unknown ware, an empty id and an
        // id of 99 characters. The last two name a proper price, so the id alone must be the
        // reason. The visit succeeds each time, but purse and receipts stay as they were.
        foreach (var order in new StoreOrder[] { new("1", Pack, counter.Wares[Pack].Pennies - 1), new("2", dear.Key, dear.Value.Pennies), new("3", "nothing", 0), new("", Pack, counter.Wares[Pack].Pennies), new(new string('x', 99), Pack, counter.Wares[Pack].Pennies) })
        {
            var after = await customer.VisitAsync(new("English") { Order = order });
            Assert.Equal((counter.Pennies, 0), (after.Pennies, after.Receipts.Count));
        }
        // No header at all, a key without a session, and a key with an invented session.
        foreach (var proof in new[] { null, $"{customer.Key} ", $"{customer.Key} {customer.Key}-0" })
            Assert.Equal(HttpStatusCode.Unauthorized, (await Customer.SendAsync(server, new("English"), proof)).StatusCode);
        Assert.Equal("25 a month", (await customer.VisitAsync()).Wares[Hen].Price);
    }

    /// <summary>The clock may be set to any day: in the end there is one letter for each Sunday that has passed.</summary>
    [Fact]
    public async Task Pocket_money_comes_every_Sunday_however_the_clock_is_set()
    {
        await using var server = await TestServer.StartAsync();
        var monday = server.Clock.GetUtcNow();
        var (_, customer) = await MeetAsync(server);
        var letters = new List<int>();
        // Day 0 is a Monday, so Sundays fall on days 6, 13, 20 and so on; 104, 111 and 118 are
        // Sundays too, being 6 plus 14, 15 and 16 weeks.
        await Look(0, 0);
        await Look(5, 0);
        await Look(6, 1);
        await Look(7, 0);

        // Months away bring no fortune, nor do dates that have not come.
        await Look(100, 1);
        await Look(100, 0);
        // The leap to day 3000 must not use up the Sundays before it: back on day 104 there is
        // money again. Day -500 lies before the beginning and brings none.
        await Look(3000, 1);
        await Look(104, 1);
        await Look(111, 1);
        await Look(-500, 0);
        await Look(118, 1);

        // Restarts the server on the given day and compares the purse with the one of the look
        // before. It asks whether the sum has risen, not by how much. The first look has nothing
        // to compare with and makes an extra visit, so the money of the beginning does not count
        // as a rise.
        async Task Look(int day, int expected)
        {
            await server.RestartAsync(monday.AddDays(day));
            var before = letters.Count > 0 ? letters[^1] : (await customer.VisitAsync()).Pennies;
            letters.Add((await customer.VisitAsync()).Pennies);
            Assert.True(expected == (letters[^1] > before ? 1 : 0), $"day {day}");
        }
    }

    [Fact]
    public async Task The_older_subscription_is_paid_once_and_brings_gems_for_a_month()
    {
        await using var server = await TestServer.StartAsync();
        var (player, customer) = await MeetAsync(server);
        await customer.SaveAsync(60);
        await player.BootAsync();
        // Without the subscription there is nothing to pick up; this shows that the claims below
        // succeed because of it.
        await player.RefusedAsync(new ClaimFreeGems("Android", StorePackage.Monthly));
        // BuyAsync gives each order a new id, so these are two real purchases whose months are
        // added together. This ware does not make him a VIP.
        foreach (var _ in (int[])[1, 2]) await player.AskAsync(new ClaimPurchaseRequest((await customer.BuyAsync("hen_month")).Text));
        Assert.False(player.Profile.Info!.IsVip);

        // Two months, and nobody asks for a third.
        var gems = player.Profile.Property!.Hard;
        await player.AskAsync(new ClaimFreeGems("Android", StorePackage.Monthly));
        await player.RefusedAsync(new ClaimFreeGems("Android", StorePackage.Monthly));
        // Day 59 is still inside the two months and day 61 is past them. The two claims that
        // succeed bring 4 gems between them, and the one repeated at once is refused.
        server.Clock.Advance(TimeSpan.FromDays(59));
        await player.AskAsync(new ClaimFreeGems("Android", StorePackage.Monthly));
        Assert.Equal(gems + 4, player.Profile.Property.Hard);
        server.Clock.Advance(TimeSpan.FromDays(2));
        await player.BootAsync();
        await player.RefusedAsync(new ClaimFreeGems("Android", StorePackage.Monthly));
    }

    [Fact]
    public async Task The_subscription_is_paid_every_month_until_it_is_cancelled_or_the_purse_is_empty()
    {
        await using var server = await TestServer.StartAsync();
        var (player, customer) = await MeetAsync(server);
        var package = (await server.WorldAsync()).StorePackages["Android"].Find(static package => package.Type == StorePackage.Vip)!;
        // Boots after filling the purse, so that the purchase starts from a fresh session; 60
        // pennies pay for the first month at 25 and leave 35.
        await customer.SaveAsync(60);
        await player.BootAsync();
        var first = await customer.BuyAsync(Hen);
        Assert.Equal(package.BonusGems, (await player.AskAsync(new ClaimPurchaseRequest(first.Text))).Reward.Hard);
        Assert.True(player.Profile.Info is { IsVip: true, SubsAutorenew: true });
        // A second player looks at him, because what others are shown is checked apart from his
        // own profile, in the details and in the ranking.
        var other = await TestPlayer.BeginAsync(server);
        Assert.True((await other.AskAsync(new GetUserDetailsRequest(player.Key))).Info!.Vip);
        var ranking = await player.AskAsync(new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false));
        Assert.Equal([player.Key], ranking.Records.Where(static person => person.Vip).Select(static person => person.Key));

        // Every day there is something to pick up, once.
        await player.AskAsync(new ClaimFreeGems("Android", StorePackage.Vip));
        await player.RefusedAsync(new ClaimFreeGems("Android", StorePackage.Vip));
        // Twenty-three hours are enough for the next claim, so the game does not insist on a full
        // day in between.
        server.Clock.Advance(TimeSpan.FromHours(23));
        var gems = player.Profile.Property!.Hard;
        await player.AskAsync(new ClaimFreeGems("Android", StorePackage.Vip));
        Assert.Equal(gems + package.GemAmount, player.Profile.Property.Hard);
        using (var book = await server.SendAsync(player, "../rewardlog", null))
            Assert.Contains("STR_LEDGER_FREE", await book.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));

        // No order of his stands in the way of the next month, whatever it is called.
        var price = (await customer.VisitAsync()).Wares[Pack].Pennies;
        string order;
        // The id is read from the purse as subscription, dash, monthEnds, and used for an ordinary
        // pack that is then reported as received. The renewal expected below must come all the
        // same.
        using (var store = server.OpenStore())
            order = Dapper.SqlMapper.QuerySingle<string>(store, "SELECT subscription || '-' || monthEnds FROM pennies_purses WHERE player = @Key", new { player.Key });
        await customer.VisitAsync(new("English") { Order = new(order, Pack, price) });
        await customer.VisitAsync(new("English") { Received = [order] });

        // The next month is paid by itself, and a letter tells him. Until then nobody takes him for a subscriber.
        server.Clock.Advance(TimeSpan.FromDays(29.5));
        Assert.False((await other.AskAsync(new GetUserDetailsRequest(player.Key))).Info!.Vip);
        await player.BootAsync();
        Assert.False(player.Profile.Info.IsVip);
        await player.RefusedAsync(new ClaimFreeGems("Android", StorePackage.Vip));
        // This visit is what brings the renewal. Before it, the game treats him as no subscriber,
        // although the purse can pay.
        var renewal = Assert.Single((await customer.VisitAsync()).Receipts, static receipt => receipt.IsRenewal);
        // Claiming a renewal returns no reward of its own. The bonus gems lie in the inbox letter
        // instead; giving them in both places would pay them twice.
        Assert.False((await player.AskAsync(new ClaimPurchaseRequest(renewal.Text))).Reward.HasReward);
        Assert.Equal(package.BonusGems, player.Profile.Inbox!.Messages.Values.OfType<VipRenewedMessage>().Single().Reward!.Hard);
        Assert.True(player.Profile.Info.IsVip);

        // Cancelled, it runs to its end and no further.
        Assert.False((await customer.VisitAsync(new("English") { Received = [first.Id, renewal.Id], Cancels = true })).Renews);
        await player.AskAsync(new CancelVipSubsRequest());
        Assert.True(player.Profile.Info is { IsVip: true, SubsAutorenew: false });
        // The purse is filled again, so that the missing renewal can be put down to the cancelling
        // and not to a lack of pennies.
        await customer.SaveAsync(60);
        server.Clock.Advance(TimeSpan.FromDays(31));
        Assert.Empty((await customer.VisitAsync()).Receipts);

        // Taken in again, she leaves when the purse is empty.
        await player.BootAsync();
        var second = await customer.BuyAsync(Hen);
        await player.AskAsync(new ClaimPurchaseRequest(second.Text));
        // Emptied after the purchase: this month is paid, the next cannot be.
        await customer.SaveAsync(0);
        server.Clock.Advance(TimeSpan.FromDays(30));
        // Naming the second receipt as received clears it away, so a count of 0 means that no
        // renewal was issued. Renews turns false without anyone having cancelled.
        var end = await customer.VisitAsync(new("English") { Received = [second.Id] });
        Assert.Equal((false, 0), (end.Renews, end.Receipts.Count));
        await player.BootAsync();
        Assert.True(player.Profile.Info is { IsVip: false, SubsAutorenew: false });
    }

    [Fact]
    public async Task An_offer_for_pennies_is_given_even_if_its_letter_has_gone()
    {
        await using var server = await TestServer.StartAsync();
        var (player, customer) = await MeetAsync(server);
        await customer.SaveAsync(60);
        // Bought straight at the counter, without opening any letter of the offer first. The
        // reward must still hold gems, coins and one kind of unit.
        var reward = (await player.AskAsync(new ClaimPurchaseRequest((await customer.BuyAsync("sunday_best")).Text))).Reward;
        Assert.True(reward is { Hard: > 0, Soft: > 0, Units.Count: 1 });
    }

    /// <summary>Everything that the store sells is something in the game.</summary>
    [Fact]
    public async Task The_game_knows_every_ware()
    {
        await using var server = await TestServer.StartAsync();
        var (player, customer) = await MeetAsync(server);
        foreach (var ware in (await customer.VisitAsync()).Wares.Keys)
        {
            // Filled anew for each ware, so that the price of one cannot make the next fail. The
            // ware's name is the message when a claim brings nothing.
            await customer.SaveAsync(1000);
            var receipt = await customer.BuyAsync(ware);
            Assert.True((await player.AskAsync(new ClaimPurchaseRequest(receipt.Text))).Reward.HasReward, ware);
            await customer.VisitAsync(new("English") { Received = [receipt.Id] });
        }
    }

    /// <summary>Whoever names many purchases has the store for himself meanwhile.</summary>
    [Fact]
    public async Task A_long_list_of_what_was_received_keeps_nobody_waiting()
    {
        await using var server = await TestServer.StartAsync();
        var (_, customer) = await MeetAsync(server);
        var receipt = await customer.BuyAsync(Pack);
        var shortest = TimeSpan.MaxValue;
        // A few milliseconds are enough, but a busy machine may have something else to do now and then.
        for (var i = 0; i < 5 && shortest > TimeSpan.FromSeconds(1); i++)
        {
            var begun = Stopwatch.GetTimestamp();
            // The real id stands behind 20,000 empty ones, so the receipt disappears only if the
            // list is worked through to its end.
            Assert.Empty((await customer.VisitAsync(new("English") { Received = [.. Enumerable.Repeat("", 20_000), receipt.Id] })).Receipts);
            shortest = TimeSpan.FromTicks(Math.Min(shortest.Ticks, Stopwatch.GetElapsedTime(begun).Ticks));
        }

        Assert.InRange(shortest.TotalSeconds, 0, 1);
    }

    private static async Task<(TestPlayer Player, Customer Customer)> MeetAsync(TestServer server)
    {
        var player = await TestPlayer.BeginAsync(server);
        return (player, new Customer(server, player));
    }

    /// <summary>
    /// Keeps no key or session of its own but reads them from the player at every visit. After a
    /// restart the player must therefore boot before a visit that depends on a new session.
    /// </summary>
    private sealed class Customer(TestServer server, TestPlayer player)
    {
        public string Key => player.Key;

        /// <summary>
        /// Static and given its proof from outside, so that a test can send a missing or false one;
        /// VisitAsync always sends the player's own.
        /// </summary>
        public static async Task<HttpResponseMessage> SendAsync(TestServer server, StoreVisit visit, string? proof)
        {
            using var http = new HttpClient();
            if (proof is not null) http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Player", proof);
            return await http.PostAsJsonAsync(new Uri(server.Address, StoreVisit.Path), visit, Wire.Replies);
        }

        public async Task<StoreCounter> VisitAsync(StoreVisit? visit = null)
        {
            var answer = await SendAsync(server, visit ?? new("English"), $"{player.Key} {player.Session}");
            var text = await answer.Content.ReadAsStringAsync();
            // Uses the answer's text as the failure message, so a refused visit says why.
            Assert.True(answer.IsSuccessStatusCode, text);
            return JsonSerializer.Deserialize<StoreCounter>(text, Wire.Replies)!;
        }

        public async Task<StoreReceipt> BuyAsync(string ware)
        {
            var id = Guid.NewGuid().ToString();
            // One visit reads the price and a second places the order at exactly that price. The
            // new id picks out this purchase among receipts that may still be waiting from earlier
            // ones.
            return Assert.Single((await VisitAsync(new("English") { Order = new(id, ware, (await VisitAsync()).Wares[ware].Pennies) })).Receipts, receipt => receipt.Id == id);
        }

        /// <summary>So many pennies are in the purse.</summary>
        public async Task SaveAsync(int pennies)
        {
            // The visit goes first because an UPDATE creates no row, and because whatever it pays
            // in is then overwritten by the wanted sum.
            await VisitAsync();
            using var store = server.OpenStore();
            Dapper.SqlMapper.Execute(store, "UPDATE pennies_purses SET pennies = @pennies WHERE player = @Key", new { pennies, player.Key });
        }
    }
}
