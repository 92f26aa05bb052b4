/*
 * Checks the store beneath the battle: how EntityManager hands out ids and filters them, and what
 * the component lists keep, cap and announce. The tests share one pattern: create entities, change
 * their components through the lookup, then read back values or count events. Ids are used again
 * after a deletion, which is why several tests care about what an earlier owner leaves behind.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Ecs;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class EntityManagerTests
{
    /// <summary>
    /// xUnit makes a new instance for each test, so each one begins with an empty world and its ids
    /// start at 0.
    /// </summary>
    private readonly ComponentLookup lookup = BattleECSFactory.CreateWorld(new GlobalBattleParams());

    private EntityManager Manager => lookup.Manager;

    [Fact]
    public void Freed_ids_are_handed_out_first()
    {
        Assert.Equal([0, 1, 2], Create(3));
        Manager.DeleteEntity(1);
        // Deleting twice must free the id only once. If it were freed twice, the next two entities
        // would both be given 1 instead of 1 and 3.
        Manager.DeleteEntity(1);
        Assert.Equal([1, 3], Create(2));
    }

    [Fact]
    public void Room_is_kept_for_projectiles_and_effects()
    {
        // Units may be created while there are fewer than 140 entities, and projectiles up to 190,
        // so a crowd of units cannot use up the last ids.
        Create(139);
        Assert.True(Manager.CanCreateUnit);
        Create(1);
        Assert.False(Manager.CanCreateUnit);
        Assert.True(Manager.CanCreateProjectile);
        Create(50);
        Assert.False(Manager.CanCreateProjectile);
    }

    [Fact]
    public void Filters_find_live_entities_by_their_components()
    {
        Create(4);
        foreach (var entity in (int[])[0, 2, 3])
            lookup.Health.AddComponent(entity, 10);
        lookup.Stunned.AddComponent(2, default);
        Manager.DeleteEntity(3);

        // Entity 1 has no health, 2 is stunned and 3 is deleted, so only 0 is left.
        Manager.FilterEntities(Filter.CreateFilter([lookup.Health], [lookup.Stunned]));
        // Only the first FilteredCount entries belong to the result, so the array must be cut
        // before it is compared.
        Assert.Equal([0], Manager.FilteredEntities[..Manager.FilteredCount]);
    }

    [Fact]
    public void One_list_of_a_kind()
    {
        var manager = new EntityManager(1);
        manager.AddComponentList(new HealthComponentList(manager));
        Assert.Throws<ArgumentException>(() => manager.AddComponentList(new HealthComponentList(manager)));
        // An id is a single bit, here 8, so that the ids of several lists can be joined with |
        // into one filter.
        Assert.Equal(1UL << 3, new PositionComponentList(manager).Id);
    }

    [Fact]
    public void Removed_values_stay_in_dense_lists_and_go_from_sparse_ones()
    {
        var entity = Manager.CreateEntity();
        lookup.Health.AddComponent(entity, 7);
        lookup.StatusFear.AddComponent(entity, new StatusInfo(100, false, 3));
        var powerSeen = 0f;
        // The handler must still be able to read the value: a sparse list drops it only after the
        // event, and reading it later throws.
        lookup.StatusFear.OnRemoved += id => powerSeen = lookup.StatusFear[id].Power;

        lookup.Health.RemoveComponent(entity);
        lookup.StatusFear.RemoveComponent(entity);

        Assert.False(lookup.Health.Has(entity));
        // A dense list keeps the old value in place, so only Has tells whether the component is
        // there.
        Assert.Equal(7, lookup.Health[entity]);
        Assert.Equal(3, powerSeen);
        Assert.Throws<KeyNotFoundException>(() => lookup.StatusFear[entity]);
    }

    [Fact]
    public void Charge_is_announced_once_when_it_is_full()
    {
        var entity = Manager.CreateEntity();
        var full = 0;
        lookup.Charging.OnChargedUp += _ => full++;
        lookup.Charging.AddComponent(entity, new(ChargeSpeedMs: 0.01f, CurrentCharge: 9.5f, MaxCharge: 10, SpeedUp: false, AccelerateBonus: 2));

        // 100 ms at 0.01 add 1 to the 9.5, which is capped at 10 and announced. The second call
        // finds it full already and must stay silent.
        lookup.Charging.IncChargeByTime(entity, 100, 1);
        lookup.Charging.IncChargeByTime(entity, 100, 1);
        Assert.Equal((10, 1), (lookup.Charging[entity].CurrentCharge, full));

        // The charge falls to 8 and is then cut to 5 by the lower maximum. That counts as no new
        // filling, and raising the maximum again does not bring the lost charge back.
        lookup.Charging.ReduceChargeByAmount(entity, 2);
        lookup.Charging.SetMaxCharge(entity, 5);
        lookup.Charging.SetMaxCharge(entity, 10);
        Assert.Equal((5, 1), (lookup.Charging[entity].CurrentCharge, full));
    }

    [Fact]
    public void Shorter_cooldown_never_shortens_the_running_one()
    {
        var entity = Manager.CreateEntity();
        // The 300 is ignored because 500 is still running, while 800 replaces it.
        foreach (var (given, expected) in ((int, int)[])[(500, 500), (300, 500), (800, 800)])
        {
            lookup.Cooldown.AddOrUpdateCooldown(entity, given);
            Assert.Equal(expected, lookup.Cooldown[entity]);
        }
    }

    [Fact]
    public void Auras_are_announced_by_their_index()
    {
        var entity = Manager.CreateEntity();
        List<int> indexes = [];
        lookup.Aura.OnAuraAdded += (_, index) => indexes.Add(index);

        lookup.Aura.AddAura(entity, new(AuraTypes.FireAura, 1, 1, default));
        lookup.Aura.AddAura(entity, new(AuraTypes.HealingAura, 1, 1, default));

        Assert.Equal([0, 1], indexes);
        Assert.True(lookup.Aura.Has(entity));
    }

    [Fact]
    public void Skill_slots_start_empty_for_every_owner_of_an_id()
    {
        var entity = Manager.CreateEntity();
        lookup.ActiveSkill.InitSkillSpace(entity, 2);
        lookup.ActiveSkill.IncCounter(entity, 1);
        lookup.ActiveSkill.ScheduleTrigger(entity, 1, 500);
        Assert.True(lookup.ActiveSkill.IsAnySlotTriggering(entity));

        // Clears the pending triggers only; the counters of the slots must survive.
        lookup.ActiveSkill.ResetAllTriggers(entity);
        Assert.False(lookup.ActiveSkill.IsAnySlotTriggering(entity));
        Assert.Equal(1, lookup.ActiveSkill.GetCounter(entity, 1));

        // Setting up the same id again must wipe the old counter, since a new entity can be given
        // an id that was used before.
        lookup.ActiveSkill.InitSkillSpace(entity, 2);
        Assert.Equal(0, lookup.ActiveSkill.GetCounter(entity, 1));
        lookup.ActiveSkill.InitSkillSpace(entity, 0);
        Assert.False(lookup.ActiveSkill.IsAnySlotTriggering(entity));
    }

    [Fact]
    public void Sides_remember_their_latest_souls()
    {
        var recorder = new DeathRecorder(10);
        // There is room for ten souls, so 1 and 2 are pushed out by 11 and 12, and the oldest one
        // left, level 3, is handed out first.
        for (var i = 1; i <= 12; i++)
            recorder.AddSoul(CombatSide.Enemy, new UnitStats { Level = i });
        // A unit marked as Spawn leaves no soul to be used.
        recorder.AddSoul(CombatSide.Player, new UnitStats { Spawn = true });

        Assert.Equal(3, recorder.RemoveSoul(CombatSide.Enemy).Level);
        Assert.False(recorder.IsSoulAvailable(CombatSide.Player));
    }

    /// <summary>
    /// The array is filled at once, so the entities exist even where the caller ignores the ids.
    /// </summary>
    private int[] Create(int count) => [.. Enumerable.Range(0, count).Select(_ => Manager.CreateEntity())];
}
