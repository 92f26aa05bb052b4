namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Shakes the view when its effect begins.</summary>
public sealed class ShakeEffect : EffectPart
{
    public enum DirectionType
    {
        Horizontal = 0,
        Vertical = 1,
        Circle = 2,
    }

    public DirectionType Direction { get; set; } = DirectionType.Circle;

    /// <summary>World units.</summary>
    public float ShakeAmount { get; set; } = 0.1f;

    /// <summary>The share of it that is left after a sixtieth of a second.</summary>
    public float DecreaseFactor { get; set; } = 0.88f;

    public override void Run() => Effect.EffectManager?.Shake.Start(ShakeAmount, DecreaseFactor, Direction switch
    {
        DirectionType.Horizontal => Vector2.UnitX,
        DirectionType.Vertical => Vector2.UnitY,
        _ => Vector2.One,
    });
}
