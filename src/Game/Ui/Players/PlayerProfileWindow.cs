/*
 * Fills the player's own profile from the live user once, in Show, and wires each button to the
 * window it opens. Only the name and the figure follow later changes: Show registers ShowName and
 * ShowFigure as listeners, and OnDestroyed takes them off again. Level, deck and counts stay as
 * they were when the window opened.
 */
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home.Profile;
using Ostrel.Game.Ui.Home.Tailor;
using Ostrel.Game.Ui.Studio;

namespace Ostrel.Game.Ui.Players;

/// <summary>The player at home: who he is, what he has achieved, and the deck that he fights with.</summary>
public sealed class PlayerProfileWindow : GameWindow<PlayerProfileWindow>
{
    public AvatarFigure SprCharacter = null!;
    public Label lblName = null!;
    public SceneObject vipBagde = null!;
    public Label lblAccountIDNumber = null!;
    public Label lblLevel = null!;
    public Label lblXP = null!;
    public RectTransform imgXpBarFill = null!;
    public Label lblHP = null!;
    public Label lblAttack = null!;
    public Label lblPvpBattlesWonCnt = null!;
    public Label lblUnitKillsCnt = null!;
    public Label lblCardsObtainedCnt = null!;
    public DeckLine cards = null!;
    public CButton BtnChangeName = null!;
    public CButton BtnCustomize = null!;
    public CButton BtnInvite = null!;
    public CButton BtnPromoCode = null!;
    public CButton BtnAchievements = null!;
    public CButton BtnRewardLog = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var user = Context.User;
        ShowName();
        lblAccountIDNumber.Text = user.Id;
        lblPvpBattlesWonCnt.Text = TextUtils.GetNumberWithSpacing(user.Progress.PvpBattlesWon);
        lblUnitKillsCnt.Text = TextUtils.GetNumberWithSpacing(user.Progress.MinionsKilled);
        // Cards owned against units that are in the game, leaving out ids that begin with "MB_":
        // 40 cards and 120 such units give "40/120".
        lblCardsObtainedCnt.Text = $"{user.Cards.Count}/{user.Data.Units.Values.Count(static unit => unit.InTheGame && !unit.Id.StartsWith("MB_", StringComparison.Ordinal))}";
        cards.Show(user.GetTeam(user.Teams.CurrentTeam).OfType<CardInfo>());
        ShowLevel();

        BtnChangeName.Clicked += static () => PlayerNameWindow.Open();
        BtnCustomize.Clicked += static () => CustomisationWindow.Open();
        BtnInvite.Object.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.AppInvites);
        BtnInvite.Clicked += static () => InviteWindow.Open();
        // The setting holds a mission id here. When it is null or empty the button is seen at
        // once, otherwise only after that mission is finished.
        BtnPromoCode.Object.ActiveSelf = user.Data.Globals.AssetBundlesCheck is not { Length: > 0 } mission || user.IsMissionFinished(mission);
        BtnPromoCode.Clicked += static () => PromoCodeWindow.Open();
        BtnAchievements.Clicked += static () => AchievementsWindow.Open();
        BtnRewardLog.Clicked += static () => RewardLogWindow.Open();
        BtnBack.Clicked += Close;

        // The user and the dispatcher outlive this window, so each listener added here needs its
        // counterpart in OnDestroyed, or they would go on calling a destroyed window.
        user.Events.OnVisualChanged += ShowFigure;
        Root.Instance.UiManager.EventDispatcher.Register(Types.PlayerNameChanged, ShowName);
        ShowFigure();
        Context.SoundManager.PlaySfx("FireCrackle");
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting || Context is null) return;
        Context.User.Events.OnVisualChanged -= ShowFigure;
        Root.Instance.UiManager.EventDispatcher.Unregister(Types.PlayerNameChanged, ShowName);
    }

    /// <summary>
    /// The parameter is not read: it lets the same method serve as a listener and be called
    /// directly from Show.
    /// </summary>
    private void ShowName(string? changed = null)
    {
        lblName.Text = TextUtils.OwnName;
        vipBagde.ActiveSelf = Context.User.Vip;
    }

    private void ShowLevel()
    {
        var (user, data, texts) = (Context.User, Context.User.Data, Context.TextManager);
        var isHighest = user.Level >= data.Globals.MaxOstrelLevel;
        TextExt.Write(lblLevel, "STR_LEVEL_OF", "value", $"{user.Level}", "max", $"{data.Globals.MaxOstrelLevel}");
        lblXP.Text = isHighest ? texts.GetText("STR_UNIT_PROGRESS_MAX") : $"{user.CurrentXp}/{user.XpToNextLevel}";
        // The cast keeps the fraction, so 150 of 600 fills a quarter, and the lower bound of 1
        // prevents a division by zero.
        imgXpBarFill.FillTo(isHighest ? 1 : (float)user.CurrentXp / Math.Max(1, user.XpToNextLevel));
        // Level 1 is at index 0. A level beyond the table takes the last row: with 50 rows, level
        // 53 reads index 49.
        lblHP.Text = $"{data.UserLevels[Math.Min(user.Level, data.UserLevels.Count) - 1].Health}";
        // Hides the label's parent, and so everything beside the label too. A missing default
        // setting counts as switched off.
        lblAttack.Object.Parent!.ActiveSelf = data.CustomSettings.GetValueOrDefault(CustomSettings.Default)?.OstrelAttacks is { Enabled: true };
        lblAttack.Text = $"{data.Utils.ScaleCharacterAttack(user.Level)}";
    }

    private void ShowFigure() => SprCharacter.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
}
