namespace Ostrel.Logic.Battle.Rules.Skills;

// Steps that bring units onto the lane. None of those units runs its perks on creation, so nothing multiplies for ever.

/// <summary>Summons units from the source's list of summonable ones, each a little behind the one before. They become the
/// effect targets, the last one the single target.</summary>
public sealed class SkillSpawnUnit(
    IEntityFactory entityFactory, BattleRandom rng, string unitId, float positionOffset, int count) : BaseAction
{
    private const float Spacing = 0.5f;

    /// <summary>In front of whom the units appear.</summary>
    public Func<SkillContext, int> SelectEntity { get; init; } = Tools.SelectSourceEntity;

    public override void Execute(SkillContext context)
    {
        context.EffectTarget = -1;
        context.EffectTargets.Clear();
        if (context.FindSummonable(unitId) is not { } stats) return;
        for (var i = 0; i < count && context.Manager.CanCreateUnit; i++)
        {
            var offset = positionOffset - Spacing * i;
            var unit = entityFactory.CreateUnit(SelectEntity(context), stats, offset, skipSkills: true);
            NewUnit.DrawCooldown(context, rng, unit);
            context.EffectTarget = unit;
            if (count != 1) context.EffectTargets.Add(unit);
        }
    }
}

/// <summary>Copies the source. The copies appear in front of its player and become the effect targets.</summary>
public sealed class SkillCreateClones(IEntityFactory entityFactory, BattleRandom rng, int clones, float positionOffset)
    : BaseAction
{
    public override void Execute(SkillContext context)
    {
        context.EffectTarget = -1;
        context.EffectTargets.Clear();
        var owner = context.Lookup.GetPlayer(context.SourceSide);
        for (var i = 1; i <= clones && context.Manager.CanCreateUnit; i++)
        {
            var unit = entityFactory.CreateUnit(owner, context.SourceStats, positionOffset * i, skipSkills: true);
            NewUnit.DrawCooldown(context, rng, unit);
            if (clones == 1) context.EffectTarget = unit;
            else context.EffectTargets.Add(unit);
        }
    }
}

/// <summary>Brings fallen units of the source's side back where the source stands, with a share of their health. They join
/// the effect targets.</summary>
public sealed class SkillRessurectUnit(IEntityFactory entityFactory, int amount, float hpRatio) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var souls = context.Lookup.DeathRecorder;
        var side = context.SourceSide;
        for (var i = 0; i < amount && souls.IsSoulAvailable(side) && context.Manager.CanCreateUnit; i++)
        {
            var stats = souls.RemoveSoul(side);
            var unit = entityFactory.SpawnUnitAt(context.Source, stats, context.SourcePosition);
            SetHealth(context.Lookup, unit, (int)(hpRatio * stats.Health), stats.Health);
            if (amount == 1) context.EffectTarget = unit;
            context.EffectTargets.Add(unit);
        }
    }

    private static void SetHealth(ComponentLookup lookup, int unit, int health, int maxHealth)
    {
        lookup.Health[unit] = health;
        var visual = lookup.Visual[unit];
        visual.MaxHealth = maxHealth;
        visual.Health = health;
        visual.GetAddon<IHealthBar>()?.InitBar();
    }
}

/// <summary>Kills each target that is not too rare for the source, and puts a unit from the source's list of summonable ones
/// in its place.</summary>
/// <param name="rarityBonus">How much rarer than the source a target may be.</param>
/// <param name="flipSides">The new unit fights for the other side.</param>
public sealed class SkillTransformUnit(
    IEntityFactory entityFactory,
    DamageApplicator damageApplicator,
    BattleRandom rng,
    string unitId,
    int rarityBonus,
    bool flipSides) : BaseAction
{
    private const float StepAside = 0.01f;

    public override void Execute(SkillContext context)
    {
        if (context.FindSummonable(unitId) is not { } stats) return;
        var highestRank = TraitDecoder.GetRarityRank(context.SourceStats.TraitMask) + rarityBonus;
        var targets = context.EffectTargets;
        if (context.EffectTarget != -1) context.EffectTarget = Transform(context, context.EffectTarget, stats, highestRank);
        else for (var i = 0; i < targets.Count; i++) targets[i] = Transform(context, targets[i], stats, highestRank);
    }

    private int Transform(SkillContext context, int target, UnitStats stats, int highestRank)
    {
        var lookup = context.Lookup;
        if (!lookup.IsUnit(target) || !lookup.Health.Has(target) ||
            TraitDecoder.GetRarityRank(lookup.Stats[target].TraitMask) > highestRank) return target;
        damageApplicator.Slay(context.RunContext, target);
        if (!context.Manager.CanCreateUnit) return target;

        var side = lookup.Team[target];
        var position = lookup.Position[target];
        if (flipSides)
        {
            side = Tools.FlipSide(side);
            position += side == CombatSide.Enemy ? StepAside : -StepAside;
        }
        var unit = entityFactory.SpawnUnitAt(lookup.GetPlayer(side), stats, position);
        NewUnit.DrawCooldown(context, rng, unit);
        return unit;
    }
}

internal static class NewUnit
{
    /// <summary>Spreads the first actions of units whose own cooldown is short.</summary>
    public static void DrawCooldown(SkillContext context, BattleRandom rng, int unit) =>
        context.Lookup.Cooldown.AddOrUpdateCooldown(unit, rng.Next(50) - 25);

    public static UnitStats? FindSummonable(this SkillContext context, string unitId) =>
        context.SourceStats.SummonableUnits.Find(stats => stats.Id == unitId);
}
