/*
 * Builds each kind of entity by creating an empty one and attaching the components that make it a
 * character, button, unit, builder, projectile or effect. What is attached decides which
 * processors pick it up, so a missing component changes behaviour without an error here. Units
 * share SpawnAt, effects share StartEffect, and whatever charges goes through AddCharge. Owners
 * and sources must already have a team, and a position where something is placed from them. The
 * virtual methods let a subclass extend the entities that stand or move on the lane.
 */
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Makes entities without anything to see.</summary>
public class LogicEntityFactory(ComponentLookup lookup, ProcessorScheduler scheduler, SkillLogic skillLogic) : IEntityFactory
{
    /// <summary>
    /// Starting cooldown of units and builders.
    /// </summary>
    private const int SpawnDelay = 800;
    private const float PlaceInFront = 0.1f;
    private const float TankPlaceInFront = 0.11f;
    /// <summary>
    /// Added to the range of a penetrating projectile that loops, so that it turns beyond the
    /// shooter's normal reach.
    /// </summary>
    private const float LoopingExtraRange = 3;

    private readonly Dictionary<string, UnitStats> builderCache = [];

    protected ComponentLookup Lookup { get; } = lookup;

    public int CreateEntity() => Lookup.Manager.CreateEntity();

    public virtual int CreateCharacter(CharacterStats stats, float position, CombatSide side)
    {
        var character = CreateEntity();
        Lookup.Position.AddComponent(character, position);
        Lookup.Team.AddComponent(character, side);
        Lookup.Health.AddComponent(character, stats.Health);
        Lookup.Time.AddComponent(character, new(1, 1));
        // The last argument lets ChargingProcessor apply its late speed-up. For characters that
        // happens only in Pvp, for buttons in every mode except Pve.
        AddCharge(character, stats.EnergyRechargeSpeed, stats.InitialEnergy, stats.MaxEnergy, Lookup.Logic.BattleMode == BattleModes.Pvp);
        if (stats.AttackStats is { } attack)
            Lookup.Stats.AddComponent(character, attack);
        Lookup.Character.AddComponent(character, stats);
        return character;
    }

    public int CreateUnitButton(UnitStats stats, int owner)
    {
        var button = CreateEntity();
        Lookup.Stats.AddComponent(button, stats);
        Lookup.Team.AddComponent(button, Lookup.Team[owner]);
        // Charge equals the maximum, so the card is ready at once. Speed 1 adds one point per
        // millisecond, so after a use a cooldown of 5000 takes 5000 ms before any speed-up.
        AddCharge(button, 1, stats.SummonCooldown, stats.SummonCooldown, Lookup.Logic.BattleMode != BattleModes.Pve);
        if (stats.EffectStats is { } effect)
            Lookup.EffectStats.AddComponent(button, effect);
        return button;
    }

    public int CreateUnitSkillButton(EffectStats effect, int owner)
    {
        var button = CreateEntity();
        Lookup.Team.AddComponent(button, Lookup.Team[owner]);
        // Skills have no unit stats of their own, so this record lets the button pass through the
        // same code as a card. EffectOnly keeps CastCard from playing it as a unit, and a Count of
        // -1 makes its uses unlimited.
        Lookup.Stats.AddComponent(button, new UnitStats
        {
            Id = effect.Id,
            Name = effect.Name,
            Range = effect.Range,
            EffectOnly = true,
            SummonCooldown = effect.Cooldown,
            ManualEffect = effect,
            Placeable = effect.Positional,
            AIWeightModifier = 1,
            AIHint = 1,
            Count = -1,
        });
        // Speed 0 means that it does not charge until UnitManualSkillCharger adds 1 for each
        // living unit of the card. With a cooldown of 6000, two units fill it in 3000 ms before
        // any speed-up.
        AddCharge(button, 0, 0, effect.Cooldown, Lookup.Logic.BattleMode != BattleModes.Pve);
        Lookup.EffectStats.AddComponent(button, effect);
        return button;
    }

    public virtual int CreateUnit(int owner, UnitStats stats, float positionOffset = 0, bool skipSkills = false)
    {
        // Tanks start 0.01 further ahead than others; an offset of 0.2 puts a tank 0.31 in front
        // and any other unit 0.3.
        var place = stats.UnitType == UnitTypes.Tank ? TankPlaceInFront : PlaceInFront;
        var unit = SpawnAt(owner, stats, Lane.Ahead(Lookup.Team[owner], Lookup.Position[owner], place + positionOffset));
        if (!skipSkills)
        {
            // Runs last because creation skills work on the finished unit with its position, team
            // and stats.
            using var skill = skillLogic.Cache.GetSkillContext(SkillEvents.OnMinionCreating, unit, -1, scheduler);
            skillLogic.Evaluate(skill);
        }
        return unit;
    }

    public virtual int CreateBuilderUnit(int owner, UnitStats product)
    {
        var stats = GetBuilderStats(product);
        var builder = CreateEntity();
        Lookup.Position.AddComponent(builder, Lane.Ahead(Lookup.Team[owner], Lookup.Position[owner], PlaceInFront));
        Lookup.Health.AddComponent(builder, stats.Health);
        Lookup.Team.AddComponent(builder, Lookup.Team[owner]);
        Lookup.Stats.AddComponent(builder, stats);
        // The product travels in the builder's active skill, while the stats attached above
        // describe the builder itself.
        Lookup.ActiveSkill.AddComponent(builder, new(Builder.Id, product, null));
        Lookup.Cooldown.AddComponent(builder, SpawnDelay);
        Lookup.Time.AddComponent(builder, new(1, 1));
        return builder;
    }

    public virtual int SpawnUnitAt(int owner, UnitStats stats, float position) => SpawnAt(owner, stats, position);

    public virtual int CreateProjectile(int source, int target)
    {
        var stats = Lookup.Stats[source];
        var position = Lookup.Position[source];
        var targetPosition = Lookup.Position[target];
        var direction = position < targetPosition ? 1 : -1;
        // A penetrating projectile flies its full range past the target, any other stops where the
        // target stands now. From 2 towards a target at 4 with range 5, the destination is 7, or
        // 10 when looping, and 4 without penetration.
        var destination = stats.ProjectilePenetrating
            ? position + direction * (stats.ProjectileLooping ? stats.Range + LoopingExtraRange : stats.Range)
            : targetPosition;

        var projectile = CreateEntity();
        Lookup.Position.AddComponent(projectile, position);
        Lookup.Moving.AddComponent(projectile, new(direction * stats.ProjectileSpeed, destination));
        Lookup.Projectile.AddComponent(projectile, new(destination, position, stats.ProjectilePenetrating, source, position));
        Lookup.Target.AddComponent(projectile, target);
        Lookup.Team.AddComponent(projectile, Lookup.Team[source]);
        // Shares the shooter's stats, so code that looks at stats alone takes a projectile for a
        // unit; it has no health component to tell them apart.
        Lookup.Stats.AddComponent(projectile, stats);
        Lookup.Time.AddComponent(projectile, new(1, 1));
        Lookup.ActiveSkill.InitSkillSpace(projectile, stats.Skills.RequiredSkillSpace);
        return projectile;
    }

    public int CreateEffect(int source, int target, EffectStats stats)
    {
        var effect = CreateEntity();
        // Without a target the component is left out altogether, so readers must check that it is
        // there.
        if (target != -1)
            Lookup.Target.AddComponent(effect, target);
        return StartEffect(effect, Lookup.Team[source], Lookup.Position[source], stats);
    }

    public int CreateEffect(CombatSide side, float position, EffectStats stats)
    {
        stats.Positional = true;
        return StartEffect(CreateEntity(), side, position, stats);
    }

    /// <summary>One record for all builders of a product.</summary>
    protected UnitStats GetBuilderStats(UnitStats product)
    {
        // Keyed by product id, so products with the same id get the builder stats of the first one
        // seen.
        if (builderCache.TryGetValue(product.Id, out var stats))
            return stats;
        return builderCache[product.Id] = Builder.CreateStats(product);
    }

    /// <summary>
    /// The caller chooses the position and whether creation skills run. Health, team and stats must
    /// be in place before a visual is added, because UnitManualSkillCharger reads them at that
    /// moment.
    /// </summary>
    private int SpawnAt(int owner, UnitStats stats, float position)
    {
        var unit = CreateEntity();
        Lookup.Position.AddComponent(unit, position);
        Lookup.Health.AddComponent(unit, stats.Health);
        Lookup.Team.AddComponent(unit, Lookup.Team[owner]);
        Lookup.Stats.AddComponent(unit, stats);
        Lookup.Cooldown.AddComponent(unit, SpawnDelay);
        Lookup.Time.AddComponent(unit, new(stats.TimeCoefMovement, stats.TimeCoefAttack));
        Lookup.ActiveSkill.InitSkillSpace(unit, stats.Skills.RequiredSkillSpace);
        if (stats.Aura != AuraTypes.None)
            Lookup.Aura.AddComponent(unit, [new(stats.Aura, 0, 0, UnitStatuses.None)]);
        return unit;
    }

    private int StartEffect(int effect, CombatSide side, float position, EffectStats stats)
    {
        Lookup.Team.AddComponent(effect, side);
        Lookup.Position.AddComponent(effect, position);
        Lookup.EffectStats.AddComponent(effect, stats);
        Lookup.Time.AddComponent(effect, new(1, 1));
        // Progress is counted from the scheduler's time at creation.
        Lookup.EffectProgress.AddComponent(effect, new(scheduler.TotalTime, 0, 0));
        return effect;
    }

    /// <summary>
    /// The bonus starts at the neutral 1 because EnergyTweaker multiplies and divides it.
    /// </summary>
    private void AddCharge(int entity, float speed, float charge, int maximum, bool speedUp) =>
        Lookup.Charging.AddComponent(entity, new(speed, charge, maximum, speedUp, AccelerateBonus: 1));
}
