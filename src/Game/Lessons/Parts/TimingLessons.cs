using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

// When to play a card wins more battles than which one.

/// <summary>The player has looked along the road: while nobody is on it, energy is better kept.</summary>
internal static class Part_QuietRoad
{
    private const float TimeToFall = 2;

    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = step.Condition1,
        StartTriggers = [new(Types.ActionFinished, KXTutorial.Zoom)],
        EndTriggers = [new(Types.ActionFinished, step.Id), new(Types.MissionWon)],
        ResetTriggers = BattleLessons.Ends,
        StartActions = () => Teach(context.Stage, step.Id),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage, string id)
    {
        // Whoever was struck just now still falls.
        do
        {
            yield return stage.Until(() => stage.Battle.IsRoadQuiet);
            yield return stage.Battle.After(TimeToFall);
        }
        while (!stage.Battle.IsRoadQuiet);

        using (stage.Battle.Pause()) yield return stage.Say(NaratorEmotion.GOOD, "STR_TUT_QUIET_ROAD");
        stage.Send(Types.ActionFinished, id);
    }
}

/// <summary>The first time that three opponents stand close together, a spell is thrown at them.</summary>
internal static class Part_GoodPrice
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = step.Condition1,
        StartTriggers = [new(Types.BattleLoaded, step.Condition1)],
        EndTriggers = [new(Types.ActionFinished, step.Id), new(Types.MissionWon)],
        ResetTriggers = BattleLessons.Ends,
        StartActions = () => Teach(context.Stage, step.Id),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage, string id)
    {
        (int Card, string Kind)? chance;
        do
        {
            yield return stage.Until(() => stage.Battle.FindGoodThrow() is not null);

            // She speaks of nobody who still hangs in the air.
            yield return stage.Battle.After(BattleLessons.TimeToLand);
            chance = stage.Battle.FindGoodThrow();
        }
        while (chance is null);
        var (card, kind) = chance.Value;
        foreach (var step in stage.Play(card, NaratorEmotion.OOO, "STR_TUT_GOOD_PRICE")) yield return step;
        foreach (var step in stage.Aim(kind)) yield return step;
        stage.Send(Types.ActionFinished, id);
    }
}
