namespace Ostrel.Game.Battle.Figures.Reactors;

/// <summary>Reaches from a weapon to its target, and shines at both ends.</summary>
public sealed class Beam : Component
{
    private float elapsed;
    private bool firing;
    private Transform? source;
    private Visual? target;
    private Vector2 aim;

    /// <summary>Told once when the beam ends by itself.</summary>
    public Action? OnTimeLeft { get; set; }

    /// <summary>Seconds until it reaches the target.</summary>
    public float WarmUpTime { get; set; } = 0.1f;

    public float Duration { get; set; } = 0.4f;

    /// <summary>Stretched to the length of the beam; 1 unit long in its drawing.</summary>
    public SceneObject BeamLine { get; set; } = null!;

    public SceneObject HitEffect { get; set; } = null!;

    public SceneObject AttackEffect { get; set; } = null!;

    /// <param name="from">The weapon.</param>
    /// <param name="to">Whom it follows.</param>
    /// <param name="lastKnown">Where it aims once that one is gone.</param>
    public void Init(Transform? from, Visual? to, float lastKnown)
    {
        (source, target, elapsed, firing) = (from, to, 0, true);
        aim = new Vector2(lastKnown, from?.World.Translation.Y ?? 0);
        Object.ActiveSelf = true;
        BeamLine.Transform.SetScaleX(0);
        HitEffect.ActiveSelf = AttackEffect.ActiveSelf = false;
    }

    public void Reset()
    {
        firing = false;
        HitEffect.ActiveSelf = false;
    }

    protected override void OnUpdate()
    {
        if (!firing) return;
        elapsed += Clock.Delta;
        if (source is null || !source.Object.Alive() || elapsed > Duration)
        {
            End();
            return;
        }

        var reached = MathF.Min(elapsed / WarmUpTime, 1);
        if (target.Alive() && !target.FreeInPool) aim = new Vector2(target.Transform.Position.X, target.Center().Position.Y);
        var from = source.World.Translation;
        var way = aim - from;
        Transform.Position = new Vector3(from, 0);
        var side = way.X < 0 != Transform.Parent is { WorldScale.X: < 0 } ? -1 : 1;
        Transform.LocalScale = Transform.LocalScale with { X = side };
        Transform.LocalRotation = side * float.RadiansToDegrees(MathF.Atan2(way.Y, MathF.Abs(way.X)));
        BeamLine.Transform.SetScaleX(reached * way.Length());
        AttackEffect.ActiveSelf = true;
        HitEffect.ActiveSelf = reached >= 1;
        HitEffect.Transform.Position = new Vector3(aim, HitEffect.Transform.Position.Z);
    }

    private void End()
    {
        Reset();
        Object.ActiveSelf = false;
        var told = OnTimeLeft;
        OnTimeLeft = null;
        told?.Invoke();
    }
}
