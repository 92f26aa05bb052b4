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
}
