using System.Globalization;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A quest as it hangs on the board. A finished one is golden and has a button for its reward.</summary>
public abstract class QuestBaseItem : UiComponent
{
    /// <summary>Numbers and names in a text on paper.</summary>
    private const string Ink = "#B8400EFF";

    public CButton BtnWhole = null!;
    public CButton BtnClaim = null!;
    public Label lblDesc = null!;
    public Label lblProgress = null!;
    public SceneObject pnlProgress = null!;
    public RectTransform imgBarFill = null!;
    public SceneObject imgTick = null!;
    public SceneObject golden = null!;

    /// <summary>The player wants the reward.</summary>
    public event Action<QuestDefinition>? OnQuestClaim;

    /// <summary>He wants to know more about a quest that is not done yet.</summary>
    public event Action<QuestsModel.QuestProgress>? Pressed;

    public QuestsModel.QuestProgress QProgress { get; private set; } = null!;

    /// <param name="quest">What it shows from now on.</param>
    /// <param name="index">Its place in the list.</param>
    public virtual void Refresh(QuestsModel.QuestProgress quest, int index)
    {
        QProgress = quest;
        BtnClaim.Object.Name = $"BtnClaim_{index}";
        BtnWhole.Object.Name = $"BtnWhole_{index}";
        var task = quest.Def.Tasks?.FirstOrDefault();
        lblDesc.Text = task is null ? "" : QuestsUtils.GetTaskDescription(task, Root.Instance.Text, out _, Ink);
        var canClaim = quest.IsCompleted;
        BtnClaim.Object.ActiveSelf = golden.ActiveSelf = canClaim;
        BtnWhole.Interactable = !quest.IsClaimed;
        imgTick.ActiveSelf = quest.IsClaimed;
        pnlProgress.ActiveSelf = !quest.IsClaimed && !canClaim;
        if (pnlProgress.ActiveSelf && task is not null) SetProgress(Math.Min(quest.Progress[0], task.Count), task.Count);
        InitReward(quest.Def);
    }

    protected abstract void InitReward(QuestDefinition quest);

    /// <summary>The picture of a chest; null for what is none.</summary>
    public static Sprite? GetChestIcon(string? chestId) =>
        Root.User.Data.SlotChests.TryGetValue(chestId ?? "", out var chest)
            ? UiHelper.GetChestIcon(chest.ChestType)
            : null;

    protected static string Amount(int amount) => $"x{TextUtils.GetNumberWithSpacing(amount)}";

    protected override void OnCreated()
    {
        BtnClaim.Clicked += () => OnQuestClaim.Raise(QProgress.Def);
        BtnWhole.Clicked += () =>
        {
            if (QProgress.IsCompleted) OnQuestClaim.Raise(QProgress.Def);
            else Pressed.Raise(QProgress);
        };
    }

    private void SetProgress(int done, int count)
    {
        lblProgress.Text = string.Create(CultureInfo.InvariantCulture, $"{done}/{count}");
        imgBarFill.FillTo((float)done / count);
    }
}
