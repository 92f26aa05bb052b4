using Ostrel.Logic.Battle.Rules.Effects;

namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

/// <summary>Whom an area transformation reaches.</summary>
/// <param name="Count">The most units; see <paramref name="Random"/>.</param>
/// <param name="Random">Around the caster, drawn at random.</param>
public readonly record struct TransformArea(float Range, int Count, bool Random, bool Friendly, bool CenterAroundTarget);

// Perks that bring new units or effects into the battle.
public sealed partial class SkillComponentFactory
{
    public SkillTrigger CreateClones(int clones, float positionOffset) =>
        OfSource(Always, new SkillCreateClones(entityFactory, rng, clones, positionOffset));

    /// <param name="chance">0 for always.</param>
    /// <param name="usePlayerAsSource">The units appear at the unit's player.</param>
    public SkillTrigger CreateSpawnUnit(
        string id, float positionOffset, int count, float chance, bool usePlayerAsSource) => OfSource(
        chance > 0 ? new ConditionRandomChance(rng, chance) : Always,
        Spawn(id, positionOffset, count, usePlayerAsSource));

    private SkillSpawnUnit Spawn(string id, float positionOffset, int count, bool usePlayerAsSource) =>
        new(entityFactory, rng, id, positionOffset, count)
        {
            SelectEntity = usePlayerAsSource ? Tools.SelectSourcePlayer : Tools.SelectSourceEntity,
        };

    public SkillTrigger CreateCastSpell(string spellId) => OfSource(Always, Cast(spellId));

    private BaseAction[] Cast(string spellId) =>
    [
        new SkillTargetSpell(spellId),
        new SkillIf(EffectTargetExists(),
            [new SkillRunEffect(entityFactory, c => c.SourceStats.CastableEffects.Find(effect => effect.Id == spellId))]),
    ];

    private static ConditionEntityExists EffectTargetExists() => new() { SelectEntity = Tools.SelectEffectTargetEntity };

    /// <summary>Turns the unit's target into another unit, unless it is one already.</summary>
    public SkillTrigger CreateTransformUnit(string unitId, int rarityBonus, bool flipSides, string effectName) =>
        OfSource(Always, new SkillIf(IsOtherThan(unitId), TransformTarget(unitId, rarityBonus, flipSides, effectName)));

    private static ConditionNot IsOtherThan(string unitId) => new(new ConditionUnitIdMatch(unitId));

    private BaseAction[] TransformTarget(string unitId, int rarityBonus, bool flipSides, string effectName) =>
    [
        new SkillTargetEntityTarget(),
        new SkillIf(EffectTargetExists(), [Show(effectName), Transform(unitId, rarityBonus, flipSides)]),
    ];

    /// <summary>Turns every unit in the area into another one, or a number of them drawn at random.</summary>
    public SkillTrigger CreateTransformUnitAoE(
        string unitId, int rarityBonus, bool flipSides, string effectName, TransformArea area) => OfSource(
        Always,
        FindToTransform(unitId, area, limit: 0),
        Show(effectName),
        Transform(unitId, rarityBonus, flipSides));

    private SkillTransformUnit Transform(string unitId, int rarityBonus, bool flipSides) =>
        new(entityFactory, damage, rng, unitId, rarityBonus, flipSides);

    /// <param name="limit">The most units where they are not drawn at random, 0 for all.</param>
    private SkillTargetAoE FindToTransform(string unitId, TransformArea area, int limit)
    {
        var others = new FilterAnd(new FilterUnitOnly(), new FilterNot(new FilterUnitIdMatches(unitId)));
        return area.Random
            ? new SkillTargetRandomAoE(rng, area.Count) { Range = area.Range, Friendly = area.Friendly, Filter = others }
            : new SkillTargetAoE
            {
                Range = area.Range,
                Friendly = area.Friendly,
                Filter = others,
                CenterAroundTarget = area.CenterAroundTarget,
                Count = limit,
            };
    }

    /// <summary>The unit rolls on to the enemy base and strikes everyone on its way once.</summary>
    /// <param name="slowDuration">How long those it hits are slowed.</param>
    public SkillTrigger CreateMolerider(float knockbackRange, float slowDuration, bool ignoreCharacter) => OfSource(
        Always,
        TargetSelf,
        Walk,
        new SkillIf(Once(),
        [
            Interrupt,
            new SkillTargetEnemyPlayer(),
            new SkillRunEffect(entityFactory, c => new EffectStats
            {
                Type = "Barrel",
                LogicOnly = true,
                Power = SourceAttack(c),
                Extras = new EffectBarrelDwarf.EffectBarrelParams
                {
                    Source = c.Source,
                    KnockbackRange = knockbackRange,
                    SlowDuration = Milliseconds(slowDuration),
                    IgnoreCharacter = ignoreCharacter,
                },
            }),
        ]));

    /// <summary>Leaves a pool where the unit stands that hurts enemies by a part of the unit's attack.</summary>
    public SkillTrigger CreateDamageZone(string effectId, float range, float duration, float damageCoef, float delay) => OfSource(
        Always,
        TargetSelf,
        new SkillRunEffect(entityFactory, c => new EffectStats
        {
            Name = effectId,
            Id = effectId,
            Type = "DamageZone",
            ChargeUpTime = 500,
            Duration = Milliseconds(duration),
            Delay = Milliseconds(delay),
            Range = range,
            Power = (int)(damageCoef * SourceAttack(c)),
            Positional = true,
        }));
}
