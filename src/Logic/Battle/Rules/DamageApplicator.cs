using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules;

/// <summary>The only way health goes down, with the stuns, deaths, knockbacks and scores that follow.</summary>
public sealed class DamageApplicator(ComponentLookup lookup, SkillLogic skillLogic)
{
    private const int DefaultStunDuration = 1500;
    private const int CorpseDuration = 3000;
    private const float PushSpeed = 0.005f;
    private const float PushDistance = 2;
    private const int CheatDamage = 999999999;

    /// <summary>What death ends. Other statuses stay on the corpse.</summary>
    private static readonly UnitStatuses[] EndedByDeath =
    [
        UnitStatuses.Dazed, UnitStatuses.Slow, UnitStatuses.Berserk, UnitStatuses.Haste,
        UnitStatuses.Frozen, UnitStatuses.Fear, UnitStatuses.MindControl, UnitStatuses.Enraged,
    ];

    private readonly List<int> pushed = [];

    /// <summary>Entity, damage. A hit raises this one or the critical one.</summary>
    public event Action<int, int>? OnDamaged;

    /// <summary>Entity, damage: statuses, perks or the target's kind made the hit harder.</summary>
    public event Action<int, int>? OnCriticallyDamaged;

    public event Action<int>? OnStunned;

    public event Action<int>? OnKilled;

    /// <summary>Ids of the attacker and of the killed unit, empty for anything else; the attacking entity.</summary>
    public event Action<string, string, int>? OnUnitKilledUnit;

    /// <summary>Damage, total, tier reached.</summary>
    public event Action<int, int, int>? OnDamageCounterChange;

    /// <summary>Total hunter score.</summary>
    public event Action<int>? OnHunterCounterChange;

    /// <summary>The killed unit's visual, points.</summary>
    public event Action<IVisualUnit, int>? OnScoreIncreased;

    /// <summary>Damage counted so far in a damage-counter battle.</summary>
    public int PlayerDamageCounter { get; private set; }

    public int DamageCounterTier { get; private set; }

    public int HunterScore { get; private set; }

    /// <param name="attacker">-1 for damage by nobody: it has no attacker's bonus and earns no credit.</param>
    /// <param name="skipSkills">No perk can change the damage or save the target.</param>
    /// <param name="spellSource">Spells break fragile units.</param>
    public void ReduceHealth(
        IRunContext context, int attacker, int target, int amount, bool skipSkills, bool spellSource)
    {
        if (!lookup.Health.Has(target) || lookup.IsProjectile(target) || lookup.StatusInvulnerable.Has(target)) return;

        var parameters = lookup.GlobalParams;
        var isUnit = lookup.IsUnit(target);
        var damage = amount;
        if (spellSource && isUnit && lookup.Stats[target].Fragile)
            damage = Math.Max(amount + 1, lookup.Health[target]);
        if (attacker != -1 && lookup.StatusEnraged.Has(attacker))
            damage = (int)(parameters.EnragedBonusDamageCoef * damage);
        if (lookup.StatusFrozen.Has(target) && lookup.StatusFrozen[target].Power > 2)
            damage = (int)(parameters.FrozenExtraDamageCoef * damage);
        if (lookup.IsCharacter(target) && lookup.Character[target].Untouchable) return;

        if (!skipSkills && !AskPerks(context, attacker, target, ref damage)) return;
        if (lookup.IsCharacter(target)) damage = DefendCharacter(context, target, damage);

        var critical = damage > amount;
        if (attacker != -1 && isUnit && lookup.IsUnit(attacker)) damage = CalculateRPS(damage, attacker, target);

        var health = lookup.Health[target];
        var newHealth = CanReduceHealth(target) ? Math.Max(0, health - damage) : health;
        CountDamage(target, damage);
        if (isUnit && newHealth > 0)
        {
            var half = lookup.Stats[target].Health / 2;
            if (parameters.HalfHealthStunEnabled && health > half && newHealth < half) Stun(context, target);
        }
        else if (isUnit)
        {
            if (!skipSkills)
            {
                newHealth = AskDying(context, target, out var saved);
                lookup.Health[target] = newHealth;
                if (saved) return;
            }
            Kill(context, target);
        }

        lookup.Health[target] = newHealth;
        (critical ? OnCriticallyDamaged : OnDamaged)?.Invoke(target, damage);
        if (newHealth < 1) Die(attacker, target);
    }

    /// <summary>Lets the perks of both sides change the damage; false when they drop it, or the target died of them.</summary>
    private bool AskPerks(IRunContext context, int attacker, int target, ref int damage)
    {
        var byProjectile = attacker != -1 && lookup.IsProjectile(attacker);
        var source = byProjectile ? lookup.Projectile[attacker].Source : attacker;
        using var skill = skillLogic.Cache.GetSkillContext(SkillEvents.OnApplyingDamage, source, target, context);
        skill.Value = damage;
        skill.HitByProjectile = byProjectile;
        skillLogic.Evaluate(skill);
        damage = skill.Value;
        return !skill.Interrupting && lookup.Health.Has(target);
    }

    /// <summary>The health that the unit's own perks leave it with.</summary>
    /// <param name="saved">It does not even fall over.</param>
    private int AskDying(IRunContext context, int target, out bool saved)
    {
        using var skill = skillLogic.Cache.GetSkillContext(SkillEvents.OnMinionDying, target, -1, context);
        skillLogic.Evaluate(skill);
        saved = skill.Interrupting;
        return skill.Value;
    }

    /// <summary>A character takes hits in its own way: softened, capped, and answered by a shield or a push.</summary>
    private int DefendCharacter(IRunContext context, int character, int damage)
    {
        var defense = lookup.GlobalParams.OstrelDefense;
        var maxHealth = lookup.Character[character].Health;
        damage = (int)(defense.DamageMultiplier * damage);
        if (defense.HardCapPerHit > 0) damage = (int)Math.Min(damage, defense.HardCapPerHit * maxHealth);
        if (defense.SoftCapPerHit > 0)
        {
            var soft = (int)(defense.SoftCapPerHit * maxHealth);
            if (damage > soft) damage = (int)(Math.Pow(damage - soft, defense.SoftCapRatio) + soft);
        }
        if (defense.ShieldEnabled)
        {
            var duration = (int)(defense.ShieldDuration * 1000);
            lookup.StatusManager.AddStatus(character, UnitStatuses.Invulnerable, duration, context.TotalTime, 0);
        }
        if (defense.KnockbackEnabled)
        {
            var step = (int)(defense.KnockbackStep * maxHealth);
            var health = lookup.Health[character];
            if (step != 0 && (health - damage) / step < health / step) OstrelAoeKnockback(character, context);
        }
        if (lookup.GlobalParams.AntiSnowball is { SMEnergyBoost: true } help)
        {
            var energy = (float)damage / maxHealth * lookup.Charging[character].MaxCharge * help.SMEnergyMultiplier;
            lookup.Charging.IncChargeByAmount(character, energy);
        }
        return damage;
    }

    /// <summary>Damage between units depends on their classes; a class without a coefficient hits as it is.</summary>
    public int CalculateRPS(int amount, int attacker, int target) =>
        lookup.GlobalParams.RPSCoefs.TryGetValue(lookup.Stats[attacker].UnitType, out var coefs) &&
        coefs.TryGetValue(lookup.Stats[target].UnitType, out var coef) ? (int)(coef * amount) : amount;

    public bool CanReduceHealth(int target) =>
        !(lookup.IsCharacter(target) && lookup.GlobalParams.OstrelDefense.Immunity);

    /// <summary>Throws the unit back and down; a started attack is lost.</summary>
    public void Stun(IRunContext context, int entity)
    {
        using (var skill = skillLogic.Cache.GetSkillContext(SkillEvents.OnMinionStunned, entity, -1, context))
            skillLogic.Evaluate(skill);
        var duration = lookup.Stats[entity].StunDuration;
        ThrowDown(context, entity, duration == 0 ? DefaultStunDuration : duration);
        OnStunned?.Invoke(entity);
    }

    /// <summary>The unit falls; its corpse is removed when the stun ends.</summary>
    public void Kill(IRunContext context, int entity)
    {
        ThrowDown(context, entity, CorpseDuration);
        OnKilled?.Invoke(entity);
    }

    private void ThrowDown(IRunContext context, int entity, int duration)
    {
        if (lookup.Stats[entity].StunDuration >= 1)
        {
            var back = -Lane.Direction(lookup.Team[entity]);
            lookup.Moving.AddComponent(entity, new(back * PushSpeed, lookup.Position[entity] + back * PushDistance));
        }
        lookup.Attacking.Drop(entity);
        lookup.Stunned.AddComponent(entity, new(context.TotalTime, context.TotalTime + duration));
    }

    private void Die(int attacker, int target)
    {
        lookup.Health.Drop(target);
        StatusCleanup(target);
        if (attacker == -1) return;
        var attackerId = lookup.IsUnit(attacker) ? lookup.Stats[attacker].OriginalId
            : lookup.IsSpell(attacker) ? lookup.EffectStats[attacker].Id : "";
        var targetId = lookup.IsUnit(target) ? lookup.Stats[target].OriginalId : "";
        OnUnitKilledUnit?.Invoke(attackerId, targetId, attacker);
        CountHunt(attackerId, target);
    }

    /// <summary>Kills a unit without a blow, for another to take its place.</summary>
    public void Slay(IRunContext context, int entity)
    {
        Kill(context, entity);
        lookup.Health[entity] = 0;
        lookup.Health.Drop(entity);
        StatusCleanup(entity);
    }

    public void StatusCleanup(int entity)
    {
        lookup.Aura.Drop(entity);
        foreach (var status in EndedByDeath) lookup.StatusManager.RemoveStatus(entity, status);
    }

    /// <summary>Pushes a fighter back, unless it is unstoppable or was pushed a moment ago.</summary>
    public void AddKnockback(int entity, IRunContext context, float distance)
    {
        // A character behind the end of the lane could not be reached any more.
        if (!lookup.IsUnit(entity) || !lookup.Health.Has(entity) || lookup.Knockback.Has(entity)) return;
        if (lookup.StatusUnstoppable.Has(entity) && lookup.StatusUnstoppable[entity].Power >= 0.5f) return;
        if (lookup.Stats[entity].Featherweight) distance *= lookup.GlobalParams.FeatherWeightCoef;
        lookup.Knockback.AddComponent(entity, new()
        {
            StartTime = context.TotalTime,
            Distance = distance,
            RemainingDistance = distance,
        });
        StopWalking(entity);
    }

    /// <summary>A hard hit character throws back everyone around it.</summary>
    public void OstrelAoeKnockback(int character, IRunContext context)
    {
        var defense = lookup.GlobalParams.OstrelDefense;
        lookup.TargetMemory.GetAllTargetsFor(
            lookup.Team[character], lookup.Position[character], defense.KnockbackRange, null, pushed);
        foreach (var entity in pushed)
        {
            if (lookup.StatusUnstoppable.Has(entity)) continue;
            AddKnockback(entity, context, defense.KnockbackDistance);
            StopWalking(entity);
        }
    }

    private void StopWalking(int entity)
    {
        if (!lookup.Moving.Has(entity)) return;
        lookup.Moving.RemoveComponent(entity);
        lookup.Animation.StartStateTransition(entity, AnimationStates.ToIdle);
    }

    private void CountDamage(int target, int damage)
    {
        var counter = lookup.GlobalParams.DamageCounter;
        if (!counter.Enabled || lookup.Team[target] != CombatSide.Enemy) return;
        if (!(lookup.IsCharacter(target) ? counter.CountPlayer : lookup.IsUnit(target) && counter.CountUnits)) return;
        PlayerDamageCounter += damage;
        var tiers = counter.DamageTiers;
        while (DamageCounterTier < tiers?.Count - 1 && PlayerDamageCounter >= tiers![DamageCounterTier])
            DamageCounterTier++;
        OnDamageCounterChange?.Invoke(damage, PlayerDamageCounter, DamageCounterTier);
    }

    private void CountHunt(string attackerId, int target)
    {
        var counter = lookup.GlobalParams.HunterCounter;
        if (!counter.Enabled || lookup.Team[target] != CombatSide.Enemy) return;
        var points = lookup.IsUnit(target)
            ? counter.GetScore(
                lookup.GlobalParams.HunterIds, attackerId, TraitDecoder.GetRarityRank(lookup.Stats[target].TraitMask))
            : 0;
        HunterScore += points;
        OnHunterCounterChange?.Invoke(HunterScore);
        if (points >= 1) OnScoreIncreased?.Invoke(lookup.Visual[target], points);
    }

    /// <summary>Kills anything that is shown, for the developers' menu.</summary>
    public void CheatKillUnit(int entity)
    {
        if (!lookup.Visual.Has(entity)) return;
        lookup.Health[entity] = 0;
        OnDamaged?.Invoke(entity, CheatDamage);
        OnKilled?.Invoke(entity);
        lookup.Health.Drop(entity);
        StatusCleanup(entity);
    }
}
