/*
 * Shows the quest in Param with a fixed set of task rows, filled from the user's progress. Show
 * wires the buttons, draws the reward once, since it depends on Param alone, and listens for
 * progress; from then on Refresh redraws the texts and rows. When the user has no progress for
 * this quest any more, Refresh closes the window instead.
 */
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>One quest taken off the board: all its tasks, the way to where they are done, and what it gives.</summary>
public sealed class QuestWindow : GameWindow<QuestWindow, QuestDefinition>
{
    public Label lblName = null!;

    /// <summary>What those who hung it up have to say about it.</summary>
    public Label lblStory = null!;

    /// <summary>More than any quest has.</summary>
    public List<QuestTaskController> Tasks { get; set; } = [];

    public SceneObject coins = null!;
    public Label lblCoins = null!;
    public SceneObject gems = null!;
    public Label lblGems = null!;
    public Image imgChest = null!;
    public SceneObject pnlCard = null!;
    public RewardCards card = null!;
    public CButton BtnClaim = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += Close;
        BtnClaim.Clicked += () =>
        {
            Close();
            QuestsUtils.Claim(Param);
        };
        for (var i = 0; i < Tasks.Count; i++)
        {
            // The lambdas need a copy of their own: they share the loop's i, which equals
            // Tasks.Count by the time anyone clicks.
            var index = i;
            Tasks[i].BtnGo.Clicked += () => QuestsUtils.GoToQuestTask(Tasks[index].Task);
            Tasks[i].BtnSkip.Clicked += () => Skip(index);
        }

        ShowReward();
        Context.User.Events.OnQuestProgressUpdated += Refresh;
        Refresh();
    }

    public override void LanguageChanged(string locale) => Refresh();

    protected override void OnDestroyed()
    {
        // Taken back here, or the user's event would go on calling a window that is gone.
        if (!Root.IsQuitting) Context.User.Events.OnQuestProgressUpdated -= Refresh;
    }

    /// <summary>The quests of a day can go while the player reads.</summary>
    private void Refresh()
    {
        if (Context.User.GetQuestProgress(Param.Id) is not { } running)
        {
            // Closes only from the open state; in any other the texts are just left alone.
            if (View.CurrentState is Window.State.Open) Close();
            return;
        }

        lblName.Text = Text(Param.QuestNameID);
        lblStory.Text = Text(Param.QuestDescID);
        BtnClaim.Object.ActiveSelf = Context.User.IsQuestCompleted(Param.Id);
        for (var i = 0; i < Tasks.Count; i++)
        {
            // Rows beyond the quest's tasks are hidden: with 2 tasks and 5 rows, the last 3 go. A
            // quest without a task list hides them all.
            Tasks[i].Object.ActiveSelf = i < (Param.Tasks?.Count ?? 0);
            // A task for which no progress is recorded yet counts as 0.
            if (Tasks[i].Object.ActiveSelf) Tasks[i].UpdateQuestData(Param.Tasks![i], running.TaskProgress.ElementAtOrDefault(i));
        }
    }

    private void ShowReward()
    {
        lblCoins.Text = $"x{Param.RewardSC}";
        lblGems.Text = $"x{Param.RewardHC}";
        coins.ActiveSelf = Param.RewardSC > 0;
        gems.ActiveSelf = Param.RewardHC > 0;
        imgChest.Sprite = QuestBaseItem.GetChestIcon(Param.RewardChest);
        imgChest.Object.ActiveSelf = imgChest.Sprite is not null;
        // The card goes through a Reward because RewardCards draws from one; if nothing comes of
        // it, the panel is hidden.
        var cards = new Reward();
        cards.AddCard(Param.RewardCard, Param.RewardAmount);
        pnlCard.ActiveSelf = cards.HasReward;
        card.Show(cards, UserStatusData.BeforeLastReply(Context.User));
    }

    /// <summary>
    /// The request sits in the action handed to Purse.Pay and names the task by its row, so rows
    /// and Param.Tasks must keep the same order.
    /// </summary>
    private void Skip(int task) =>
        Purse.Pay(Tasks[task].SkipCost, () => Context.User.Actions.SkipQuestTask(Param.Id, task).Covered());
}
