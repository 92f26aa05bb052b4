using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;

namespace Ostrel.Game.Ui.Results;

/// <summary>The result of a battle for crowns: both players, and what each has won.</summary>
public sealed class PostBattleController : GameWindow<PostBattleController, PostBattleController.Params, PostBattleView>
{
    public ScoreItem playerScoreItem = null!;
    public ScoreItem enemyScoreItem = null!;

    public PostBattleAnimationSettings AnimationSettings { get; set; } = new();

    private ResultStatus Status => Param.BattleResult.Status;

    private PreBattleModel Battle => Param.BattleResult.PostBattleModel.InputBattleParams;

    private bool IsArenaFight => Battle.IsForTrophies(Context.User);

    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        var (user, texts) = (Context.User, Context.TextManager);
        playerScoreItem.Init(TextUtils.OwnName, user.Customization, isPlayer: true, Param.BattleResult.PostBattleModel.Reply.Chest.Trophies);
        enemyScoreItem.Init(Param.EnemyName, Param.EnemyLook, isPlayer: false, trophies: 0);
        View.titleLabel.Object.Parent!.ActiveSelf = Status == ResultStatus.Draw;
        View.lblLoseHint.Enabled = Status == ResultStatus.Lost;
        if (Status == ResultStatus.Lost)
        {
            var hints = new LoseHints(user);
            View.lblLoseHint.Text = texts.GetText(LoseHints.TextOf(hints.Choose(UiHelper.IsShopFreeItemReady(), IsArenaFight, Random.Shared)));
        }

        View.rematchButton.Object.ActiveSelf = Status == ResultStatus.Lost && Battle.Mode is BattleModes.Pve or BattleModes.Pvp && !IsArenaFight;
        View.rematchButton.Clicked += () => Param.RematchAction.Raise();
        View.okButton.Clicked += () => StartTask(Continue());
        View.OpenFinished += _ => StartTask(StartAnimatedIntro());
    }

    private IEnumerator<Wait> Continue()
    {
        View.pnlButtons.ActiveSelf = false;
        yield return Wait.For(StartTask(Param.BattleResult.PostBattleModel.Reply.Await()));
        Param.ContinueAction.Raise();
    }

    /// <summary>The winner's crowns come first; after a draw both come together.</summary>
    private IEnumerator<Wait> StartAnimatedIntro()
    {
        var (own, other) = (Param.BattleResult.PlayerCrowns, Param.BattleResult.EnemyCrowns);
        if (Param.BattleResult.PostBattleModel.BattleRecord.FlippedSides) (own, other) = (other, own);
        yield return Wait.Seconds(AnimationSettings.AfterMainAnimationDelay);
        var (first, second) = Status == ResultStatus.Lost ? (enemyScoreItem, playerScoreItem) : (playerScoreItem, enemyScoreItem);
        var counting = first.StartTask(first.SetCrownsWithAnimation(first == playerScoreItem ? own : other, AnimationSettings.CrownsDelay));
        if (Status != ResultStatus.Draw)
        {
            yield return Wait.For(counting);
            yield return Wait.Seconds(AnimationSettings.PlayerEnemyCrownsDelay);
        }

        yield return Wait.For(second.StartTask(second.SetCrownsWithAnimation(second == playerScoreItem ? own : other, AnimationSettings.CrownsDelay)));
        yield return Wait.Seconds(AnimationSettings.WinnerLabelDelay);
        if (Status != ResultStatus.Draw) first.ShowWinner(Text("STR_WINNER"));
    }

    public sealed record Params(BattleResult BattleResult)
    {
        public string EnemyName { get; init; } = "";

        public CustomizationConfig EnemyLook { get; init; } = new();

        public Action? ContinueAction { get; init; }

        public Action? RematchAction { get; init; }
    }
}

/// <summary>Seconds between the steps of the screen's opening.</summary>
public sealed record PostBattleAnimationSettings
{
    public float AfterMainAnimationDelay { get; init; } = 0.2f;

    /// <summary>After each crown.</summary>
    public float CrownsDelay { get; init; } = 0.3f;

    public float PlayerEnemyCrownsDelay { get; init; } = 0.2f;

    public float WinnerLabelDelay { get; init; } = 0.2f;
}

public sealed class PostBattleView : Window
{
    /// <summary>Only a draw is called out; a winner bears his own label.</summary>
    public Label titleLabel = null!;

    public Label lblLoseHint = null!;
    public SceneObject pnlButtons = null!;
    public CButton okButton = null!;
    public CButton rematchButton = null!;
}
