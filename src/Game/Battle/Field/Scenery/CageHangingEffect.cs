using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Battle.Field.Scenery;

/// <summary>Swings from side to side, never twice the same way: cages, lanterns, signs. Angles in degrees, times in seconds.</summary>
public sealed class CageHangingEffect : Component
{
    public float MinPositiveZ { get; set; } = 3;

    public float MaxPositiveZ { get; set; } = 7;

    public float MinNegativeZ { get; set; } = -3;

    public float MaxNegativeZ { get; set; } = -7;

    public float MinDruation { get; set; } = 2;

    public float MaxDuration { get; set; } = 5;

    /// <summary>The rest at the end of each swing.</summary>
    public float MinWait { get; set; }

    public float MaxWait { get; set; }

    public Ease TweenType { get; set; } = Eases.InOutCubic;

    protected override void OnStart() => SwingLeft();

    private static float Between(float one, float other) => one + (other - one) * Random.Shared.NextSingle();

    private void SwingLeft() => Swing(Between(MaxNegativeZ, MinNegativeZ), SwingRight);

    private void SwingRight() => Swing(Between(MinPositiveZ, MaxPositiveZ), SwingLeft);

    private void Swing(float angle, Action then) =>
        Object.TurnTo(angle, Between(MinDruation, MaxDuration)).Ease(TweenType).Then(() => After(Between(MinWait, MaxWait), then));
}
