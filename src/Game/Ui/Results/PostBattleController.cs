/*
 * Shows the outcome of a battle for crowns. Show fills a score item for each player, picks the
 * hint, the rematch button and the reward list by status, and hooks the buttons. The crowns are
 * played in once the window has finished opening, while the reward list runs on its own and waits
 * for the reply to settle. OK waits for that same reply before ContinueAction is raised; a rematch
 * raises its action at once. The view only holds references, which the controller and the two
 * score items change.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Ui.Arena.Chests;

namespace Ostrel.Game.Ui.Results;

/// <summary>The result of a battle for crowns: both players, and what each has won.</summary>
public sealed class PostBattleController : GameWindow<PostBattleController, PostBattleController.Params, PostBattleView>
{
    public ScoreItem playerScoreItem = null!;
    public ScoreItem enemyScoreItem = null!;

    public Template RewardItemTemplate { get; set; } = null!;

    /// <summary>
    /// With the defaults, a 3:1 victory reaches the winner's label after about 1.8 seconds: 0.2 to
    /// begin, 3 × 0.3 for the first crowns, 0.2 between the players, 0.3 for the other crown and
    /// 0.2 before the label.
    /// </summary>
    public PostBattleAnimationSettings AnimationSettings { get; set; } = new();

    private ResultStatus Status => Param.BattleResult.Status;

    private PreBattleModel Battle => Param.BattleResult.PostBattleModel.InputBattleParams;

    /// <summary>
    /// Influences the choice of hint, rules out a rematch, and is required for the reward list.
    /// </summary>
    private bool IsArenaFight => Battle.IsForTrophies(Context.User);

    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        var (user, texts) = (Context.User, Context.TextManager);
        playerScoreItem.Init(TextUtils.OwnName, user.Customization, isPlayer: true, Param.BattleResult.PostBattleModel.Reply.Chest.Trophies);
        enemyScoreItem.Init(Param.EnemyName, Param.EnemyLook, isPlayer: false, trophies: 0);
        // The parent is switched rather than the label, so whatever else sits under it disappears
        // with the text.
        View.titleLabel.Object.Parent!.ActiveSelf = Status == ResultStatus.Draw;
        View.lblLoseHint.Enabled = Status == ResultStatus.Lost;
        if (Status == ResultStatus.Lost)
        {
            var hints = new LoseHints(user);
            View.lblLoseHint.Text = texts.GetText(LoseHints.TextOf(hints.Choose(UiHelper.IsShopFreeItemReady(), IsArenaFight, Random.Shared)));
        }

        // The "or" belongs to the pattern, so this reads: lost, and the mode is Pve or Pvp, and it
        // was no arena fight.
        View.rematchButton.Object.ActiveSelf = Status == ResultStatus.Lost && Battle.Mode is BattleModes.Pve or BattleModes.Pvp && !IsArenaFight;
        View.rematchButton.Clicked += () => Param.RematchAction.Raise();
        View.okButton.Clicked += () => StartTask(Continue());
        View.OpenFinished += _ => StartTask(StartAnimatedIntro());
        if (Status == ResultStatus.Won && IsArenaFight) StartTask(ShowRewards());
    }

    private IEnumerator<Wait> Continue()
    {
        // Hidden before the wait, so that a second click cannot start this again and raise
        // ContinueAction twice.
        View.pnlButtons.ActiveSelf = false;
        yield return Wait.For(StartTask(Param.BattleResult.PostBattleModel.Reply.Await()));
        Param.ContinueAction.Raise();
    }

    /// <summary>No other screen tells what a victory in the arena has brought.</summary>
    private IEnumerator<Wait> ShowRewards()
    {
        var reply = Param.BattleResult.PostBattleModel.Reply;
        // The chest's coins and slot are read only after this, since this coroutine may start
        // before the reply is there.
        yield return Wait.Until(() => reply.IsSettled);
        var won = reply.Chest;
        if (won.SC > 0) Add(Context.ResourceManager.Load<Sprite>("Sprites/Ui/i-coin"), $"+{TextUtils.GetNumberWithSpacing(won.SC)}");
        // The reply names only the slot; the chest itself is looked up in the user's data. If the
        // slot holds none, no item is added.
        if (YVChestSlotData.Of(Context.User, won.SlotId, Clock.UnixMilliseconds).Chest is { } chest) Add(UiHelper.GetChestIcon(chest.ChestType), TextUtils.GetChestType(chest.ChestType));

        void Add(Sprite? picture, string text) => RewardItemTemplate.Make(View.rewardItemsContainer).Get<PostBattleRewardItem>()!.Show(picture, text);
    }

    /// <summary>The winner's crowns come first; after a draw both come together.</summary>
    private IEnumerator<Wait> StartAnimatedIntro()
    {
        var (own, other) = (Param.BattleResult.PlayerCrowns, Param.BattleResult.EnemyCrowns);
        // A flipped record counts from the other side. Crowns stored as 1 and 3 become 3 for the
        // player and 1 for the enemy, so each score item gets its own number.
        if (Param.BattleResult.PostBattleModel.BattleRecord is { FlippedSides: true }) (own, other) = (other, own);
        yield return Wait.Seconds(AnimationSettings.AfterMainAnimationDelay);
        // Unless it is a draw, first is the winner; the label at the end relies on this.
        var (first, second) = Status == ResultStatus.Lost ? (enemyScoreItem, playerScoreItem) : (playerScoreItem, enemyScoreItem);
        // The handle is kept so that a decided battle can wait for the first count. After a draw
        // nobody waits for it, and the second count starts right away.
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

    /// <summary>In the hint's place after a victory.</summary>
    public SceneObject rewardItemsContainer = null!;

    public SceneObject pnlButtons = null!;
    public CButton okButton = null!;
    public CButton rematchButton = null!;
}
