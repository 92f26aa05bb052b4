using Ostrel.Frame.Ui;
using Ostrel.Game.Lessons.Staging;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>What the lessons in battles share.</summary>
internal static class BattleLessons
{
    /// <summary>Whoever has not won learns it the next time.</summary>
    public static List<Trigger> Ends => [new(Types.BattleFinished, "Lost"), new(Types.BattleFinished, "Draw"), new(Types.BattleQuit)];

    /// <summary>The battle stands still until the player has clicked on that card.</summary>
    public static Step Play(this ILessonStage stage, int card, NaratorEmotion face, string text) =>
        stage.Battle.Pause().During(stage.Ask(ObjectNames.Battle.BtnUnit + card, face, text));

    /// <summary>A hand over an opponent, until the player has chosen a place for what he plays or has taken it back.</summary>
    public static IEnumerable<Step> Aim(this ILessonStage stage, string kind = "")
    {
        var battle = stage.Battle;
        using (battle.LockButtons())
        using (battle.PointAtEnemy(kind))
        {
            yield return battle.After(0.1f);
            yield return stage.Until(() => !battle.IsAiming);
        }

        yield return battle.After(0.1f);
    }
}
