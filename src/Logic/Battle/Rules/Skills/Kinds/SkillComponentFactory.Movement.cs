namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

// Perks that decide how a unit, or whoever stands in its way, moves.
public sealed partial class SkillComponentFactory
{
    private const string MovingFront = "MovingFront";
    private const int ChargeDuration = 30000;
    private const float FrontDistance = 0.1f;
    private const float LurkRange = 100;

    private static readonly SkillMove Walk = new();

    /// <summary>The event does not happen for the unit.</summary>
    public SkillTrigger CreateInterrupt() => OfSource(Always, Interrupt);

    /// <summary>Drags the enemies in reach along in front of itself and hits each of them.</summary>
    public SkillTrigger CreateMovingFront(float range) =>
        OfSource(Always, Shove(range, FrontDistance, Damage(SourceAttack)));

    /// <summary>Near its own character the unit pushes enemies away; farther out it waits for them.</summary>
    public SkillTrigger CreateProtectorPush(float distanceFromPlayer, float pushRange) => OfSource(
        Always,
        new SkillIf(
            new ConditionPlayerInRange(RelativeSides.Same, distanceFromPlayer),
            Shove(pushRange, pushRange),
            [new SkillIf(new ConditionNot(new ConditionTargetInRange(0) { Any = true }), [Interrupt])]));

    public SkillTrigger CreateProtectorAttack(float distanceFromPlayer) =>
        OfSource(new ConditionPlayerInRange(RelativeSides.Same, distanceFromPlayer), Interrupt);

    /// <summary>The unit walks on and puts all enemies in reach a distance ahead of itself, unless one of them pushes too or
    /// cannot be moved: then they all stop.</summary>
    private static BaseAction[] Shove(float range, float distance, params BaseAction[] afterwards) =>
    [
        TargetSelf,
        Walk,
        new SkillTargetAoE { Range = range, Filter = new FilterUnitOnly() },
        new SkillIf(
            new ConditionOr(new ConditionHasPerk(MovingFront) { Any = true }, new ConditionHasPerk(Builder.Unmovable) { Any = true }),
            [new SkillStop()],
            [new SkillMoveSkillTargets(c => c.PointAhead(distance)), .. afterwards]),
    ];

    /// <summary>The first time an enemy comes near, the unit leaps ahead.</summary>
    public SkillTrigger CreateJumpOver(float triggerRange, float movementRange) => OfSource(
        Always,
        new SkillIf(new ConditionAnd(new ConditionTargetInRange(triggerRange) { Any = true }, Once()),
        [
            Show("CastTeleportStart"),
            TargetSelf,
            new SkillMoveSkillTargets(c => c.PointAhead(movementRange)),
            new SkillUpdateVisualPos(),
            Show("CastTeleportEnd"),
        ]));

    /// <summary>With no enemy near, the unit hurries. A charge strike of the same perk can then act again.</summary>
    public SkillTrigger CreateCharge(float minimumChargeDistance) => OfSource(
        new ConditionAnd(
            new ConditionNot(SourceHas(UnitStatuses.Haste)),
            new ConditionNot(new ConditionTargetInRange(minimumChargeDistance) { Any = true })),
        TargetSelf,
        new SkillApplyStatus(ChargeDuration, UnitStatuses.Haste),
        new SkillCounterReset());

    /// <summary>The first blow of a charge throws everyone in reach back.</summary>
    public SkillTrigger CreateChargeStrike(float knockbackDistance, float bonusRange) => OfSource(
        new ConditionAnd(Once(), SourceHas(UnitStatuses.Haste)),
        TargetSelf,
        new SkillRemoveStatus(UnitStatuses.Haste),
        new SkillTargetAoE { Range = bonusRange, AddSourceRange = true },
        Push(knockbackDistance));

    /// <summary>In stealth the unit walks past everyone to the farthest enemy unit; without one, to the enemy character.</summary>
    public SkillTrigger CreateAssassinStealth() => OfSource(
        SourceHas(UnitStatuses.Stealth),
        new SkillTargetFurthest(new FilterUnitOnly()) { ExtraRange = LurkRange },
        new SkillIf(
            new ConditionTargetExists(),
            [new SkillIf(new ConditionNot(new ConditionTargetInRange(0)), [Interrupt, TargetSelf, Walk])],
            [new TargetEnemyPlayer()]));

    /// <summary>The first blow ends the stealth; against a unit it is a harder one.</summary>
    public SkillTrigger RemoveStealth(float damageRatio) => OfSource(
        SourceHas(UnitStatuses.Stealth),
        TargetSelf,
        new SkillRemoveStatus(UnitStatuses.Stealth),
        new SkillIf(new ConditionIsUnit(), [SetValue(damageRatio, Tools.GetValue)]));
}
