/*
 * Plays the screen after an arena victory: rewards are counted row by row, the chest is shown, and
 * the player goes on to a fight or back home. Show takes the rewards from the reply, works out the
 * level and XP from before the battle, hooks the buttons and starts the sequence. The pauses
 * within the rows go through one shared SkippableWaits, and its Skipped flag also leaves out the
 * counting. Leaving passes through an ad interruption, then opens the level-up window if the level
 * has risen above levelBefore, or else loads the next scene directly.
 */
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Arena;
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Arena.Live;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Results;

/// <summary>After a victory in the arena: counts what it has brought, one thing after the other, and offers the next fight.</summary>
[WindowName(KXUiConfig.Window.WinEndlessWindow)]
public sealed class WinEndlessController : GameWindow<WinEndlessController, BattleResult, WinEndlessView>
{
    /// <summary>From one reward down to the next.</summary>
    private const float RowStep = 64;

    private ChestData rewardData = new();
    private SkippableWaits waits = null!;

    /// <summary>The player's level before the battle.</summary>
    private int levelBefore;

    /// <summary>
    /// Set by the first click on either button and not reset, so the window is left only once.
    /// </summary>
    private bool isLeaving;

    public UnitXpBarController playerXpBarController = null!;

    /// <summary>
    /// Seconds for counting coins. With the defaults their row takes 2 + 1.5 + 0.5 = 4 seconds
    /// unless skipped, and any other row 3.
    /// </summary>
    public float CoinsCntAnimTimer { get; set; } = 2;

    public float XpTrophyCntAnimTimer { get; set; } = 1;

    /// <summary>
    /// How long a counted row stays large; the bump plays at the start of this time.
    /// </summary>
    public float BumpAnimTimer { get; set; } = 1.5f;

    /// <summary>
    /// Used both for shrinking the row and for the pause before the next one, so the next row
    /// starts when this one is back at its size.
    /// </summary>
    public float FadeOutAnimTimer { get; set; } = 0.5f;

    /// <summary>Whoever has fought a friend for fun would like to do so again.</summary>
    private UserInfo? Friend => View.forFun.ActiveSelf && Param.PostBattleModel.InputBattleParams is { Mode: BattleModes.Sync, Opponent: { } opponent } ? opponent : null;

    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        rewardData = Param.PostBattleModel.Reply.Chest;
        waits = new SkippableWaits(Clock);
        SetXpBar();
        View.hero.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
        View.BtnOK.Clicked += () => OnOkClick(goToNextMission: true);
        // Without trophies and with the arena still locked there is no next fight to offer, so
        // only the way to the map remains.
        View.BtnOK.Object.ActiveSelf = rewardData.Trophies > 0 || Context.User.IsArenaUnlocked;
        View.BtnMap.Clicked += () => OnOkClick(goToNextMission: false);
        View.BtnSkipSequence.Clicked += waits.Skip;
        StartTask(RunAnimSequence());
    }

    /// <summary>Where the player stood before he gained so much, reckoned back through the levels.</summary>
    public static (int Level, int Xp) GetXpBefore(IUser user, int gained)
    {
        // Missing is the part of the gain that the current level does not cover. At level 5 with
        // 30 XP after gaining 100, it is 70. If level 4 needs 200, one step back makes it -130, so
        // the result is level 4 with 130 XP; 130 + 100 is indeed 200 + 30.
        var (level, missing) = (user.Level, gained - user.CurrentXp);
        while (missing > 0 && level > 1) missing -= user.Data.UserLevels[--level - 1].XPNeeded;
        // A positive rest can remain only at level 1, where the XP is held at 0.
        return (level, Math.Max(0, -missing));
    }

    private void SetXpBar()
    {
        playerXpBarController.InjectUiContext(Context);
        levelBefore = Context.User.Level;
        if (levelBefore >= Context.User.Data.Globals.MaxOstrelLevel)
        {
            playerXpBarController.SetFullBar();
        }
        else
        {
            (levelBefore, var xp) = GetXpBefore(Context.User, rewardData.UserXp);
            // The bar starts from the old XP and is told the gain; it moves only when the sequence
            // reaches the XP row.
            playerXpBarController.Init(xp, rewardData.UserXp, levelBefore);
            playerXpBarController.OnLevelUp += SetLevel;
        }

        // The label starts at the old level, and OnLevelUp raises it while the bar fills.
        SetLevel(levelBefore);
    }

    private void SetLevel(int level) => View.lblLevel.Text = Text("STR_LEVEL", "value", $"{level}");

    private IEnumerator<Wait> RunAnimSequence()
    {
        yield return Wait.Seconds(0.5f);
        // The order here is the order of the rows. Kinds with a count of 0 are dropped, so they
        // take neither time nor space.
        var rewards = new (RewardCounter Counter, int Count, float Time)[]
        {
            (View.pnlXp, rewardData.UserXp, XpTrophyCntAnimTimer),
            (View.pnlCoins, rewardData.SC, CoinsCntAnimTimer),
            (View.pnlGems, rewardData.HC, XpTrophyCntAnimTimer),
            (View.pnlTrophies, rewardData.Trophies, XpTrophyCntAnimTimer),
        }.Where(static reward => reward.Count > 0).ToList();
        // Must be set before Friend is read, because Friend is null unless this object is active.
        View.forFun.ActiveSelf = rewards.Count == 0;
        if (Friend is not null) View.BtnOK.Object.InChildren<Label>(includeInactive: true)!.Text = Text("STR_REMATCH");
        for (var i = 0; i < rewards.Count; i++)
        {
            var (counter, count, time) = rewards[i];
            // Centres the rows around zero: three rewards stand at 64, 0 and -64, four at 96, 32,
            // -32 and -96.
            counter.Transform.LocalPosition = new Vector3(0, ((rewards.Count - 1) / 2f - i) * RowStep, 0);
            // After a skip, counting and bump are left out, but Settle still runs for each reward,
            // so its row appears with the full amount.
            if (!waits.Skipped) counter.Count(count, time, OnParticleFinishBump);
            if (counter == View.pnlXp) playerXpBarController.StartAnimation();
            yield return waits.Seconds(time);
            if (!waits.Skipped) counter.Bump();
            yield return waits.Seconds(BumpAnimTimer);
            counter.Settle(count, FadeOutAnimTimer);
            yield return waits.Seconds(FadeOutAnimTimer);
        }

        ShowChest();
        View.pnlButtons.ActiveSelf = true;
        View.BtnSkipSequence.Object.ActiveSelf = false;
    }

    /// <summary>Where he had a place for one, it waits for him in the arena.</summary>
    private void ShowChest()
    {
        // The chest comes from the user's slot. If there is none, the picture is not switched on
        // and no sound is played.
        var place = rewardData.SlotId;
        if (YVChestSlotData.Of(Context.User, place, Clock.UnixMilliseconds).Chest is not { } chest) return;
        View.chest.Sprite = UiHelper.GetChestPicture(chest.ChestType);
        View.chest.Object.ActiveSelf = true;
        Context.SoundManager.PlaySfx("ChestImpact");
    }

    private void OnParticleFinishBump()
    {
        View.profileAnimator.SetTrigger("Bump");
        Context.SoundManager.PlaySfx("LevelUp");
    }

    private void OnOkClick(bool goToNextMission)
    {
        if (isLeaving) return;
        isLeaving = true;
        View.pnlButtons.ActiveSelf = false;
        AdHelper.Interrupt(AdPlaces.INT_EndlessMode, () => Leave(goToNextMission));
    }

    private void Leave(bool goToNextMission)
    {
        // The level-up window is tried only after a rise in level. If it does not open, the code
        // goes on to the normal change of scene below.
        if (levelBefore < Context.User.Level && OpenLevelUp(goToNextMission))
        {
            // Whoever changes the scene from there takes this window along.
            DestroyOnSceneLoad = true;
            return;
        }

        // Used only on the way to the next fight, where it runs once the arena scene has loaded: a
        // rematch with the friend, or else the next arena fight.
        Action fightOn = Friend is { } friend ? () => PlayTogether.Start((friend.Key, TextUtils.GetPlayerName(friend))) : YVArenaContentController.FightOn;
        if (goToNextMission) SceneUtils.LoadSceneTransparent(ObjectNames.MainFrame.YVArena, Name, skipFade: true, onFinished: fightOn);
        else SceneUtils.LoadSceneTransparent(UiManager.HomeSection, Name, skipFade: true);
    }

    /// <summary>That window leads on.</summary>
    private bool OpenLevelUp(bool goToNextMission) =>
        OstrelLevelUpController.Open(new()
        {
            OpenAfter = OstrelLevelUpController.OpenAfter.PVP,
            GoToNextMission = goToNextMission,
            FromLevel = levelBefore,
        }) is not null;
}

public sealed class WinEndlessView : Window
{
    public Label lblLevel = null!;
    public AvatarFigure hero = null!;

    /// <summary>What he has won for the arena's fence.</summary>
    public Image chest = null!;

    /// <summary>The player's portrait; it nods when something arrives.</summary>
    public Animator profileAnimator = null!;

    /// <summary>
    /// Each counter hides itself when created and appears through Count or Settle, so a reward that
    /// was not won stays unseen.
    /// </summary>
    public RewardCounter pnlXp = null!;
    public RewardCounter pnlCoins = null!;
    public RewardCounter pnlGems = null!;
    public RewardCounter pnlTrophies = null!;
    /// <summary>
    /// Also serves as state: Friend reads whether it is active to decide if a rematch is offered.
    /// </summary>
    public SceneObject forFun = null!;
    public SceneObject pnlButtons = null!;
    public CButton BtnOK = null!;
    public CButton BtnMap = null!;
    public CButton BtnSkipSequence = null!;
}
