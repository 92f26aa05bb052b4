/*
 * Keeps both pages of the board in step with the user's quests. Visit checks the lock before
 * opening; Show then connects the pages' claims and presses to QuestsUtils and QuestWindow.
 * Progress, a daily reset and a change of language all lead to Refresh, which reloads the model,
 * passes it to both pages and counts the waiting rewards. The number of claimed quests is
 * remembered between refreshes to notice a new claim.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>The quest board under its roof: main quests on one page, those of the day on the other.</summary>
public sealed class QuestsLandingWindow : WindowBookmarkController<QuestsLandingWindow>
{
    private const int DailyPage = 0;
    private const int MainPage = 1;

    private readonly QuestsModel model = new();
    /// <summary>
    /// Claimed quests of both pages together, as of the last Refresh.
    /// </summary>
    private int claimed;

    public MainQuestsController mainQuests = null!;
    public DailyQuestsController dailyQuests = null!;

    /// <summary>How many rewards wait on each page.</summary>
    public Label mainCount = null!;

    public Label dailyCount = null!;
    public SceneObject owl = null!;
    public CButton BtnBack = null!;

    /// <summary>Opens the board, or tells when there will be quests.</summary>
    public static void Visit()
    {
        if (!Root.User.AreQuestsUnlocked)
        {
            UiMessageBox.OpenMessage(Root.Instance.Text.GetText("STR_LOCKED"), UiHelper.GetUnlockText(Root.User.Data.Globals.QuestsLockedLevelOrMission, "STR_UNLOCK_AFTER_MISSION_TEMP"));
            return;
        }

        ShopErrand.Forget(KXUiConfig.Window.QuestsLandingWindow);
        Open();
    }

    protected override void Show()
    {
        KeepHudInSight();
        BtnBack.Clicked += Close;
        mainQuests.OnQuestClaim += QuestsUtils.Claim;
        dailyQuests.OnQuestClaim += QuestsUtils.Claim;
        mainQuests.Pressed += static quest => QuestWindow.Open(quest.Def);
        dailyQuests.Pressed += static quest => QuestWindow.Open(quest.Def);
        dailyQuests.OnDailyReset += Refresh;
        // This event belongs to the user and not to the window, so OnDestroyed must unsubscribe.
        Context.User.Events.OnQuestProgressUpdated += Refresh;
        Refresh();
        ShowPage(Context.User.IsQuestTypeCompleted(QuestDefinition.Main) ? MainPage : DailyPage);
    }

    public override void LanguageChanged(string locale) => Refresh();

    protected override void OnDestroyed()
    {
        // There may be no user left by the time the window goes.
        if (Context.User is { } user) user.Events.OnQuestProgressUpdated -= Refresh;
    }

    private void Celebrate()
    {
        const float surprise = 0.5f;
        Context.SoundManager.PlaySfx("NoteTear");
        Context.SoundManager.PlaySfx("QuestClaimed");
        var place = owl.Rect.AnchoredPosition;
        // The sine takes the owl from 0 up to 22 at the middle of the hop and back to 0, so she
        // lands where she sat. She hoots only after that.
        owl.Tween(0, 1, 0.3f, way => owl.Rect.AnchoredPosition = place + new Vector2(0, 22 * MathF.Sin(way * MathF.PI))).Delay(surprise).Then(() => Context.SoundManager.PlaySfx("Hoot"));
    }

    private void Refresh()
    {
        model.Load(Context.User);
        var nowClaimed = model.ClaimedMainQuests.Count + model.ClaimedDailyQuests.Count;
        // From 3 claimed to 4 is a celebration; an equal or smaller number, as when daily quests
        // are replaced, is none. As claimed starts at 0, the count alone would take old claims for
        // new on the first refresh, hence the look at the state.
        if (View.CurrentState == Window.State.Open && nowClaimed > claimed) Celebrate();
        // Only after the comparison, which needs the old number.
        claimed = nowClaimed;
        mainQuests.Init(model.ActiveMainQuests, model.ClaimedMainQuests);
        dailyQuests.Init(model.ActiveDailyQuests, model.ClaimedDailyQuests);
        ShowCount(mainCount, model.ActiveMainQuests);
        ShowCount(dailyCount, model.ActiveDailyQuests);

        static void ShowCount(Label label, List<QuestsModel.QuestProgress> quests)
        {
            // Counts what is finished but not yet claimed: 5 active quests with 2 completed show
            // 2. At 0 the label's parent is hidden with it.
            var count = quests.Count(static quest => quest.IsCompleted);
            label.Text = $"{count}";
            label.Object.Parent!.ActiveSelf = count > 0;
        }
    }
}
