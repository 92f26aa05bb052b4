using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Effects;

/// <summary>Fades a figure as a whole from one opacity to another, or keeps the first until the time is over.</summary>
/// <param name="visual">The figure.</param>
/// <param name="apply">Which of its opacities: <see cref="Visual.Presence"/> or <see cref="Visual.Clarity"/>.</param>
public sealed class TransparencyEffect(
    Visual visual, Action<Visual, float> apply, float initialValue, float endValue, float duration, bool dontInterpolate = false) : IEffect
{
    private float elapsed;

    public IEffectManager? EffectManager { get; set; }

    public string Name => nameof(TransparencyEffect);

    public string Id { get; set; } = "";

    public SceneObject? Owner { get; set; } = visual.Object;

    public SceneObject? Go => null;

    public bool IsRunning => elapsed < duration;

    /// <summary>Who dies while he appears is seen to die.</summary>
    public bool EndsWithOwner => endValue > 0;

    public void Run() => apply(visual, initialValue);

    public void Update(float delta)
    {
        elapsed += delta;
        if (!dontInterpolate) apply(visual, initialValue + MathF.Min(elapsed / duration, 1) * (endValue - initialValue));
    }

    /// <summary>Who was to vanish and is stopped on the way stays as far as he is.</summary>
    public bool Stop()
    {
        if (endValue > 0 || !IsRunning) apply(visual, endValue);
        return true;
    }
}
