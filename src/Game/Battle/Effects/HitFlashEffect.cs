using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Addons;

namespace Ostrel.Game.Battle.Effects;

/// <summary>A figure takes another colour for a moment. Each has one flash, which begins anew with every hit.</summary>
public sealed class HitFlashEffect(Visual visual, ColorFilterAddon filter) : IEffect
{
    // A light shade of the colour is seen on every figure, and its outline stays.
    private const float Strength = 0.45f;
    private const float Whiteness = 0.5f;

    private float left;

    public IEffectManager? EffectManager { get; set; }

    public string Name => nameof(HitFlashEffect);

    public string Id { get; set; } = "";

    public SceneObject? Owner { get; set; } = visual.Object;

    public SceneObject? Go => null;

    public Color Color { get; set; }

    /// <summary>Seconds.</summary>
    public float Duration { get; set; }

    public bool IsRunning => left > 0;

    public bool EndsWithOwner => false;

    public void Run()
    {
        left = Duration;
        visual.CommonReset.SetColor(Color.Lerp(Color.White, Color, Strength));
        filter.Whiten(Whiteness);
    }

    public void Update(float delta) => left -= delta;

    public bool Stop()
    {
        left = 0;
        visual.CommonReset.RestoreColors();
        filter.Whiten(0);
        return true;
    }
}
