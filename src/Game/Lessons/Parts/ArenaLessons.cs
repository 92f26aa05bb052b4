/*
 * Brings the player to the arena's fight button, along one of two ways that experiment flags
 * choose between. Each Create builds a Part whose StartActions yield the steps lazily. Both Teach
 * sequences hold the map while the first words are spoken, then hand over to the shared
 * Part_ArenaUnlocked.Enter, telling it which button leads in. Enter finishes by asking for a press
 * on FightButton, and a click on that button is also the end trigger of both parts.
 */
using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>The arena opens: from the map over the home screen into the first fight.</summary>
internal static class Part_LandingArena
{
    /// <summary>
    /// The way leads from the map over the home screen into the arena, so these three sections are
    /// named as expected; loading another one on MenuLessons' list resets the lesson.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = MenuLessons.OnMap(step),
        Conditions = [MenuLessons.After(context, step), new PassesExperimentCondition(context.Flags, step.Condition2, state: true), new ArenaCondition(context.User)],
        EndTriggers = [new(Types.Click, ObjectNames.Home.FightButton)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.Map, ObjectNames.Sections.Home, ObjectNames.Sections.Arena),
        StartActions = () => Teach(context),
    };

    private static IEnumerable<Step> Teach(LessonContext context)
    {
        var stage = context.Stage;
        // The hold covers just the two steps on the map and is released before the home screen's
        // card is pointed at.
        using (stage.HoldMap())
        {
            yield return stage.Turn();
            yield return stage.Ask(ObjectNames.Home.BackToLanding, NaratorEmotion.OOO, "STR_TUT_LANDING_ARENA", place: NaratorType.DOWN_RIGHT);
        }

        var card = ObjectNames.Home.BtnLanding + context.User.MainArena;
        yield return stage.PointAt(card).During(stage.Say(NaratorEmotion.NEUTRAL, "STR_TUT_V4_ARENAb", about: card));
        foreach (var step in Part_ArenaUnlocked.Enter(context, card)) yield return step;
    }
}

/// <summary>The arena opens where there is no home screen.</summary>
internal static class Part_ArenaUnlocked
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.SceneLoaded, step.Trigger)],
        Conditions = [MenuLessons.After(context, step), new PassesExperimentCondition(context.Flags, Experimentation.LandingScreen, state: false), new ArenaCondition(context.User)],
        EndTriggers = [new(Types.Click, ObjectNames.Home.FightButton)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.OnlyMap, ObjectNames.Sections.Arena),
        StartActions = () => Teach(context),
    };

    /// <summary>Into the arena, whatever way the player takes, and up to its fight.</summary>
    public static IEnumerable<Step> Enter(LessonContext context, string way)
    {
        // Words and highlight stay until the arena section has loaded, so coming in by another
        // button moves the lesson on as well.
        yield return context.Stage.Tell(NaratorEmotion.OOO, "STR_TUT_V4_ARENAe")
            .During(context.Stage.Highlight(way).During(context.Stage.On(Types.MainFrameSectionLoaded, ObjectNames.Sections.Arena)));
        // This yields nothing for a player who has a name or was asked before; it must precede the
        // press, whose click ends the lesson.
        foreach (var step in MenuLessons.AskName(context)) yield return step;
        yield return context.Stage.Press(ObjectNames.Home.FightButton, ObjectNames.Home.ArenaContainer);
    }

    private static IEnumerable<Step> Teach(LessonContext context)
    {
        var stage = context.Stage;
        using (stage.HoldMap())
        {
            yield return stage.Turn();
            yield return stage.PointAt(ObjectNames.MainFrame.YVArena).During(stage.Say(NaratorEmotion.NEUTRAL, "STR_TUT_V4_ARENAb", about: ObjectNames.MainFrame.YVArena));
        }

        foreach (var step in Enter(context, ObjectNames.MainFrame.YVArena)) yield return step;
    }
}
