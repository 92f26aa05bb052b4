/*
 * Gathers what battle code shares: the entity manager, the component lists taken from it and the
 * services of the running battle. The lists are fetched while the object is constructed, but the
 * services start as null and are assigned afterwards, so code that runs during assembly must not
 * reach for one too early. BattleLogic's constructor puts itself into Logic, and GetPlayer depends
 * on that. The query methods keep no state of their own: they tell the kind of an entity by which
 * lists hold a component for it, and these kinds overlap.
 */
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Rules;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>The one object through which all battle code reaches the world, its component lists and the battle's services.</summary>
public sealed class ComponentLookup(EntityManager manager)
{
    /// <summary>
    /// The same manager that supplies the lists below, so an entity id means the same entity in
    /// each of them.
    /// </summary>
    public EntityManager Manager { get; } = manager;

    // Set once while the battle is put together.
    public BattleLogic Logic { get; set; } = null!;
    /// <summary>
    /// Must be set before BattleLogic.InitEntities, which reads RandomDecks to decide whether the
    /// player's team is shuffled and so how many random draws are used up.
    /// </summary>
    public GlobalBattleParams GlobalParams { get; set; } = null!;
    public ITargetMemory TargetMemory { get; set; } = null!;
    public IEffectEventForwarder EffectForwarder { get; set; } = null!;
    public IStatusManager StatusManager { get; set; } = null!;
    public DeathRecorder DeathRecorder { get; set; } = null!;
    public UnitManualSkillCharger UnitManualSkillCharger { get; set; } = null!;
    /// <summary>
    /// Needed from the first logic step on: BattleLogic updates it after each step, once the
    /// scheduler has run, and clears its queue when the battle ends.
    /// </summary>
    public ManualTargetingTracker TargetingTracker { get; set; } = null!;

    /// <summary>
    /// The Ids of these lists can be combined with | to select entities by several components at
    /// once, as BattleLogic does at the end of a battle.
    /// </summary>
    public AnimationComponentList Animation { get; } = manager.GetList<AnimationComponentList>();
    public AttackingComponentList Attacking { get; } = manager.GetList<AttackingComponentList>();
    /// <summary>
    /// A component here is what makes an entity a character, and MaxHealth then reads this list
    /// instead of Stats.
    /// </summary>
    public CharacterComponentList Character { get; } = manager.GetList<CharacterComponentList>();
    public ChargingComponentList Charging { get; } = manager.GetList<ChargingComponentList>();
    public CooldownComponentList Cooldown { get; } = manager.GetList<CooldownComponentList>();
    public IdlingComponentList Idling { get; } = manager.GetList<IdlingComponentList>();
    public EffectStatsComponentList EffectStats { get; } = manager.GetList<EffectStatsComponentList>();
    public EffectProgressComponentList EffectProgress { get; } = manager.GetList<EffectProgressComponentList>();
    /// <summary>
    /// MaxHealth does not read this list; full health comes from Character or Stats.
    /// </summary>
    public HealthComponentList Health { get; } = manager.GetList<HealthComponentList>();
    public MovingComponentList Moving { get; } = manager.GetList<MovingComponentList>();
    public PositionComponentList Position { get; } = manager.GetList<PositionComponentList>();
    public ProjectileComponentList Projectile { get; } = manager.GetList<ProjectileComponentList>();
    /// <summary>
    /// Shared by units, projectiles and card buttons, so a component here alone does not prove that
    /// an entity is a unit on the lane.
    /// </summary>
    public StatsComponentList Stats { get; } = manager.GetList<StatsComponentList>();
    public StunnedComponentList Stunned { get; } = manager.GetList<StunnedComponentList>();
    public TargetComponentList Target { get; } = manager.GetList<TargetComponentList>();
    public TeamComponentList Team { get; } = manager.GetList<TeamComponentList>();
    public VisualPositionComponentList Visual { get; } = manager.GetList<VisualPositionComponentList>();
    /// <summary>
    /// Slots are reached by index without a check for missing ones, so a unit needs InitSkillSpace
    /// with a sufficient count first.
    /// </summary>
    public ActiveSkillComponentList ActiveSkill { get; } = manager.GetList<ActiveSkillComponentList>();
    public StatusSlowComponentList StatusSlow { get; } = manager.GetList<StatusSlowComponentList>();
    public StatusFearComponentList StatusFear { get; } = manager.GetList<StatusFearComponentList>();
    public StatusBerserkComponentList StatusBerserk { get; } = manager.GetList<StatusBerserkComponentList>();
    public StatusEnragedComponentList StatusEnraged { get; } = manager.GetList<StatusEnragedComponentList>();
    public StatusFrozenComponentList StatusFrozen { get; } = manager.GetList<StatusFrozenComponentList>();
    public StatusDecayComponentList StatusDecay { get; } = manager.GetList<StatusDecayComponentList>();
    public StatusDazedComponentList StatusDazed { get; } = manager.GetList<StatusDazedComponentList>();
    public StatusHasteComponentList StatusHaste { get; } = manager.GetList<StatusHasteComponentList>();
    public StatusInvulnerableComponentList StatusInvulnerable { get; } = manager.GetList<StatusInvulnerableComponentList>();
    public StatusPoisonComponentList StatusPoison { get; } = manager.GetList<StatusPoisonComponentList>();
    public StatusPoisonImmunityComponentList StatusPoisonImmunity { get; } = manager.GetList<StatusPoisonImmunityComponentList>();
    public StatusMindControlImmunityComponentList StatusMindControlImmunity { get; } = manager.GetList<StatusMindControlImmunityComponentList>();
    public StatusUnstoppableComponentList StatusUnstoppable { get; } = manager.GetList<StatusUnstoppableComponentList>();
    public StatusChickenComponentList StatusChicken { get; } = manager.GetList<StatusChickenComponentList>();
    public StatusZombieComponentList StatusZombie { get; } = manager.GetList<StatusZombieComponentList>();
    public StatusMindControlComponentList StatusMindControl { get; } = manager.GetList<StatusMindControlComponentList>();
    public StatusStealthComponentList StatusStealth { get; } = manager.GetList<StatusStealthComponentList>();
    public KnockbackComponentList Knockback { get; } = manager.GetList<KnockbackComponentList>();
    public AuraComponentList Aura { get; } = manager.GetList<AuraComponentList>();
    public TimeComponentList Time { get; } = manager.GetList<TimeComponentList>();

    /// <summary>The character of a side; the enemy's for a neutral one.</summary>
    public int GetPlayer(CombatSide side) => side == CombatSide.Player ? Logic.PlayerId : Logic.EnemyId;

    public bool IsCharacter(int entity) => Character.Has(entity);

    /// <summary>Also true for projectiles and card buttons: they carry a unit's stats.</summary>
    public bool IsUnit(int entity) => Stats.Has(entity) && !Character.Has(entity);

    /// <summary>
    /// A projectile with stats passes IsUnit too, so code that treats the two differently has to
    /// ask this as well.
    /// </summary>
    public bool IsProjectile(int entity) => Projectile.Has(entity);

    public bool IsSpell(int entity) => EffectStats.Has(entity);

    /// <summary>Full health of a character or a unit.</summary>
    public int MaxHealth(int entity) => IsCharacter(entity) ? Character[entity].Health : Stats[entity].Health;

    /// <summary>The entity in words, for logs.</summary>
    public string GetDescOfEntity(int entity)
    {
        // -1 stands for no entity; PlayerId and EnemyId also hold it until InitEntities has
        // created the characters.
        if (entity == -1)
            return "None";
        // Has to come before the check of Stats, which a projectile passes too: entity 17 would
        // otherwise be logged as "unit ...(17)" instead of "projectile ...(17)".
        if (IsProjectile(entity))
            return $"projectile {Stats[entity].Id}({entity})";
        // Card buttons are described as units here as well, because they carry stats.
        if (Stats.Has(entity))
            return $"unit {Stats[entity].Id}({entity})";
        // A spell that has neither stats nor a character component ends up here as unknown, for
        // example "Unknown entity 42".
        return IsCharacter(entity) ? $"character {Character[entity].Id}({entity})" : $"Unknown entity {entity}";
    }
}
