/*
 * Plays still pictures as coroutines: the base class holds the timing, the fade and the end
 * signal, and each board decides what fades. Play runs through its pictures, waits for a Flow task
 * wherever one picture gives way to another, then holds for ImageTime. After the last picture it
 * calls Finish, which raises OnFinished. While Flow runs, CanChangeImage is false.
 */
namespace Ostrel.Game.Ui.Home;

/// <summary>Tells a story in still pictures, one flowing into the next.</summary>
public abstract class BaseStoryBoard : BehaviourBase
{
    public event Action? OnFinished;

    /// <summary>Seconds from one picture to the next.</summary>
    public float TransitionTime { get; set; } = 0.3f;

    /// <summary>Seconds for a picture.</summary>
    public abstract float ImageTime { get; set; }

    /// <summary>Nothing flows just now.</summary>
    public bool CanChangeImage { get; private set; } = true;

    public abstract IEnumerator<Wait> Play();

    protected void Finish() => OnFinished.Raise();

    /// <param name="show">Gets 0 to 1.</param>
    protected IEnumerator<Wait> Flow(Action<float> show)
    {
        CanChangeImage = false;
        var start = Clock.Time;
        // The loop's step runs after the body and before the test, so show still gets the final 1.
        // With a TransitionTime of 0.3, a frame 0.15 seconds after the start gives 0.5, and one at
        // 0.4 is held to 1.
        for (var part = 0f; part < 1; show(part))
        {
            yield return Wait.NextFrame;
            part = MathF.Min(1, (float)(Clock.Time - start) / TransitionTime);
        }

        CanChangeImage = true;
    }

    protected static void SetAlpha(Image picture, float alpha) => picture.Color = picture.Color.WithAlpha(alpha);
}

/// <summary>Pictures that fill the same place.</summary>
public sealed class StoryBoard : BaseStoryBoard
{
    public Image img1 = null!;

    /// <summary>Lies over the first.</summary>
    public Image img2 = null!;

    public List<Sprite> Images { get; set; } = [];

    public override float ImageTime { get; set; } = 10;

    public override IEnumerator<Wait> Play()
    {
        for (var i = 0; i < Images.Count; i++)
        {
            img2.Sprite = Images[i];
            // The first picture has nothing to flow from, so it skips the fade and stands there at
            // once.
            if (i > 0) yield return Wait.For(StartTask(Flow(part => SetAlpha(img2, part))));
            // The lower image takes over the picture before the upper one turns clear, so nothing
            // changes on the screen and the upper is free for the next sprite.
            img1.Sprite = Images[i];
            SetAlpha(img1, 1);
            SetAlpha(img2, 0);
            yield return Wait.Seconds(ImageTime);
        }

        Finish();
    }

    protected override void OnCreated()
    {
        SetAlpha(img1, 0);
        SetAlpha(img2, 0);
    }
}

/// <summary>Pages of a comic: their panels come one by one, then the page turns.</summary>
public sealed class ComicsBoard : BaseStoryBoard
{
    /// <summary>Each holds its panels in order.</summary>
    public List<SceneObject> Pages { get; set; } = [];

    public override float ImageTime { get; set; } = 3;

    public override IEnumerator<Wait> Play()
    {
        Image[] before = [];
        foreach (var page in Pages)
        {
            page.ActiveSelf = true;
            var panels = PanelsOf(page);
            for (var i = 0; i < panels.Length; i++)
            {
                // Only the first panel of a page takes the last page's panels with it; the later
                // ones fade in alone.
                var (panel, leaving) = (panels[i], i == 0 ? before : []);
                // The very first panel has nothing to replace and appears without a fade.
                if (i > 0 || leaving.Length > 0)
                {
                    yield return Wait.For(StartTask(Flow(part =>
                    {
                        SetAlpha(panel, part);
                        foreach (var old in leaving) SetAlpha(old, 1 - part);
                    })));
                }

                SetAlpha(panel, 1);
                // The old page goes only now, because it had to stay active while its panels faded
                // out.
                foreach (var other in Pages) other.ActiveSelf = other == page;
                yield return Wait.Seconds(ImageTime);
            }

            before = panels;
        }

        Finish();
    }

    protected override void OnCreated()
    {
        foreach (var page in Pages)
        {
            page.ActiveSelf = page == Pages[0];
            foreach (var panel in PanelsOf(page)) SetAlpha(panel, 0);
        }
    }

    /// <summary>
    /// Inactive ones must be included: OnCreated hides the later pages before it clears their
    /// panels.
    /// </summary>
    private static Image[] PanelsOf(SceneObject page) => [.. page.AllInChildren<Image>(includeInactive: true)];
}
