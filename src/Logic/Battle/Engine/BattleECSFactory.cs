/*
 * Wires up one battle in two stages. CreateWorld makes the entity manager, its component lists and
 * the lookup over them; Create then builds the rules around that lookup, fills in the services
 * that the lookup itself offers, and hands the processors to the scheduler in the order in which
 * they are to run. Most objects are shared: the same target memory, movement, hit and effect
 * instances go to several rules, to the scheduler and to the finished BattleLogic, so a second
 * instance of one of them would split its state.
 */
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Effects;
using Ostrel.Logic.Battle.Rules.Processors;
using Ostrel.Logic.Battle.Rules.Skills;
using static Ostrel.Logic.Battle.Engine.Ecs.ProcessorGroupTag;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Puts a battle's world together.</summary>
public static class BattleECSFactory
{
    /// <summary>
    /// Handed to the entity manager as its capacity; units, avatars and projectiles of both sides
    /// share it.
    /// </summary>
    public const int MaximumEntityCapacity = 200;

    private const int RememberedSouls = 10;

    /// <summary>
    /// Builds the battle of a complete configuration; <see cref="BattleLogic.InitEntities"/> then brings the sides in and adds
    /// the processors of energy, opponents and cards behind these.
    /// </summary>
    /// <param name="rng">The source that the battle was configured with.</param>
    public static BattleLogic Create(BattleConfig config, IBattleFactory visualFactory, BattleModes battleMode, BattleRandom rng)
    {
        // Comes first, since each rule below is built on this lookup and its manager.
        var lookup = CreateWorld(config.GlobalParams);
        var rules = config.GlobalParams;
        var scheduler = new ProcessorScheduler(lookup.Manager);

        lookup.StatusManager = new StatusManager(lookup);
        var skillLogic = new SkillLogic(new SkillContextCache(lookup.Manager, lookup));
        var damage = new DamageApplicator(lookup, skillLogic);
        // One instance serves the hit calculator, the auras, the scheduler, the lookup and the
        // battle.
        var targets = new TargetMemoryProcessor(lookup, lookup.Manager, skillLogic);
        var hits = new HitCalculator(lookup, skillLogic, damage, new HealApplicator(lookup), targets);
        var entityFactory = new VisualEntityFactory(visualFactory, lookup, scheduler, skillLogic);
        var moving = new MovingProcessor(lookup);
        var decisions = new DecisionProcessor(lookup, entityFactory, skillLogic);
        var effects = new EffectProgressProcessor(lookup);
        // Needs the entity factory, hits and movement to exist already. It is also the only place
        // in this method where the random source is passed on.
        EffectTypes.Register(effects, lookup, entityFactory, hits, rng, moving);
        var timePhases = new TimePhaseProcessor(lookup);

        // These services are set only now, after most rules have been constructed. A constructor
        // called further up must not read them from the lookup; it can only keep the lookup and
        // ask later.
        lookup.TargetMemory = targets;
        lookup.EffectForwarder = effects;
        lookup.DeathRecorder = new DeathRecorder(RememberedSouls);
        lookup.UnitManualSkillCharger = new UnitManualSkillCharger(lookup);
        lookup.TargetingTracker = new ManualTargetingTracker(lookup);

        // The order of the simulation: what one rule changes is seen by those behind it in the same pass, and by the others in the next.
        scheduler.AddProcessor(new CooldownProcessor(lookup), 0, Default);
        scheduler.AddProcessor(new IdlingProcessor(lookup), 0, Default);
        scheduler.AddProcessor(new ChargingProcessor(lookup), 0, Default);
        scheduler.AddProcessor(new StunnedProcessor(lookup), 0, Default);
        scheduler.AddProcessor(targets, 0, Default);
        // Behind target memory and ahead of movement and attack, so a decision is acted on in the
        // same pass.
        scheduler.AddProcessor(decisions, 0, RemoveAtEnd);
        scheduler.AddProcessor(moving, 0, RemoveAtEnd);
        scheduler.AddProcessor(new AttackingProcessor(lookup, entityFactory, hits), 0, RemoveAtEnd);
        scheduler.AddProcessor(effects, 0, RemoveAtEnd);
        scheduler.AddProcessor(new VisualPositionProcessor(lookup), 0, RemoveAtEnd);
        // Behind the attacks and effects, so what they change reaches projectiles without waiting
        // for another pass.
        scheduler.AddProcessor(new ProjectileProcessor(lookup, hits), 0, RemoveAtEnd);
        // Shares the decision and hit instances with the processors above instead of making its
        // own.
        scheduler.AddProcessor(new AnimationProcessor(lookup, hits, decisions), 0, Default);
        // One processor for each timed status, so an entry added to that list is scheduled without
        // a change here.
        foreach (var status in DurationStatusEffectProcessor.TimedStatuses)
            scheduler.AddProcessor(new DurationStatusEffectProcessor(lookup, status), 0, RemoveAtEnd);
        // Works through the same movement instance that was scheduled above, but has its turn
        // after it.
        scheduler.AddProcessor(new KnockbackProcessor(lookup, moving), 0, Default);
        // From here the second argument can be an interval in milliseconds from the global
        // parameters, where the others pass 0. Poison, frost and decay hurt through the damage
        // applicator directly, not through the hit calculator.
        scheduler.AddProcessor(new PoisonDamageProcessor(lookup, damage), rules.PoisonTickMs, RemoveAtEnd);
        scheduler.AddProcessor(new FrozenDamageProcessor(lookup, damage), rules.FrozenTickMs, RemoveAtEnd);
        scheduler.AddProcessor(new DecayDamageProcessor(lookup, damage), rules.DecayTickMs, RemoveAtEnd);
        scheduler.AddProcessor(timePhases, 0, RemoveAtEnd);
        // Last of those added here, so it sees what all the others changed in this pass. Unlike
        // the damage over time it goes through the hit calculator.
        scheduler.AddProcessor(new AuraProcessor(lookup, hits, skillLogic, targets), rules.AuraTickMs, RemoveAtEnd);

        // Gets the very instances that were scheduled, so calls from the battle and the passes of
        // the scheduler work on the same state.
        return new BattleLogic(lookup, scheduler, entityFactory, hits, targets, moving, effects, timePhases, battleMode);
    }

    /// <summary>An empty world with all component lists, and the lookup over it. The order of the lists is that of their bits.</summary>
    public static ComponentLookup CreateWorld(GlobalBattleParams globalParams)
    {
        var manager = new EntityManager(MaximumEntityCapacity);
        // Moving a line or putting one in between shifts the bits of all lists behind it. Health
        // is the 5th and Stats the 13th; code that joins their Ids into a mask, as
        // KillAllTeamUnits does, stays right only by asking the lookup for them and not by writing
        // numbers down.
        manager.AddComponentList(new AnimationComponentList(manager));
        manager.AddComponentList(new AttackingComponentList(manager));
        manager.AddComponentList(new CharacterComponentList(manager));
        manager.AddComponentList(new ChargingComponentList(manager));
        manager.AddComponentList(new HealthComponentList(manager));
        manager.AddComponentList(new CooldownComponentList(manager));
        manager.AddComponentList(new IdlingComponentList(manager));
        manager.AddComponentList(new EffectStatsComponentList(manager));
        manager.AddComponentList(new EffectProgressComponentList(manager));
        manager.AddComponentList(new MovingComponentList(manager));
        manager.AddComponentList(new PositionComponentList(manager));
        manager.AddComponentList(new ProjectileComponentList(manager));
        manager.AddComponentList(new StatsComponentList(manager));
        manager.AddComponentList(new StunnedComponentList(manager));
        manager.AddComponentList(new TargetComponentList(manager));
        manager.AddComponentList(new TeamComponentList(manager));
        manager.AddComponentList(new VisualPositionComponentList(manager));
        manager.AddComponentList(new ActiveSkillComponentList(manager));
        // Slow, berserk and haste are given their factor on construction, which is why the global
        // parameters are needed before there is a single entity.
        manager.AddComponentList(new StatusSlowComponentList(manager, globalParams.SlowFactor));
        manager.AddComponentList(new StatusFearComponentList(manager));
        manager.AddComponentList(new StatusBerserkComponentList(manager, globalParams.BerserkFactor));
        manager.AddComponentList(new StatusDazedComponentList(manager));
        manager.AddComponentList(new StatusHasteComponentList(manager, globalParams.HasteFactor));
        manager.AddComponentList(new StatusInvulnerableComponentList(manager));
        manager.AddComponentList(new StatusUnstoppableComponentList(manager));
        manager.AddComponentList(new StatusPoisonComponentList(manager));
        manager.AddComponentList(new StatusPoisonImmunityComponentList(manager));
        manager.AddComponentList(new StatusMindControlImmunityComponentList(manager));
        manager.AddComponentList(new StatusZombieComponentList(manager));
        manager.AddComponentList(new StatusMindControlComponentList(manager));
        manager.AddComponentList(new StatusChickenComponentList(manager));
        manager.AddComponentList(new KnockbackComponentList(manager));
        manager.AddComponentList(new StatusStealthComponentList(manager));
        manager.AddComponentList(new StatusEnragedComponentList(manager));
        manager.AddComponentList(new StatusFrozenComponentList(manager));
        manager.AddComponentList(new StatusDecayComponentList(manager));
        manager.AddComponentList(new AuraComponentList(manager));
        // This is the 38th list, so a mask with one bit for each does not fit into 32 bits.
        manager.AddComponentList(new TimeComponentList(manager));
        // Made after the last list is in, as the manager is its only way to them.
        var lookup = new ComponentLookup(manager) { GlobalParams = globalParams };
        // Done here and not in Create, so that a world made without a whole battle has its timed
        // statuses linked, too.
        DurationStatusEffectProcessor.LinkTimedStatusesWithTime(lookup);
        return lookup;
    }
}
