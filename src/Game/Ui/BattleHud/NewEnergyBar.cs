using System.Globalization;
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Figures.Panels;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The player's energy: a number, and as many segments as there can be energy.</summary>
public sealed class NewEnergyBar : UiComponent
{
    private readonly List<NewEnergyBarSegment> segments = [];
    private IRechargeableValue? energy;
    private float energyMax;
    private float currentProgress;
    private int lastActiveSegments = -1;

    /// <summary>Energy that comes at changing speeds is shown in their colours.</summary>
    private bool showsSpeed;

    public Label energyValue = null!;

    /// <summary>Holds the segments.</summary>
    public SceneObject fillRT = null!;

    /// <summary>Shown while no more energy fits in.</summary>
    public SceneObject? FullGlow;

    /// <summary>Runs along the bar meanwhile.</summary>
    public FullEnergyGlow? Light;

    /// <summary>Shown while energy comes faster.</summary>
    public Image? ChargeGlow;

    public IReadOnlyList<NewEnergyBarSegment> Segments => segments;

    /// <summary>How much of the bar may run out in a second; 0 leaves it to the energy.</summary>
    public float DischargeMaxDelta { get; set; }

    /// <param name="energy">What it shows.</param>
    /// <param name="energyMax">The energy that fills it.</param>
    public void Init(IRechargeableValue energy, float energyMax) => (this.energy, this.energyMax) = (energy, energyMax);

    public void ActivateGlow(Color color)
    {
        if (ChargeGlow is null) return;
        ChargeGlow.Color = color;
        ChargeGlow.Object.ActiveSelf = true;
    }

    /// <summary>Points to the energy, as when there is too little of it.</summary>
    public void Bump() => Get<Animator>()?.SetTrigger("Bump");

    protected override void OnCreated()
    {
        foreach (var child in fillRT.Children)
        {
            if (child.Get<NewEnergyBarSegment>() is { } segment) segments.Add(segment);
        }

        showsSpeed = Root.Instance.Experimentation.Passes(Experimentation.ABEnergyPresets);
        if (showsSpeed) ColourBySpeed();
    }

    protected override void OnUpdate()
    {
        if (energy is null) return;
        var target = energy.Value / energyMax;
        var slowest = DischargeMaxDelta > 0 ? currentProgress - DischargeMaxDelta * Clock.Delta : 0;
        currentProgress = MathF.Max(target, slowest);
        ShowFull(currentProgress >= 1);
        if (showsSpeed) ChargeGlow?.Object.ActiveSelf = currentProgress == 1;

        var filled = currentProgress * segments.Count;
        var full = (int)filled;
        for (var i = 0; i < segments.Count; i++) segments[i].SetFill(Math.Clamp(filled - i, 0, 1));
        if (full == lastActiveSegments) return;
        energyValue.Text = full.ToString(CultureInfo.InvariantCulture);
        if (lastActiveSegments >= 0) Bump();
        lastActiveSegments = full;
    }

    private void ShowFull(bool isFull)
    {
        FullGlow?.ActiveSelf = isFull;
        if (Light is null || Light.IsGlowing == isFull) return;
        if (isFull) Light.ActivateGlow();
        else Light.StopGlow();
    }

    /// <summary>Energy comes slowly while there is little, and fast while there is much.</summary>
    private void ColourBySpeed()
    {
        for (var i = 0; i < segments.Count; i++) segments[i].PartialImage.Ramp = i == 0 ? "red" : i < 5 ? "aqua" : "green";
    }
}

/// <summary>One piece of energy.</summary>
public sealed class NewEnergyBarSegment : UiComponent
{
    public Image PartialImage = null!;

    public void SetFill(float share)
    {
        if (share == PartialImage.FillAmount) return;
        if (share == 1 && PartialImage.FillAmount > 0) Get<Animator>()?.SetTrigger("Bump");
        PartialImage.FillAmount = share;
    }
}
