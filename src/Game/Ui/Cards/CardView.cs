using Ostrel.Engine.Templates;

namespace Ostrel.Game.Ui.Cards;

/// <summary>The pictures, texts and overlays of a card. Overlays are made when they are first shown.</summary>
public sealed class CardView : UiComponent
{
    public SceneObject shineContainer = null!;
    public SceneObject glowContainer = null!;
    public SceneObject lockedContainer = null!;
    public SceneObject ribonNewContainer = null!;
    public SceneObject unlockedContainer = null!;
    public SceneObject comingSoonContainer = null!;
    public Label cardLevel = null!;
    public SceneObject cardLevelGo = null!;
    public Label EnergyTxt = null!;
    public SceneObject EnergyGo = null!;
    public Image UnitPortraitImg = null!;
    public Image FrameImg = null!;
    public Image BackgroundImg = null!;
    public CButton CardButton = null!;

    private SceneObject? shineGo;
    private SceneObject? glowGo;
    private SceneObject? lockGo;
    private SceneObject? ribonNewGo;
    private SceneObject? unlockedGo;
    private SceneObject? comingSoonGo;
    private TooltipController? tooltip;
    private string wantedPortrait = "";

    /// <summary>The bar below the card.</summary>
    public Template CardCounterBarTemplate { get; set; } = null!;

    /// <summary>What was last applied.</summary>
    public string Rarity { get; private set; } = "";

    public SceneObject LockGo => Overlay(ref lockGo, "CardLocked", lockedContainer);

    public SceneObject CardGlowGo => Overlay(ref glowGo, "CardGlow", glowContainer);

    public SceneObject CardShineGo => Overlay(ref shineGo, "CardShine", shineContainer);

    public SceneObject RibbonNewGo => Overlay(ref ribonNewGo, "CardRibbonNew", ribonNewContainer);

    public SceneObject UnlockedGo => Overlay(ref unlockedGo, "CardUnlocked", unlockedContainer);

    public SceneObject ComingSoonGo => Overlay(ref comingSoonGo, "CardComingSoon", comingSoonContainer);

    public CardSettings GetCardSettings() => CardSettings.Shared;

    /// <summary>Frame and background of the rarity; an unknown one changes nothing.</summary>
    public void SetRarity(string rarity)
    {
        Rarity = rarity;
        if (GetCardSettings().GetRaritySettings(rarity) is not { } look) return;
        FrameImg.Sprite = look.FrameSprite;
        BackgroundImg.Ramp = look.Ramp;
    }

    /// <summary>Begins to load the portrait of that name, unless it is there already.</summary>
    public void LoadPortrait(string key, Func<Action<Sprite?>, IEnumerator<Wait>> load)
    {
        wantedPortrait = key;
        if (UnitPortraitImg.Object.Name == key && UnitPortraitImg.Sprite is not null) return;
        Root.Instance.StartTask(load(sprite => ShowPortrait(key, sprite)));
    }

    /// <summary>Names the portrait for what it will show; pictures of earlier names that still come are ignored.</summary>
    public void ExpectPortrait(string key) => UnitPortraitImg.Object.Name = wantedPortrait = key;

    /// <summary>Whether the card is still there and still waits for this picture.</summary>
    public bool Expects(string key) => UnitPortraitImg.Alive() && wantedPortrait == key;

    public void ShowLock(bool show, bool controlEgg)
    {
        if (show) LockGo.ActiveSelf = true;
        else HideLock();
        if (controlEgg) ShowEnergyEgg(!show);
        SetToGrayscale(show);
    }

    public void HideLock() => Remove(ref lockGo);

    public void ShowLevel(bool show)
    {
        cardLevelGo.ActiveSelf = show;
        cardLevel.Enabled = show;
    }

    /// <summary>Writes a number where the level stands.</summary>
    public void SetLevel(string key, int value) => TextExt.Write(cardLevel, key, "value", $"{value}");

    public void SetLevelText(string text) => TextExt.WriteName(cardLevel, text);

    public void ShowEnergyEgg(bool show) => EnergyGo.ActiveSelf = show;

    public void ShowNewRibon(bool show) => Show(ref ribonNewGo, show, () => RibbonNewGo);

    public void ShowUnlocked(bool show) => Show(ref unlockedGo, show, () => UnlockedGo);

    /// <summary>Stands in place of the lock.</summary>
    public void ShowComingSoon(bool show)
    {
        if (show) HideLock();
        Show(ref comingSoonGo, show, () => ComingSoonGo);
    }

    /// <summary>Everything that says "new".</summary>
    public void ShowNewShineEffect(bool show)
    {
        Show(ref glowGo, show, () => CardGlowGo);
        Show(ref shineGo, show, () => CardShineGo);
        ShowNewRibon(show);
    }

    /// <summary>The glow while the card is in the spotlight, shine and ribbon afterwards.</summary>
    public void ShowCardEffect(bool show)
    {
        Show(ref glowGo, show, () => CardGlowGo);
        Show(ref shineGo, !show, () => CardShineGo);
        ShowNewRibon(!show);
    }

    /// <summary>Says what unlocks the card, on its lock.</summary>
    public void SetUnlockedText(string unlockedText)
    {
        if (lockGo?.InChildren<Label>(includeInactive: true) is not { } label) return;
        label.Enabled = true;
        label.Text = unlockedText;
    }

    public void SetTooltip(string text)
    {
        tooltip ??= CardButton.Object.Add<TooltipController>();
        tooltip.SetText(text);
    }

    /// <summary>Fills the parent and stands straight in it.</summary>
    public override void SetParent(RectTransform parent)
    {
        base.SetParent(parent);
        Rect.Stretch();
        Rect.LocalRotation = 0;
    }

    /// <summary>As it came from its template, but for the portrait, which may serve again.</summary>
    public void Reset()
    {
        Remove(ref unlockedGo);
        Remove(ref comingSoonGo);
        Remove(ref glowGo);
        Remove(ref ribonNewGo);
        Remove(ref shineGo);
        HideLock();
        tooltip?.DestroyNow();
        tooltip = null;
        Object.Children[0].Child(ObjectNames.Cards.PlusCount)?.DestroyNow();
        ShowLevel(true);
        ShowEnergyEgg(true);
        SetToGrayscale(false);
        UnitPortraitImg.Color = Color.White;
        UnitPortraitImg.KeepAspect = false;
        UnitPortraitImg.Transform.LocalScale = Vector3.One;
    }

    private void ShowPortrait(string key, Sprite? sprite)
    {
        if (!Expects(key)) return;
        UnitPortraitImg.Object.Name = key;
        UnitPortraitImg.Sprite = sprite;
    }

    private void SetToGrayscale(bool grey) =>
        BackgroundImg.Material = UnitPortraitImg.Material = grey ? Root.Instance.UiManager.Resources.GetSharedMaterial("Cards") : null;

    private static SceneObject Overlay(ref SceneObject? overlay, string name, SceneObject container) =>
        overlay ??= Root.Instance.UiManager.Resources.GetSceneObjectRes(name)!.Make(container);

    /// <summary>What was never shown need not be made to hide it.</summary>
    private static void Show(ref SceneObject? overlay, bool show, Func<SceneObject> make)
    {
        if (show) make().ActiveSelf = true;
        else overlay?.ActiveSelf = false;
    }

    private static void Remove(ref SceneObject? overlay)
    {
        overlay?.DestroyNow();
        overlay = null;
    }
}
