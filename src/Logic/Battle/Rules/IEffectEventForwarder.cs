using static Ostrel.Logic.Battle.Engine.Components.EffectProgressComponentList;

namespace Ostrel.Logic.Battle.Rules;

/// <summary>Where effects announce what the screen must show.</summary>
public interface IEffectEventForwarder
{
    /// <summary>Source, target, the effect and how far it is.</summary>
    event Action<int, int, EffectStats, EffectProgress>? OnEffectProgress;

    /// <summary>Name of the cast effect, caster, target.</summary>
    event Action<string, int, int>? OnUnitCast;

    /// <summary>Name of the cast effect, caster, targets; the list is only valid during the call.</summary>
    event Action<string, int, IReadOnlyList<int>>? OnUnitAoECast;

    /// <summary>Effect entity, lane position, the effect.</summary>
    event Action<int, float, EffectStats>? OnEffectMovement;

    /// <summary>Effect entity, its target or -1, the effect.</summary>
    event Action<int, int, EffectStats>? OnEffectEnded;

    void Broadcast(int source, int target, EffectStats stats, EffectProgress progress);

    void BroadcastUnitCast(string name, int source, int target);

    void BroadcastUnitAoECast(string name, int source, IReadOnlyList<int> targets);

    void BroadcastEffectMovement(int source, float position, EffectStats stats);

    void BroadcastEffectEnd(int source, int target, EffectStats stats);
}
