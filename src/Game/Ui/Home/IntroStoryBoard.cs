using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Ui.Home;

/// <summary>Tells the story in pictures. A click turns the page.</summary>
public sealed class IntroStoryBoard : BehaviourBase
{
    /// <summary>How much nearer a picture comes while it is seen.</summary>
    private const float Drift = 0.02f;

    private const float TimeToGoOut = 0.9f;
    private const float TimeInTheDark = 0.5f;

    private static readonly Color Night = new(0.03f, 0.07f, 0.11f);

    private bool isSkipped;
    private bool turnsPage;

    /// <summary>Seconds for a picture that nobody turns.</summary>
    public float StepDelay { get; set; } = 5;

    /// <summary>Seconds in which the light of a lantern fills the screen, and in which it is gone again.</summary>
    public float TransitionTime { get; set; } = 0.35f;

    /// <summary>Holds a page for each step.</summary>
    public SceneObject pages = null!;

    public Image light = null!;

    /// <summary>Before this page it gets dark: the last lantern goes out.</summary>
    public SceneObject darkPage = null!;

    /// <summary>All that is left of that lantern for a moment.</summary>
    public SceneObject lastLight = null!;
    public CButton BtnSkip = null!;

    /// <summary>All of the screen.</summary>
    public CButton BtnTurnPage = null!;

    /// <summary>Page by page. The light of the last one stays until the game covers it.</summary>
    public IEnumerator<Wait> Tell()
    {
        Root.Instance.Sound.PlayMusic("TalesMusic");
        foreach (var page in pages.Children)
        {
            if (!isSkipped) yield return Wait.For(StartTask(Show(page)));
        }

        Root.Instance.Sound.StopMusic(useFade: true);
        yield return Wait.For(StartTask(Shine(0, 1)));
    }

    protected override void OnCreated()
    {
        BtnTurnPage.Clicked += () => turnsPage = true;
        BtnSkip.Clicked += () => isSkipped = true;
        foreach (var page in pages.Children) page.ActiveSelf = false;
    }

    private IEnumerator<Wait> Show(SceneObject page)
    {
        var day = light.Color;
        if (page == darkPage) yield return Wait.For(StartTask(GoDark()));
        else yield return Wait.For(StartTask(Shine(0, 1)));
        foreach (var other in pages.Children) other.ActiveSelf = other == page;
        yield return Wait.NextFrame;
        yield return Wait.Until(() => !Stage.Painter.IsBusy);
        yield return Wait.For(StartTask(Shine(1, 0)));
        light.Color = day.WithAlpha(0);
        turnsPage = false;
        var shown = Clock.Time;
        yield return Wait.Until(() =>
        {
            var part = (float)(Clock.Time - shown) / StepDelay;
            var size = 1 + Drift * part;
            page.Children[0].Transform.LocalScale = new(size, size, 1);
            return part >= 1 || turnsPage || isSkipped;
        });
    }

    private IEnumerator<Wait> GoDark()
    {
        light.Color = Night.WithAlpha(0);
        lastLight.ActiveSelf = true;
        lastLight.Transform.LocalScale = Vector3.One;
        lastLight.ScaleTo(new Vector3(0.03f, 0.03f, 1), TimeToGoOut).Ease(Eases.InOutQuad);
        yield return Wait.For(StartTask(Shine(0, 1)));
        yield return Wait.Seconds(TimeToGoOut - TransitionTime);
        lastLight.ActiveSelf = false;
        yield return Wait.Seconds(TimeInTheDark);
    }

    private IEnumerator<Wait> Shine(float from, float to)
    {
        var started = Clock.Time;
        yield return Wait.Until(() =>
        {
            var part = MathF.Min(1, (float)(Clock.Time - started) / TransitionTime);
            light.Color = light.Color.WithAlpha(from + (to - from) * part);
            return part >= 1;
        });
    }
}
