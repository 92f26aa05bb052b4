/*
 * Play starts a task that picks the picture by the time passed, so slow frames skip pictures
 * instead of lengthening the movie.
 */
namespace Ostrel.Game.Battle.Figures.Looks;

/// <summary>Shows pictures one after the other on its sprite or image.</summary>
public sealed class FramedMovie : Component
{
    public Action? OnFinished { get; set; }

    /// <summary>Pictures a second.</summary>
    public float FrameRate { get; set; } = 30;

    public bool AutoPlay { get; set; }

    /// <summary>The last picture stays.</summary>
    public bool KeepLastFrame { get; set; }

    public List<Sprite> Sprites { get; set; } = [];

    public SceneTask Play() => StartTask(Show());

    protected override void OnStart()
    {
        if (AutoPlay) Play();
    }

    private IEnumerator<Wait> Show()
    {
        SetEnabled(true);
        // At 30 pictures a second, half a second in shows index 15. An empty list ends at once.
        for (var start = Clock.Time; (int)((Clock.Time - start) * FrameRate) is var at && at < Sprites.Count;)
        {
            Get<SpriteRenderer>()?.Sprite = Sprites[at];
            Get<Image>()?.Sprite = Sprites[at];
            yield return Wait.NextFrame;
        }

        // Hiding comes before the callback, so a movie that the callback starts again is not
        // hidden by this run.
        if (!KeepLastFrame) SetEnabled(false);
        OnFinished?.Invoke();
    }

    private void SetEnabled(bool enabled)
    {
        Get<SpriteRenderer>()?.Enabled = enabled;
        Get<Image>()?.Enabled = enabled;
    }
}
