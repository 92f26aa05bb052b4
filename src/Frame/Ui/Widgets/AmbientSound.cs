namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Is heard again and again while its object is seen.</summary>
public sealed class AmbientSound : UiComponent
{
    private float wait;

    public string Sound { get; set; } = "";

    /// <summary>Somewhat less than its length: one take fades into the next.</summary>
    public float Every { get; set; } = 5;

    protected override void OnUpdate()
    {
        wait -= Clock.UnscaledDelta;
        if (wait > 0 || Root.IsQuitting || Object.InParents<Canvas>() is { Enabled: false }) return;
        wait = Every;
        Root.Instance.Sound.PlaySfx(Sound);
    }
}
