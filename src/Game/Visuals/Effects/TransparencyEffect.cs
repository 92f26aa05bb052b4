using Ostrel.Engine.Scenes;

namespace Ostrel.Game.Visuals.Effects;

/// <summary>Fades a figure as a whole from one opacity to another, or keeps the first until the time is over.</summary>
public sealed class TransparencyEffect(Visual visual, float initialValue, float endValue, float duration, bool dontInterpolate = false) : IEffect
{
    private float elapsed;

    public IEffectManager? EffectManager { get; set; }

    public string Name => nameof(TransparencyEffect);

    public string Id { get; set; } = "";

    public SceneObject? Owner { get; set; } = visual.Object;

    public SceneObject? Go => null;

    public bool IsRunning => elapsed < duration;

    public void Run() => visual.Alpha = initialValue;

    public void Update(float delta)
    {
        elapsed += delta;
        if (!dontInterpolate) visual.Alpha = initialValue + MathF.Min(elapsed / duration, 1) * (endValue - initialValue);
    }

    /// <summary>Who was to vanish and is stopped on the way stays as far as he is.</summary>
    public bool Stop()
    {
        if (endValue > 0 || !IsRunning) visual.Alpha = endValue;
        return true;
    }
}
