using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>The player drags the view until he sees the opponent.</summary>
internal static class Part_Swipe
{
    public const string Done = "Part4_Swipe";

    private static readonly string[] Targets = ["OrcBoss3", "OrcPortal"];

    /// <summary>Seconds from the one movement to the next.</summary>
    private const float Pause = 3;

    /// <summary>Seconds. Not everybody can drag.</summary>
    private const float LongestTry = 30;

    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = step.Condition1,
        StartTriggers = [new(Types.BattleLoaded, step.Condition1)],
        EndTriggers = [new(Types.ActionFinished, step.Id)],
        ResetTriggers = BattleLessons.Ends,
        StartActions = () => Teach(context.Stage, step.Id),
        EndActions = () => TellZoom(context.Stage),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage, string id)
    {
        var battle = stage.Battle;
        yield return battle.LockButtons().During(stage.On(Types.BattleIntroFinished));
        using var still = battle.Pause();
        using var near = battle.ForbidZoom();
        yield return battle.LockButtons().During(battle.ForbidSwipe().During(battle.LookHome()));

        // In a very wide window he is there already.
        using (battle.LockButtons())
        using (stage.Tell(NaratorEmotion.NEUTRAL, "STR_TUTORIAL_SWIPE"))
            yield return stage.Gesture("Swipe").During(Steps.Either(stage.Until(() => Array.Exists(Targets, battle.Sees)), stage.Seconds(LongestTry)));
        stage.Send(Types.ActionFinished, id);
    }

    private static IEnumerable<Step> TellZoom(ILessonStage stage)
    {
        yield return stage.Battle.After(Pause);
        stage.Send(Types.ActionFinished, Done);
    }
}

/// <summary>The player turns the wheel until he sees the whole lane.</summary>
internal static class Part_Zoom
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.ActionFinished, Part_Swipe.Done)],
        EndTriggers = [new(Types.ZoomLimit, "min")],
        ResetTriggers = BattleLessons.Ends,
        StartActions = () => Teach(context.Stage),
        EndActions = () => ShowRoad(context.Stage, step.Id),
    };

    /// <summary>Seconds. A pen or a touch screen has no wheel.</summary>
    private const float LongestTry = 15;

    private const float TimeToWiden = 0.8f;

    /// <summary>Whoever has turned no wheel fights on with the whole road in sight, too.</summary>
    private static IEnumerable<Step> ShowRoad(ILessonStage stage, string id)
    {
        var battle = stage.Battle;
        if (!battle.SeesAll) yield return battle.SetCameraRange(battle.WidestView, TimeToWiden);
        yield return battle.After(1);
        stage.Send(Types.ActionFinished, id);
    }

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        // Whoever has found the wheel by himself need not be told.
        if (stage.Battle.SeesAll)
        {
            yield return stage.Battle.After(0.1f);
            stage.Send(Types.ZoomLimit, "min");
            yield break;
        }

        using var still = stage.Battle.Pause();
        using var fixedPlace = stage.Battle.ForbidSwipe();
        using var buttons = stage.Battle.LockButtons();
        using var words = stage.Tell(NaratorEmotion.OOO, "STR_TUTORIAL_ZOOM");
        yield return stage.Gesture("Zoom").During(stage.Seconds(LongestTry));
        stage.Send(Types.ZoomLimit, "min");
    }
}
