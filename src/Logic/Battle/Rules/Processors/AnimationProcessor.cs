/*
 * Collects animation changes from combat and decision events, then passes them on once per run.
 * The constructor subscribes to those events, and each handler only records a state in the
 * Animation component; Run later gives that state to the entity's visual and closes the
 * transition.
 */
namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Hands the last animation state of each pass to the visuals.</summary>
public sealed class AnimationProcessor : EntityProcessor
{
    public AnimationProcessor(ComponentLookup lookup, HitCalculator hitCalculator, DecisionProcessor decisions)
        : base(lookup, Filter.CreateFilter(lookup.Animation))
    {
        hitCalculator.DamageApplicator.OnKilled += Start(AnimationStates.ToDying);
        hitCalculator.DamageApplicator.OnStunned += Start(AnimationStates.ToStunned);
        decisions.OnMove += Start(AnimationStates.ToRunning);
        decisions.OnIdle += Start(AnimationStates.ToIdle);
        decisions.OnAttack += Start(AnimationStates.ToAttacking);
        lookup.Stunned.OnRemoved += entity =>
        {
            // An entity without health gets no idle state, which would otherwise take the place of
            // its dying one.
            if (lookup.Health.Has(entity)) lookup.Animation.StartStateTransition(entity, AnimationStates.ToIdle);
        };
    }

    private Action<int> Start(AnimationStates state) => entity => Lookup.Animation.StartStateTransition(entity, state);

    protected override void Run(IRunContext context, int entity)
    {
        var state = Lookup.Animation[entity].ChangedState;
        if (state == AnimationStates.None) return;
        Lookup.Visual[entity].SetAnimationState(state);
        // Closing the transition keeps the same change from being handed over again on the next
        // pass.
        Lookup.Animation.FinishStateTransition(entity);
    }
}
