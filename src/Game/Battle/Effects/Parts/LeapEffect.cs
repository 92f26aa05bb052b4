namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Whoever has just leapt to another place, or was thrown there, is seen flying the way in an arc.</summary>
public sealed class LeapEffect : EffectPart
{
    private const float Landing = 0.22f;

    private float way;

    public float Seconds { get; set; } = 0.5f;

    public float Height { get; set; } = 1.4f;

    public override bool IsPlaying => Effect.Age < Seconds + Landing;

    public override void Run() => way = Visual?.LastLeap ?? 0;

    public override void Update()
    {
        var flown = MathF.Min(1, Effect.Age / Seconds);
        var stretched = flown < 1 ? 0.12f * MathF.Abs(1 - 2 * flown) : -0.22f * MathF.Max(0, 1 - (Effect.Age - Seconds) / Landing);
        Visual?.Squash(new Vector2(1 - stretched, 1 + stretched), new Vector2(-way * (1 - flown), 4 * Height * flown * (1 - flown)));
    }

    public override void Stop() => Visual?.Squash(Vector2.One, Vector2.Zero);
}
