/*
 * Offers the player's cards that the clan may be asked for and passes the id of the chosen one to
 * Param.Ask. Show writes the fixed texts and runs OnTimeTick, which OnCreated repeats every
 * second. The tick compares the epic rule with canRequestEpic and has ShowCards rebuild the list
 * only when the answer changes. cardsList remembers what ShowCards created, so that ReleaseCards
 * can destroy it before a rebuild and at the end.
 */
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>The cards of which the player can ask his clan for copies. Epic ones are among them only shortly before the chest closes.</summary>
public sealed class CardRequestWindow : GameWindow<CardRequestWindow, CardRequestWindow.Question>
{
    private const float CardScale = 0.86f;

    private readonly List<CardController> cardsList = [];
    /// <summary>
    /// Null until the first tick. Neither true nor false equals it, so the cards are built then
    /// even if epic ones are not allowed.
    /// </summary>
    private bool? canRequestEpic;

    public SceneObject pnlCards = null!;
    public SceneObject pnlEpic = null!;
    public SceneObject pnlEpicTimer = null!;
    public Label lblCommon = null!;
    public Label lblRare = null!;
    public Label lblEpic = null!;
    public Label lblEpic2 = null!;
    public Label lblEpicTimer = null!;
    public CButton BtnBack = null!;

    private long Now => Clock.UnixMilliseconds;

    protected override void Show()
    {
        KeepHudInSight();
        BtnBack.Clicked += Close;
        lblCommon.Text = Amount(Rarities.Common);
        lblRare.Text = Text("STR_OR", "amount", Amount(Rarities.Rare));
        lblEpic.Text = lblEpic2.Text = Text("STR_OR", "amount", Amount(Rarities.Epic));
        OnTimeTick();

        string Amount(string rarity) => $"{Context.User.Data.ClanDonations[rarity].RequestAmount}x";
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        this.EverySecond(OnTimeTick);
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        ReleaseCards();
    }

    private void OnTimeTick()
    {
        var (chest, globals) = (Param.Clan.ClanChest, Context.User.Data.Globals);
        var canNow = ClanRules.CanRequestEpicCards(chest.EndTime, Now, globals);
        if (canNow != canRequestEpic)
        {
            canRequestEpic = canNow;
            pnlEpic.ActiveSelf = canNow;
            pnlEpicTimer.ActiveSelf = !canNow;
            ShowCards();
        }

        // Whole seconds: 61,500 ms become 61, and the last 999 ms become 0, which empties the
        // label.
        var wait = (ClanRules.EpicTime(chest.EndTime, globals) - Now) / 1000;
        lblEpicTimer.Text = wait > 0 ? Text("STR_IN", "time", TimeUtils.FormatTime(wait)) : "";
    }

    private void ShowCards()
    {
        ReleaseCards();
        var template = BaseCardContentLoader.LoadCardTemplate();
        // Rarer cards come first; equal ones follow by name, compared ordinally so that the order
        // is the same in every culture.
        var wanted = Context.User.Cards.Values
            .Where(info => ClanRules.CanBeRequested(info.Definition.Rarity, info.Level >= info.MaxLevel, canRequestEpic == true))
            .OrderByDescending(static info => Rarities.IndexOf(info.Definition.Rarity))
            .ThenBy(static info => info.Definition.Name, StringComparer.Ordinal);
        foreach (var info in wanted)
        {
            var card = BaseCardContentLoader.CreateCard(template, info.DefinitionId);
            card.SetDraggable(false);
            card.SelectAction = OnCardSelect;
            BaseCardContentLoader.FillCard(info, card);
            // Each card sits in a place of its own below pnlCards, so ReleaseCards has two objects
            // to remove for every card.
            card.Object.SetParent(new SceneObject(Stage, "place", pnlCards, isRect: true), keepWorldPlace: false);
            card.Object.Rect.LocalScale = new(CardScale, CardScale, 1);
            cardsList.Add(card);
        }
    }

    private void OnCardSelect(CardController card)
    {
        Close();
        Param.Ask(card.Id);
    }

    private void ReleaseCards()
    {
        foreach (var card in cardsList)
        {
            // Taken before the card is destroyed, because the place is reached only through it.
            var place = card.Object.Parent;
            Root.Instance.Res.DestroySceneObject(card.Object);
            place?.Destroy();
        }

        cardsList.Clear();
    }

    /// <param name="Clan">Which is asked.</param>
    /// <param name="Ask">Gets the card.</param>
    public sealed record Question(Clan Clan, Action<string> Ask);
}
