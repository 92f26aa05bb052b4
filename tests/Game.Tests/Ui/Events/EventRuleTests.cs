/*
 * Checks the rules by which event windows decide what to show: stage and claimable tier, loot,
 * poster, prices, prizes and ranking bands. Each test hands definitions and player state to a rule
 * and compares the result, with the time passed in as a fixed number where it matters. No game is
 * started for this.
 */
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Events.Loot;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Game.Ui.Events.Ranking;
using Ostrel.Game.Ui.Rankings;
using Ostrel.Logic.Definitions.Campaign;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Game.Tests.Ui.Events;

public sealed class EventRuleTests
{
    /// <summary>
    /// In the cases below 2000 is still ahead, 900 is past, and 1000 is reached exactly, which
    /// already counts as the end.
    /// </summary>
    private const long Now = 1000;
    private const string Solo = LiveOpsEvent.SoloGrind;
    private const string Score = LiveOpsEvent.BeatThemUp;

    /// <summary>Prizes at 1, 2 and 4 points; with 2 points the player waits for a phase.</summary>
    [Theory]
    [InlineData(Solo, Statuses.ONGOING, 0, -1, 2000, 0, "Open -1")]
    [InlineData(Solo, Statuses.ONGOING, 1, -1, 2000, 0, "Open 0")]
    [InlineData(Solo, Statuses.ONGOING, 2, 0, 2000, 3000, "Open 1")]
    [InlineData(Solo, Statuses.ONGOING, 2, 1, 2000, 3000, "Waiting -1")]
    [InlineData(Solo, Statuses.ONGOING, 2, 1, 2000, 900, "Open -1")]
    [InlineData(Solo, Statuses.ONGOING, 4, 1, 2000, 0, "Finished 2")]
    [InlineData(Solo, Statuses.ONGOING, 4, 2, 2000, 0, "Finished -1")]
    [InlineData(Score, Statuses.ONGOING, 9, 2, 2000, 0, "Open -1")]
    [InlineData(Solo, Statuses.ONGOING, 2, 0, 1000, 3000, "Ended 1")]
    [InlineData(Solo, Statuses.CLOSING, 1, -1, 900, 0, "Ended 0")]
    [InlineData(Solo, Statuses.CLOSING, 4, 2, 900, 0, "Finished -1")]
    [InlineData(Solo, Statuses.CLOSED, 1, -1, 2000, 0, "Ended -1")]
    [InlineData(Solo, Statuses.WAITING, 0, -1, 9000, 0, "Ended -1")]
    public void What_a_window_offers_follows_from_event_clock_and_player(string type, Statuses status, int points, int claimed, long end, long phase, string expected)
    {
        var definition = new LiveOpsEvent { EventType = type, RewardTiers = [new() { Points = 1 }, new() { Points = 2 }, new() { Points = 4 }] };
        // RewardTierClaimed is the index of the last tier taken, and -1 means none. With 2 points
        // and tier 0 taken, tier 1 is to claim. Once that is taken too, the phase limit of 2 holds
        // the player until the phase unlocks: he waits at 3000, and may go on at 900.
        var active = new ActiveLiveOpsEvent { Status = status, Progress = points, RewardTierClaimed = claimed, EndTime = end, Phases = [new() { PointLimit = 2, UnlocksAt = phase }] };
        var state = EventState.Of(definition, active, Now);
        // With 4 points all tiers are reached, and the solo event is finished even while a prize
        // is still to be claimed. The score event stays open with 9 points. After the end a
        // reached prize can still be claimed in ONGOING and CLOSING, but no longer in CLOSED.
        Assert.Equal(expected, $"{state.Stage} {state.TierToClaim}");
        Assert.False(state is { CanFight: true, CanClaim: true });
    }

    [Theory]
    [InlineData("", Statuses.ONGOING, 0, 0, 2000, LootStages.Open)]
    [InlineData("", Statuses.ONGOING, 2, 0, 2000, LootStages.Complete)]
    [InlineData("Tickets", Statuses.ONGOING, 2, 1, 2000, LootStages.Open)]
    [InlineData("Tickets", Statuses.ONGOING, 2, 0, 2000, LootStages.NoTickets)]
    [InlineData("Tickets", Statuses.ONGOING, 2, 1, 1000, LootStages.Ended)]
    [InlineData("", Statuses.CLOSING, 0, 0, 2000, LootStages.Ended)]
    public void Loot_is_drawn_while_there_is_some(string mode, Statuses status, int draws, int tickets, long end, LootStages expected)
    {
        var definition = new LiveOpsEvent { EventType = LiveOpsEvent.DungeonLoot, RestrictionMode = mode, MaxStamina = 3, RewardTiers = [new() { Points = 1 }, new() { Points = 2 }] };
        // Without a restriction two draws empty the two tiers. With "Tickets" the same two draws
        // leave it open, and a lack of tickets is what stops the player. The end and the closing
        // status go before both.
        Assert.Equal(expected, definition.GetLootStage(new() { Status = status, Progress = draws, Stamina = tickets, EndTime = end }, Now));
    }

    /// <summary>
    /// The clock can run ahead of the status: WAITING with a start at 900 already leads in, and
    /// READY with an end at 900 is over. ONGOING and CLOSING lead on to the next window, the latter
    /// even after the end.
    /// </summary>
    [Theory]
    [InlineData(Statuses.WAITING, 2000, 3000, EventIntroductionWindow.Modes.Waiting)]
    [InlineData(Statuses.WAITING, 900, 3000, EventIntroductionWindow.Modes.Start)]
    [InlineData(Statuses.READY, 900, 3000, EventIntroductionWindow.Modes.Start)]
    [InlineData(Statuses.READY, 800, 900, EventIntroductionWindow.Modes.Ended)]
    [InlineData(Statuses.ONGOING, 900, 3000, EventIntroductionWindow.Modes.Next)]
    [InlineData(Statuses.CLOSING, 800, 900, EventIntroductionWindow.Modes.Next)]
    [InlineData(Statuses.CLOSED, 800, 900, EventIntroductionWindow.Modes.Ended)]
    public void The_poster_leads_in_as_soon_as_the_event_begins(Statuses status, long start, long end, EventIntroductionWindow.Modes expected) =>
        Assert.Equal(expected, EventIntroductionWindow.ModeOf(new() { Status = status, StartTime = start, EndTime = end }, Now));

    /// <summary>Players are shown a single price everywhere, and pay that one.</summary>
    [Fact]
    public void What_has_a_price_in_gems_costs_no_coins()
    {
        var both = new LiveOpsEvent { RefreshCostSc = 90, RefreshCostHc = 5, SkippingCosts = [new() { Soft = 90, Hard = 5 }], RewardTiers = [new() { PriceSC = 90, PriceHC = 5 }] };
        var coins = new LiveOpsEvent { RefreshCostSc = 90, SkippingCosts = [new() { Soft = 90 }], RewardTiers = [new() { PriceSC = 90 }] };
        // Where both prices are set, the 90 coins are dropped and the 5 gems remain. The second
        // definition shows that coins alone are still charged.
        Assert.All(PricesOf(both), static price => Assert.Equal((0, 5), (price.Soft, price.Hard)));
        Assert.All(PricesOf(coins), static price => Assert.Equal((90, 0), (price.Soft, price.Hard)));

        // The three costs come from different fields, so each has to apply the rule.
        static Cost[] PricesOf(LiveOpsEvent definition) => [definition.GetRefillCost(), definition.FindSkippingCost(0)!, definition.GetLootPrice(0)];
    }

    [Fact]
    public void A_reward_is_shown_as_one_thing_on_a_tile_and_as_many_elsewhere()
    {
        var all = new LadderRewards { ChestId = "silver", CardId = "Knight1", CardAmount = 3, HC = 10, SC = 50 };
        // A tile has room for one thing: gems go before chest and card here, and the 60 are the 10
        // of HC and the 50 of SC together.
        Assert.Equal("x60", Prize.Of(all)!.Count);
        Assert.Equal(Prize.Kinds.Gems, Prize.Of(all)!.Kind);
        // The two lists differ in order, chest or card first, and only the one for results shows
        // coins on their own.
        Assert.Equal([Prize.Kinds.Chest, Prize.Kinds.Card, Prize.Kinds.Gems], Prize.OfPlace(all).Select(static prize => prize.Kind));
        Assert.Equal([Prize.Kinds.Card, Prize.Kinds.Chest, Prize.Kinds.Gems, Prize.Kinds.Coins], Prize.OfResult(all).Select(static prize => prize.Kind));
        // An empty reward gives null, so callers must be ready for no prize at all.
        Assert.Null(Prize.Of(new LadderRewards()));
    }

    [Fact]
    public void Places_that_win_the_same_stand_together()
    {
        LadderRewards[] ladder = [new() { From = 1, Top = 3 }, new() { From = 4, Top = 10 }, new() { From = 11, Top = 20 }];
        var bands = EventBands.Of([.. Enumerable.Range(1, 5).Append(27).Select(static place => new RankingEntry("", place, "", 0))], ladder);
        // Places 1 to 3 and 4 to 5 fall into the first two bands. Nobody stands in 11 to 20, so
        // that band is left out, and 27 lies beyond the ladder and gets a band without a title.
        Assert.Equal(["1 - 3: 1 2 3", "4 - 10: 4 5", ": 27"], bands.Select(static band => $"{band.Title}: {string.Join(' ', band.Entries.Select(static entry => entry.Position))}"));
        // The ladder has a gap here, from 4 to 10. Place 7 falls into it and must get its own band
        // between the others, not join a neighbour.
        Assert.Equal([3, 7, 12], EventBands.Of([new("", 3, "", 0), new("", 7, "", 0), new("", 12, "", 0)], [ladder[0], ladder[2]]).Select(static band => band.Entries[0].Position));
        // Both ends of a band belong to it, so 3 is in the first; a place outside all bands gives
        // -1.
        Assert.Equal((0, -1), (EventBands.IndexOf(3, ladder), EventBands.IndexOf(0, ladder)));
        // The six bands begin at 10, 20 and so on to 60, so place 60 stands in the last one, at
        // index 5. Its shield is tier_4, so the number of the picture is not simply the index.
        Assert.Equal("Sprites/Tiers/tier_4", EventBands.WithShield(new RankingEntry("", 60, "", 0), [.. Enumerable.Range(0, 6).Select(static band => new LadderRewards { From = band * 10 + 10, Top = band * 10 + 19 })]).Picture);
    }
}
