using Ostrel.Game.Lessons.Staging;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>What the lessons in battles share.</summary>
public static class BattleLessons
{
    /// <summary>Seconds of battle until somebody who was called stands on the ground.</summary>
    public const float TimeToLand = 1;

    /// <summary>The speed of a battle in which a beginner aims: nobody walks away from under his pointer.</summary>
    private const float AimingSpeed = 0.2f;

    /// <summary>Whoever has not won learns it the next time.</summary>
    public static List<Trigger> Ends => [new(Types.BattleFinished, "Lost"), new(Types.BattleFinished, "Draw"), new(Types.BattleQuit)];

    /// <summary>The battle stands still until the player has clicked on that card.</summary>
    public static IEnumerable<Step> Play(this ILessonStage stage, int card, NaratorEmotion face, string text)
    {
        var battle = stage.Battle;
        return stage.Use(ObjectNames.Battle.BtnUnit + card, () => battle.IsReady(card), face, text);
    }

    /// <summary>
    /// The same with any button that is ready now and then. What the player has done in the very moment before may make it
    /// wait: then the battle goes on until it is ready again.
    /// </summary>
    public static IEnumerable<Step> Use(this ILessonStage stage, string button, Func<bool> isReady, NaratorEmotion face, string text)
    {
        for (var isUsed = false; !isUsed;)
        {
            yield return stage.Until(isReady);
            yield return stage.Battle.Pause().During(Steps.Either(Ask, stage.Until(() => !isReady())));

            IDisposable Ask(Action goOn) => stage.Ask(button, face, text)(() =>
            {
                isUsed = true;
                goOn();
            });
        }
    }

    /// <summary>
    /// A hand over an opponent, until the player has chosen a place for what he plays or has taken it back. When nobody is left
    /// to aim at, the battle goes on, and he aims without her.
    /// </summary>
    public static IEnumerable<Step> Aim(this ILessonStage stage, string kind = "")
    {
        var battle = stage.Battle;
        var target = battle.FollowEnemy(kind);
        using (battle.LockButtons())
        using (battle.SlowDown(AimingSpeed))
        using (battle.HoldOpponents())
        using (stage.PointAt(target))
        {
            yield return battle.After(0.1f);
            yield return stage.Until(() => !battle.IsAiming || target() is null);
        }

        yield return battle.After(0.1f);
    }
}
