/*
 * Runs the lessons given on the map: fights against other players, the way out of a chapter, the
 * player's name, push messages and the question whether he likes the game. Each Create makes the
 * lesson wait for a finished mission and supplies a lazy sequence of steps. The first two end on a
 * closed window or a click, and reset when the player goes to a section off the map. The other
 * three have no reset triggers and end on an ActionFinished event with their own step.Id, so each
 * path through their sequences has to reach the final Send.
 */
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Map;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Ui.Home.Settings;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>Some missions are fought against other players.</summary>
internal static class Part_PvpMapIntroduction
{
    private const string Mission = "l01_t01_pvp05";

    /// <summary>
    /// Teach sends no end event of its own; the part ends when the narrator's window closes.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = Mission,
        StartTriggers = [new(Types.SceneLoaded, step.Trigger)],
        Conditions = [MenuLessons.After(context, step)],
        EndTriggers = [new(Types.WindowClose, KXUiConfig.Window.TutorialNarratorDown)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.Map, ObjectNames.Sections.OnlyMap),
        StartActions = () => Teach(context.Stage),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        using var map = stage.HoldMap();
        yield return stage.Turn();
        yield return Say(NaratorEmotion.NEUTRAL, "STR_TUT_V4_ARENAa");
        yield return Say(NaratorEmotion.OOO, "STR_TUT_MORE_LAMPLIGHTERS");
        yield return Say(NaratorEmotion.OOO, "STR_TUT_V4_ARENAc");
        yield return Say(NaratorEmotion.HAPPY, "STR_TUT_V4_ARENAd");
        // The map is still held during this call, because a using declaration lasts until the
        // sequence ends or is disposed.
        stage.OpenBattle(Mission);

        // Keeps the four sentences alike: the same corner for the narrator and the same mission on
        // the map as their subject.
        Step Say(NaratorEmotion face, string text) => stage.Say(face, text, NaratorType.DOWN_RIGHT, about: ObjectNames.Map.Mission + Mission);
    }
}

/// <summary>The way out of a chapter has opened.</summary>
internal static class Part_PortalIntroduction
{
    /// <summary>
    /// Condition2 is the second argument of the unlock event here, not the name of an experiment as
    /// in the arena and landing lessons.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.MapPortalUnlocked, "1", step.Condition2)],
        Conditions = [MenuLessons.After(context, step)],
        EndTriggers = [new(Types.Click, MapHandler.FinishLeague)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.Map, ObjectNames.Sections.OnlyMap),
        StartActions = () => Teach(context.Stage),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        using var map = stage.HoldMap();
        yield return stage.Turn();
        yield return stage.Say(NaratorEmotion.GOOD, "STR_TUT_V4_CHICKENa", NaratorType.DOWN_RIGHT, about: ObjectNames.Map.FinishButton);
        yield return stage.Ask(ObjectNames.Map.FinishButton, NaratorEmotion.HAPPY, "STR_TUT_V4_ARENAd", place: NaratorType.DOWN_RIGHT);
    }
}

/// <summary>The player gets a name.</summary>
internal static class Part_PlayerName
{
    /// <summary>
    /// Either event may start it, but the lesson about the portal must be finished as well as the
    /// mission.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.MapRegionReady, "2", "1"), new(Types.SceneLoaded, KXUiConfig.Scene.Map)],
        Conditions = [MenuLessons.After(context, step), new TutorialPartFinishedCondition(context.Tutorial, KXTutorial.PortalIntroduction)],
        EndTriggers = [new(Types.ActionFinished, step.Id)],
        StartActions = () => Teach(context, step.Id),
    };

    private static IEnumerable<Step> Teach(LessonContext context, string id)
    {
        var stage = context.Stage;
        yield return stage.Turn();
        // A player who needs no name skips the whole block, yet the lesson still ends through the
        // Send below. The map is held within this block alone.
        if (MenuLessons.NeedsName(context))
        {
            using var map = stage.HoldMap();
            yield return stage.Say(NaratorEmotion.GOOD, "STR_TUT_V4_PLAYER_NAME", NaratorType.DOWN_RIGHT);
            // AskName saves its key before it opens the window. Whoever closes the window without
            // choosing a name therefore has an empty name but a saved key, and NeedsName is false
            // for him from then on.
            foreach (var step in MenuLessons.AskName(context)) yield return step;
        }

        stage.Send(Types.ActionFinished, id);
    }
}

/// <summary>The player may hear of news while he does something else.</summary>
internal static class Part_PushNofitication
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = MenuLessons.OnMap(step),
        Conditions = [MenuLessons.After(context, step)],
        EndTriggers = [new(Types.ActionFinished, step.Id)],
        StartActions = () => Ask(context.Stage, step.Id),
    };

    /// <summary>Whoever has answered that already is not asked again.</summary>
    private static IEnumerable<Step> Ask(ILessonStage stage, string id)
    {
        using var map = stage.HoldMap();
        yield return stage.Turn();
        // Both must be missing before the window opens: the consent itself and the saved mark of
        // an answer. With the mark but no consent, the player is left in peace and the lesson ends
        // at once.
        if (!Root.Instance.Session.Consent.Has(PrivacyPolicySection.Push) && !Root.Instance.DataSaver.HasKey(ConsentSettingsWindow.AnsweredKey))
        {
            stage.OpenWindow(KXUiConfig.Window.PushNotificationWindow);
            yield return stage.On(Types.WindowCloseFinisihed, KXUiConfig.Window.PushNotificationWindow);
        }

        stage.Send(Types.ActionFinished, id);
    }
}

/// <summary>The player may say whether he likes the game, unless he keeps such things to himself. Who does may light some stars for it.</summary>
internal static class Part_RateApp
{
    private const string Question = KXUiConfig.Window.RateAppQuestionWindow;

    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.SceneLoaded, step.Trigger)],
        Conditions = [MenuLessons.After(context, step)],
        EndTriggers = [new(Types.ActionFinished, step.Id)],
        StartActions = () => Ask(context.Stage, step.Id),
    };

    private static IEnumerable<Step> Ask(ILessonStage stage, string id)
    {
        using var map = stage.HoldMap();
        yield return stage.Turn();
        // Only an explicit refusal suppresses the question. Without a consent service the left
        // side is null, which differs from Denied, so the player is asked then too.
        if (SdkCore.GetService<IConsentService>()?.GetConsentStatus(ConsentServices.Reports) != ConsentStatus.Denied)
        {
            var likesIt = false;
            // OkAction sets likesIt and reports it in one expression. CancelAction just reports a
            // no, and closing the window without either action leaves likesIt false and tracks
            // nothing here.
            stage.OpenWindow(Question, new ConfirmationController.Params
            {
                Text = Root.Instance.Text.GetText("STR_LIKE_GAME_QUESTION"),
                OkAction = () => OnLikeGame(likesIt = true),
                CancelAction = static () => OnLikeGame(false),
            });
            // The answer is read only after the window has finished closing, which also keeps the
            // two windows from overlapping.
            yield return stage.On(Types.WindowCloseFinisihed, Question);
            if (likesIt)
            {
                stage.OpenWindow(KXUiConfig.Window.RateAppWindow);
                yield return stage.On(Types.WindowCloseFinisihed, KXUiConfig.Window.RateAppWindow);
            }
        }

        // Reached after a refusal of reports, after a no and after the rating window alike;
        // without it the part would not end.
        stage.Send(Types.ActionFinished, id);
    }

    private static void OnLikeGame(bool likesIt) => AnalyticsManager.Track(AnalyticsEvent.like_game, ("like", likesIt ? "yes" : "no"));
}
