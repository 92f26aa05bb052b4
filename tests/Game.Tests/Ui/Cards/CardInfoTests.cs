/*
 * Opens the window of a card for a player with a fixed collection, and checks its texts, numbers,
 * perks and the way a card is raised. Requests to the server end up in line, where a test finds
 * them and decides how each one ends. For an answered request the test raises the card itself
 * before it releases the answer. Open fills view and Close waits until the window has gone, so the
 * two frame most tests.
 */
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Cards.Details;

namespace Ostrel.Game.Tests.Ui.Cards;

[Collection(TestGame.Collection)]
public sealed class CardInfoTests : IDisposable
{
    private readonly TestUi game = new();
    private readonly SilentLine line = new();
    private readonly User player;
    private CardInfoView view = null!;

    public CardInfoTests()
    {
        // Each entry gives card, level and number of cards held. The counts are chosen for the
        // texts below: rising from level 4 takes 11 cards, so Archer1 with 9 lacks 2 and Peasant1
        // with 30 has enough. Goblin1 is already at the highest level, where even 5000 cards are
        // of no use.
        player = TestPlayer.Create(
            new NetActions(line, Root.Instance.DataSaver),
            ("Knight1", 5, 60), ("Archer1", 4, 9), ("Peasant1", 4, 30), ("Goblin1", TestPlayer.World.Globals.GetMaxUnitLevel("Common"), 5000), ("Lightning1", 2, 0), ("Mage1", 1, 9));
        // Set before the game gets the player. It covers the upgrades tested here; the test about
        // missing coins sets it to 0.
        player.Profile.SoftCurrency = 300;
        game.Manager.OnBootFinished(player);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void It_says_what_a_card_needs()
    {
        foreach (var (card, needs, canRise) in ((string, string, bool)[])
        [
            ("Knight1", "Ready for level 6!", true), ("Archer1", "2 more cards to level 5", false), ("Goblin1", "There is nothing left to teach.", false),
        ])
        {
            Open(card);
            Assert.Equal((needs, canRise), (view.missingText.Text, view.upgradeButton.Interactable));
            Close();
        }

        player.Profile.SoftCurrency = 0;
        Open("Knight1");
        Assert.StartsWith("Coins, please", view.missingText.Text);
        // The button still reacts without coins, but it leads to the window about missing
        // resources, and no request may be sent.
        game.Driver.Tap("BtnUpgrade_Knight1");
        game.Driver.Wait(0.5f);
        Assert.True(game.Manager.WindowManager.IsOpen(KXUiConfig.Window.NotEnoughResourcesWindow));
        Assert.True(line.IsEmpty);
    }

    [Fact]
    public void Each_kind_of_card_has_its_own_numbers()
    {
        foreach (var (card, rows) in ((string, string)[])
        [
            ("Knight1", "HpItem AttackItem AttackSpeedItem MovementSpeedItem CooldownItem ClassItem FactionItem XpItem"),
            ("Goblin1", "HpItem AttackItem AttackSpeedItem MovementSpeedItem CooldownItem ClassItem FactionItem"),
            ("Lightning1", "AttackItem AoeItem CooldownItem ClassItem FactionItem XpItem"),
        ])
        {
            Open(card);
            // Rows that don't apply are hidden and not removed, so only active ones are compared,
            // in their order on the screen. Goblin1 lacks XpItem because it can't rise further,
            // and the spell has neither health nor perks.
            Assert.Equal(rows, string.Join(' ', game.Stage.Find("statsContainer")!.Children.Where(row => row.ActiveSelf).Select(row => row.Name)));
            Assert.Equal(card != "Lightning1", game.Stage.Find("perksPart") is not null);
            Close();
        }

        Assert.Equal(("1541", "4.5"), (StatsController.FormatFloat(1541), StatsController.FormatFloat(4.5f)));
    }

    [Fact]
    public void A_card_rises_while_nothing_else_can_happen()
    {
        Open("Knight1");
        var health = Health();
        game.Driver.Tap("BtnUpgrade_Knight1");
        game.Driver.WaitUntil(() => !line.IsEmpty);
        Assert.Equal(("Practising…", false, false), (view.missingText.Text, view.upgradeButton.Interactable, view.closeButton.Interactable));
        // Raises the card in the player's data first, as the window reads its new numbers from
        // there once the answer is released in the next line.
        player.LevelUpCard(player.Cards["Knight1"]);
        Assert.Equal("Knight1", Assert.IsType<LevelUpUnitRequest>(line.Take(RequestEnd.Answered)).UnitId);

        // The moment lasts a second, however fast the server is.
        game.Driver.Wait(0.5f);
        Assert.Equal(health, Health());
        // 0.5 and 0.6 make 1.1 s, just past the second for which the old numbers are held.
        game.Driver.Wait(0.6f);
        Assert.NotEqual(health, Health());
        Assert.Equal((true, true), (view.upgradeButton.Interactable, view.closeButton.Interactable));
        Close();

        string Health() => game.Stage.Find("HpItem")!.FindDeep("value")!.Get<Engine.Graphics.Label>()!.Text;
    }

    [Fact]
    public void A_new_star_is_celebrated_with_its_gains_and_the_next_perk()
    {
        Open("Peasant1");
        // This card first gets a window of its own, so the first tap sends nothing. Only the
        // button in that window sends the request.
        game.Driver.Tap("BtnUpgrade_Peasant1");
        game.Driver.Wait(1);
        Assert.Equal("Sturdy Pete", Text("lblTitle"));
        Assert.True(line.IsEmpty);
        game.Driver.Tap("BtnUpgrade");
        game.Driver.WaitUntil(() => !line.IsEmpty);
        player.LevelUpCard(player.Cards["Peasant1"]);
        line.Take(RequestEnd.Answered);
        game.Driver.Wait(0.5f);
        Assert.Equal(("Level 5", "At level 11", false), (Text("HeroLevelTxt"), Text("PerksTitleTxt"), game.Stage.Find("StatHPAddonValueTxt") is not null));

        // The first click hurries, the next one leaves.
        game.Driver.Tap("BtnContinue");
        game.Driver.Wait(2);
        // Of the 30 cards 11 were spent, which leaves 19, and the next level asks for 14.
        Assert.Equal(("Sturdy Pete", "+10", "19 / 14"), (Text("HeroNameTxt"), Text("StatHPAddonValueTxt"), game.Stage.Find<CardCounterBar>()!.text.Text));
        game.Driver.Tap("BtnContinue");
        game.Driver.WaitUntil(() => !game.Manager.WindowManager.IsOpen(KXUiConfig.Window.NewHeroLevelUpWindow));
        Assert.Equal("Level 5/40", view.level.Text);
        Close();

        string Text(string label) => game.Stage.Find(label)!.Get<Engine.Graphics.Label>()!.Text;
    }

    [Fact]
    public void A_lost_request_takes_nothing_and_can_be_sent_again()
    {
        Open("Knight1");
        // The second round is also the proof that a request can be sent again: Take has emptied
        // the line, so the wait ends only when a new one arrives. The count stays at 60 after
        // either failure.
        foreach (var end in (RequestEnd[])[RequestEnd.Failed, RequestEnd.Refused])
        {
            game.Driver.Tap("BtnUpgrade_Knight1");
            game.Driver.WaitUntil(() => !line.IsEmpty);
            line.Take(end);
            game.Driver.Wait(1.2f);
            Assert.StartsWith("That did not work", view.missingText.Text);
            Assert.Equal("60 / 14", view.cardCounter.text.Text);
        }

        Close();
    }

    [Fact]
    public void A_perk_explains_itself_and_is_celebrated_when_it_is_learnt()
    {
        Open("Knight1");
        var perks = game.Stage.Find<PerksController>()!;
        var items = perks.perkContainer.Children.Select(item => item.Get<PerkItemController>()!).ToList();
        // At level 5 the first perk is learnt, while the second waits for level 11.
        Assert.Equal([true, false, false], items.Select(item => item.Unlocked));
        Assert.Equal("Level 11", items[1].View.title.Text);
        // The driver finds things by name, so this item gets one that sets it apart from its
        // neighbours.
        items[1].Object.Name = "perk";
        game.Driver.Tap("perk");
        game.Driver.Wait(0.3f);
        Assert.NotNull(game.Stage.Find<PerkDescription>());
        // The description lasts only while the pointer rests on the perk, so moving it into the
        // corner is enough to close it.
        game.Driver.Pointer = default;
        game.Driver.Step(2);
        Assert.Null(game.Stage.Find<PerkDescription>());
        Close();
    }

    [Fact]
    public void Cards_of_others_are_only_looked_at()
    {
        var card = BaseCardContentLoader.CreateUnitInfo(Root.User.Data.Units["Orc1"], 7);
        // The player doesn't own this card, so its data is handed over complete, at level 7. The
        // window then shows neither upgrade button nor card counter, but the special text.
        game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.CardInfoWindow, new CardInfoController.Params { UnitId = "Orc1", EnemyUnit = true, UnitDefintion = card.Definition, CardInfo = card, SpecialText = "Win stage 9" });
        game.Driver.Wait(1);
        view = game.Stage.Find<CardInfoView>()!;
        Assert.Equal((false, false, "Win stage 9"), (view.upgradeButton.Object.ActiveSelf, view.cardCounter.Object.ActiveSelf, view.specialText.Text));
    }

    /// <summary>
    /// For the player's own cards. view is fetched anew each time, since the one from before
    /// belongs to a closed window.
    /// </summary>
    private void Open(string card)
    {
        game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.CardInfoWindow, new CardInfoController.Params { UnitId = card, UnitDefintion = Root.User.Data.Units[card] });
        game.Driver.Wait(1);
        view = game.Stage.Find<CardInfoView>()!;
    }

    private void Close()
    {
        game.Driver.Tap("closeButton");
        // Waits for the old view to leave the stage; otherwise the next Open could find it instead
        // of the new one.
        game.Driver.WaitUntil(() => game.Stage.Find<CardInfoView>() is null);
    }
}
