using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>The one dimmer: it lies right behind the window that it follows and takes the touches that miss it.</summary>
public sealed class WindowBackground : UiComponent
{
    private const float OpeningTime = 0.18f;
    private const float ClosingTime = 0.16f;

    private Image image = null!;
    private float maxTransparency;
    private Window? window;
    private float startAlpha;

    public float CurrentAlpha => image.Color.A;

    /// <summary>Leaves its window and waits unseen.</summary>
    public void Park(RectTransform place)
    {
        UnregisterAction();
        SetParent(place);
        SetAlpha(0);
    }

    /// <summary>Follows a window: while it opens from what is dim already, at once when it stands open.</summary>
    public void Init(WindowController followed, bool isOpen)
    {
        UnregisterAction();
        startAlpha = CurrentAlpha;
        window = followed.View;
        window.ProgressChanged += OnProgress;
        window.OpenFinished += OnOpenFinished;
        SetParent(window.Rect);
        if (isOpen) SetAlpha(maxTransparency);
    }

    public void SetAlpha(float alpha)
    {
        image.Color = image.Color.WithAlpha(alpha);
        image.Enabled = alpha > 0;
    }

    /// <summary>As the first child, so that it is drawn below what is there, and larger than any screen.</summary>
    public override void SetParent(RectTransform parent)
    {
        base.SetParent(parent);
        Object.SiblingIndex = 0;
        Rect.Stretch();
        Rect.Size = new(3000);
    }

    private void UnregisterAction()
    {
        if (window is null) return;
        window.ProgressChanged -= OnProgress;
        window.OpenFinished -= OnOpenFinished;
        window = null;
    }

    protected override void OnCreated()
    {
        image = Get<Image>()!;
        maxTransparency = image.Color.A;
        SetAlpha(0);
    }

    private void OnProgress(Window changed, Window.State state, float progress)
    {
        if (changed != window) return;
        if (state == Window.State.Closing) SetAlpha(maxTransparency * (1 - Way(progress * changed.CloseDuration / ClosingTime)));
        else SetAlpha(startAlpha + (maxTransparency - startAlpha) * Way(progress * changed.OpenDuration / OpeningTime));

        static float Way(float time) => Eases.OutCubic(Math.Clamp(time, 0, 1));
    }

    /// <summary>Another handler may have closed the window meanwhile.</summary>
    private void OnOpenFinished(Window opened)
    {
        if (opened == window) SetAlpha(maxTransparency);
    }
}
