namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Is heard when its object is first seen, and again and again while it is.</summary>
public sealed class AmbientSound : UiComponent
{
    private float wait;

    public string Sound { get; set; } = "";

    /// <summary>Seconds until it is heard first.</summary>
    public float Delay { get; set; }

    /// <summary>Somewhat less than its length, so that one take fades into the next; 0: only once.</summary>
    public float Every { get; set; } = 5;

    protected override void OnCreated() => wait = Delay;

    protected override void OnUpdate()
    {
        wait -= Clock.UnscaledDelta;
        if (wait > 0 || Root.IsQuitting || Object.InParents<Canvas>() is { Enabled: false }) return;
        wait = Every > 0 ? Every : float.PositiveInfinity;
        Root.Instance.Sound.PlaySfx(Sound);
    }
}
