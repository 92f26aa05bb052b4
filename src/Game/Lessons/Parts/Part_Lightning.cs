using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>Energy, and the first spell. Whoever has left a card at home since his last try is not taught it.</summary>
internal static class Part_Lightning
{
    private const string FirstCard = "Peasant1";
    private const string Spell = "Lightning1";
    private const float TimeToFirstCard = 2;

    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        Battle = step.Condition1,
        StartTriggers = [new(Types.BattleLoaded, step.Condition1)],
        EndTriggers = [new(Types.MissionWon)],
        ResetTriggers = BattleLessons.Ends,
        StartActions = () => Teach(context.Stage, context.Flags.Passes(Experimentation.TutorialEnergyBar)),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage, bool withEnergy)
    {
        var battle = stage.Battle;
        var found = battle.FindCard(Spell);
        using (battle.LockCards(found is { } place ? [place] : []))
        {
            yield return battle.LockButtons().During(battle.After(TimeToFirstCard));
            if (withEnergy)
            {
                var first = battle.FindCard(FirstCard);
                foreach (var step in first is { } card && battle.IsReady(card) ? stage.Play(card, NaratorEmotion.HAPPY, "STR_TUT_CARD_AGAIN") : []) yield return step;
                foreach (var step in IntroduceEnergyBar.Run(stage, first ?? 0)) yield return step;
            }

            if (found is null) yield break;
            yield return stage.Until(() => battle.IsSomebodyNear);
        }

        var spell = found.Value;

        // The battle may be won before the spell has rested. Whoever takes it back is asked again.
        do
        {
            battle.GetReady(spell);
            using (battle.LockAllCardsBut(spell))
            {
                foreach (var step in stage.Use(ObjectNames.Battle.BtnUnit + spell, CanHit, NaratorEmotion.OOO, "STR_TUT_LIGHTNING")) yield return step;
            }

            foreach (var step in stage.Aim()) yield return step;

            // With nobody in sight he may throw it all the same, and needs his other cards then.
            yield return stage.Until(() => !battle.IsReady(spell) || battle.IsSomebodyNear);
        }
        while (battle.IsReady(spell));

        bool CanHit() => battle.IsReady(spell) && battle.IsSomebodyNear;
    }
}

/// <summary>Three bubbles at the energy, while the battle hardly moves.</summary>
internal static class IntroduceEnergyBar
{
    /// <param name="stage">Where.</param>
    /// <param name="resting">The place of the card that has just been played.</param>
    public static IEnumerable<Step> Run(ILessonStage stage, int resting)
    {
        using (stage.Battle.SlowDown(0.1f)) yield return stage.Battle.LockButtons().During(stage.Seconds(1.1f));

        // Nobody hangs in the air while she explains.
        yield return stage.Battle.LockButtons().During(stage.Battle.After(BattleLessons.TimeToLand));
        using var still = stage.Battle.Pause();
        yield return stage.Turn();
        const string costs = ObjectNames.Battle.Cost;
        yield return stage.Explain(ObjectNames.Battle.EnergyBarPointer, "STR_TUTORIAL_ENERGY1", timeToRead: 2, besides: costs);
        yield return stage.Explain(ObjectNames.Battle.LblEnergy, "STR_TUTORIAL_ENERGY2", besides: costs, hopping: true);
        yield return stage.Explain(ObjectNames.Battle.BtnUnit + resting, "STR_TUTORIAL_ENERGY3", besides: costs);
    }
}
