namespace Ostrel.Game.Battle.Field;

/// <summary>Dims the whole battlefield behind a cut-scene.</summary>
public sealed class DimBg : Renderer
{
    private SceneTask? fading;

    /// <summary>Called whenever a fade has ended.</summary>
    public Action? FinishedAction { get; set; }

    public override Box Area => default;

    /// <summary>Covers every view of the battlefield.</summary>
    public override Box Bounds => new(new Vector2(-1000), new Vector2(2000));

    /// <param name="fromAlpha">How dark it is at first.</param>
    /// <param name="toAlpha">How dark it gets.</param>
    /// <param name="time">Seconds that a fade from 0 to 1 would take.</param>
    public void FadeToAlpha(float fromAlpha, float toAlpha, float time)
    {
        fading?.Stop();
        fading = StartTask(Fade(fromAlpha, toAlpha, MathF.Abs(toAlpha - fromAlpha) * time));
    }

    protected override void Draw(Batcher batch) => batch.DrawArea(new Box(Vector2.Zero, batch.TargetSize), Matrix3x2.Identity, Color);

    private IEnumerator<Wait> Fade(float from, float to, float duration)
    {
        var start = Clock.Time;
        while (Clock.Time - start is var elapsed && elapsed < duration)
        {
            Color = Color.WithAlpha(from + (float)elapsed / duration * (to - from));
            yield return Wait.NextFrame;
        }

        Color = Color.WithAlpha(to);
        FinishedAction?.Invoke();
    }
}
