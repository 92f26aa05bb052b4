using Ostrel.Engine.Animation.Tweens;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui;

/// <summary>Keeps the player waiting for a rewarded video with a reward that pulses and shines, as long as there is hope.</summary>
public sealed class RVLoadingController : UiComponent
{
    private const float MaxWaitingTime = 10;

    private const float ShineTime = 0.5f;

    /// <summary>Everything rests so long before it goes on.</summary>
    private const float Pause = 0.2f;

    private SceneTask? currentWait;

    /// <summary>Lights up over the reward in each pulse.</summary>
    public Image shine = null!;

    /// <summary>The length of the first pulse; each one is a little shorter than the one before.</summary>
    public float Speed { get; set; } = 0.6f;

    /// <summary>A second wait at the same time is ignored.</summary>
    /// <param name="onReady">Called when there is a video.</param>
    /// <param name="target">What the player gets for it.</param>
    /// <param name="onGivenUp">Called when there is none after all.</param>
    public void Run(Action onReady, RectTransform target, Action? onGivenUp = null)
    {
        if (currentWait is { HasEnded: false }) return;
        currentWait = StartTask(WaitForVideo(onReady, target, onGivenUp));
    }

    private IEnumerator<Wait> WaitForVideo(Action onReady, RectTransform target, Action? onGivenUp)
    {
        var scale = target.LocalScale;
        var end = Clock.Time + MaxWaitingTime;
        var isReady = false;
        var canvas = UiManager.InsertCanvas(target.Object);
        canvas.SortingLayer = DrawLayer.UI2;
        var cover = new Cover(unseen: true);
        try
        {
            for (var pulse = Speed; !isReady && Clock.Time < end; pulse *= 0.95f)
            {
                yield return Wait.Seconds(0.5f);
                if (!target.Object.Alive()) yield break;
                _ = Grow(1.3f, pulse);
                yield return Wait.Seconds(Pause);
                Shine(target);
                yield return Wait.Seconds(pulse);
                if (!target.Object.Alive()) yield break;
                _ = Grow(1, pulse);
                yield return Wait.Seconds(Pause);
                isReady = WatchAdButton.GetStatus() == VideoStatus.Ready;
            }

            if (isReady)
            {
                yield return Wait.Seconds(1);
                if (!target.Object.Alive()) yield break;
                yield return Grow(2, 0.8f);
                yield return Wait.Seconds(Pause);
                if (!target.Object.Alive()) yield break;
                yield return Grow(1, 0.3f);
            }
        }
        finally
        {
            shine.Object.ActiveSelf = false;
            cover.Dispose();
            if (target.Object.Alive())
            {
                target.LocalScale = scale;
                canvas.Destroy();
            }
        }

        if (isReady) onReady();
        else onGivenUp?.Invoke();

        Wait Grow(float times, float seconds)
        {
            var from = target.LocalScale;
            target.Object.Tween(0, 1, seconds, way => target.LocalScale = Vector3.Lerp(from, scale * times, way)).Ease(Eases.InOutBack);
            return Wait.Seconds(seconds);
        }
    }

    private void Shine(RectTransform target)
    {
        shine.Object.ActiveSelf = true;
        shine.Transform.Position = new Vector3(target.ToWorld(target.Rect.Center), 0);
        shine.Object.Tween(0, 1, ShineTime, way =>
        {
            shine.Color = Color.White.WithAlpha(MathF.Sin(way * MathF.PI));
            shine.Transform.LocalScale = new Vector3(0.6f + way, 0.6f + way, 1);
        });
    }
}
