/*
 * Checks how letters in the user's inbox become windows on the map, one after another, and how
 * reading them is reported. Receive fills the inbox and numbers the letters, GoHome loads the map
 * where they are shown, and Window is whatever stands on top at that moment. A letter that has
 * been read sends a delete request, which waits in line for the test; where the letter is to be
 * gone, the test takes it out of the inbox itself.
 */
using Ostrel.Game.Ui.Clans.Chat;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Logic.Player.Inbox;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui.Events;

[Collection(TestGame.Collection)]
public sealed class InboxTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly User user;

    public InboxTests()
    {
        user = ui.Enter(line, ("Knight1", 1, 0));
        ui.Manager.DoPostInit();
    }

    private WindowController? Window => ui.Manager.WindowManager.GetActualWindow();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Letters_come_one_by_one_the_most_important_first_and_what_lies_in_them_is_paid_once()
    {
        // Receive numbers them 1, 2 and 3 in the order given, while their priority shows them as
        // 2, 3, 1.
        Receive(new DefaultTextMessage { Text = "one", Priority = 1 }, new DefaultTextMessage { Text = "five", Priority = 5, Reward = new Reward { Soft = 7 } }, new DefaultTextMessage { Text = "three", Priority = 3 });
        GoHome();
        ui.Driver.WaitUntil(() => Window is PromoRewardWindow);
        Assert.Equal("five", ((PromoRewardWindow)Window!).lblMessage.Text);
        InboxController.Current.CheckInbox();
        ui.Driver.Wait(1);
        ui.Driver.Tap("BtnOK");
        ui.Driver.WaitUntil(() => Window is InboxMessageWindow { lblMessage.Text: "three" });

        // The server has not answered, and the same letters come again with another reply.
        user.Events.FireInboxUpdated();
        user.Inbox.Messages.Remove(2);
        // The request names letter 2 alone, though the inbox was reported again while that letter
        // was still in it.
        Assert.Equal([2], line.Answer<DeleteInboxMessagesRequest>(new DeleteInboxMessagesResponse { Reward = new Reward { Soft = 7 } }).DeleteIds);
        user.Events.FireInboxUpdated();
        ui.Driver.Wait(1);
        ui.Driver.Tap("BtnOK");
        line.Answer<DeleteInboxMessagesRequest>(new DeleteInboxMessagesResponse());
        user.Inbox.Messages.Remove(3);
        ui.Driver.WaitUntil(() => Window is InboxMessageWindow { lblMessage.Text: "one" });
        ui.Driver.Wait(1);
        ui.Driver.Tap("BtnOK");
        // Letter 1 is left in the inbox and its request is given no response here, so the next
        // visit to the map shows it again.
        line.Take();
        ui.Driver.Wait(1);
        Assert.Null(Window);

        // Nobody has heard that it was read.
        GoHome();
        ui.Driver.WaitUntil(() => Window is InboxMessageWindow { lblMessage.Text: "one" });
    }

    [Fact]
    public void Cards_given_while_the_letter_waits_for_its_turn_are_counted()
    {
        Receive(Given(1));
        InboxController.Current.CheckInbox();
        // The check has already seen letter 1 when a newer message with the same id takes its
        // place. The window has to show the 3 cards of the new one, not the 1 from the time of the
        // check.
        user.Inbox.Messages[1] = Given(3);
        user.Events.FireInboxUpdated();
        GoHome();
        ui.Driver.WaitUntil(() => Window is ClanDonationWindow);
        Assert.StartsWith("3 / ", ((ClanDonationWindow)Window!).lblCardsReceived.Text);

        static ClanDonationMessage Given(int cards) => new() { Id = 1, Received = cards, Reward = new Reward { Units = { ["Knight1"] = cards } } };
    }

    /// <summary>
    /// The thirteen letters get the ids 1 to 13. The first four open no window; the other nine
    /// appear in the order of their ids, as no priority is set.
    /// </summary>
    [Fact]
    public void Every_kind_that_has_a_window_opens_it_and_the_others_hold_nothing_up()
    {
        Receive(
            new EventMessage { LastsUntil = -1 },
            new ShopOfferMessage { Key = "store", LastsUntil = -1, StoreIds = { ["store"] = "1" } },
            new InviteRewardMessage(),
            new ClanDonationMessage { Received = 2 },
            new LocalizedMessage { Text = "STR_SEASON_RESULT", Params = ["param1", "3", "param2", "2"], Reward = new Reward { Soft = 100 } },
            new EventResultMessage { EventNameTxtId = user.Data.LiveOpsEvents.Values.First(static known => known.LadderRewards is { Count: > 0 }).Name, Reward = new Reward() },
            new ClanMessage { ClanMsgType = "kicked", ClanName = "Owls" },
            new TrophyExchangeMessage { Trophies = 3 },
            new ClanChestInfoMessage(),
            new ClanDonationMessage { Received = 2, Reward = new Reward { Soft = 2 }, Donators = { ["Wick"] = 2 } },
            new VipRenewedMessage { Reward = new Reward { Hard = 5 } },
            new ShopOfferMessage { Key = "deal", LastsUntil = -1, PriceHard = 5, Reward = new Reward { Soft = 7 } },
            new ShopOfferMessage { Key = "gift", LastsUntil = -1 });
        GoHome();
        // Letter 4 is a donation without a reward and is deleted without being shown, while letter
        // 10, which has one, gets its window.
        Assert.Equal([4], ((DeleteInboxMessagesRequest)line.Take(RequestEnd.Answered)).DeleteIds);
        var seen = new List<string>();
        while (seen.Count < 9)
        {
            // Names already seen are left out, so a window that is still closing is not taken for
            // the next letter. This works because each of the nine letters has a window of its
            // own.
            ui.Driver.WaitUntil(() => Window is { View.CurrentState: Frame.Ui.Windows.Window.State.Open } window && !seen.Contains(window.Name));
            seen.Add(Window!.Name);
            Window.Close();
            ui.Driver.Wait(0.5f);
        }

        Assert.Equal(
            [
                "PromoRewardWindow", "EventLeaderboardRewardWindow", "ClanMessageWindow", "TrophyExchangeWindow", "ClanChestMessageWindow", "ClanDonationWindow",
                "ShopGemsThxWindow", "NewShopSpecialDealWindow", "GiftMessageWindow",
            ],
            seen);
    }

    /// <summary>Whoever has looked at it in the shop has seen it.</summary>
    [Theory]
    [InlineData(null, false, true, false)]
    [InlineData("Once", false, true, false)]
    [InlineData("Once", true, false, false)]
    [InlineData("Always", true, true, false)]
    [InlineData("Never", false, false, false)]
    public void A_deal_opens_by_itself_as_often_as_it_says(string? showPopup, bool wasSeen, bool atStart, bool later)
    {
        var deal = new ShopOfferMessage { Key = "deal", LastsUntil = -1, PriceHard = 5, ShowPopup = showPopup };
        Receive(deal);
        if (wasSeen)
        {
            // Here the inbox has been checked before the user looks at the offer in the shop, and
            // the offer must still not open on the next visit to the map.
            if (showPopup == "Once") InboxController.Current.CheckInbox();
            SpecialOffers.Open(deal, NewShopSpecialDealWindow.DisplayLocations.Shop, static () => { });
            ui.Driver.Wait(0.5f);
            ui.Driver.Tap("BtnRefuse");
            ui.Driver.Wait(0.5f);
        }

        GoHome();
        ui.Driver.Wait(1);
        Assert.Equal(atStart, Window is NewShopSpecialDealWindow);
        if (atStart) ui.Driver.Tap("BtnRefuse");
        // A second visit does not open the deal again, not even with Always: later is false in all
        // five rows.
        GoHome();
        ui.Driver.Wait(1);
        Assert.Equal(later, Window is NewShopSpecialDealWindow);
    }

    [Fact]
    public void A_gift_is_asked_for_once_and_stays_when_it_was_refused()
    {
        // The saved mark 7 is higher than the gift's id, 1, and must not hold the gift back.
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.SeenInboxMsg, 7);
        Receive(new ShopOfferMessage { Key = "gift", LastsUntil = -1 });
        GoHome();
        ui.Driver.Wait(1);
        ui.Driver.Tap("BtnClaim");
        // Escape is pressed while the claim is under way. After the refusal no window is left, but
        // the message is still in the inbox, so the gift comes back with the next visit to the
        // map.
        ui.Driver.Press(KeyboardKey.Escape);
        line.Take(RequestEnd.Refused);
        ui.Driver.Wait(0.5f);
        Assert.Null(Window);
        GoHome();
        ui.Driver.WaitUntil(() => Window is GiftMessageWindow);
    }

    [Theory]
    [InlineData(ConsumePromoCodeResponse.Results.Valid, "", "PromoRewardWindow")]
    [InlineData(ConsumePromoCodeResponse.Results.Invalid, "owl", "PromoCodeWindow")]
    [InlineData(ConsumePromoCodeResponse.Results.UsedUp, "owl", "PromoCodeWindow")]
    public void A_code_brings_its_reward_or_the_reason_why_not(ConsumePromoCodeResponse.Results result, string left, string top)
    {
        var window = PromoCodeWindow.Open()!;
        window.InputAccoundID.Value = Root.User.Id;
        window.BtnAddFriend.Click();
        Assert.Equal("But that is you!", window.lblResult.Text);
        ui.Driver.Wait(1);
        window.InputAccoundID.Value = "owl";
        ui.Driver.Tap("BtnAddFriend");
        // The response holds a reward for all three results, so the checks below prove that it
        // counts only when the result is Valid: then the field is emptied and Druid1 is marked as
        // new.
        Assert.Equal("owl", line.Answer<ConsumePromoCodeRequest>(new ConsumePromoCodeResponse { Result = result, Reward = new Reward { Soft = 5, Units = { ["Druid1"] = 1 } } }).Code);
        ui.Driver.Wait(2);
        Assert.Equal((left, top), (window.InputAccoundID.Value, Window!.Name));
        Assert.Equal(result == ConsumePromoCodeResponse.Results.Valid, new NewUnitsHelper(Root.Instance.DataSaver, Root.User).IsNewUnit("Druid1"));
        Assert.All(ui.Stage.FindAll<ChestCardController>(), static card => Assert.True(card.IsRevealed));
        Assert.NotEmpty(window.lblResult.Text);
    }

    [Fact]
    public void A_link_in_the_text_of_a_letter_leads_to_its_place_in_the_game()
    {
        Receive(new DefaultTextMessage { Text = "<link=\"qmr://openshop\">Everything_must_go</link>", Priority = 1 });
        GoHome();
        ui.Driver.WaitUntil(() => Window is InboxMessageWindow);
        ui.Driver.Wait(1);
        ui.Driver.Tap("lblMessage");
        // Following the link counts as reading the letter, so its deletion is sent as well.
        Assert.Equal([1], ((DeleteInboxMessagesRequest)line.Take()).DeleteIds);
        ui.Driver.Wait(1);
        Assert.Equal((null, "Shop"), (Window, ui.Manager.MainFrame!.GetActiveButtonId()));
    }

    /// <summary>
    /// The id is the inbox count plus one, so an empty inbox gives 1, 2, 3 in the order of the
    /// arguments, and the tests name letters by these ids. It is meant for one call per test: with
    /// only letters 1 and 3 left, the next id would be 3 and replace that letter.
    /// </summary>
    private void Receive(params BaseInboxMessage[] messages)
    {
        foreach (var message in messages) user.Inbox.Messages[message.Id = user.Inbox.Messages.Count + 1] = message;
    }

    /// <summary>
    /// Waits for the end of loading as well as for the scene's name, since the name already matches
    /// when the map is loaded from the map. Letters may open later than this, so callers wait for
    /// their window themselves.
    /// </summary>
    private void GoHome()
    {
        ui.Manager.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam { MainFrameSection = "Landing" });
        ui.Driver.WaitUntil(() => ui.Stage.SceneName == KXUiConfig.Scene.Map && !ui.Manager.IsLoadingScene);
    }
}
