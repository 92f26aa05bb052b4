using Ostrel.Frame.Resources;
using Ostrel.Game.Ui.Cards.Details;

namespace Ostrel.Game.Ui.Cards;

/// <summary>
/// A card as every screen shows it: one of the player's, one of an enemy, a locked one, or a reward in the same frame.
/// Made and filled by <see cref="BaseCardContentLoader"/>.
/// </summary>
public sealed class CardController : PoolableSceneObject
{
    private const float GhostAlpha = 0.2f;

    /// <summary>Where the copies bar hangs.</summary>
    public SceneObject counterContainer = null!;

    private CardCounterBar? cardCounterBar;
    private DragComponent? drag;

    /// <summary>The list of the deck editor that holds the card.</summary>
    public enum CardType
    {
        Team = 0,
        Inventory = 1,
    }

    public CardView View { get; private set; } = null!;

    /// <summary>A fill leaves the copies bar alone, as for enemies.</summary>
    public bool NotUpgradable { get; set; }

    /// <summary>Runs when the card is clicked.</summary>
    public Action<CardController>? SelectAction { get; set; }

    public string Id { get; private set; } = "";

    public UnitDefinition? Definition { get; private set; }

    /// <summary>The player's own card, or one made up for an enemy or a reward; null for one that nobody has.</summary>
    public CardInfo? Info { get; private set; }

    public CardType Type { get; set; }

    /// <summary>Only cards of the player count their copies.</summary>
    public bool Owned
    {
        get;
        set
        {
            field = value;
            ShowCardCounter(value);
        }
    }

    /// <summary>Made when it is first asked for.</summary>
    public CardCounterBar CardCounterBar => cardCounterBar ??= CreateCardCounter();

    /// <summary>The card id after a fill.</summary>
    public string Name => Object.Name;

    /// <summary>Every new user of the card begins with it.</summary>
    public override void Init()
    {
        View.CardButton.RemoveAllListeners();
        View.CardButton.Clicked += OnClick;
    }

    public void SetId(string id, CardInfo? unitInfo)
    {
        (Id, Definition, Info) = (id, Root.User.Data.Units[id], unitInfo);
        View.CardButton.Object.Name = ObjectNames.Versus.BtnUnit + id;
    }

    public void SetRarity(string rarity) => View.SetRarity(rarity);

    public void ShowCardCounter(bool show)
    {
        if (show)
        {
            cardCounterBar ??= CreateCardCounter();
            return;
        }

        cardCounterBar?.Object.DestroyNow();
        cardCounterBar = null;
    }

    public void SetCardCounter(int have, int need)
    {
        CardCounterBar.SetValues(have, need);
        CardCounterBar.PlayForUpgradeAnims(have >= need);
    }

    public void SetCardCounterToMax() => CardCounterBar.SetToMax();

    public void TurnOffAnims() => cardCounterBar?.PlayForUpgradeAnims(false);

    /// <summary>A pale copy that keeps the place of a card which is in the team.</summary>
    public void SetToInUse()
    {
        ResetLook();
        View.ShowEnergyEgg(false);
        View.ShowLevel(false);
        SetDraggable(false);
        Object.SetAlpha(GhostAlpha);
        View.FrameImg.Color = View.FrameImg.Color.WithAlpha(1);
    }

    public void SetDraggable(bool draggable) => drag?.Enabled = draggable;

    /// <summary>Opens the window about this card.</summary>
    /// <param name="enemyUnit">Only to be looked at.</param>
    /// <param name="specialText">How a locked card is to be had.</param>
    /// <param name="source">Who asks for it.</param>
    /// <param name="use">What else can be done with it there.</param>
    public void ShowDetail(bool enemyUnit, string? specialText = null, string source = "", CardInfoController.UseButton? use = null) =>
        CardInfoController.Open(new CardInfoController.Params
        {
            UnitId = Id,
            SpecialText = specialText,
            Source = source,
            EnemyUnit = enemyUnit,
            UnitDefintion = Definition!,
            CardInfo = Info,
            Use = use,
        });

    public void NullifyActions() => SelectAction = null;

    public override void Reset()
    {
        ResetLook();
        (Id, Definition, Info) = ("", null, null);
        View.CardButton.Object.Name = nameof(View.CardButton);
    }

    protected override void OnCreated() => (View, drag) = (Get<CardView>()!, Get<DragComponent>());

    private void ResetLook()
    {
        (View.CardButton.Interactable, View.CardButton.Enabled) = (true, true);
        (NotUpgradable, SelectAction) = (false, null);
        SetDraggable(true);
        Owned = false;
        Get<Canvas>()?.DestroyNow();
        View.Reset();
        foreach (var renderer in Object.AllInChildren<Renderer>(includeInactive: true)) renderer.Color = renderer.Color.WithAlpha(1);
    }

    private CardCounterBar CreateCardCounter()
    {
        var bar = View.CardCounterBarTemplate.Make(counterContainer);
        bar.Rect.Stretch();
        return bar.Get<CardCounterBar>()!;
    }

    private void OnClick() => SelectAction?.Invoke(this);
}
