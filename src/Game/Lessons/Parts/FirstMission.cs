/*
 * Guides a new player into the campaign's first battle, from the home screen or straight from the
 * map. Part_LandingFirstMission adds the walk from home to map and then runs the steps of
 * PartV2_FirstMission.Teach, which the second part also uses as its whole lesson. Both end with a
 * click on the battle button.
 */
using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>From the home screen over the map into the first battle of the campaign.</summary>
internal static class Part_LandingFirstMission
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = Globals.FirstMissionId,
        StartTriggers = [new(Types.MainFrameSectionLoaded, step.Trigger)],
        Conditions = [new PassesExperimentCondition(context.Flags, step.Condition2, state: true)],
        EndTriggers = [new(Types.Click, ObjectNames.Versus.BattleButton)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.Home, ObjectNames.Sections.Map),
        StartActions = () => Teach(context.Stage),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        yield return stage.Turn();
        yield return stage.Ask(ObjectNames.Home.BtnLandingFirst, NaratorEmotion.HAPPY, "STR_TUT_LANDING_WELCOME");
        // The shared steps point at a mission on the map, so they wait until the region has
        // reported itself ready.
        yield return stage.On(Types.MapRegionReady, "1", "1");
        foreach (var step in PartV2_FirstMission.Teach(stage, NaratorEmotion.GOOD)) yield return step;
    }
}

/// <summary>From the map into the first battle of the campaign.</summary>
internal static class PartV2_FirstMission
{
    /// <summary>
    /// It starts on the same region event that the home screen variant merely waits for; here the
    /// LandingScreen flag must be off.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = Globals.FirstMissionId,
        StartTriggers = [new(Types.MapRegionReady, "1", "1")],
        Conditions = [new PassesExperimentCondition(context.Flags, Experimentation.LandingScreen, state: false)],
        EndTriggers = [new(Types.Click, ObjectNames.Versus.BattleButton)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.OnlyMap),
        StartActions = () => Teach(context.Stage, NaratorEmotion.HAPPY),
    };

    public static IEnumerable<Step> Teach(ILessonStage stage, NaratorEmotion face)
    {
        // The map is let go before the battle is opened below.
        using (stage.HoldMap())
        {
            yield return stage.Turn();
            yield return stage.Say(face, "STR_TUT_MAP_FIRST_MISSION", NaratorType.DOWN_RIGHT, about: ObjectNames.Map.Mission + Globals.FirstMissionId);
        }

        stage.OpenBattle(Globals.FirstMissionId);
        // The lesson opens the battle screen itself. If that screen was there already, no opening
        // event may come, so the wait also gives up after 4 seconds and goes on to the button.
        yield return MenuLessons.OpeningBattle(stage);
        yield return stage.Press(ObjectNames.Versus.BattleButton, ObjectNames.Versus.ButtonPanel);
    }
}
