namespace Ostrel.Game.Battle.Figures.Panels;

/// <summary>A light that runs along a bar again and again while the bar is full. The light is the first object below.</summary>
public sealed class FullEnergyGlow : Component
{
    private RectTransform glow = null!;

    /// <summary>Glows from the beginning.</summary>
    public bool AutoStart { get; set; }

    /// <summary>Units of the panel a second.</summary>
    public float Speed { get; set; } = 300;

    public bool IsGlowing { get; private set; }

    /// <summary>Begins on the left.</summary>
    public void ActivateGlow()
    {
        IsGlowing = true;
        Place(0);
    }

    public void StopGlow()
    {
        IsGlowing = false;
        Place(0);
    }

    protected override void OnCreated()
    {
        glow = Object.Children[0].Rect;
        if (AutoStart) ActivateGlow();
    }

    protected override void OnUpdate()
    {
        if (!IsGlowing) return;
        var x = glow.AnchoredPosition.X + Speed * Clock.Delta;
        Place(x < Rect.Size.X + glow.Size.X ? x : 0);
    }

    private void Place(float x) => glow.AnchoredPosition = new Vector2(x, glow.AnchoredPosition.Y);
}

/// <summary>A light that fills a bar from the left again and again while the bar is full.</summary>
public sealed class FullEnergyGlowSimple : Component
{
    private Transform glow = null!;

    public bool AutoStart { get; set; }

    /// <summary>How often it fills the bar in a second.</summary>
    public float Speed { get; set; } = 1;

    public bool IsGlowing { get; private set; }

    public void ActivateGlow()
    {
        IsGlowing = true;
        Stretch(0);
    }

    public void StopGlow()
    {
        IsGlowing = false;
        Stretch(0);
    }

    protected override void OnCreated()
    {
        glow = Object.Children[0].Transform;
        Stretch(0);
        if (AutoStart) ActivateGlow();
    }

    protected override void OnUpdate()
    {
        if (!IsGlowing) return;
        var width = glow.LocalScale.X + Speed * Clock.Delta;
        Stretch(width < 1 ? width : 0);
    }

    private void Stretch(float width) => glow.LocalScale = glow.LocalScale with { X = width };
}
