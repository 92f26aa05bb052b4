/*
 * Keeps two sets of card objects, those in the team's slots and those in the faction panels, in
 * step with a DeckEdit. Use and TakeOut only change the deck; its Changed event runs FollowDeck,
 * which moves the objects between slots and panels. Load has to run first, because it creates the
 * deck and the lists that the other steps read. Open and Close frame a visit, and RefreshPanels
 * applies the filters and counts unseen cards whenever one of these changes. Saving goes through
 * Deck.Save, both on the ways out of the section and before a switch away from a team with other
 * cards.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Ui.Cards;

/// <summary>
/// The section of the main frame with all cards of the game. The player puts a team together by dragging and clicking; the
/// cards on screen follow the <see cref="DeckEdit"/>, which is saved whenever the section is left.
/// </summary>
public sealed class CardsContentController : MainFrameMiddleController<CardsContentView>
{
    private const float HopSize = 1.25f;
    private const float HopTime = 0.5f;
    private const float ShineTime = 3;

    private readonly BaseCardContentLoader loader = new();
    private Template cardTemplate = null!;
    private NewUnitsHelper newUnits = null!;
    private CardHand hand = null!;
    /// <summary>
    /// Only the first opening scrolls to the top; later ones keep the position.
    /// </summary>
    private bool wasOpened;
    /// <summary>
    /// Set by Seek and used up by the next SelectImportantCard; null when no card is asked for.
    /// </summary>
    private string? sought;

    /// <summary>The team's places.</summary>
    public List<SlotController> Slots { get; set; } = [];

    /// <summary>The cards that are not in the team.</summary>
    public List<CardController> Inventory { get; } = [];

    public DeckEdit Deck { get; private set; } = null!;

    /// <summary>The team on screen.</summary>
    public int CurrentTeam => Deck.Team;

    /// <summary>Cards that the player does not have are hidden.</summary>
    public bool OnlyShowOwned { get; private set; }

    /// <summary>Cards of other classes are hidden; empty: all are shown.</summary>
    public string ShownClass { get; private set; } = "";

    /// <summary>
    /// Read anew from the live lists at each enumeration, so take a copy before a loop that changes
    /// them. The pale copies in the panels are in neither list and so are not filled or found here.
    /// </summary>
    private IEnumerable<CardController> AllCards => Inventory.Concat(Slots.Select(static slot => slot.Card).OfType<CardController>());

    public override void Load()
    {
        using var loading = AnalyticsManager.Measure(AnalyticsEvent.cards_load_time);
        base.Load();
        var root = Root.Instance;
        newUnits = new NewUnitsHelper(root.DataSaver, Context.User);
        cardTemplate = BaseCardContentLoader.LoadCardTemplate();
        Deck = new DeckEdit(Context.User, root.DataSaver, root.PublicHandler);
        // The order matters: TakeSlots needs the deck's slot count, LoadInventory and LoadTeam
        // make the cards, and LoadTeam puts them into the slots that TakeSlots has kept.
        TakeSlots();
        LoadInventory();
        LoadTeam();
        Deck.Changed += FollowDeck;
        Deck.NotSaved += OnNotSaved;
        View.BtnNextTeam.Clicked += () => OnSwitchTeamClick(1);
        View.BtnPreviousTeam.Clicked += () => OnSwitchTeamClick(-1);
        View.onlyShowOwned.Changed += ToggleChanged;
        foreach (var button in View.ClassButtons) button.Clicked += () => ShowClass(CardsContentView.ClassOf(button));
        Event.Register(OnUnitLeveledUp);
        root.OnLeaving += CheckForSave;
        root.UiManager.OnPreloadScene += CheckForSave;
        // The deck may hold an edit restored from the device, which its constructor takes up
        // before anyone listens to Changed. This call moves the freshly loaded cards to where that
        // edit has them.
        FollowDeck();
        RefreshPanels();
        View.screen.ActiveSelf = false;
    }

    public override void Refresh()
    {
        View.screen.ActiveSelf = true;
        Deck.Refresh();
        // Deck.Refresh raises Changed only when it switches; with an edit waiting it does nothing,
        // so title and power are brought up to date here in both cases.
        FollowDeck();
        foreach (var card in AllCards) Fill(card);
        RefreshPanels();
    }

    public override void Open()
    {
        View.screen.ActiveSelf = true;
        // Removing first keeps a second Open without a Close from registering the handler twice;
        // removing one that is not there does nothing.
        Context.User.Events.OnUnitsAdded -= OnUnitsAdded;
        Context.User.Events.OnUnitsAdded += OnUnitsAdded;
        View.ActivateQuitButton(true);
        StartTask(SelectImportantCard());
    }

    public override void OnButtonPress(MainFrameButton button) => CheckForSave();

    /// <summary>
    /// Counts the filled slots of the edit on screen, not those of the team on the server.
    /// </summary>
    public override bool CanClose() => RandomDeckSwitcher.MeetsCardRequirements(Context.User, Deck.Slots.Count(static card => card is not null));

    public override void ShowCantCloseMessage() => UiMessageBox.Say(RandomDeckSwitcher.RefusalText);

    public override void Close()
    {
        CheckForSave();
        hand.Choose(null);
        Context.User.Events.OnUnitsAdded -= OnUnitsAdded;
        View.ActivateQuitButton(false);
        View.screen.ActiveSelf = false;
    }

    /// <summary>Unseen, it waits for its next opening.</summary>
    public override void LanguageChanged(string locale)
    {
        // Refresh switches the screen on, so running it for a closed section would make the cards
        // appear.
        if (View.screen.ActiveSelf) Refresh();
    }

    public void ScrollToCard(CardController card)
    {
        // Filters that could hide the card are lifted before scrolling: any class filter, and the
        // owned-only toggle when the player does not have the card.
        if (ShownClass.Length > 0) ShowClass("");
        if (!card.Owned) View.onlyShowOwned.IsOn = false;
        View.SetInvetoryToCard(card);
    }

    /// <summary>The collection opens at this card: the player has come for it.</summary>
    public void Seek(string id) => sought = id;

    /// <summary>Puts a card into the first free slot of the team, or lets the player choose who makes room for it.</summary>
    public void Use(CardController card)
    {
        // FindIndex gives -1 for a full team, which fails the pattern and leads to the choice.
        // With the slots taken, free, taken, the card goes to slot 1.
        if (Slots.FindIndex(static slot => slot.IsFree) is >= 0 and var free) Deck.Place(card.Id, free);
        else hand.Choose(card);
    }

    public override void Reset()
    {
        // Without a deck Load has not run, so there are no cards or registrations to undo.
        if (Deck is null) return;
        Forget();
        // A snapshot, because AllCards reads the live lists while the cards are let go and
        // destroyed.
        foreach (var card in AllCards.ToList())
        {
            hand.LetGo(card);
            Root.Instance.Res.DestroySceneObject(card.Object);
        }

        Inventory.Clear();
        View.Reset();
    }

    internal void SetAsSeen(CardController card)
    {
        // A card already seen costs neither a write nor a new count of the panels.
        if (!newUnits.IsNewUnit(card.Id)) return;
        newUnits.RemoveNewUnits([card.Id]);
        card.View.ShowNewRibon(false);
        RefreshPanels();
    }

    internal void TakeOut(CardController card)
    {
        // Refused when fewer than two cards stand in the team. On success nothing more is needed
        // here, since Changed moves the card.
        if (!Deck.TakeOut(card.Id)) UiMessageBox.Say("STR_TEAM_SIZE_RESTRICTION");
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        hand = new CardHand(this, View.hint);
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && Deck is not null) Forget();
    }

    /// <summary>
    /// Undoes what Load and Open registered on the user, the event system and the root. Left there,
    /// those handlers would still call this section after its cards are gone. A new registration on
    /// one of them in Load or Open belongs here too.
    /// </summary>
    private void Forget()
    {
        Context.User.Events.OnUnitsAdded -= OnUnitsAdded;
        Event.Unregister(OnUnitLeveledUp);
        Root.Instance.OnLeaving -= CheckForSave;
        Root.Instance.UiManager.OnPreloadScene -= CheckForSave;
    }

    // The cards on screen

    /// <summary>As many as a team has; the template has some for random decks too.</summary>
    private void TakeSlots()
    {
        // The surplus is hidden before the list is cut, while it can still be reached: with 10
        // places and a deck of 8, the last two are switched off and dropped. The template needs at
        // least as many places as the deck, or the range throws.
        foreach (var slot in Slots[Deck.Slots.Count..]) slot.Object.ActiveSelf = false;
        Slots = Slots[..Deck.Slots.Count];
    }

    private void LoadInventory()
    {
        var slotTemplate = Root.Instance.Res.LoadTemplate(Paths.CardInventorySlotTemplate)!;
        var order = new CardSorter.RarityComparer(new CardSorter.NameComparer());
        List<string> ids = [];
        foreach (var panel in View.FactionPanels)
        {
            var units = Context.User.Data.GetUnitDefsForFactionPanel(panel.FactionName);
            CardSorter.Sort(units, order);
            List<string> ofPanel = [.. units.Select(static unit => unit.Id)];
            // The panels get their slots before any card is made, because FindSlot looks a card up
            // by its id in them.
            panel.InitSlots(ofPanel, slotTemplate);
            ids.AddRange(ofPanel);
        }

        var (inventory, inUse) = loader.GetInitializedInventoryCards(cardTemplate, ids);
        foreach (var card in inventory) AddCardToInventory(card);
        // Cards in use stand in the panels only as copies and stay out of Inventory; the real ones
        // come with LoadTeam.
        foreach (var card in inUse) FindSlot(card)?.AddInUseCard(card);
    }

    private void LoadTeam()
    {
        var cards = loader.GetInitializedPlayerTeamCards(cardTemplate);
        for (var i = 0; i < cards.Count; i++)
        {
            // Position i of the loaded team belongs to slot i; null leaves that slot empty.
            if (cards[i] is { } card) AddCardToTeam(card, Slots[i]);
        }
    }

    /// <summary>Moves the cards to where the deck has them, and shows its name and power.</summary>
    private void FollowDeck()
    {
        // All misplaced cards are lifted out before any is put down, so that two cards can change
        // places. With A, B, C on screen and B, A, C in the deck, A and B are lifted, then B lands
        // in slot 0 and A in slot 1, while C is not touched.
        Dictionary<string, CardController> moving = [];
        for (var i = 0; i < Slots.Count; i++)
        {
            if (Slots[i].Card is { } card && card.Id != Deck.Slots[i]) moving[card.Id] = Slots[i].PopCard()!;
        }

        for (var i = 0; i < Slots.Count; i++)
        {
            // Skips slots that the deck leaves empty and those that already hold the right card.
            if (Deck.Slots[i] is not { } id || !Slots[i].IsFree) continue;
            // A card lifted from another slot is used again; otherwise it comes from the
            // inventory. If it is in neither, the slot stays empty.
            if (!moving.Remove(id, out var card)) card = PopCardFromInventory(id);
            if (card is not null) AddCardToTeam(card, Slots[i]);
        }

        // What is left over has gone from the team altogether.
        foreach (var card in moving.Values) AddCardToInventory(card);
        View.SetTeamTitle(CurrentTeam);
        ShowTeamPower();
    }

    /// <summary>
    /// OfType leaves out the nulls of empty slots.
    /// </summary>
    private void ShowTeamPower() => RollingPower.Show(View.TeamPowerTxt, Context.User.Data.Utils.GetShownPower(Deck.Cards.OfType<CardInfo>().Select(static card => (card.Id, card.Level))), CurrentTeam);

    private void AddCardToTeam(CardController card, SlotController slot)
    {
        card.Type = CardController.CardType.Team;
        slot.AddCard(card);
        Handle(card);
    }

    private void AddCardToInventory(CardController card)
    {
        Inventory.Add(card);
        card.Type = CardController.CardType.Inventory;
        TellHowToGet(card);
        // A card without a slot is logged but stays in Inventory.
        if (FindSlot(card) is { } slot) slot.AddCard(card);
        else Stage.Log.Error($"No panel for faction {card.Definition!.Faction} exists");
        Handle(card);
    }

    /// <summary>Leaves a pale copy in its place.</summary>
    private CardController? PopCardFromInventory(string id)
    {
        // Null when the inventory does not have the card, for example because it stands in the
        // team.
        if (Inventory.Find(card => card.Id == id) is not { } card) return null;
        Inventory.Remove(card);
        if (FindSlot(card) is not { } slot) return card;
        // The card object itself moves to the team, so its panel slot is emptied first and a newly
        // made copy takes the place.
        slot.RemoveCard();
        var copy = BaseCardContentLoader.CreateCard(cardTemplate, id);
        BaseCardContentLoader.FillCard(id, copy);
        slot.AddInUseCard(copy);
        copy.SetToInUse();
        return card;
    }

    /// <summary>
    /// Null when no panel has the card's faction, or when that panel has no slot for its id.
    /// </summary>
    private InventorySlot? FindSlot(CardController card) =>
        View.FactionPanels.Find(panel => panel.FactionName == CardUtils.GetFactionPanelForCard(card.Definition!))?.Find(card.Id);

    /// <summary>Brings a card up to date with the player's collection.</summary>
    private void Fill(CardController card)
    {
        var id = card.Id;
        // Set before TellHowToGet, which leaves owned cards alone.
        card.Owned = Context.User.IsCardOwned(id);
        BaseCardContentLoader.FillCard(id, card);
        card.View.ShowNewRibon(newUnits.IsNewUnit(id));
        TellHowToGet(card);
        Handle(card);
    }

    private void TellHowToGet(CardController card)
    {
        if (card.Owned) return;
        card.View.SetUnlockedText(HowToGet(card.Definition!));
        if (card.Definition!.ComingSoon) card.View.ShowComingSoon(true);
    }

    /// <summary>By a mission, or by chests once its league is reached.</summary>
    private string HowToGet(UnitDefinition unit)
    {
        // The first case that fits wins: a mission, then no text for league 0, then the league.
        // The index is one below the league number: at highest index 2, a card of league 3 shows
        // the chest text and one of league 4 still names its league.
        if (UiHelper.GetHeroMissionUnlockTxt(unit) is { } mission) return mission;
        if (unit.UnlockedInLeague == 0) return "";
        return unit.UnlockedInLeague <= Context.User.GetHighestLeagueIndex(Context.User.MainArena) + 1
            ? Context.TextManager.GetText("STR_CHEST_UNLOCKS")
            : Context.TextManager.GetText("STR_LEAGUE_UNLOCKS", "value", $"{unit.UnlockedInLeague}");
    }

    /// <summary>Clicks tell about the card.</summary>
    private void Handle(CardController card)
    {
        card.SelectAction = OnCardSelect;
        hand.Hold(card, cardTemplate);
    }

    private void ToggleChanged(bool value)
    {
        OnlyShowOwned = value;
        RefreshPanels();
    }

    /// <summary>The same class again, or none, shows all cards.</summary>
    private void ShowClass(string chosen)
    {
        // An empty argument clears the filter in either case, which ScrollToCard relies on.
        ShownClass = ShownClass == chosen ? "" : chosen;
        View.MarkClass(ShownClass);
        RefreshPanels();
    }

    private void RefreshPanels()
    {
        var filter = ShownClass.Length > 0 ? new CardFilter.ClassTypeFilter(ShownClass) : new CardFilter.ClassTypeFilter();
        // Ids without a definition are dropped first, as the lookup would throw on them. A panel
        // without unseen cards is missing from the result and gets 0 below.
        var unseen = newUnits.GetNewUnits().Items.Where(Context.User.Data.Units.ContainsKey)
            .CountBy(id => CardUtils.GetFactionPanelForCard(Context.User.Data.Units[id])).ToDictionary();
        foreach (var panel in View.FactionPanels)
        {
            panel.Show();
            panel.RefreshPanel(OnlyShowOwned, filter);
            panel.ShowNotif(unseen.GetValueOrDefault(panel.FactionName));
        }
    }

    /// <summary>Whoever seeks none has come for a new one. Without one the collection stands where he left it.</summary>
    private IEnumerator<Wait> SelectImportantCard()
    {
        // Puts the scrolling into the frame after Open has switched the screen on.
        yield return Wait.NextFrame;
        if (!wasOpened) View.SetInvetoryScrollToBeginning();
        wasOpened = true;
        var wanted = Inventory.Find(card => card.Id == sought);
        // Cleared even when the card was not found, so a later opening is not sent to it. A sought
        // card that stands in the team is not in Inventory, and the search for new cards goes on
        // instead.
        sought = null;
        if (wanted is not null)
        {
            ScrollToCard(wanted);
            yield break;
        }

        var ids = newUnits.GetNewUnits().Items;
        foreach (var panel in View.FactionPanels)
        {
            // The panels are the outer loop, so the first panel on screen with a new, owned card
            // wins, whatever the order of the ids. New cards in the team are passed over.
            if (Inventory.Find(card => card.Owned && ids.Contains(card.Id) && CardUtils.GetFactionPanelForCard(card.Definition!) == panel.FactionName) is not { } card) continue;
            ScrollToCard(card);
            yield break;
        }
    }

    private void OnUnitsAdded(IReadOnlyList<string> ids)
    {
        foreach (var card in AllCards.Where(card => ids.Contains(card.Id)).ToList()) Fill(card);
        RefreshPanels();
        // A risen card changes the power without changing a slot, so the deck raises nothing for
        // it.
        ShowTeamPower();
    }

    private void OnUnitLeveledUp(Event happening)
    {
        // Lets through only level-ups that carry an id.
        if (happening is not { Type: Types.UnitLeveledUp, Param: { } id }) return;
        OnUnitsAdded([id]);
        if (AllCards.FirstOrDefault(card => card.Id == id) is { } risen) StartTask(Greet(risen));
    }

    /// <summary>Whoever comes back from the window of a card sees which one has risen.</summary>
    private IEnumerator<Wait> Greet(CardController risen)
    {
        yield return Wait.Until(() => !Context.WindowManager.IsOpen(KXUiConfig.Window.CardInfoWindow));
        // The card may have been destroyed during the wait, for example by Reset; the same holds
        // after the seconds of shining below.
        if (!risen.Alive()) yield break;
        // Off and on again restarts the shine if an earlier one is still running.
        risen.View.CardShineGo.ActiveSelf = false;
        risen.View.CardShineGo.ActiveSelf = true;
        risen.Object.SpringFrom(HopSize, HopTime);
        yield return Wait.Seconds(ShineTime);
        if (risen.Alive()) risen.View.CardShineGo.ActiveSelf = false;
    }

    // What the player does

    private void OnCardSelect(CardController card)
    {
        // While a card waits for a place, a click names the one to make room. It is used up here
        // and opens no window.
        if (hand.PutInPlaceOf(card)) return;
        SetAsSeen(card);
        if (card.Owned)
        {
            var isInTeam = card.Type == CardController.CardType.Team;
            var text = Context.TextManager.GetText(isInTeam ? "STR_TAKE_OUT" : "STR_USE");
            // Whether the button takes out or uses is settled at the click, together with its
            // text.
            card.ShowDetail(enemyUnit: false, source: nameof(CardController), use: new(text, () => (isInTeam ? (Action<CardController>)TakeOut : Use)(card)));
        }
        else if (!card.Definition!.ComingSoon)
        {
            // A locked card is opened for viewing only, with the way to get it; one that is coming
            // soon opens nothing.
            card.ShowDetail(enemyUnit: true, HowToGet(card.Definition), nameof(CardController));
        }
    }

    protected override void Leave()
    {
        // The first attempt to leave only ends a pending choice; the next one leaves.
        if (hand.IsChoosing) hand.Choose(null);
        else base.Leave();
    }

    // Saving

    private void CheckForSave() => Deck.Save();

    /// <summary>A team with other cards is saved before the next one is shown.</summary>
    private void OnSwitchTeamClick(int by)
    {
        // Adding MaxTeams keeps the sum from going negative, since the remainder in C# takes the
        // sign of the dividend. Were there 5 teams, going back from 0 gives (0 - 1 + 5) % 5 = 4
        // instead of -1.
        var next = (CurrentTeam + by + CardTeams.MaxTeams) % CardTeams.MaxTeams;
        hand.Choose(null);
        // A team that was only looked at has no other cards and is left at once. Save also gives
        // null for an empty team or one already on its way, and then there is nothing to wait for.
        if (!Deck.HasOtherCards || Deck.Save() is not { } saving)
        {
            Deck.SwitchTo(next);
            return;
        }

        saving.Covered().Finally(end =>
        {
            // SwitchTo overwrites the slots, so after a failed save the edited team stays on
            // screen.
            if (end == RequestEnd.Answered) Deck.SwitchTo(next);
        });
    }

    /// <summary>Nobody reads it any more when the game is over.</summary>
    private void OnNotSaved()
    {
        if (!Root.IsQuitting && Root.Instance.BootFinished) UiMessageBox.Say("STR_TEAM_NOT_SAVED");
    }
}
