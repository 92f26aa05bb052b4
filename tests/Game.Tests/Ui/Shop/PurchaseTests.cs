/*
 * Taps through the shop as a player would, while the test stands in for the server. Requests stop
 * in line until a test takes or answers them, which leaves room to change the clock, the offers or
 * the purse in between. Most replies carry no data, so a test first writes into user what the
 * server would have changed and then answers. The constructor sets up a purse of 1000 coins and
 * 100 gems and two card offers. OpenShop, Tap and Answered include the waits that windows need,
 * and a test goes round them when the exact moment matters.
 */
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Ui.Cards.Details;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Shop;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Game.Ui.Shop.Stalls;
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Tests.Ui.Shop;

/// <summary>Everything is bought and taken, and everything that can come between.</summary>
[Collection(TestGame.Collection)]
public sealed class PurchaseTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly User user;

    public PurchaseTests()
    {
        user = ui.Enter(line, ("Knight1", 1, 0));
        (user.Profile.SoftCurrency, user.Profile.HardCurrency) = (1000, 100);
        user.Progress.CompletedMissions.Add("l01_t01_pve03");
        user.Offers.CardOffers = [new() { PrototypeId = "Archer1", Amount = 1 }, new() { PrototypeId = "Knight1", Amount = 5, BaseSCCost = 200 }];
        // Purchases are counted by slot: index 1 here belongs to Knight1 at index 1 of the offers.
        user.Offers.CardOfferPurchases = [0, 0];
        // Comes last, when the user already has the purse and offers the interface is to show.
        ui.Manager.DoPostInit();
    }

    private bool IsCovered => ui.Manager.Env.SceneCanvas.NetActionLoading.IsActive;

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_refused_purchase_leaves_the_stall_open_and_a_bought_chest_is_opened()
    {
        OpenShop();
        Tap("silver");
        Tap("BtnBuy");
        Assert.True(IsCovered);
        // The server says no. This must lift the cover but keep the confirm window, with all 100
        // gems still there, so that the player can try again.
        Assert.Equal("silver", Assert.IsType<BuyShopChestRequest>(line.Take(RequestEnd.Refused)).ChestId);
        ui.Driver.Wait(0.3f);
        Assert.Equal((false, true, 100), (IsCovered, IsOpen<ShopBuyConfirmWindow>(), user.HardCurrency));

        Tap("BtnBuy");
        // Both rewards hold the same card, so the chest has to cope with Knight1 turning up twice.
        line.Answer(new BuyShopChestResponse { Rewards = [new Reward { Soft = 5, Units = { ["Knight1"] = 2 } }, new Reward { Units = { ["Knight1"] = 1 } }] });
        ui.Driver.Wait(1);
        Assert.Equal((false, true), (IsOpen<ShopBuyConfirmWindow>(), ui.Manager.WindowManager.IsOpen("ChestRewardWindow")));
    }

    [Fact]
    public void A_link_leads_to_its_shelf_also_on_the_first_visit()
    {
        // The shop has not been opened yet, so the link has to bring it up as well as scroll to
        // the shelf.
        ShopDoor.Open(ObjectNames.Shop.ChestShopCategory);
        ui.Driver.Wait(1);
        var shelf = ui.Stage.Find(ObjectNames.Shop.ChestShopCategory)!;
        var seen = shelf.InParents<Engine.Ui.ScrollComponent>()!;
        // The shelf is in place when its top edge meets the top edge of the scrolling view, within
        // one unit. Both are turned into world coordinates because they have different parents.
        Assert.Equal(seen.Rect.ToWorld(seen.Rect.Rect.Max).Y, shelf.Rect.ToWorld(shelf.Rect.Rect.Max).Y, 1f);

        // A shelf may wait for its wares.
        ShopDoor.Open(ObjectNames.Shop.ChestShopCategory);
        (shelf.ActiveSelf, seen.ScrolledDown) = (false, 0);
        // The shelf is hidden and the list back at its top, so half a second passes in which the
        // link cannot be followed. The jump must be kept and made when the shelf appears.
        ui.Driver.Wait(0.5f);
        shelf.ActiveSelf = true;
        ui.Driver.Wait(1);
        Assert.Equal(seen.Rect.ToWorld(seen.Rect.Rect.Max).Y, shelf.Rect.ToWorld(shelf.Rect.Rect.Max).Y, 1f);
    }

    [Fact]
    public void The_wheel_does_not_carry_away_what_a_lesson_points_at()
    {
        OpenShop();
        var chest = user.Data.Globals.FreeChestId;
        // The highlight holds the list still for as long as it is not disposed.
        var light = new LessonStage(ui.Manager).Highlight(chest, null);
        Assert.Equal(0, Turned());
        light.Dispose();
        // The same turn now moves the chest, which shows that the zero above came from the
        // highlight and not from a list that cannot scroll.
        Assert.NotEqual(0, Turned());

        // The chest's height after a turn of the wheel less its height before, each read after
        // half a second so that movement can settle.
        float Turned()
        {
            ui.Driver.Wait(0.5f);
            var before = ui.Stage.Find(chest)!.Transform.Position.Y;
            ui.Driver.Turn(-2, chest);
            ui.Driver.Wait(0.5f);
            return ui.Stage.Find(chest)!.Transform.Position.Y - before;
        }
    }

    [Fact]
    public void Copies_get_dearer_one_by_one_and_what_left_the_shop_is_not_sold()
    {
        OpenShop();
        Tap("OfferCard_Knight1");
        Tap("BtnBuy");
        // Counted before the reply goes out, because the window works out its next price when the
        // reply arrives and the empty response brings no count.
        user.Offers.CardOfferPurchases[1]++;
        Assert.Equal(1, Assert.IsType<BuyCardsOfferRequest>(Answered(new EmptyResponse())).SlotId);
        // One copy is bought, so the next costs twice the base of 200. The window stays open for
        // it.
        Assert.Equal("400", ui.Stage.Find<ShopOfferConfirmWindow>()!.prices.cost.price.Text);

        // The offer goes while its window is open. The press that follows must send nothing and
        // close the window.
        user.Offers.CardOffers.RemoveAt(1);
        Tap("BtnBuy");
        Assert.Equal((true, false), (line.IsEmpty, IsOpen<ShopOfferConfirmWindow>()));
    }

    [Fact]
    public void At_the_end_of_the_day_there_are_new_cards()
    {
        // The day ends in 10 seconds, and the clock is later moved by 11 to be just past it.
        user.Offers.NextCardOfferRefreshTimestamp = ui.Time.GetUtcNow().AddSeconds(10).ToUnixTimeMilliseconds();
        OpenShop();
        Tap("OfferCard_Knight1");
        Assert.True(IsOpen<ShopOfferConfirmWindow>());
        ui.Time.Advance(TimeSpan.FromSeconds(11));
        // The press comes after the day's end, so it closes the window instead of buying a card of
        // yesterday.
        Tap("BtnBuy");
        Assert.False(IsOpen<ShopOfferConfirmWindow>());
        ui.Driver.Wait(0.5f);
        // The new day's offers have to be in place before the refresh is answered, since the shop
        // is filled again on that answer and the response itself holds none.
        user.Offers.CardOffers = [new() { PrototypeId = "Goblin1", Amount = 3, BaseSCCost = 40 }];
        (user.Offers.CardOfferPurchases, user.Offers.NextCardOfferRefreshTimestamp) = ([0], ui.Time.GetUtcNow().AddDays(1).ToUnixTimeMilliseconds());
        line.Answer<RefreshRequest>(new EmptyResponse());
        ui.Driver.Wait(1);
        Assert.False(IsOpen<ShopOfferConfirmWindow>());
        // Hidden tiles are passed over. Of the two cards of yesterday none may still be showing.
        var heroes = ui.Stage.FindAll<ShopCardController>().Where(static tile => tile.Object.IsActive && tile.Data.Type == ShopItemData.ItemType.HERO);
        Assert.Equal("Goblin1", Assert.Single(heroes).Data.ID);
    }

    [Fact]
    public void Who_comes_too_late_for_a_card_is_told()
    {
        user.Offers.NextCardOfferRefreshTimestamp = ui.Time.GetUtcNow().AddSeconds(10).ToUnixTimeMilliseconds();
        OpenShop();
        // Here the day ends before the card is touched, so a message opens where the confirm
        // window would have.
        ui.Time.Advance(TimeSpan.FromSeconds(11));
        Tap("OfferCard_Knight1");
        Assert.Equal((false, true), (IsOpen<ShopOfferConfirmWindow>(), ui.Manager.WindowManager.IsOpen("MessageWindow")));
    }

    [Fact]
    public void A_card_that_is_sold_the_next_day_too_stays_on_the_stall()
    {
        user.Offers.NextCardOfferRefreshTimestamp = ui.Time.GetUtcNow().AddSeconds(10).ToUnixTimeMilliseconds();
        OpenShop();
        Tap("OfferCard_Knight1");
        ui.Time.Advance(TimeSpan.FromSeconds(11));
        // Long enough for the open shop to notice the end of the day and ask for a refresh, with
        // no tap from the player.
        ui.Driver.Wait(1.5f);
        // Only the end of the day moves and the offers stay as they were. Knight1 is still on
        // sale, so the refresh must not close its window.
        user.Offers.NextCardOfferRefreshTimestamp = ui.Time.GetUtcNow().AddDays(1).ToUnixTimeMilliseconds();
        line.Answer<RefreshRequest>(new EmptyResponse());
        ui.Driver.Wait(1);
        Assert.True(IsOpen<ShopOfferConfirmWindow>());
    }

    [Fact]
    public void The_free_card_of_yesterday_is_not_asked_for()
    {
        Root.Instance.AdController = new Videos(ShowResult.Finished);
        user.Progress.CompletedMissions.Add(user.Data.Globals.VideoAdsEnabler);
        user.Profile.AdWatchesAvailable = 1;
        user.Offers.NextCardOfferRefreshTimestamp = ui.Time.GetUtcNow().AddSeconds(10).ToUnixTimeMilliseconds();
        OpenShop();
        Tap(ObjectNames.Shop.FreeOfferCard);
        Assert.True(IsOpen<ShopWatchAdWindow>());
        ui.Time.Advance(TimeSpan.FromSeconds(11));
        // The window was opened yesterday, and its card went with the day. The claim may lead to a
        // refresh but not to a purchase.
        Tap("BtnClaim");
        ui.Driver.Wait(0.5f);
        line.Answer<RefreshRequest>(new EmptyResponse());
        // With the refresh answered nothing else is waiting, so neither the card nor a doubled
        // reward was asked for.
        Assert.Equal((true, false), (line.IsEmpty, IsOpen<ShopWatchAdWindow>()));
    }

    [Fact]
    public void Nobody_pays_more_than_he_has_read()
    {
        // The item is part of the game's data and is changed in place, so the finally block takes
        // the discount off again even when a check fails.
        var item = user.Data.StoreItems[StoreItem.CoinShop].Find(static item => item.Value == "coins_1")!;
        try
        {
            (item.HCDiscount, item.HCDiscountTimestamp) = (10, ui.Time.GetUtcNow().AddSeconds(30).ToUnixTimeSeconds());
            OpenShop();
            Tap("coins_1");
            var tag = ui.Stage.Find<ShopCoinsConfirmWindow>()!.prices;
            // The discount is a number of gems and not a percentage: 30 less 10 is 20, where ten
            // per cent would give 27.
            Assert.Equal(("<s>30</s>", "20"), (tag.cost.price.Text, tag.reducedCost.price.Text));

            ui.Time.Advance(TimeSpan.FromMinutes(1));
            // Tapped without the helper, whose steps beforehand would give the window time to
            // renew its tag. The press has to meet the moment right after the discount ran out.
            ui.Driver.Tap("BtnBuy");
            Assert.True(line.IsEmpty);
            // Nothing was sent, and the tag now shows the full 30. Buying at that price takes
            // another press.
            Assert.Equal(("30", false), (tag.cost.price.Text, tag.discount.ActiveSelf));
        }
        finally
        {
            (item.HCDiscount, item.HCDiscountTimestamp) = (0, 0);
        }
    }

    [Fact]
    public void Nobody_gets_less_than_he_has_read()
    {
        // Changed in place like any discount, and so put back in the finally block.
        var item = user.Data.StoreItems[StoreItem.CoinShop].Find(static item => item.Value == "coins_1")!;
        try
        {
            (item.Bonus, item.BonusTimestamp) = (100, ui.Time.GetUtcNow().AddSeconds(30).ToUnixTimeSeconds());
            OpenShop();
            Tap("coins_1");
            var stall = ui.Stage.Find<ShopCoinsConfirmWindow>()!;
            // The bonus is added in coins: 500 and 100 make 600.
            Assert.Equal("600 coins", stall.stall.lblTitle.Text);

            ui.Time.Advance(TimeSpan.FromMinutes(1));
            ui.Driver.Tap("BtnBuy");
            Assert.True(line.IsEmpty);
            // The bonus ran out before the press, so the order is held back and the window shows
            // the plain 500 first.
            Assert.Equal(("500 coins", ""), (stall.stall.lblTitle.Text, stall.lblBonus.Text));
        }
        finally
        {
            (item.Bonus, item.BonusTimestamp) = (0, 0);
        }
    }

    [Fact]
    public void Who_is_short_of_coins_buys_some_and_is_back_where_he_was()
    {
        ui.Manager.MainFrame!.SetButtonActive("Cards");
        CardInfoController.Open("Knight1");
        ui.Driver.Wait(1);
        // 5000 against the 1000 in the purse. The callback is for a payment that succeeds, so it
        // must not run.
        Purse.Pay(new Cost { Soft = 5000 }, static () => Assert.Fail("He cannot pay."));
        // Accepting the offer of help leads from the card to the shop, and the card's window has
        // to be remembered on the way.
        Tap("BtnOK");
        var shop = Assert.IsType<ShopContentController>(ui.Manager.MainFrame.GetMiddleContent());
        Assert.True(shop.keeper.Object.ActiveSelf);

        Tap("coins_1");
        Tap("BtnBuy");
        Assert.Equal(500, Assert.IsType<BuyCoinsRequest>(Answered(new EmptyResponse())).Amount);
        // The purchase ends the errand: the section is Cards again, with the card's window on top.
        Assert.Equal(("CardsContent", "CardInfoWindow"), (ui.Manager.MainFrame.GetMiddleContent()!.Id, ui.Manager.WindowManager.GetActualWindow()!.Name));
    }

    /// <summary>What waits behind the shop for his return would not open a second time.</summary>
    [Fact]
    public void The_drawers_under_the_gems_lead_to_what_is_open_to_the_player_also_from_there()
    {
        OpenShop();
        // No quest mission is completed yet, so the drawer only explains itself in a message.
        Drawer("quests");
        Assert.Equal(KXUiConfig.Window.MessageWindow, ui.Manager.WindowManager.GetActualWindow()!.Name);
        ui.Manager.WindowManager.CloseAllWindows();
        user.Progress.CompletedMissions.Add(user.Data.Globals.QuestsLockedLevelOrMission.Missions[0]);

        ui.Manager.MainFrame!.SetButtonActive("Cards");
        QuestsLandingWindow.Open();
        ui.Driver.Wait(1);
        // The errand leaves the quest window in existence and merely switches its canvas off,
        // which is what the next check reads.
        ShopErrand.Begin(ObjectNames.Shop.GemsShopCategory);
        Assert.False(ui.Manager.WindowManager.GetActualWindow()!.Get<Canvas>()!.Enabled);
        Drawer("quests");
        // The drawer leads to the window that was waiting, switched on again.
        Assert.True(ui.Manager.WindowManager.GetActualWindow()!.Get<Canvas>()!.Enabled);
        // The window must also leave the waiting list, or the errand would still hold something
        // that is already back.
        Assert.Empty(ShopErrand.WaitingWindows);

        void Drawer(string name)
        {
            ui.Stage.Find("gemSources")!.FindDeep(name)!.Get<GemSource>()!.BtnGo.Click();
            ui.Driver.Wait(1);
        }
    }

    /// <summary>Its window waits behind the shop, and would not open a second time.</summary>
    [Fact]
    public void Who_came_from_an_event_for_gems_finds_back_by_its_poster()
    {
        // Replaces the whole list, so that the missions which open the events are the only ones
        // completed.
        user.Progress.CompletedMissions = [.. user.Data.Globals.EventsLockedLevelOrMission.Missions];
        var end = ui.Time.GetUtcNow().AddHours(1).ToUnixTimeMilliseconds();
        user.Profile.LiveOpsEvents.Add(new() { Id = "event_bakery", Status = ActiveLiveOpsEvent.Statuses.ONGOING, RewardTierClaimed = -1, EndTime = end, GraceEndTime = end });
        ui.Manager.MainFrame!.SetButtonActive("Cards");
        EventWindowOpener.OpenFromIntroduction(new EventModel(user, "event_bakery"));
        ui.Driver.Wait(1);
        ShopErrand.Begin(ObjectNames.Shop.GemsShopCategory);
        ui.Driver.Wait(1);
        ui.Stage.Find("gemSources")!.FindDeep("events")!.Get<GemSource>()!.BtnGo.Click();
        ui.Driver.Wait(1);
        ui.Driver.Tap("nextButton");
        ui.Driver.Wait(1);
        var window = ui.Manager.WindowManager.GetActualWindow()!;
        // One window in all: the event's own, visible again. A count of two would mean a second
        // had been opened over the waiting one.
        Assert.Equal((KXUiConfig.Window.SoloEventWindow, true, 1), (window.Name, window.Get<Canvas>()!.Enabled, ui.Manager.WindowManager.GetWindowsCount()));
        Assert.Empty(ShopErrand.WaitingWindows);
    }

    [Fact]
    public void Who_buys_an_outfit_sees_himself_in_it()
    {
        user.Inbox.Messages[1] = new ShopOfferMessage
        {
            Id = 1, Key = "outfit", AssetName = "Outfit", LocalizedTitle = "STR_OFFER_SUNDAY", PriceHard = 70, LastsUntil = -1, OfferTypes = { [nameof(ShopOfferMessage.OfferType.Shop)] = "" }, Reward = new Reward { Soft = 300 },
        };
        OpenShop();
        Tap("Outfit_Pack");
        Tap("BtnBuy");
        // The offer is gone once bought, and the thanks that follow have to manage without finding
        // it in the inbox.
        user.Inbox.Messages.Clear();
        Answered(new BuyOfferResponse { Reward = new Reward { Soft = 300, OstrelGear = ["red_tshirt", "OrcBoss3"] } });
        Assert.Equal("The Sunday Best", ui.Stage.Find<ChestRewardView>()!.chestName.Text);
        Tap("ChestButton");
        Tap("TakeAllButton");
        Tap("NextButton");
        // The reward holds two pieces, and OrcBoss3 is the one to be sent as the body.
        Assert.Equal("OrcBoss3", line.Answer<UpdateUserAvatarRequest>(new UpdateUserAvatarResponse()).BodyId);
        ui.Driver.Wait(1);
        Assert.Equal(KXUiConfig.Window.PlayerProfileWindow, ui.Manager.WindowManager.GetActualWindow()!.Name);
    }

    [Fact]
    public void Without_the_gems_nothing_is_sent()
    {
        // One gem against a price of 30, so the press must end in the window about missing
        // resources and not in a request.
        user.Profile.HardCurrency = 1;
        OpenShop();
        Tap("coins_1");
        Tap("BtnBuy");
        Assert.Equal((true, true), (line.IsEmpty, ui.Manager.WindowManager.IsOpen("NotEnoughResourcesWindow")));
        Tap("BtnOK");
        // Accepting there closes the confirm window too.
        Assert.Equal(0, ui.Manager.WindowManager.GetWindowsCount());
    }

    [Theory]
    [InlineData(ShowResult.Finished, 120)]
    [InlineData(ShowResult.Skipped, 0)]
    public void A_tale_doubles_what_is_free(ShowResult tale, int coins)
    {
        Root.Instance.AdController = new Videos(tale);
        user.Progress.CompletedMissions.Add(user.Data.Globals.VideoAdsEnabler);
        user.Profile.AdWatchesAvailable = 1;
        OpenShop();
        Tap(user.Data.Globals.FreeCoinsId);
        Tap("watch");
        // A tale broken off earns nothing: no request goes out, and the window stays open for
        // another try.
        if (coins == 0)
        {
            Assert.Equal((true, true, false), (line.IsEmpty, IsOpen<ShopWatchAdWindow>(), IsCovered));
            return;
        }

        // The lock is what makes the coins count as collected in the last check. It is set before
        // the answers, as they bring neither lock nor coins.
        user.TimedLocks.Add(new TimedUserEffect { EffectType = FreeItem.Coins.Lock, LastsUntil = ui.Time.GetUtcNow().AddHours(8).UtcDateTime });
        user.Profile.SoftCurrency += coins;
        // Two requests one after the other: the plain 60 coins first, then the doubling with 60
        // more, which makes the 120 of the test data.
        Assert.Equal(60, line.Answer<BuyCoinsRequest>(new EmptyResponse()).Amount);
        line.Answer<DoubleRewardRequest>(new DoubleRewardResponse { Reward = new Reward { Soft = 60 } });
        ui.Driver.Wait(0.5f);
        Assert.Equal((false, false), (IsOpen<ShopWatchAdWindow>(), IsCovered));
        Assert.True(ui.Stage.FindAll<ShopCardController>().Single(static tile => tile.Data.ID == "free_coins").Data.IsCollected);
    }

    [Fact]
    public void Who_has_not_learned_of_the_presents_gets_them_at_once()
    {
        Root.Instance.Experimentation.Data = new() { [Experimentation.FreeShopStuffAds] = true };
        Root.Instance.AdController = new Videos(ShowResult.Finished);
        user.Progress.CompletedMissions.Add(user.Data.Globals.VideoAdsEnabler);
        user.Profile.AdWatchesAvailable = 1;
        // A player who does not know the shop yet gets the card without a tale, although one is
        // ready and the experiment is on.
        ui.Manager.Tutorial = new Beginner();
        OpenShop();
        Tap(ObjectNames.Shop.FreeOfferCard);
        // Archer1 is the offer set up without a price, and so the free card.
        Assert.Equal("Archer1", line.Answer<BuyCardsOfferRequest>(new EmptyResponse()).PrototypeId);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(100)]
    public void What_is_free_waits_for_its_tale_but_not_for_ever(float comesAfter)
    {
        Root.Instance.Experimentation.Data = new() { [Experimentation.FreeShopStuffAds] = true };
        user.Tutorial["ShopFreeItems"] = true;
        user.Progress.CompletedMissions.Add(user.Data.Globals.VideoAdsEnabler);
        OpenShop();
        // The tale is ready after 4 or after 100 seconds, counted from a time when the shop is
        // already open.
        Root.Instance.AdController = new Videos(ShowResult.Finished, comesAfter);
        Tap(user.Data.Globals.FreeCoinsId);
        ui.Driver.Wait(2);
        // Some 3 seconds have gone by with the wait inside Tap, fewer than 4, so in both cases the
        // screen is covered and nothing is sent.
        Assert.Equal((true, true), (line.IsEmpty, IsCovered));
        // About 15 seconds in all. The tale of 4 seconds has come by then and that of 100 has not,
        // yet the coins must be asked for in both cases.
        ui.Driver.Wait(12);
        Assert.Equal(60, line.Answer<BuyCoinsRequest>(new EmptyResponse()).Amount);
        Assert.False(IsCovered);
    }

    [Fact]
    public void A_deal_is_taken_in_time_or_not_at_all()
    {
        var now = ui.Time.GetUtcNow().ToUnixTimeMilliseconds();
        // Five offers, each with another fate: this one ends in a minute, the second is sold
        // through a store, the third has no price, the fourth ended a millisecond ago and the
        // fifth has no end.
        Add(1, new ShopOfferMessage { Key = "picnic", AssetName = "Picnic", PriceHard = 70, Priority = 1, Reward = new Reward { Soft = 1500 }, LastsUntil = now + 60_000 });
        Add(2, new ShopOfferMessage { Key = "money", AssetName = "Money", StoreIds = { ["some store"] = "1" } });
        Add(3, new ShopOfferMessage { Key = "gift", AssetName = "Gift" });
        Add(4, new ShopOfferMessage { Key = "old", AssetName = "Old", PriceSoft = 1, LastsUntil = now - 1 });
        Add(5, new ShopOfferMessage { Key = "more", AssetName = "More", LocalizedName = "STR_OFFER_RAIN", PriceSoft = 10, Priority = 3, LastsUntil = -1 });
        // Only the two that have a price in coins or gems and are still running remain, the higher
        // priority first: 3 before 1.
        Assert.Equal(["more", "picnic"], SpecialOffers.InShop(user, now).Select(static offer => offer.Key));

        OpenShop();
        Tap("More_Pack");
        Tap("BtnBuy");
        // Taken out before the reply, so the shelf that is filled afterwards no longer shows it.
        user.Inbox.Messages.Remove(5);
        Assert.Equal("more", Assert.IsType<BuyOfferRequest>(Answered(new BuyOfferResponse { Reward = new Reward { Soft = 5 } })).OfferKey);
        Assert.Contains(Root.Instance.Text.GetText("STR_OFFER_RAIN"), ui.Stage.Find<MessageView>()!.lblMessage.Text, StringComparison.Ordinal);
        Tap("BtnMessageOk");
        Assert.Equal("Picnic", Assert.Single(ui.Stage.FindAll<ShopPackController>(), static pack => pack.Object.IsActive).Pack.AssetName);

        Tap("Picnic_Pack");
        Assert.True(IsOpen<NewShopSpecialDealWindow>());
        // Two minutes are more than the one the picnic had left, and its window is open at that
        // moment.
        ui.Time.Advance(TimeSpan.FromMinutes(2));
        ui.Driver.Wait(1.5f);
        line.Answer<RefreshRequest>(new EmptyResponse());
        ui.Driver.Wait(1);
        Assert.False(IsOpen<NewShopSpecialDealWindow>());
        // The refresh brings no new offers, so with the picnic over no pack is left to see.
        Assert.DoesNotContain(ui.Stage.FindAll<ShopPackController>(), static pack => pack.Object.IsActive);

        // Files the offer under its own id and enters it for the shop, since the offers above are
        // written without either.
        void Add(int id, ShopOfferMessage offer)
        {
            (offer.Id, offer.OfferTypes[nameof(ShopOfferMessage.OfferType.Shop)]) = (id, "");
            user.Inbox.Messages[id] = offer;
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(7)]
    [InlineData(9)]
    public void Any_number_of_things_in_a_deal_fits_side_by_side(int count)
    {
        var row = ui.Templates.Make("Prefabs/Ui/Windows/NewShopSpecialDealWindow", ui.Manager.Env.SceneCanvas.Object)!.InChildren<ShopPackGridViewData>(includeInactive: true)!;
        row.Show([.. Enumerable.Range(0, count).Select(static i => new OfferThing($"{i}", null, "Sprites/Shop/coins_1"))], hasDetails: false);
        var things = row.Object.Children.OrderBy(static thing => thing.Rect.AnchoredPosition.X).ToList();
        // More things than the row can hold are left out: with 9 given, only MostThings are shown.
        Assert.Equal(Math.Min(count, row.MostThings), things.Count);
        // Sorted from left to right, each thing must end before the next begins. One unit of
        // overlap is allowed for rounding.
        for (var i = 1; i < things.Count; i++) Assert.True(Edge(things[i - 1], 1) <= Edge(things[i], -1) + 1);
        // Positions count from the middle of the row, so half its width is added to measure from
        // its left end. The first thing may stick out by one unit at most.
        Assert.InRange(Edge(things[0], -1) + row.Rect.Size.X / 2, -1, row.Rect.Size.X);
        Assert.InRange(Edge(things[^1], 1), 0, row.Rect.Size.X / 2 + 1);

        // The left edge for -1 and the right edge for 1, with the scale taken in. At position 10,
        // a width of 40 scaled by 0.5 has its right edge at 20.
        static float Edge(Engine.Scenes.SceneObject thing, int side) => thing.Rect.AnchoredPosition.X + side * thing.Rect.Size.X / 2 * thing.Transform.LocalScale.X;
    }

    [Theory]
    [InlineData("golden", 0)]
    [InlineData("golden", 4)]
    [InlineData(null, 4)]
    public void A_layout_of_its_own_shows_all_that_a_deal_holds_and_nothing_else(string? chest, int league)
    {
        user.Profile.HighestLeagueIndexes = new() { [user.MainArena] = league };
        // A deal with a chest has no coins in its reward, and one without has 900, so each case
        // shows what the other must hide.
        var offer = new ShopOfferMessage { AssetName = "RainyDay", PriceSoft = 1100, Chest = chest, Reward = new Reward { Soft = chest is null ? 900 : 0 } };
        var place = ui.Templates.Make("Prefabs/Ui/Windows/NewShopSpecialDealWindow", ui.Manager.Env.SceneCanvas.Object)!.FindDeep("contentParent")!;

        // A deal can end, and the shelf change, while the player is not in the shop.
        place.ActiveSelf = false;
        // Filled while its parent is switched off, so the layout may not depend on being active at
        // that time.
        BaseShopPackViewData.Fill(place.Rect, offer, hasDetails: true);
        place.ActiveSelf = true;
        var layout = place.InChildren<ShopPackViewData>()!;
        // As many places are visible as the deal has contents for this very player, whose league
        // is part of the question.
        Assert.Equal(OfferContents.Of(offer, user).Count, layout.Places.Count(static thing => thing.Object.ActiveSelf));
        Assert.Equal(chest is not null, layout.chest.Object.ActiveSelf);
    }

    private void OpenShop()
    {
        ui.Manager.MainFrame!.SetButtonActive("Shop");
        ui.Driver.Wait(1);
    }

    /// <summary>
    /// Scrolls the thing into view if it lies in a scrolling list, then steps twice so that it is
    /// in place before the tap. When nothing has that name the scrolling is left out and the tap is
    /// still tried.
    /// </summary>
    private void Tap(string name)
    {
        if (ui.Stage.Find(name) is { } thing) thing.InParents<Engine.Ui.ScrollComponent>()?.ScrollTo(thing);
        ui.Driver.Step(2);
        ui.Driver.Tap(name);
        ui.Driver.Wait(1);
    }

    /// <summary>
    /// Answers the waiting request, gives the windows time to react, and hands the request back so
    /// that a test can check what was sent.
    /// </summary>
    private object Answered(ActionResponse reply)
    {
        var request = line.Answer(reply);
        ui.Driver.Wait(1.5f);
        return request;
    }

    /// <summary>
    /// Works for windows named after their class. The others are asked for by their name as text.
    /// </summary>
    private bool IsOpen<T>() => ui.Manager.WindowManager.IsOpen(typeof(T).Name);

    /// <summary>
    /// A player in the middle of the tutorial, who can fight but knows neither cards nor shop.
    /// </summary>
    private sealed class Beginner : ITutorial
    {
        public bool TutorialFinished => false;

        public bool KnowsFighting => true;

        public bool KnowsCards => false;

        public bool KnowsShop => false;

        public bool CanStartPortalTutorial => false;

        public string GetActualTutorialStep() => "";

        public bool StartNextBattle() => false;

        public void FinishTutorial()
        {
        }
    }
}
