using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Events;

/// <summary>A piece of an event's scene that tells something of the event, wherever the template puts it.</summary>
public interface IEventPart
{
    void Show(EventModel model);
}

/// <summary>The place where an event with battles is played: its name, the prizes and the way to them.</summary>
public sealed class EventView : UiComponent
{
    /// <summary>The number of the prize follows, from 0.</summary>
    private const string ProgressReward = "ProgressReward_";

    private readonly List<EventPrize> prizes = [];
    private string? shownTarget;

    /// <summary>One prize.</summary>
    public Template Prize { get; set; } = null!;

    public Label nameText = null!;
    public EventFoot foot = null!;
    public ScrollComponent scrollRect = null!;
    public SceneObject rewardPanel = null!;

    /// <summary>Uncovers the part of a long picture that is done.</summary>
    public RectTransform progressBar = null!;

    public Label? progressText;
    public SceneObject chestInfo = null!;
    public CButton backButton = null!;

    /// <summary>Rains when the player has all there is.</summary>
    public SceneObject confetti = null!;

    public IReadOnlyList<EventPrize> Prizes => prizes;

    public void Init(EventModel model)
    {
        foreach (var (index, tier) in (model.Data.RewardTiers ?? []).Index())
        {
            if (Events.Prizes.Prize.Of(model.GetPrize(tier)) is not { } prize) continue;
            var item = Prize.Make(rewardPanel, ProgressReward + index).Get<EventPrize>()!;
            var progress = model.Data.CountsScore ? TextUtils.GetNumberWithSpacing(tier.Points) : Percent((int)(tier.Points / (float)model.GetMaxPoints() * 100));
            item.Init(prize, index, progress);
            prizes.Add(item);
            if (prize.Kind == Events.Prizes.Prize.Kinds.Chest && Root.Instance.Experimentation.Passes(Experimentation.EventChestsInfo)) TellAbout(item, prize.Id);
        }
    }

    public void Show(EventModel model)
    {
        var (claimed, ready) = (model.Active.RewardTierClaimed, model.State.TierToClaim);
        for (var i = 0; i < prizes.Count; i++)
        {
            prizes[i].Show(
                i <= claimed ? EventPrize.Looks.Claimed
                : i == ready ? EventPrize.Looks.Ready
                : i == claimed + 1 ? EventPrize.Looks.Next
                : EventPrize.Looks.ToCome);
        }

        ShowProgress(model);
        foreach (var part in Object.AllInChildren<IEventPart>(includeInactive: true)) part.Show(model);
        ShowState(model);
        ScrollTo(Math.Max(ready, claimed + 1));
    }

    /// <summary>What changes with time alone.</summary>
    public void ShowState(EventModel model)
    {
        var state = model.State;
        nameText.Text = Root.Instance.Text.GetText(state.Stage switch
        {
            EventState.Stages.Finished => "STR_EVENT_FINISHED",
            EventState.Stages.Ended => "STR_EVENT_ENDED",
            _ => model.Data.Name,
        });
        foot.ShowState(state, model);
        confetti.ActiveSelf = state.Stage == EventState.Stages.Finished && !state.CanClaim;
    }

    /// <summary>The prizes of a score stand side by side, however far apart their points lie: the bar passes those that are earned.</summary>
    private void ShowProgress(EventModel model)
    {
        if (model.Data.CountsScore)
        {
            var (earned, part) = model.Data.GetEarned(model.Active.Progress);
            progressBar.FillTo((earned + part) / prizes.Count);
            progressText?.Text = EventGoal.Tell(model.Data, model.Active.Progress);
            return;
        }

        var done = Math.Clamp(model.GetProgress100(), 0, 1);
        progressBar.FillTo(done);
        progressText?.Text = Percent((int)MathF.Round(done * 100));
    }

    private static string Percent(int value) => Root.Instance.Text.GetText("STR_PERCENT", "value", $"{value}");

    /// <summary>Once for each: whoever looks at other prizes is left in peace.</summary>
    private void ScrollTo(int index)
    {
        if (prizes.ElementAtOrDefault(index) is not { } prize || shownTarget == prize.Object.Name) return;
        shownTarget = prize.Object.Name;
        Stage.Post(() =>
        {
            if (this.Alive()) scrollRect.ScrollTo(prize.Object);
        });
    }

    private void TellAbout(EventPrize item, string chestId)
    {
        item.Touched += () =>
        {
            var data = Root.User.Data;
            if (!data.SlotChests.TryGetValue(chestId, out var chest)) return;
            chestInfo.InChildren<ChestRewardInfo>(includeInactive: true)!.Show(chest, data.Utils);
            chestInfo.ActiveSelf = true;
        };
        item.Left += () => chestInfo.ActiveSelf = false;
    }
}
