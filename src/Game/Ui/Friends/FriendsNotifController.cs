using Ostrel.Game.Ui.Notices;

namespace Ostrel.Game.Ui.Friends;

/// <summary>Counts who waits at the door of the house of friends, on every button along the way there.</summary>
public sealed class FriendsNotifController : CountingBadge
{
    protected override int Count(IUser user) => Root.Instance.Object.Get<Doorbell>()?.Knocking ?? 0;
}
