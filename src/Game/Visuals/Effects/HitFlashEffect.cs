using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Visuals.Addons;

namespace Ostrel.Game.Visuals.Effects;

/// <summary>A figure takes another colour for a moment.</summary>
public sealed class HitFlashEffect(Visual visual, Color color, float duration) : IEffect
{
    // A light shade of the colour is seen on every figure, and its outline stays.
    private const float Strength = 0.35f;
    private const float Whiteness = 0.6f;

    private double endAtTime;

    public IEffectManager? EffectManager { get; set; }

    public string Name => nameof(HitFlashEffect);

    public string Id { get; set; } = "";

    public SceneObject? Owner { get; set; } = visual.Object;

    public SceneObject? Go => null;

    public bool IsRunning => endAtTime > visual.Clock.Time;

    public void Run()
    {
        endAtTime = visual.Clock.Time + duration;
        visual.CommonReset.SetColor(Color.Lerp(Color.White, color, Strength));
        ColorFilterAddon.Of(visual)!.Whiten(Whiteness);
    }

    public void Update()
    {
    }

    public bool Stop()
    {
        visual.CommonReset.RestoreColors();
        ColorFilterAddon.Of(visual)!.Whiten(0);
        return true;
    }
}
