/*
 * Picks an action for each unit that has health and stats and is in none of the excluded states.
 * Run first evaluates the thinking skills, then Decide gets a target from TargetMemory and
 * compares its distance with the unit's range: Engage builds or attacks, Advance sets the unit
 * walking, and Idle stops it. An attack adds Attacking, which keeps the unit out of the filter
 * until that component is gone. Skills run at several of these points and may cancel the action or
 * take the unit's health, so both are checked after them.
 */
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Every unit that is free to act decides whether to attack, walk or stand.</summary>
public sealed class DecisionProcessor(ComponentLookup lookup, IEntityFactory entityFactory, SkillLogic skillLogic)
    : EntityProcessor(lookup, Filter.CreateFilter(
        [lookup.Health, lookup.Stats],
        [
            lookup.StatusChicken, lookup.Attacking, lookup.Stunned, lookup.StatusDazed,
            lookup.StatusFear, lookup.StatusFrozen, lookup.Cooldown,
        ]))
{
    public event Action<int>? OnMove;
    public event Action<int>? OnIdle;
    public event Action<int>? OnAttack;

    protected override void Run(IRunContext context, int entity)
    {
        // A push that still has distance to go rules out a decision, while the immunity that
        // follows it does not.
        if (IsPushed(entity)) return;
        var interrupted = Interrupted(context, SkillEvents.OnMinionThinking, entity, -1);
        if (!Lookup.Health.Has(entity)) return;
        if (interrupted) Idle(entity);
        else Decide(context, entity);
    }

    private bool IsPushed(int entity) =>
        Lookup.Knockback.Has(entity) && Lookup.Knockback[entity].RemainingDistance > 0;

    private void Decide(IRunContext context, int entity)
    {
        var stats = Lookup.Stats[entity];
        var side = Lookup.Team[entity];
        var target = Lookup.TargetMemory.GetTarget(entity, context);
        // Without a target the unit heads for the far end, and once that is within range Engage
        // receives -1.
        var targetPosition = target == -1 ? Lane.FarEnd(side) : Lookup.Position[target];
        // A unit that already walks keeps its movement, so OnMinionPushing is evaluated and OnMove
        // raised just when it sets off.
        if (Math.Abs(targetPosition - Lookup.Position[entity]) <= stats.Range) Engage(context, entity, target);
        else if (!Lookup.Moving.Has(entity) && stats.Speed > 0) Advance(context, entity, side, stats);
    }

    private void Engage(IRunContext context, int entity, int target)
    {
        var stats = Lookup.Stats[entity];
        var isBuilder = stats.Id == Builder.Id;
        if (isBuilder) Build(entity, stats);
        // An attack whose timing and cooldown add up to less than 1 is not started; an Attack
        // below 1 also rules it out, except for a builder.
        if (stats.AttackTiming + stats.AttackCooldown < 1 || !isBuilder && stats.Attack < 1) return;
        if (Lookup.Idling.Has(entity))
        {
            Idle(entity);
            return;
        }
        // A perk may already order the pause that follows this attack.
        if (Interrupted(context, SkillEvents.OnAttacking, entity, target) || !Lookup.Health.Has(entity)) return;

        var walked = Lookup.Moving.Has(entity);
        if (walked) Lookup.Moving.RemoveComponent(entity);
        var refused = !isBuilder && target == Lookup.GetPlayer(CombatSide.Enemy) && Lookup.Character[target].Untouchable;
        if (!refused)
        {
            Lookup.Target.AddComponent(entity, target);
            Lookup.Attacking.AddComponent(entity, stats.AttackTiming);
            OnAttack?.Invoke(entity);
        }
        else if (walked && Lookup.Health.Has(entity))
        {
            Lookup.Animation.StartStateTransition(entity, AnimationStates.ToIdle);
        }
    }

    private void Build(int builder, UnitStats stats)
    {
        var position = Lookup.Position[builder];
        if (stats.Perks.Contains(Builder.MaxBuildRange))
        {
            // Keeps the spawn point at least one range away from both characters: with them at -10
            // and 10 and a range of 3, a builder at -9 spawns at -7.
            var left = Lookup.Position[Lookup.GetPlayer(CombatSide.Player)] + stats.Range;
            var right = Lookup.Position[Lookup.GetPlayer(CombatSide.Enemy)] - stats.Range;
            position = Math.Min(Math.Max(position, left), right);
        }
        entityFactory.SpawnUnitAt(builder, (UnitStats)Lookup.ActiveSkill[builder].Param!, position);
        Lookup.Moving.Drop(builder);
    }

    private void Advance(IRunContext context, int entity, CombatSide side, UnitStats stats)
    {
        if (Interrupted(context, SkillEvents.OnMinionPushing, entity, -1))
        {
            Lookup.Moving.Drop(entity);
            return;
        }
        Lookup.Moving.AddComponent(entity, Lane.Forward(side, stats.Speed));
        OnMove?.Invoke(entity);
    }

    /// <summary>A walking unit stops. One that winds up an ability is shown doing that instead.</summary>
    private void Idle(int entity)
    {
        if (!Lookup.Moving.Has(entity)) return;
        Lookup.Moving.RemoveComponent(entity);
        if (!Lookup.ActiveSkill.IsAnySlotTriggering(entity)) OnIdle?.Invoke(entity);
    }

    private bool Interrupted(IRunContext context, SkillEvents skillEvent, int entity, int target)
    {
        // The context comes from a cache and is disposed on return, so Interrupting must be read
        // before that.
        using var skill = skillLogic.Cache.GetSkillContext(skillEvent, entity, target, context);
        skillLogic.Evaluate(skill);
        return skill.Interrupting;
    }
}
