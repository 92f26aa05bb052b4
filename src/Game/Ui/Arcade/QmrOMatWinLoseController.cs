using Ostrel.Engine.Animation;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Resources;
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
        ((QmrOMatWinLoseView)View).Initialize(status, Context.TextManager);
        var shown = status == ResultStatus.Won ? winCntr : loseCntr;
        var outro = new ClipMoments(this, (OnAnimationEnd, BeginNextRound));
        shown.OnAnimEnd += () => outro.Reach(OnAnimationEnd);
        outro.Play(shown.Get<Animator>(), "Outro");
    }

    private void BeginNextRound()
    {
        Context.WindowManager.OpenWindow(QmrOMatKXUiConfig.Window.QmrOMatVersusWindow);
        Close();
    }
}

public sealed class QmrOMatWinLoseView : Window
{
    public SceneObject winSprite = null!;
    public SceneObject loseSprite = null!;
    public Label lblVicotry = null!;
    public Label lblDefeat = null!;

    public void Initialize(ResultStatus status, ITextManager texts)
    {
        winSprite.ActiveSelf = status == ResultStatus.Won;
        loseSprite.ActiveSelf = status != ResultStatus.Won;
        lblVicotry.Text = texts.GetText("STR_ARCADE_WINS", "player", "Player1").ToUpperInvariant();
        lblDefeat.Text = (status == ResultStatus.Draw ? texts.GetText("STR_DRAW") : texts.GetText("STR_ARCADE_WINS", "player", "Player2")).ToUpperInvariant();
    }
}
