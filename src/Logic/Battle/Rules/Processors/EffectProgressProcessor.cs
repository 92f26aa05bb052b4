/*
 * Keeps one EffectLogic per effect type and drives each effect entity with the one registered for
 * its type. Run updates the effect and leaves it alone until its logic reports that it is
 * finished, then announces the end and deletes the entity. The Broadcast methods only pass news
 * from elsewhere on to whoever listens to the events.
 */
using Ostrel.Logic.Battle.Rules.Effects;
using static Ostrel.Logic.Battle.Engine.Components.EffectProgressComponentList;

namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Carries spells and other effects out by the logic of their type, and tells the screen about them.</summary>
public sealed class EffectProgressProcessor(ComponentLookup lookup)
    : EntityProcessor(lookup, Filter.CreateFilter(lookup.EffectProgress)), IEffectEventForwarder
{
    private readonly Dictionary<string, EffectLogic> effectLogic = [];
    private readonly BaseLog log = Logging.Get("skills");

    public event Action<int, int, EffectStats, EffectProgress>? OnEffectProgress;
    public event Action<string, int, int>? OnUnitCast;
    public event Action<string, int, IReadOnlyList<int>>? OnUnitAoECast;
    public event Action<int, float, EffectStats>? OnEffectMovement;
    public event Action<int, int, EffectStats>? OnEffectEnded;

    public EffectProgressProcessor Add(string effectType, EffectLogic logic)
    {
        // A type can be registered once; a second logic for it makes Dictionary.Add throw.
        effectLogic.Add(effectType, logic);
        return this;
    }

    /// <summary>
    /// Null for a type that was not registered.
    /// </summary>
    public EffectLogic? LogicOf(EffectStats effect) => effectLogic.GetValueOrDefault(effect.Type);

    protected override void Run(IRunContext context, int entity)
    {
        var stats = Lookup.EffectStats[entity];
        if (effectLogic.TryGetValue(stats.Type, out var logic))
        {
            logic.Update(context, entity);
            if (!logic.IsFinished(context, entity)) return;
        }
        else
        {
            // Nothing could ever finish such an effect, so after the error it falls through and is
            // ended at once.
            log.Error($"No effect is known by the type \"{stats.Type}\" of {stats.Id}.");
        }
        // Announced before the deletion, while the entity's components can still be read. A target
        // of -1 means that the effect has none.
        BroadcastEffectEnd(entity, Lookup.Target.Has(entity) ? Lookup.Target[entity] : -1, stats);
        context.Manager.DeleteEntity(entity);
    }

    public void Broadcast(int source, int target, EffectStats stats, EffectProgress progress) =>
        OnEffectProgress?.Invoke(source, target, stats, progress);

    public void BroadcastUnitCast(string name, int source, int target) => OnUnitCast?.Invoke(name, source, target);

    public void BroadcastUnitAoECast(string name, int source, IReadOnlyList<int> targets) =>
        OnUnitAoECast?.Invoke(name, source, targets);

    public void BroadcastEffectMovement(int source, float position, EffectStats stats) =>
        OnEffectMovement?.Invoke(source, position, stats);

    public void BroadcastEffectEnd(int source, int target, EffectStats stats) =>
        OnEffectEnded?.Invoke(source, target, stats);
}
