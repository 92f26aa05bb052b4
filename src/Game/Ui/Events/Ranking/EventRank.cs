namespace Ostrel.Game.Ui.Events.Ranking;

/// <summary>The player's place in the event. The server is asked for it once, and whoever learns a newer one may write it.</summary>
public sealed class EventRank : UiComponent, IEventPart
{
    private bool isAsked;

    public void Show(EventModel model)
    {
        if (isAsked) return;
        isAsked = true;
        Get<Label>()!.Text = "";
        Root.User.Actions.GetEventLeaderboard(model.Id, LeaderboardTypes.LiveOps, positionOnly: true, reply => Write(reply.PlayersPosition));
    }

    public void Write(int position)
    {
        if (!this.Alive()) return;
        var texts = Root.Instance.Text;
        Get<Label>()!.Text = texts.GetText("STR_YOUR_POSITION", "value", position > 0 ? $"{position}" : texts.GetText("STR_NOT_RANKED"));
    }
}
