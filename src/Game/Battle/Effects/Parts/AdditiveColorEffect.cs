using Ostrel.Game.Battle.Figures.Addons;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>The figure slowly takes on a colour and loses it with the effect.</summary>
public sealed class AdditiveColorEffect : EffectPart
{
    private bool isFull;

    /// <summary>Red, green and blue that come on top; below 0 they are taken away.</summary>
    public Vector3 Color { get; set; }

    /// <summary>Seconds until it is there.</summary>
    public float RampTime { get; set; } = 0.3f;

    public override void Run() => isFull = false;

    public override void Update()
    {
        if (isFull) return;
        var share = RampTime <= 0 ? 1 : MathF.Min(Effect.Age / RampTime, 1);
        isFull = share >= 1;
        ColorFilterAddon.Of(Visual)?.Recolor(this, share * Color);
    }

    public override void Stop() => ColorFilterAddon.Of(Visual)?.Recolor(this, Vector3.Zero);
}
