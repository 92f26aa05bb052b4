/*
 * Menu lessons, each leading the player to a button and some of them on to what it opens. Create
 * turns a campaign step into triggers, conditions and scripts, and the scripts yield one step at a
 * time, each waiting for the one before. Where there are EndActions, the click that ends the
 * lesson also opens the screen on which they go on. Teach of Part_NewQuests serves the lesson
 * about finished quests too, and Swap is shared with Reminders.
 */
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Services.Reports;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>There are more cards than places in the team.</summary>
internal static class Part_ChangeUnit
{
    private const float TimeToRest = 0.5f;

    /// <summary>
    /// Condition2 is the number for the count of minions. The click on Cards ends Teach's part, and
    /// Swap then goes on in the collection.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.SceneLoaded, step.Trigger)],
        Conditions = [MenuLessons.After(context, step), new MinionsCountCondition(context.User, MenuLessons.Number(step.Condition2))],
        EndTriggers = [new(Types.Click, ObjectNames.MainFrame.Cards)],
        StartActions = () => Teach(context.Stage),
        EndActions = () => Swap(context.Stage),
    };

    /// <summary>In the collection, as soon as it has come to rest.</summary>
    public static IEnumerable<Step> Swap(ILessonStage stage)
    {
        // The lock keeps even windows out of reach, so it is tied to a wait that ends by itself:
        // after half a second During lifts it, and only then does the hand show the swap.
        yield return stage.Lock().During(stage.Seconds(TimeToRest));
        yield return stage.TellToSwap(NaratorEmotion.GOOD, "STR_TUT_CHANGE_UNIT");
    }

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        // Held before the wait for the turn, because the map could otherwise open the next battle
        // in the meantime. It is let go when the iterator ends or is disposed, so a lesson that is
        // stopped frees the map as well.
        using var map = stage.HoldMap();
        yield return stage.Turn();
        yield return stage.Ask(ObjectNames.MainFrame.Cards, NaratorEmotion.GOOD, "STR_TUT_V4_CHANGE_UNITa");
    }
}

/// <summary>Reminds of it before a battle. The table may let some others pass first.</summary>
internal static class Part_ChangeUnitReminder
{
    /// <summary>
    /// Needs the ChangeUnit lesson to be finished, so it repeats what was taught and does not
    /// replace it. The hand lasts exactly as long as the sentence, since During puts it away when
    /// Say is over.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.WindowOpenFinished, step.Trigger)],
        Conditions = [new TutorialPartFinishedCondition(context.Tutorial, KXTutorial.ChangeUnit), .. Later(context, step)],
        EndTriggers = [new(Types.Click, KXUiConfig.Window.TutorialNarrator)],
        StartActions = () => [context.Stage.PointAt(ObjectNames.Versus.BtnTeamManagement).During(context.Stage.Say(NaratorEmotion.FEAR, "STR_TUT_V4_CHANGE_UNITc", NaratorType.UP_RIGHT))],
    };

    private static IEnumerable<Condition> Later(LessonContext context, TutorialStep step)
    {
        // Without Condition1 nothing is added, and the finished ChangeUnit lesson is enough. With
        // it, After must hold as well.
        if (!string.IsNullOrEmpty(step.Condition1)) yield return MenuLessons.After(context, step);
    }
}

/// <summary>There is something to do for a reward.</summary>
internal static class Part_NewQuests
{
    /// <summary>
    /// The end actions wait until the quest window has opened, because the second sentence is about
    /// a note that is looked for there.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = MenuLessons.OnMap(step),
        Conditions = [MenuLessons.After(context, step)],
        EndTriggers = [new(Types.Click, ObjectNames.MainFrame.BtnNewQuests)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.Map),
        StartActions = () => Teach(context.Stage, "STR_TUT_NEW_QUESTSa"),
        EndActions = () => [context.Stage.On(Types.WindowOpenFinished, KXUiConfig.Window.QuestsLandingWindow), context.Stage.Say(NaratorEmotion.HAPPY, "STR_TUT_NEW_QUESTSb", about: ObjectNames.Home.QuestNote)],
    };

    /// <summary>
    /// The text is a parameter because both quest lessons point at the same button and differ in
    /// what is said.
    /// </summary>
    public static IEnumerable<Step> Teach(ILessonStage stage, string text)
    {
        using var map = stage.HoldMap();
        yield return stage.Turn();
        yield return stage.Ask(ObjectNames.MainFrame.BtnNewQuests, NaratorEmotion.OOO, text);
    }
}

/// <summary>And here is the reward.</summary>
internal static class Part_NewQuestsCompleted
{
    /// <summary>
    /// Has no end actions: the click on the quest button is the end of it.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = MenuLessons.OnMap(step),
        Conditions = [MenuLessons.After(context, step), new SomeQuestCompletedCondition(context.User)],
        EndTriggers = [new(Types.Click, ObjectNames.MainFrame.BtnNewQuests)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.Map),
        StartActions = () => Part_NewQuests.Teach(context.Stage, "STR_TUT_V4_QUESTd"),
    };
}

/// <summary>The player can dress as he likes.</summary>
internal static class Part_Customisation
{
    /// <summary>
    /// Condition1 is a number of won battles here, and After is not asked. The league window is
    /// passed as a function, so its state can be read when the condition is checked, not when the
    /// lesson is made.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.MainFrameSectionLoaded, step.Trigger)],
        Conditions = [new PvpBattlesWonCondition(context.User, MenuLessons.Number(step.Condition1), () => context.Stage.IsOpen(KXUiConfig.Window.LeagueTransitionWindow))],
        EndTriggers = [new(Types.Click, ObjectNames.Home.BtnCustomize)],
        ResetTriggers = MenuLessons.Elsewhere(step.Trigger ?? ""),
        StartActions = () => Teach(context.Stage),
        EndActions = () => [context.Stage.On(Types.WindowOpenFinished, KXUiConfig.Window.CustomisationWindow), context.Stage.Say(NaratorEmotion.HAPPY, "STR_TUT_CUSTOMISATIONb", NaratorType.DOWN_RIGHT)],
    };

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        yield return stage.Turn();
        yield return stage.Press(ObjectNames.MainFrame.BtnHudXpIcon);
        // The customise button is asked for only after the profile has opened. The click on it
        // ends the lesson, and the end actions speak in the next window.
        yield return stage.On(Types.WindowOpenFinished, KXUiConfig.Window.PlayerProfileWindow);
        yield return stage.Ask(ObjectNames.Home.BtnCustomize, NaratorEmotion.OOO, "STR_TUT_CUSTOMISATIONa", place: NaratorType.DOWN_RIGHT);
    }
}

/// <summary>The player can join a clan.</summary>
internal static class Part_ClanUnlocked
{
    /// <summary>
    /// Trigger is listened for both as a scene and as a section. Condition3 counts as true only
    /// when it is "1"; null or any other text gives false. The click on Clans does not end the
    /// lesson, as Teach still has something to say afterwards.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.SceneLoaded, step.Trigger), new(Types.MainFrameSectionLoaded, step.Trigger)],
        Conditions = [MenuLessons.After(context, step), new PassesExperimentCondition(context.Flags, step.Condition2, step.Condition3 == "1"), new ClanCondition(context.User)],
        EndTriggers = [new(Types.Click, KXUiConfig.Window.TutorialNarratorDown)],
        ResetTriggers = MenuLessons.Elsewhere(step.Trigger ?? "", ObjectNames.Sections.Clans),
        StartActions = () => Teach(context.Stage),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        // A block, not a declaration for the whole method: the map is free again once Clans is
        // pressed, and is not held through the wait for the suggested clans.
        using (stage.HoldMap())
        {
            yield return stage.Turn();
            yield return stage.Ask(ObjectNames.MainFrame.Clans, NaratorEmotion.HAPPY, "STR_TUT_CLANa");
        }

        yield return stage.On(Types.ActionFinished, "SuggestedClans");
        // Runs when the wait above is over, so a lesson that is broken off earlier reports
        // nothing.
        AppsFlyerLayer.TrackRichEvent("clan_unlock");
        yield return stage.Say(NaratorEmotion.OOO, "STR_TUT_CLANb", NaratorType.DOWN_RIGHT);
    }
}
