using Ostrel.Engine.Templates;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Starts other effects one after the other: a spell's sign on the ground, then its strike, then the smoke.</summary>
public sealed class EffectChainer : EffectPart
{
    private int waiting;
    private int run;

    public List<SubEffect> Effects { get; set; } = [];

    /// <summary>How far the spell reaches to each side, in world units.</summary>
    public float Range { get; set; } = 1;

    public override bool IsPlaying => waiting > 0;

    public override void Run()
    {
        waiting = Effects.Count;
        var current = ++run;
        foreach (var sub in Effects)
        {
            Effect.EffectManager!.After(sub.Time, () =>
            {
                // Whoever was stopped starts nothing more, also when he has begun anew.
                if (current != run) return;
                waiting--;
                Start(sub);
            });
        }
    }

    public override void Stop()
    {
        run++;
        waiting = 0;
    }

    private void Start(SubEffect sub)
    {
        var manager = Effect.EffectManager!;
        var area = sub.Area * new Vector2(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f);
        var size = sub.ByRange ? sub.Scale * Range : sub.Scale;
        var made = manager.Make(sub.Template);
        var mirror = MathF.Sign(Transform.WorldScale.X);
        made.Transform.LocalScale *= new Vector3(size * mirror, size, 1);
        var place = Transform.ToWorld(sub.Place + area);
        if (Effect.Context?.BattleEnv is { } env) place.Y += env.HillAt(place.X) - env.HillAt(Transform.Position.X);
        made.Transform.Position = new Vector3(place, 0);
        (made.Owner, made.SortingOrder) = (Effect.Owner, Effect.SortingOrder + sub.SortingOrder);
        if (sub.Color is { } color) made.SetColor(color);
        manager.Add(made);
    }

    /// <param name="Template">What is started.</param>
    /// <param name="Time">Seconds after the beginning.</param>
    /// <param name="Scale">Its size.</param>
    /// <param name="ByRange">Its size is that for a reach of one unit.</param>
    /// <param name="Place">From the middle.</param>
    /// <param name="Area">Anywhere in a box of this size round that place.</param>
    /// <param name="Color">Instead of its own.</param>
    /// <param name="SortingOrder">Before or behind the rest.</param>
    public sealed record SubEffect(
        Template Template, float Time = 0, float Scale = 1, bool ByRange = false, Vector2 Place = default, Vector2 Area = default, Color? Color = null, int SortingOrder = 0);
}
