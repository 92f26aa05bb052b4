/*
 * Celebrates a level that the player's data already contains, then takes him on. Show has
 * OstrelLevelUpLoader reckon the gains, has the view write the numbers as they were before, and
 * only then starts the routine that counts each gain up; that order matters, since the routine
 * walks the list which SetDataForUpgrade fills. Controller and view share one SkippableWaits: the
 * routine waits on it and the click handler skips it. A later click closes the window or loads the
 * next scene, according to the parameters.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Figures.Panels;
using Ostrel.Game.Ui.Arena;
using static Ostrel.Game.Ui.Rewards.OstrelLevelUpLoader;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>Celebrates a new level of the player, and leads on from where he has reached it.</summary>
[WindowName(KXUiConfig.Window.NewOstrelLevelUpWindow)]
public sealed class OstrelLevelUpController : GameWindow<OstrelLevelUpController, OstrelLevelUpController.OstrelLvlUpParams, OstrelLevelUpView>
{
    private const int AboveWindow = 60;

    private SkippableWaits waits = null!;

    /// <summary>Where the player goes from here.</summary>
    public enum OpenAfter
    {
        /// <summary>Back to the map.</summary>
        PVE = 0,

        /// <summary>To the next fight in the arena, or home.</summary>
        PVP = 1,

        /// <summary>Nowhere.</summary>
        OTHER = 2,
    }

    protected override void Show()
    {
        waits = new SkippableWaits(Clock);
        // Counts each level passed: from level 3 to 5, the coins and gems of levels 4 and 5 are
        // summed.
        var data = Load(Context.User, Param.FromLevel);
        View.SetDataForUpgrade(data, Context);
        View.BtnContinue.Clicked += OnContinue;
        View.BtnFigure.Clicked += View.OstrelUiSprite.Get<UiSprite>()!.OnClick;
        StartTask(View.StartAnimsRoutine(Context, waits));
        // Taken from the window's own canvas, so that the figure keeps its distance above it at
        // whatever order the window lies.
        View.OstrelUiSprite.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder + AboveWindow);
    }

    /// <summary>The first click shows all that is still to come, the next one leaves. Those that were meant for the screen before do nothing.</summary>
    private void OnContinue()
    {
        if (View.CurrentState != Window.State.Open) return;
        // Skipped is asked as well, because the routine may still be running after a skip; without
        // it a second click could not leave.
        if (View.IsAnimRunning && !waits.Skipped)
        {
            waits.Skip();
            return;
        }

        if (Param.OpenAfter == OpenAfter.OTHER)
        {
            Close();
        }
        else
        {
            // PVP without GoToNextMission leads to the home section with StayOnMap and no FightOn;
            // PVE goes to the battle section either way, and the flag only decides whether
            // StayOnMap is passed.
            var toArena = Param.OpenAfter == OpenAfter.PVP && Param.GoToNextMission;
            SceneUtils.LoadSceneWithSplash(
                toArena ? ObjectNames.MainFrame.YVArena : Param.OpenAfter == OpenAfter.PVP ? UiManager.HomeSection : ObjectNames.MainFrame.Battle,
                skipFade: true,
                data: Param.GoToNextMission ? null : SceneUtils.StayOnMap,
                onFinished: toArena ? YVArenaContentController.FightOn : null);
        }

        // Reached after OTHER too, so both windows are asked to close whichever way the player
        // leaves.
        Context.WindowManager.CloseWindow(KXUiConfig.Window.ChestRewardWindow);
        Context.WindowManager.CloseWindow(KXUiConfig.Window.WinEndlessWindow);
    }

    public sealed record OstrelLvlUpParams
    {
        public OpenAfter OpenAfter { get; init; }

        /// <summary>The next battle may open by itself.</summary>
        public bool GoToNextMission { get; init; }

        /// <summary>The level before; -1 is the one below the present.</summary>
        public int FromLevel { get; init; } = -1;
    }
}

public sealed class OstrelLevelUpView : Window
{
    /// <summary>
    /// Longer than the default StatsAnimTimer, so the next gain starts while the last 0.1 of the
    /// count before it still runs.
    /// </summary>
    private const float CountTime = 0.6f;

    /// <summary>
    /// In the order in which they are counted. Before excludes the gain, and Write formats every
    /// number on the way.
    /// </summary>
    private (Label Value, int Before, Label Label, int Gain, Func<int, string> Write)[] gains = [];

    public AvatarFigure OstrelUiSprite = null!;
    public Label OstrelLevelTxt = null!;
    public Label OstrelHeroNameTxt = null!;
    public Image imgXpBarFill = null!;
    public Label lblXP = null!;
    public Label StatHPNewValueTxt = null!;
    public Label StatHPAddonValueTxt = null!;
    public SceneObject AttackPanel = null!;
    public Label StatAttackNewValueTxt = null!;
    public Label StatAttackAddonValueTxt = null!;
    public SceneObject ResCoinsPanel = null!;
    public Label ResCoinsTxt = null!;
    public Label ResCoinsAddonTxt = null!;
    public SceneObject ResGemsPanel = null!;
    public Label ResGemsTxt = null!;
    public Label ResGemsAddonTxt = null!;

    /// <summary>All of the screen.</summary>
    public CButton BtnContinue = null!;

    /// <summary>Over the player's avatar.</summary>
    public CButton BtnFigure = null!;

    public float StartAnimTimer { get; set; } = 1.5f;

    public float StatsAnimTimer { get; set; } = 0.5f;

    /// <summary>Not all gains are seen yet.</summary>
    public bool IsAnimRunning { get; private set; }

    public void SetDataForUpgrade(DataForUpgrade data, UiContext context)
    {
        var (user, texts) = (context.User, context.TextManager);
        OstrelHeroNameTxt.Text = TextUtils.OwnName;
        OstrelLevelTxt.Text = texts.GetText("STR_LEVEL", "value", $"{data.LevelAfter}");
        SetXpBar(context);
        // The purse holds the reward already, so it is taken off again: with 1200 coins of which
        // 200 are new, the label starts at 1000 and counts to 1200.
        gains =
        [
            (StatHPNewValueTxt, data.HPBefore, StatHPAddonValueTxt, data.HPAddon, WriteStat),
            (StatAttackNewValueTxt, data.AttackBefore, StatAttackAddonValueTxt, data.AttackAddon, WriteStat),
            (ResCoinsTxt, user.SoftCurrency - data.Coins, ResCoinsAddonTxt, data.Coins, TextUtils.GetNumberWithSpacing),
            (ResGemsTxt, user.HardCurrency - data.Gems, ResGemsAddonTxt, data.Gems, TextUtils.GetNumberWithSpacing),
        ];
        foreach (var (value, before, label, gain, write) in gains)
        {
            value.Text = write(before);
            label.Text = $"+{gain}";
            label.Object.ActiveSelf = false;
        }

        // The loader gives 0 here when avatars do not strike, which hides the panel.
        AttackPanel.ActiveSelf = data.AttackBefore > 0;
        ResCoinsPanel.ActiveSelf = data.Coins > 0;
        ResGemsPanel.ActiveSelf = data.Gems > 0;
    }

    /// <summary>One gain after the other, each counted onto what was there.</summary>
    public IEnumerator<Wait> StartAnimsRoutine(UiContext context, SkippableWaits waits)
    {
        IsAnimRunning = true;
        context.SoundManager.PlaySfx("Player_levelup");
        yield return waits.Seconds(StartAnimTimer);
        foreach (var (value, before, label, gain, write) in gains)
        {
            // Nothing to count: the label stays hidden, the value stands as written, and no wait
            // is spent.
            if (gain <= 0) continue;
            label.Object.ActiveSelf = true;
            // Runs apart from the waits, so a count once begun takes its full time even after a
            // skip. Steps are rounded: 103.6 is written as 104.
            value.Object.Tween(before, before + gain, CountTime, count => value.Text = write((int)MathF.Round(count))).Ease(Eases.OutCubic);
            yield return waits.Seconds(StatsAnimTimer);
        }

        IsAnimRunning = false;
    }

    /// <summary>Health and attack have no gap, as on cards.</summary>
    private static string WriteStat(int number) => $"{number}";

    private void SetXpBar(UiContext context)
    {
        var user = context.User;
        var isMaxed = user.Level >= user.Data.Globals.MaxOstrelLevel;
        lblXP.Text = isMaxed ? context.TextManager.GetText("STR_UNIT_PROGRESS_MAX") : $"{user.CurrentXp}/{user.XpToNextLevel}";
        // The cast keeps the fraction, so 30 of 120 fills a quarter; Max guards against dividing
        // by zero, and the height of the anchor is left alone.
        imgXpBarFill.Rect.AnchorMax = new System.Numerics.Vector2(isMaxed ? 1 : Math.Clamp((float)user.CurrentXp / Math.Max(1, user.XpToNextLevel), 0, 1), imgXpBarFill.Rect.AnchorMax.Y);
    }
}
