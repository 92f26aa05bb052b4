/*
 * Shows the result of an arcade battle and leads back to the choice of teams. Show plays the outro
 * of one of two animations, and its end calls BeginNextRound.
 */
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle;
using Ostrel.Game.Ui.Results;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>Cheers for the winner, then both choose their teams again.</summary>
[WindowName(QmrOMatKXUiConfig.Window.QmrOMatWinLoseWindow)]
public sealed class QmrOMatWinLoseController : GameWindow<QmrOMatWinLoseController, WinLoseController.WinLoseParams, WinLoseView>
{
    private const string OnAnimationEnd = nameof(OnAnimationEnd);

    public AnimationHelpController winCntr = null!;
    public AnimationHelpController loseCntr = null!;

    protected override void Show()
    {
        var status = Param.BattleResult.Status;
        View.Initialize(status, Wins("Player1"), Wins("Player2"));
        // The result is seen from Player1: any status but Won plays the other animation.
        var shown = status == ResultStatus.Won ? winCntr : loseCntr;
        var outro = new ClipMoments(this, (OnAnimationEnd, BeginNextRound));
        // Connected before Play, so that the end of the clip finds its listener.
        shown.OnAnimEnd += () => outro.Reach(OnAnimationEnd);
        outro.Play(shown.Get<Animator>(), "Outro");
    }

    private string Wins(string player) => Text("STR_ARCADE_WINS", "player", player);

    private void BeginNextRound()
    {
        QmrOMatVersusController.Open(null);
        Close();
    }
}
