/*
 * Builds one item for each perk of a card that may be shown, unlocked ones before locked ones, and
 * opens a description for the item that is touched. Init replaces the items and notes which
 * unlocked perks were not unlocked among the old ones; PlayNewPerksAnim then plays an effect on
 * those. Each item turns pointer events into touched or not touched and reports a change to the
 * controller, which holds at most one open description. The item's view displays the name, picture
 * and level text it is given.
 */
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>What a card can do, and what it learns at later levels. A perk that is touched explains itself.</summary>
public sealed class PerksController : UiComponent
{
    private readonly List<PerkItemController> perkItems = [];
    /// <summary>
    /// Filled at the end of Init and emptied by Clear, so the ids last until the next Init or
    /// Reset.
    /// </summary>
    private readonly List<string> newPerkIds = [];
    private PerkDescription? perkDescription;
    /// <summary>
    /// Kept from the last Init, because a description is made later, on touch, and its text depends
    /// on the rarity.
    /// </summary>
    private string cardRarity = "";

    /// <summary>Holds the items.</summary>
    public SceneObject perkContainer = null!;

    public ScrollComponent scrollView = null!;

    public Template PerkItemTemplate { get; set; } = null!;

    public Template PerkDescriptionTemplate { get; set; } = null!;

    /// <summary>The whole part of the window.</summary>
    private SceneObject Section => perkContainer.Parent!.Parent!;

    /// <summary>Perks that were locked or unknown before are remembered for <see cref="PlayNewPerksAnim"/>.</summary>
    public void Init(UnitDefinition unitDef, CardInfo? cardInfo)
    {
        cardRarity = unitDef.Rarity;
        // Read before Clear empties the list. ToList matters too: the query is lazy, and without
        // it would run after Clear and find nothing.
        var known = perkItems.Where(static item => item.Unlocked).Select(static item => item.PerkDef.Id).ToList();
        Clear();
        var unlocked = cardInfo is null ? [] : CardInfoUtils.GetUnlockedPerks(cardInfo);
        foreach (var perk in unlocked) Add(perk, unlockedAtLevel: null);
        foreach (var perk in CardInfoUtils.GetLockedPerks(unitDef, unlocked))
        {
            Add(perk.Perk, CardInfoUtils.GetPerkUnlockedLevel(perk.Star, cardRarity));
        }

        // If the old items had A unlocked and B locked, and now both are unlocked, known is [A]
        // and B is new. On the first call, or after Reset, known is empty and all unlocked perks
        // count as new.
        newPerkIds.AddRange(perkItems.Where(static item => item.Unlocked).Select(static item => item.PerkDef.Id).Except(known));
        // Counts the items made, not the ids asked for, as Add may have skipped some. A spell
        // hides the section even when it has items.
        Section.ActiveSelf = perkItems.Count > 0 && !unitDef.IsSpell;
    }

    /// <summary>
    /// Needs Init first. The ids are not used up, so another call before the next Init plays the
    /// effects again.
    /// </summary>
    public void PlayNewPerksAnim()
    {
        foreach (var item in perkItems.Where(item => newPerkIds.Contains(item.PerkDef.Id))) item.View.PlayAddAnimation();
    }

    /// <summary>
    /// Leaves no items behind, so the next Init has no known perks to compare with. The section is
    /// switched on again because Init may have hidden it.
    /// </summary>
    public void Reset()
    {
        ClosePerkDescription();
        Clear();
        Section.ActiveSelf = true;
        scrollView.HorizontalPosition = 0;
    }

    private void Clear()
    {
        ClosePerkDescription();
        foreach (var item in perkItems) item.Object.DestroyNow();
        perkItems.Clear();
        newPerkIds.Clear();
    }

    private void Add(string perkId, int? unlockedAtLevel)
    {
        // An id that the perk data lacks, or whose perk is not meant for the interface, gets no
        // item and is passed over silently.
        if (Root.User.Data.Perks.GetValueOrDefault(perkId) is not { ShowInGUI: true } perk) return;
        var item = PerkItemTemplate.Make(perkContainer).Get<PerkItemController>()!;
        // Init writes to the item's View, which OnCreated sets, so the item must have been created
        // by now.
        item.Init(perk, GetPerkSprite(perk.Icon), unlockedAtLevel);
        item.MouseEvent = OnPerkEvent;
        perkItems.Add(item);
    }

    private void OnPerkEvent(PerkItemController item, bool isTouched)
    {
        // A leaving pointer closes whatever is open, without asking which item it left. When
        // moving between items, the new description stays because leaving the old item is reported
        // before entering the new one.
        ClosePerkDescription();
        if (isTouched) OpenPerkDescription(item);
    }

    private void OpenPerkDescription(PerkItemController item)
    {
        var made = PerkDescriptionTemplate.Make(Section.Child("DescriptionContainer")!);
        made.Rect.LocalPosition = Vector3.Zero;
        perkDescription = made.Get<PerkDescription>()!;
        var perk = item.PerkDef;
        perkDescription.Init(TextUtils.GetPerkName(perk.Name), TextUtils.GetPerkDescription(perk, cardRarity, Root.User.Data), GetPerkSprite(perk.Icon));
    }

    private void ClosePerkDescription()
    {
        // The field is null while nothing is open, so closing twice does no harm, and Init and
        // Reset can call this at any time.
        if (perkDescription.Alive()) perkDescription.Object.Destroy();
        perkDescription = null;
    }

    /// <summary>Some perks share the icons of the whole interface.</summary>
    public static Sprite? GetPerkSprite(string iconName) =>
        Root.Instance.Res.Load<Sprite>(Paths.PerkIconsPath + iconName)
        ?? Root.Instance.Res.Load<Sprite>($"Sprites/Ui/i-{iconName}")
        ?? Root.Instance.AsyncFactory.Ui.GetPlaceholderIcon();
}

/// <summary>One perk of a card; tells when the pointer comes and goes.</summary>
public sealed class PerkItemController : UiComponent, IPointerPress, IPointerHover
{
    /// <summary>
    /// The state last reported through MouseEvent.
    /// </summary>
    private bool isTouched;

    /// <summary>True when it is touched, false when the pointer leaves it or drags the list.</summary>
    public Action<PerkItemController, bool>? MouseEvent { get; set; }

    public PerkDefinition PerkDef { get; private set; } = null!;

    public PerkItemView View { get; private set; } = null!;

    public bool Unlocked { get; private set; }

    /// <param name="perk">What it shows.</param>
    /// <param name="icon">Its picture.</param>
    /// <param name="unlockedAtLevel">Null when the card has it.</param>
    public void Init(PerkDefinition perk, Sprite? icon, int? unlockedAtLevel)
    {
        (PerkDef, Unlocked) = (perk, unlockedAtLevel is null);
        View.image.Sprite = icon;
        View.SetName(TextUtils.GetPerkName(perk.Name));
        View.SetUnlocked(Unlocked, Unlocked ? "" : Root.Instance.Text.GetText("STR_LEVEL", "value", $"{unlockedAtLevel}"));
    }

    public void OnPress(PointerEvent pointer) => Touch(true);

    /// <summary>
    /// A plain release leaves the description open until the pointer goes away; a release that ends
    /// a drag closes it.
    /// </summary>
    public void OnRelease(PointerEvent pointer)
    {
        if (pointer.Dragged is not null) Touch(false);
    }

    public void OnEnter(PointerEvent pointer) => Touch(true);

    public void OnExit(PointerEvent pointer) => Touch(false);

    protected override void OnCreated() => View = Get<PerkItemView>()!;

    /// <summary>
    /// Passes on changes only. Entering reports true and a press after it nothing; a release after
    /// a drag reports false, and the exit that follows nothing.
    /// </summary>
    private void Touch(bool touched)
    {
        if (isTouched == touched) return;
        isTouched = touched;
        MouseEvent?.Invoke(this, touched);
    }
}

/// <summary>
/// Shows a locked perk in gray with its level and no name, and an unlocked one in its normal look
/// with its name.
/// </summary>
public sealed class PerkItemView : UiComponent
{
    public Image image = null!;

    public Label perkName = null!;

    /// <summary>At which level the card learns it.</summary>
    public Label title = null!;

    /// <summary>The lock on the picture.</summary>
    public Image bgLevel = null!;

    public Material? GrayscaleMaterial { get; set; }

    /// <summary>Bursts when the card has just learnt it.</summary>
    public Template Effect { get; set; } = null!;

    public void SetName(string text) => perkName.Text = text;

    public void SetUnlocked(bool unlocked, string text)
    {
        image.Material = unlocked ? null : GrayscaleMaterial;
        perkName.Object.ActiveSelf = unlocked;
        // Level and lock follow the text, not the flag: PerkItemController passes an empty text
        // for an unlocked perk, which hides both.
        title.Object.ActiveSelf = bgLevel.Object.ActiveSelf = text.Length > 0;
        title.Text = text;
    }

    public void PlayAddAnimation()
    {
        var effect = Root.Instance.Res.Instantiate(Effect, useObjectPool: true);
        // The effect becomes a child of the item, and a layout there must not move or resize it.
        effect.Add<LayoutItem>().IgnoreLayout = true;
        effect.SetParent(Object, keepWorldPlace: false);
        // The effect stays until its animation sends "finish"; other events are ignored.
        effect.Get<AnimationHelpController>()!.OnEventWithString += happening =>
        {
            if (happening == "finish") Root.Instance.Res.DestroySceneObject(effect);
        };
        UiManager.InsertCanvas(effect).SortingLayer = DrawLayer.UI_fg;
        Root.Instance.Sound.PlaySfx("ChestItemReveal");
    }
}

/// <summary>The words about a perk, beside it.</summary>
public sealed class PerkDescription : UiComponent
{
    public Label title = null!;
    public Label description = null!;
    public Image image = null!;

    public void Init(string name, string text, Sprite? icon) => (title.Text, description.Text, image.Sprite) = (name, text, icon);
}
