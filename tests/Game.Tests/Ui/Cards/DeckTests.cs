/*
 * Follows a team from the player's hand to the server. Three tests run the game through TestGame,
 * drag and tap objects by name and then read the stored team; the others use TestUi with a
 * SilentLine, where requests wait until the test takes them and decides how they end. A DeckEdit
 * starts from Root.User, collects changes in Slots and sends them on Save, so the player has to be
 * entered before one is made. PublicHandler tells whether an answer is still awaited, and
 * DataSaver carries unsaved edits over to the next DeckEdit.
 */
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Versus;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Tests.Ui.Cards;

[Collection(TestGame.Collection)]
public sealed class DeckTests
{
    /// <summary>
    /// Seven cards for six slots: the first six form the team in this order and Mage1 is left over
    /// for exchanges. Warrior1 alone is above level 1, which the test of sorting by level relies
    /// on.
    /// </summary>
    private static readonly (string Id, int Level, int Count)[] Collection =
    [
        ("Knight1", 1, 0), ("Archer1", 1, 0), ("Goblin1", 1, 0), ("Peasant1", 1, 0), ("Warrior1", 3, 0), ("Orc1", 1, 0), ("Mage1", 1, 0),
    ];

    private readonly SilentLine line = new();

    [Fact]
    public void Teams_are_edited_by_hand_and_saved_on_the_way_out()
    {
        using var game = new TestGame();
        game.Play();
        game.Driver.Wait(1);
        game.Driver.Tap("Cards");
        game.Driver.Wait(1);
        var cards = Root.Instance.UiManager.MainFrame!.MiddleContent<CardsContentController>()!;
        // A copy, because the drags below change the deck.
        var before = cards.Deck.Slots.ToList();
        game.Driver.Drag("Slot1", "Slot2");
        // Dropping a card on an occupied slot swaps the two.
        Assert.Equal([before[1], before[0]], cards.Deck.Slots.Take(2));

        // Out of the team, among cards that are hidden at the moment.
        var taken = cards.Slots[0].Card!;
        // The Spell filter is on during the drop, so the card returns to a collection where it may
        // be hidden. Its Fade must be gone all the same once the filter is lifted.
        game.Driver.Tap("BtnClass_Spell");
        game.Driver.Drag("Slot1", "Viewport");
        game.Driver.Tap("BtnClass_Spell");
        Assert.Null(taken.Get<Fade>());
        Assert.True(cards.Slots[0].IsFree);
        Assert.Contains(cards.Inventory, card => card.Id == before[1]);
        // Leaving the section is what saves the team; the next line waits for the answer, since
        // the stored team is read after it.
        game.Driver.Tap("Landing");
        game.RunUntil(() => !Root.Instance.PublicHandler.IsWaitingForTeamUpdate);
        // The swap put before[1] into the first slot and the drag took it out, which leaves null
        // there and before[0] in the second.
        Assert.Equal([null, before[0], .. before.Skip(2)], StoredTeam());

        // Another team has not grown.
        game.Driver.Tap("Cards");
        game.Driver.Wait(1);
        game.Driver.Tap("BtnNextTeam");
        game.Driver.Wait(1);
        game.Driver.Tap("BtnPreviousTeam");
        game.Driver.Wait(0.1f);
        // Looked at only 0.1 s after the switch back: changing teams must hang nothing under the
        // power text.
        Assert.Empty(cards.View.TeamPowerTxt.Object.Children);
        game.Driver.Tap("Landing");
        game.Driver.Wait(1);

        // The program is closed while the section is open.
        game.Driver.Tap("Cards");
        game.Driver.Wait(1);
        game.Driver.Drag("Slot2", "Slot1");
        // While the section is open, an edit lives in the deck alone.
        Assert.NotEqual(cards.Deck.Slots, StoredTeam());
        game.Stage.Quit();
        // Read right after Quit with no further frames, so the save must be complete by then.
        // Dragging onto the free first slot moved before[0] and left null behind.
        Assert.Equal([before[0], null, .. before.Skip(2)], StoredTeam());
        Assert.Empty(game.Log.Errors);

        static List<string?> StoredTeam() => CardUtils.GetUnitsId(Root.User.GetTeam(0));
    }

    [Fact]
    public void A_team_arrives_when_the_server_is_back()
    {
        using var game = new TestGame();
        game.Play();
        game.Driver.Wait(1);
        game.Driver.Tap("Cards");
        game.Driver.Wait(1);
        var cards = Root.Instance.UiManager.MainFrame!.MiddleContent<CardsContentController>()!;
        // Earlier requests have to be through first, so that the outage hits the team update and
        // not one of them.
        game.RunUntil(() => Root.Instance.Session.Queue.IsIdle);
        game.ServerVanishes();
        game.Driver.Drag("Slot1", "Slot2");
        game.Driver.Tap("Landing");
        game.RunUntil(() => game.Message.Length > 0);
        // The server is back before the message is confirmed, so that the next attempt finds it.
        game.ServerReturns();
        game.Confirm();
        game.RunUntil(() => !Root.Instance.PublicHandler.IsWaitingForTeamUpdate);
        Assert.Equal(cards.Deck.Slots, CardUtils.GetUnitsId(Root.User.GetTeam(0)));
        // Once the server has the team, no unsaved copy may remain, or the next DeckEdit would
        // start from it.
        Assert.False(Root.Instance.DataSaver.HasKey(DeckEdit.UnsavedKey));
    }

    [Fact]
    public void The_window_before_a_battle_leads_to_the_team_and_back()
    {
        using var game = new TestGame();
        game.Play();
        game.Driver.Wait(1);
        game.Driver.Tap("BtnLanding_1");
        // Both are awaited, the slot itself and the end of the network loading display, before the
        // slot is tapped.
        game.RunUntil(() => game.Stage.Find("Slot_l01_t01_pve01") is not null && !Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);
        game.Driver.Tap("Slot_l01_t01_pve01");
        game.RunUntil(() => FirstCard() is not null);
        var first = FirstCard();
        game.Driver.Tap("BtnTeamManagement");
        game.Driver.Wait(1);
        game.Driver.Drag("Slot1", "Slot2");
        game.Driver.Tap("returnButton");
        // FirstCard is null until the window is open, so this waits for the reopening as well as
        // for the changed team.
        game.RunUntil(() => FirstCard() is { } now && now != first);

        // He leaves with a card in his hand, which is back in its place when he returns.
        game.Driver.Tap("BtnTeamManagement");
        game.Driver.Wait(1);
        // The drag is done by hand because it must not end: press, one step for the press to
        // register, then a move of 60 to start dragging.
        game.Driver.Pointer = game.Stage.Pointers.PlaceOf(game.Stage.Find("Slot1")!)!.Value;
        game.Driver.IsPointerDown = true;
        game.Driver.Step();
        game.Driver.Pointer += new Vector2(60, 0);
        game.Driver.Step(2);
        var card = Root.Instance.UiManager.MainFrame!.MiddleContent<CardsContentController>()!.Slots[0].Card!;
        // The Fade shows that the card really is being dragged, without which the check after the
        // return would prove nothing.
        Assert.NotNull(card.Get<Fade>());
        // Escape comes while the button is still down, so the section closes in the middle of the
        // drag.
        game.Driver.Press(KeyboardKey.Escape);
        game.Driver.IsPointerDown = false;
        game.RunUntil(() => FirstCard() is not null);
        game.Driver.Tap("BtnTeamManagement");
        game.Driver.Wait(1);
        Assert.Null(card.Get<Fade>());
        Assert.Empty(game.Log.Errors);

        string? FirstCard() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open } view ? view.PlayerSlots[0].Card?.Id : null;
    }

    [Fact]
    public void The_collection_shows_one_class_until_it_is_clicked_again()
    {
        using var game = new TestUi();
        game.Enter(line, Collection);
        var section = game.Templates.Make("Prefabs/Ui/Components/Menu/MainFrame/CardsContent", game.Manager.Env.SceneCanvas.MiddlePanel.Object)!.Get<CardsContentController>()!;
        // The section is made straight from its prefab, so the test itself gives it the context,
        // loads it and opens it, in that order.
        section.InjectUiContext(game.Manager.Context);
        section.Load();
        section.Open();

        // Nobody is sent to a league where he has been.
        var besko = section.Inventory.Find(static card => card.Id == "Besko1")!.View.LockGo.InChildren<Label>(includeInactive: true)!;
        Assert.Contains("8", besko.Text, StringComparison.Ordinal);
        // Index 7, counted from zero, is the eighth league, the 8 in the label above.
        Root.User.HighestLeagueIndexes[Root.User.MainArena] = 7;
        section.Refresh();
        Assert.DoesNotContain("8", besko.Text, StringComparison.Ordinal);
        var all = Shown().Count;
        Click("BtnClass_Spell");
        Assert.Equal(["Spell"], Shown().Distinct());
        // Another class replaces the one shown instead of being added to it.
        Click("BtnClass_Tank");
        Assert.Equal(["Tank"], Shown().Distinct());
        section.View.onlyShowOwned.IsOn = true;
        // A faction's panel is visible exactly when at least one of its slots is.
        Assert.All(section.View.FactionPanels, static panel => Assert.Equal(panel.Object.ActiveSelf, panel.Slots.Any(static slot => slot.Object.ActiveSelf)));
        section.View.onlyShowOwned.IsOn = false;
        Click("BtnClass_Tank");

        // His own cards stand by their levels, all of them as in the book.
        var villagers = section.View.FactionPanels.Find(static panel => panel.FactionName == "Villagers")!;
        var book = villagers.Slots.ToList();
        // Makes sure that Warrior1 is not first in the book order already, or the next check would
        // pass without any sorting.
        Assert.NotEqual("Warrior1", book[0].Id);
        section.View.onlyShowOwned.IsOn = true;
        // The order must change both in the list and among the scene's siblings.
        Assert.Equal(("Warrior1", 0), (villagers.Slots[0].Id, villagers.Slots[0].Object.SiblingIndex));
        section.View.onlyShowOwned.IsOn = false;
        Assert.Equal(book, villagers.Slots);
        Assert.Equal(all, Shown().Count);

        // Whoever is led to a card finds it.
        Click("BtnClass_Spell");
        section.View.onlyShowOwned.IsOn = true;
        // The card is neither owned nor a spell, so both filters hide it and both have to be
        // lifted for the full count to return.
        section.ScrollToCard(section.Inventory.First(static card => !card.Owned && !card.Definition!.IsSpell));
        Assert.Equal(all, Shown().Count);

        void Click(string button) => game.Stage.Find(button)!.Get<CButton>()!.Click();

        // Gives the class of each visible slot, not its id, so Count is the number of cards and
        // Distinct the classes on show.
        List<string> Shown() => [.. section.View.FactionPanels.SelectMany(static panel => panel.Slots).Where(static slot => slot.Object.ActiveSelf).Select(static slot => Root.User.Data.Units[slot.Id].UnitType)];
    }

    [Fact]
    public void Random_decks_have_eight_slots_everywhere()
    {
        using var game = new TestUi();
        // The world is shared between tests, so the switch is set before the player enters and put
        // back in finally even if a check fails.
        TestPlayer.World.RandomDecks.Enabled = true;
        try
        {
            game.Enter(line, Collection);
            var section = game.Templates.Make("Prefabs/Ui/Components/Menu/MainFrame/CardsContent 4x2", game.Manager.Env.SceneCanvas.MiddlePanel.Object)!.Get<CardsContentController>()!;
            section.InjectUiContext(game.Manager.Context);
            section.Load();
            Assert.Equal(8, section.Slots.Count);
            section.Deck.Place("Mage1", 7);
            Assert.Equal("Mage1", section.Slots[7].Card!.Id);
            section.Close();
            // Closing the section sends the team; the last entry is the card placed in slot 7, the
            // eighth.
            Assert.Equal(new UnitSlot("Mage1", 7), Assert.IsType<UpdateTeamRequest>(line.Take(RequestEnd.Answered)).Teams![0][^1]);
        }
        finally
        {
            TestPlayer.World.RandomDecks.Enabled = false;
        }
    }

    [Fact]
    public void Cards_change_places_and_the_last_one_stays()
    {
        using var game = new TestUi();
        var deck = Create(game);
        deck.Place("Mage1", 0);
        deck.Place("Archer1", 5);
        // Mage1 came from outside and pushed Knight1 out of the team. Archer1 was already in slot
        // 1, so it swapped places with Orc1 from slot 5.
        Assert.Equal(["Mage1", "Orc1", "Goblin1", "Peasant1", "Warrior1", "Archer1"], deck.Slots);
        Assert.All(["Mage1", "Orc1", "Goblin1", "Peasant1", "Warrior1"], card => Assert.True(deck.TakeOut(card)));
        // The last card cannot be taken out, though it can still be moved, as the next line does.
        Assert.False(deck.TakeOut("Archer1"));
        deck.Place("Archer1", 2);
        Assert.Equal([null, null, "Archer1", null, null, null], deck.Slots);
    }

    [Fact]
    public void A_team_is_sent_once_and_only_when_it_has_changed()
    {
        using var game = new TestUi();
        var deck = Create(game);
        Assert.Null(deck.Save());
        deck.Place("Mage1", 0);
        deck.Place("Knight1", 0);
        // Knight1 is back where it was, so the team equals the saved one: Save compares contents
        // and does not count edits.
        Assert.Null(deck.Save());
        deck.Place("Mage1", 0);
        Assert.NotNull(deck.Save());
        // The first request is still unanswered here, and the same team must not be sent twice.
        Assert.Null(deck.Save());
        Assert.True(Root.Instance.PublicHandler.IsWaitingForTeamUpdate);
        var request = Assert.IsType<UpdateTeamRequest>(line.Take(RequestEnd.Answered));
        Assert.Equal([new("Mage1", 0), new("Archer1", 1)], request.Teams![0].Take(2));
        Assert.False(Root.Instance.PublicHandler.IsWaitingForTeamUpdate);

        // Another team alone is a change too, unless it is empty.
        Root.User.Teams.Teams.AddRange([new() { [2] = "Knight1" }, []]);
        // Made anew now that there are three teams: index 1 holds Knight1 in slot 2, index 2 is
        // empty. Switching to the empty one sends nothing, switching to the other does.
        deck = new DeckEdit(Root.User, Root.Instance.DataSaver, Root.Instance.PublicHandler);
        deck.SwitchTo(2);
        Assert.Null(deck.Save());
        deck.SwitchTo(1);
        Assert.NotNull(deck.Save());
        Assert.Equal(1, Assert.IsType<UpdateTeamRequest>(line.Take()).TeamIndex);
    }

    [Fact]
    public void What_the_server_did_not_take_is_kept_even_by_the_next_run()
    {
        using var game = new TestUi();
        var deck = Create(game);
        var complaints = 0;
        deck.NotSaved += () => complaints++;
        foreach (var end in (RequestEnd[])[RequestEnd.Failed, RequestEnd.Refused])
        {
            // Each round needs a real change, or Save would send nothing. The first puts Mage1 in
            // slot 0, the second swaps it with Orc1 from slot 5.
            deck.Place(deck.Slots[0] == "Mage1" ? "Orc1" : "Mage1", 0);
            deck.Save();
            line.Take(end);
            // A refresh must not throw away the edit that failed to be saved.
            deck.Refresh();
            Assert.True(deck.HasChanged);
        }

        Assert.Equal((2, false), (complaints, Root.Instance.PublicHandler.IsWaitingForTeamUpdate));
        var edited = deck.Slots.ToList();
        var next = new DeckEdit(Root.User, Root.Instance.DataSaver, Root.Instance.PublicHandler);
        // A second DeckEdit on the same DataSaver plays the part of the next run. It starts from
        // the kept edit and still counts it as unsaved.
        Assert.Equal(edited, next.Slots);
        Assert.NotNull(next.Save());

        // A card that is gone cannot come back.
        Root.User.Cards.Remove("Orc1");
        // Orc1 also stands in slot 5 of the stored team, so it is removed there too. The kept edit
        // has it in slot 0, where the new DeckEdit must show the stored team's Knight1 instead.
        Root.User.Teams.Teams[0].Remove(5);
        Assert.Equal("Knight1", new DeckEdit(Root.User, Root.Instance.DataSaver, Root.Instance.PublicHandler).Slots[0]);
    }

    private DeckEdit Create(TestUi game)
    {
        game.Enter(line, Collection);
        return new DeckEdit(Root.User, Root.Instance.DataSaver, Root.Instance.PublicHandler);
    }
}
