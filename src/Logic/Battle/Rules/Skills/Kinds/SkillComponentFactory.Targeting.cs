namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

// Perks that choose another target than the nearest one.
public sealed partial class SkillComponentFactory
{
    private static readonly SkillProjectileBlockerCheck CheckBlockers = new();

    public SkillTrigger CreateMinimumRangeTargetting(float minimumRange) =>
        OfSource(Always, new TargetNearest { MinimumRange = minimumRange });

    /// <summary>The nearest of the preferred ones, or whoever shields them; without any, the nearest at all.</summary>
    public SkillTrigger CreatePreferentialTargetting(FilterCondition preferred) =>
        OfSource(Always, new TargetNearest(preferred), CheckBlockers, UnlessTargeted(new TargetNearest()));

    /// <summary>The farthest unit in range, or whoever shields it; without any, the farthest target at all.</summary>
    public SkillTrigger CreateSniperTargetting() => OfSource(
        Always,
        new SkillTargetFurthest(new FilterUnitOnly()),
        CheckBlockers,
        UnlessTargeted(new SkillTargetFurthest()));

    private static SkillIf UnlessTargeted(BaseAction step) => new(new ConditionNot(new ConditionTargetExists()), [step]);

    /// <summary>Any unit in range, or whoever shields it; without any, the nearest target.</summary>
    public SkillTrigger CreateRandomTargetting(bool frontOnly, float bonusRange) => OfSource(
        Always,
        Interrupt,
        new SkillTargetNearest(),
        new SkillIf(new ConditionSkillTargetExists(),
        [
            new TargetRandomInRange(rng, new FilterUnitOnly()) { BonusRange = bonusRange, FrontOnly = frontOnly },
            CheckBlockers,
        ]));

    public SkillTrigger CreateIgnoreUnits() => OfSource(Always, new TargetEnemyPlayer());
}
