using System.Globalization;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The look of a card in the hand: it rises under the pointer, lies low and dark while it cannot be played, and trembles with energy.</summary>
public sealed class BattleButtonView : UiComponent, IPointerPress
{
    private const float RaisedBy = 28;
    private const float RaiseTime = 0.12f;
    private const float ShakeInterval = 0.12f;

    private const float SunkBy = 10;

    private static readonly Color Dark = new(0.6f, 0.56f, 0.74f);

    /// <summary>A card that only lacks energy keeps its colours.</summary>
    private static readonly Color Paler = new(0.82f, 0.82f, 0.9f);

    public CButton Button = null!;

    /// <summary>All that is drawn of it.</summary>
    public RectTransform body = null!;

    public Image imgUnitIcon = null!;
    public CButton Cancel = null!;
    public Image? InactiveOverlay;
    public Image CooldownOverlay = null!;
    public SceneObject? glow;

    /// <summary>There would be energy, but the card is not ready.</summary>
    public SceneObject? cooldownParticles;
    public SceneObject? pnlCost;
    public Label? lblCostText;
    public SceneObject? imgCostIcon;

    /// <summary>The price on red: there is not enough energy yet.</summary>
    public SceneObject? tooDear;
    public Label? lblName;
    public Label? lblLevelText;
    public Label? lblUsageCount;
    public Label? keyLabel;

    /// <summary>Seen for a moment where the card is played.</summary>
    public Template? useEffectGo;

    /// <summary>In a hunt only what those with this mark fell counts.</summary>
    public SceneObject? hunter;

    public Image? frameImg;
    public Image? backgroundImg;

    private int shownUses = -1;
    private float raised;
    private float sunk;
    private double nextShake;
    private float swing;
    private bool wasShown;
    private bool isDear;

    /// <summary>Darkened while it cannot be played.</summary>
    public List<Image> ImagesForGrayScale { get; set; } = [];

    public bool SfxEnabled { get; set; } = true;

    /// <summary>More energy would be lost: the card asks to be played.</summary>
    public bool EnergyFull { get; set; }

    /// <summary>Pressed while it cannot be played.</summary>
    public event Action? Refused;

    /// <summary>How large it is drawn, as while it is dragged.</summary>
    public float Size { get; set; } = 1;

    public void SetCost(int cost)
    {
        lblCostText?.Text = cost < 1 ? Root.Instance.Text.GetText("STR_ENERGY_MAX") : cost.ToString(CultureInfo.InvariantCulture);
        imgCostIcon?.ActiveSelf = cost > 0;
    }

    public void ShowCost(bool show) => pnlCost?.ActiveSelf = show;

    /// <summary>Nothing for a card without a limit.</summary>
    public void SetRemainingUses(int count)
    {
        if (count == shownUses) return;
        shownUses = count;
        lblUsageCount!.Text = count < 0 ? "" : $"x{count}";
    }

    public void SetName(string text) => lblName?.Text = text;

    public void SetLevel(string text) => lblLevelText?.Text = text;

    /// <summary>The number of the key that plays it; empty for none.</summary>
    public void SetKey(string key)
    {
        if (keyLabel is null) return;
        keyLabel.Text = key;
        keyLabel.Object.Parent!.ActiveSelf = key.Length > 0;
    }

    public void SetUnitIcon(Sprite? sprite)
    {
        if (imgUnitIcon.Alive()) imgUnitIcon.Sprite = sprite;
    }

    public void SetRarity(string rarity)
    {
        if (CardSettings.Shared.GetRaritySettings(rarity) is not { } look) return;
        frameImg!.Sprite = look.FrameSprite;
        backgroundImg!.Ramp = look.Ramp;
    }

    /// <param name="available">It can be played.</param>
    /// <param name="tooDear">It has rested, and only energy is missing.</param>
    public void SetAvailable(bool available, bool tooDear = false)
    {
        if (wasShown && Button.Enabled == available && isDear == tooDear) return;
        (Button.Enabled, isDear) = (available, tooDear);
        foreach (var image in ImagesForGrayScale) image.Color = available ? Color.White : tooDear ? Paler : Dark;
        this.tooDear?.ActiveSelf = tooDear;
        if (available && wasShown && Object.IsActive)
        {
            if (SfxEnabled) Root.Instance.Sound.PlaySfx("CardReady");
            Get<Animator>()?.SetTrigger("Ready");
        }

        wasShown = true;
    }

    /// <summary>The cover draws back as the card recharges.</summary>
    public void SetChargeState(float charge) => CooldownOverlay.FillAmount = charge > 0.999f ? 0 : 1 - charge;

    public void PlayPressAnimation() => Get<Animator>()?.SetTrigger("Pressed");

    /// <summary>It cannot be played.</summary>
    public void Shake() => Get<Animator>()?.SetTrigger("Refuse");

    public void SetCancelModeActive(bool active)
    {
        Cancel.Enabled = active;
        foreach (var image in Cancel.Object.AllInChildren<Image>(includeInactive: true)) image.Color = active ? Color.White : Dark;
    }

    public void SetToCancelMode(bool set)
    {
        SetCancelModeActive(set);
        Cancel.Object.ActiveSelf = set;
    }

    /// <summary>Another card has the player's attention.</summary>
    public void SetToInActiveMode(bool set) => InactiveOverlay?.Enabled = set;

    void IPointerPress.OnPress(PointerEvent pointer)
    {
        if (!Button.Enabled) Refused?.Invoke();
    }

    void IPointerPress.OnRelease(PointerEvent pointer)
    {
    }

    protected override void OnUpdate()
    {
        var isChosen = Cancel.Object.ActiveSelf || (Button is { Enabled: true, IsHovered: true } && Size == 1);
        glow?.ActiveSelf = isChosen;
        var step = Clock.UnscaledDelta / RaiseTime;
        raised = Math.Clamp(raised + (isChosen ? step : -step), 0, 1);
        sunk = Math.Clamp(sunk + (Button.Enabled || isChosen ? -step : step), 0, 1);
        body.AnchoredPosition = new Vector2(0, RaisedBy * raised * (2 - raised) - SunkBy * sunk * (2 - sunk));
        if (body.LocalScale.X != Size) body.LocalScale = new Vector3(Size, Size, 1);
        Tremble();
    }

    private void Tremble()
    {
        if (!EnergyFull)
        {
            if (swing != 0) body.LocalRotation = swing = 0;
            return;
        }

        if (Clock.Time < nextShake) return;
        swing = (swing > 0 ? -1 : 1) * (0.25f + Random.Shared.NextSingle() * 0.75f);
        body.LocalRotation = swing;
        nextShake = Clock.Time + ShakeInterval * (0.9f + Random.Shared.NextSingle() * 0.6f);
    }
}
