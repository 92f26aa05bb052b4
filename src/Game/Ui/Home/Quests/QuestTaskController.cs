/*
 * Shows a task's text, count and buttons from what UpdateQuestData is given. Task is null before
 * its first call, so SkipCost may only be read afterwards.
 */
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>One task of a quest with how far it is.</summary>
public sealed class QuestTaskController : UiComponent
{
    public CButton BtnGo = null!;

    /// <summary>Only where the task can be bought off.</summary>
    public CButton BtnSkip = null!;

    public PriceView skipPrice = null!;
    public SceneObject CompletedCheckmark = null!;
    public Label LblTask = null!;

    public QuestDefinition.TaskDefinition Task { get; private set; } = null!;

    public Cost SkipCost => new() { Hard = Task.SkipPrice };

    public void UpdateQuestData(QuestDefinition.TaskDefinition task, int progress)
    {
        Task = task;
        // Progress past the goal is cut off: 7 of 5 reads (5/5) and counts as done. A task with a
        // count of 1 gets no figures.
        var done = Math.Min(progress, task.Count);
        var text = QuestsUtils.GetTaskDescription(task, Root.Instance.Text, out var hasShowBtn);
        LblTask.Text = task.Count > 1 ? $"{text} ({done}/{task.Count})" : text;
        CompletedCheckmark.ActiveSelf = done >= task.Count;
        BtnGo.Object.ActiveSelf = hasShowBtn && done < task.Count;
        // Needs a price above 0 and an unfinished task; without the button no price is drawn
        // either.
        BtnSkip.Object.ActiveSelf = task.SkipPrice > 0 && done < task.Count;
        if (BtnSkip.Object.ActiveSelf) skipPrice.Show(new Price(SkipCost));
    }
}
