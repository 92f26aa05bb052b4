using Ostrel.Engine.Animation;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Ui.Battle.Results;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>Cheers for the winner, then both choose their teams again.</summary>
public sealed class QmrOMatWinLoseController : WindowController
{
    private const string OnAnimationEnd = nameof(OnAnimationEnd);

    public AnimationHelpController winCntr = null!;
    public AnimationHelpController loseCntr = null!;

    public override void Init(object? param)
    {
        var status = ((WinLoseController.WinLoseParams)param!).BattleResult.Status;
        ((WinLoseView)View).Initialize(status, Wins("Player1"), Wins("Player2"));
        var shown = status == ResultStatus.Won ? winCntr : loseCntr;
        var outro = new ClipMoments(this, (OnAnimationEnd, BeginNextRound));
        shown.OnAnimEnd += () => outro.Reach(OnAnimationEnd);
        outro.Play(shown.Get<Animator>(), "Outro");
    }

    private string Wins(string player) => Text("STR_ARCADE_WINS", "player", player);

    private void BeginNextRound()
    {
        Context.WindowManager.OpenWindow(QmrOMatKXUiConfig.Window.QmrOMatVersusWindow);
        Close();
    }
}
