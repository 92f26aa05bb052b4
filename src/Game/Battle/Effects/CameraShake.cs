using Ostrel.Game.Battle.Cameras;

namespace Ostrel.Game.Battle.Effects;

/// <summary>Shakes the view of one battle; of several shakes the strongest counts.</summary>
public sealed class CameraShake(Func<BattleCam> camera)
{
    /// <summary>Less than this is not seen.</summary>
    private const float Smallest = 0.01f;

    private float amount;
    private float kept;
    private Vector2 direction;

    /// <param name="amount">World units.</param>
    /// <param name="kept">Its share that is left after a sixtieth of a second.</param>
    /// <param name="direction">How much of it goes sideways and how much up and down.</param>
    public void Start(float amount, float kept, Vector2 direction)
    {
        if (amount > this.amount) (this.amount, this.kept, this.direction) = (amount, kept, direction);
    }

    public void Update(float delta)
    {
        if (amount <= 0) return;
        var (sin, cos) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        camera().Displacement = new Vector2(cos, sin) * direction * amount;
        amount *= MathF.Pow(kept, delta * 60);
        if (amount <= Smallest) End();
    }

    public void End()
    {
        if (amount <= 0) return;
        amount = 0;
        camera().Displacement = Vector2.Zero;
    }
}
