namespace Ostrel.Frame.Ui;

/// <summary>Covers the screen while scenes change. It lives for one transition.</summary>
public sealed class TransitionBackground : UiComponent
{
    private const float FadeTime = 0.15f;
    private const float FillTime = 1;

    /// <summary>How much of the bar shows over a window that stays, below all that it may hold.</summary>
    private const float Strip = 14;

    /// <summary>The cover that is faded.</summary>
    public Image Image = null!;

    public SceneObject SplashImg = null!;

    public SceneObject LoadingBar = null!;

    public Image FillBar = null!;

    public override void SetParent(RectTransform parent)
    {
        base.SetParent(parent);
        Rect.Stretch();
    }

    public IEnumerator<Wait> Show(string mode)
    {
        SplashImg.ActiveSelf = mode == KXUiConfig.Transition.LoadingWithSplash;
        if (mode == KXUiConfig.Transition.LoadingTransparent) LayAlongTheEdge(LoadingBar.Rect);
        ShowLoadingBar(mode is KXUiConfig.Transition.LoadingWithSplash or KXUiConfig.Transition.LoadingTransparent);
        return mode == KXUiConfig.Transition.FadeInFadeOut ? FadeTask(toDark: true) : Nothing();

        static IEnumerator<Wait> Nothing()
        {
            yield break;
        }
    }

    /// <summary>Whatever covered the screen darkens it for a moment and fades.</summary>
    public IEnumerator<Wait> Hide(bool skipFade)
    {
        var covers = SplashImg.ActiveSelf || Image.Color.A > 0;
        SplashImg.ActiveSelf = false;
        ShowLoadingBar(false);
        if (!covers || skipFade) yield break;
        var fading = FadeTask(toDark: false);
        while (fading.MoveNext()) yield return fading.Current;
    }

    public IEnumerator<Wait> FadeTask(bool toDark)
    {
        var (start, before) = (Clock.Time, Image.Color.A);
        for (var way = 0f; ; way = Math.Min((float)(Clock.Time - start) / FadeTime, 1))
        {
            Image.Color = Image.Color.WithAlpha(toDark ? MathF.Max(way, before) : 1 - way);
            if (way >= 1) yield break;
            yield return Wait.NextFrame;
        }
    }

    /// <summary>Its frame and round ends lie outside the screen.</summary>
    private static void LayAlongTheEdge(RectTransform bar)
    {
        const float outside = 12;
        (bar.AnchorMin, bar.AnchorMax) = (Vector2.Zero, Vector2.UnitX);
        (bar.OffsetMin, bar.OffsetMax) = (new Vector2(-outside), new Vector2(outside, Strip));
    }

    private void ShowLoadingBar(bool shown)
    {
        LoadingBar.ActiveSelf = shown;
        if (shown) StartTask(Fill());
    }

    private IEnumerator<Wait> Fill()
    {
        var start = Clock.Time;
        for (var way = 0f; ; way = Math.Min((float)(Clock.Time - start) / FillTime, 1))
        {
            FillBar.Rect.FillTo(way);
            if (way >= 1) yield break;
            yield return Wait.NextFrame;
        }
    }
}
