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
        stage.Ask(ObjectNames.Battle.BtnUnit + card, face, text);

    /// <summary>The battle stands still until the player has clicked on that button.</summary>
    public static Step Ask(this ILessonStage stage, string button, NaratorEmotion face, string text) => goOn =>
    {
        var still = stage.Battle.Pause();
        var tilda = stage.Tell(face, text);
        var press = stage.Press(button)(goOn);
        return new Undo(() =>
        {
            press.Dispose();
            tilda.Dispose();
            still.Dispose();
        });
    };
}
