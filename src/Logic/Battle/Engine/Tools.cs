using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Small accessors that perks are put together from: who is meant, and which of its numbers.</summary>
public static class Tools
{
    public static CombatSide FlipSide(CombatSide side) => side switch
    {
        CombatSide.Player => CombatSide.Enemy,
        CombatSide.Enemy => CombatSide.Player,
        _ => side,
    };

    public static int SelectSourceEntity(SkillContext context) => context.Source;

    public static int SelectTargetEntity(SkillContext context) => context.Target;

    public static int SelectEffectTargetEntity(SkillContext context) => context.EffectTarget;

    /// <summary>The character of the source's side.</summary>
    public static int SelectSourcePlayer(SkillContext context) =>
        context.Lookup.GetPlayer(context.Lookup.Team[context.Source]);

    public static int GetValue(SkillContext context) => context.Value;

    public static void SetValue(SkillContext context, int value) => context.Value = value;

    public static int GetValue2(SkillContext context) => context.Value2;

    public static void SetValue2(SkillContext context, int value) => context.Value2 = value;

    public static float GetFloatValue(SkillContext context) => context.FloatValue;

    public static void SetFloatValue(SkillContext context, float value) => context.FloatValue = value;

    public static int GetMaxHealth(SkillContext context, Func<SkillContext, int> selector) =>
        context.Lookup.MaxHealth(selector(context));

    public static int GetCurrentHealth(SkillContext context, Func<SkillContext, int> selector) =>
        context.Lookup.Health[selector(context)];

    public static int GetCurrentAttack(SkillContext context, Func<SkillContext, int> selector) =>
        context.Lookup.Stats[selector(context)].Attack;

    /// <summary>The point that far ahead of the entity, as its side looks.</summary>
    public static float GetCustomRangePointF(SkillContext context, Func<SkillContext, int> selector, float range)
    {
        var entity = selector(context);
        var position = context.Lookup.Position[entity];
        return context.Lookup.Team[entity] == CombatSide.Player ? position + range : position - range;
    }

    /// <summary>How often the running perk has counted on the entity.</summary>
    public static int GetSkillCounterValue(SkillContext context, Func<SkillContext, int> selector) =>
        context.Lookup.ActiveSkill.GetCounter(selector(context), context.SpaceId);
}
