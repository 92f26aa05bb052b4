/*
 * Leads the player from the versus window to the upgrade button of one card. Create hands
 * Condition2 to the condition, the end trigger and Teach, so that they mean the same card.
 */
using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>A card that has its copies rises for the first time.</summary>
internal static class Part_UpgradeUnit
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.WindowOpen, "VersusWindow 3x2"), new(Types.WindowOpen, "VersusWindow 4x2")],
        Conditions = [MenuLessons.After(context, step), new CanLevelUpHeroCondition(context.User, step.Condition2)],
        EndTriggers = [new(Types.Click, ObjectNames.Cards.BtnUpgrade + step.Condition2)],
        StartActions = () => Teach(context.Stage, step.Condition2!),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage, string unit)
    {
        yield return MenuLessons.OpeningBattle(stage);
        yield return stage.Ask(ObjectNames.Versus.BtnUnit + unit, NaratorEmotion.OOO, "STR_TUT_UPGRADE_CARD", KXUiConfig.Window.VersusWindow, NaratorType.DOWN_RIGHT);
        // The button is lit only when its window has opened, so that no search for it runs
        // meanwhile.
        yield return stage.On(Types.WindowOpenFinished, KXUiConfig.Window.CardInfoWindow);
        // This click is also the end trigger, so nothing has to be sent.
        yield return stage.Press(ObjectNames.Cards.BtnUpgrade + unit);
    }
}
