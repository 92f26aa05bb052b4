/*
 * Has the player fire a unit's skill himself: Create binds the lesson to battle events, and Teach
 * asks for press and aim, then sends ActionFinished with the step's id, which is the end trigger
 * that Create set.
 */
using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>A unit on the battlefield has something that the player fires himself.</summary>
internal static class Part_ManualSkill
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.BattleLoaded)],
        Conditions = [new HasManualUnitSkillCondition(context.Stage)],
        EndTriggers = [new(Types.ActionFinished, step.Id)],
        ResetTriggers = [new(Types.BattleFinished, "Won"), .. BattleLessons.Ends],
        StartActions = () => Teach(context.Stage, step.Id),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage, string id)
    {
        var battle = stage.Battle;
        // A skill that is still ready after the aiming has not been spent, so he is asked again.
        do
        {
            foreach (var step in stage.Use(battle.SkillButton!, () => battle is { IsSkillReady: true, IsSomebodyNear: true }, NaratorEmotion.OOO, "STR_TUT_SKILL")) yield return step;
            foreach (var step in stage.Aim()) yield return step;
        }
        while (battle.IsSkillReady);
        stage.Send(Types.ActionFinished, id);
    }
}
