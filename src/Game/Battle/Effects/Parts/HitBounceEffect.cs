namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Squashes, stretches and pushes the figure, whatever else it does.</summary>
public sealed class HitBounceEffect : EffectPart
{
    /// <summary>Factors of its width and height.</summary>
    public Curve? CurveX { get; set; }

    public Curve? CurveY { get; set; }

    /// <summary>How far it is pushed away from where it faces, and up.</summary>
    public Curve? PosCurveX { get; set; }

    public Curve? PosCurveY { get; set; }

    public override bool IsPlaying => Effect.Age < MathF.Max(MathF.Max(Length(CurveX), Length(CurveY)), MathF.Max(Length(PosCurveX), Length(PosCurveY)));

    public override void Update() => Visual?.Squash(
        new Vector2(At(CurveX, 1), At(CurveY, 1)),
        new Vector2(At(PosCurveX, 0), At(PosCurveY, 0)));

    public override void Stop() => Visual?.Squash(Vector2.One, Vector2.Zero);

    private static float Length(Curve? curve) => curve?.Length ?? 0;

    private float At(Curve? curve, float rest) => curve?.At(Effect.Age) ?? rest;
}
