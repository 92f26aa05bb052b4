using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events;

/// <summary>How near a battle has brought the player to the next prize of a score: his points run up, and past what they earn.</summary>
public sealed class EventGoal : UiComponent
{
    private const float TimeToStart = 0.6f;
    private const float TimeToRun = 1.4f;

    /// <summary>All that tells of the next prize.</summary>
    public SceneObject way = null!;

    public RectTransform fill = null!;
    public Label points = null!;
    public PrizePicture picture = null!;

    /// <summary>What else there is to say: a prize was earned, or the event has ended meanwhile.</summary>
    public Label news = null!;

    /// <summary>The player's points and what the next prize takes, or his points alone when he has earned them all.</summary>
    public static string Tell(LiveOpsEvent definition, int points)
    {
        var next = definition.RewardTiers?.ElementAtOrDefault(definition.GetEarned(points).Tiers);
        return TextUtils.GetNumberWithSpacing(points) + (next is null ? "" : $" / {TextUtils.GetNumberWithSpacing(next.Points)}");
    }

    /// <param name="eventId">The event.</param>
    /// <param name="gained">What the battle has added.</param>
    public void Show(string eventId, int gained)
    {
        var user = Root.User;

        // A new world may have come during the battle, without this event.
        Object.ActiveSelf = user.Data.LiveOpsEvents.ContainsKey(eventId);
        if (!Object.ActiveSelf) return;

        var model = new EventModel(user, eventId);
        model.Release();
        way.ActiveSelf = model.State.Stage != EventState.Stages.Ended;
        var (definition, total) = (model.Data, model.Active.Progress);
        news.Text = !way.ActiveSelf ? Root.Instance.Text.GetText("STR_EVENT_ENDED")
            : gained == 0 && definition.EventType == LiveOpsEvent.Hunter ? Root.Instance.Text.GetText("STR_HUNT_HINT") : "";
        if (!way.ActiveSelf) return;

        var before = Math.Max(0, total - gained);
        var passed = definition.GetEarned(before).Tiers;
        ShowPrize(model, passed);
        Write(before);
        Object.Tween(before, total, TimeToRun, now => Write((int)now)).Delay(TimeToStart).Ease(Eases.OutQuad);

        void Write(int now)
        {
            var earned = definition.GetEarned(now).Tiers;
            points.Text = Tell(definition, now);
            fill.FillTo(definition.RewardTiers!.ElementAtOrDefault(earned) is { } next ? (float)now / next.Points : 1);
            if (earned == passed) return;
            passed = earned;
            ShowPrize(model, earned);
            Celebrate();
        }
    }

    private void ShowPrize(EventModel model, int tier)
    {
        var prize = model.Data.RewardTiers?.ElementAtOrDefault(tier) is { } next ? Prize.Of(model.GetPrize(next)) : null;
        picture.Object.ActiveSelf = prize is not null;
        if (prize is not null) picture.Show(prize);
    }

    private void Celebrate()
    {
        news.Text = Root.Instance.Text.GetText("STR_PRIZE_EARNED");
        news.Object.SpringFrom(0.4f, 0.35f);
        Root.Instance.Sound.PlaySfx("ChestItemReveal");
    }
}
