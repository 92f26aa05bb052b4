using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>What effects of one type do. One object serves them all, so what an effect must remember stands in its components.</summary>
public abstract class EffectLogic(ComponentLookup lookup)
{
    /// <summary>The progress of an effect that has acted, for those that act once.</summary>
    protected const int Done = 1;

    protected static readonly FilterUnitOnly UnitsOnly = new();

    /// <summary>Scratch for one search of the lane. Effects never run inside one another.</summary>
    protected List<int> Found { get; } = [];

    protected ComponentLookup Lookup { get; } = lookup;

    /// <summary>From the cast until it acts, in milliseconds.</summary>
    public virtual int Delay => 0;

    /// <summary>How far behind and ahead of the place where it is cast it hits somebody.</summary>
    public virtual (float Behind, float Ahead) ReachOf(EffectStats stats) => (stats.Range, stats.Range);

    public abstract void Update(IRunContext context, int effect);

    /// <summary>Asked right after the update; a finished effect is removed.</summary>
    public virtual bool IsFinished(IRunContext context, int effect) => ProgressOf(effect) == Done;

    protected int ProgressOf(int effect) => Lookup.EffectProgress[effect].Progress;

    /// <summary>More than the delay has passed since the effect began.</summary>
    protected bool IsPast(IRunContext context, int effect, int delay) =>
        context.TotalTime - Lookup.EffectProgress[effect].StartTime > delay;

    /// <summary>Brings an effect to its target, if it has one. It stays where that one falls: a corpse is removed before a long
    /// spell ends, and its id goes to somebody else.</summary>
    protected void MoveToTarget(int effect)
    {
        if (!Lookup.Target.Has(effect)) return;
        var target = Lookup.Target[effect];
        Lookup.Position[effect] = Lookup.Position[target];
        if (!Lookup.Health.Has(target)) Lookup.Target.RemoveComponent(effect);
    }

    /// <summary>Finds the opponents of a side within the effect's range of the place where it is.</summary>
    protected void FindAround(int effect, CombatSide side, FilterCondition? filter) => Lookup.TargetMemory.GetAllTargetsFor(
        side, Lookup.Position[effect], Lookup.EffectStats[effect].Range, filter, Found);

    /// <summary>Shows that the effect acts.</summary>
    protected void Broadcast(int effect) => Lookup.EffectForwarder.Broadcast(
        effect,
        Lookup.Target.Has(effect) ? Lookup.Target[effect] : -1,
        Lookup.EffectStats[effect],
        Lookup.EffectProgress[effect]);
}
