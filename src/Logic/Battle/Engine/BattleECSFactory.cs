using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Ecs;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Puts a battle's world together.</summary>
public static class BattleECSFactory
{
    public const int MaximumEntityCapacity = 200;

    /// <summary>An empty world with all component lists, and the lookup over it. The order of the lists is that of their bits.</summary>
    public static ComponentLookup CreateWorld(GlobalBattleParams globalParams)
    {
        var manager = new EntityManager(MaximumEntityCapacity);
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
        manager.AddComponentList(new TimeComponentList(manager));
        return new ComponentLookup(manager) { GlobalParams = globalParams };
    }
}
