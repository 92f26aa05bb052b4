using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>The very first battle: one card after the other, each as soon as it can be played.</summary>
internal static class PartV3_OneMission
{
    /// <summary>Seconds after the last card in which its unit must have come.</summary>
    private const float TimeToCome = 12;
    private const int HintsToPlayOn = 6;

    private static readonly int[] Taught = [0, 1, 2];

    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = step.Condition1,
        StartTriggers = [new(Types.BattleLoaded, step.Condition1)],
        EndTriggers = [new(Types.MissionWon)],
        ResetTriggers = BattleLessons.Ends,
        StartActions = () => Teach(context.Stage),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage)
    {
        var battle = stage.Battle;
        using var still = battle.ForbidZoom();
        battle.SetEnergy(6);
        battle.RestCard(0, 0);
        battle.RestCard(1, 9);
        battle.RestCard(2, 20.2f);
        battle.SetRange(1, 5);

        // The curtain is still rising, then both leaders jump in.
        yield return battle.Pause().During(stage.Turn());
        yield return battle.LockButtons().During(battle.After(BattleLessons.TimeToLand));
        foreach (var step in stage.Play(0, NaratorEmotion.HAPPY, "STR_TUT_FIRST_CARD")) yield return step;
        yield return battle.After(0.1f);
        battle.RestCard(0, 23);

        foreach (var step in stage.Play(1, NaratorEmotion.NEUTRAL, "STR_TUT_SECOND_CARD")) yield return step;
        yield return battle.After(0.1f);
        battle.RestCard(1, 16);

        foreach (var step in stage.Play(2, NaratorEmotion.GOOD, "STR_TUT_THIRD_CARD")) yield return step;
        var hasCome = false;
        yield return battle.OnSummoned(() => hasCome = true).During(battle.After(TimeToCome));
        foreach (var step in hasCome ? [] : stage.Play(2, NaratorEmotion.GOOD, "STR_TUT_THIRD_CARD")) yield return step;

        // Whoever waits for the next word is shown that the cards come back.
        for (var i = 0; i < HintsToPlayOn; i++)
        {
            var next = -1;
            yield return stage.Until(() => !battle.IsAiming && (next = Array.FindIndex(Taught, battle.IsReady)) >= 0);
            yield return stage.Hint(ObjectNames.Battle.BtnUnit + next).During(stage.Until(() => battle.IsAiming || !battle.IsReady(next)));
        }
    }
}
