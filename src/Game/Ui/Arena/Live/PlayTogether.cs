using Ostrel.Game.Ui.Friends;

namespace Ostrel.Game.Ui.Arena.Live;

/// <summary>The way into a battle against somebody who plays at this very moment. How that goes is told once.</summary>
public static class PlayTogether
{
    /// <param name="friend">The key of the only one he wants to meet, and his name; without one it is whoever comes first.</param>
    public static void Start((string Key, string Name)? friend = null)
    {
        var user = Root.User;
        if (!RandomDeckSwitcher.MeetsCardRequirements(user))
        {
            UiMessageBox.Say(RandomDeckSwitcher.RefusalText);
        }
        else if (!Root.Instance.DataSaver.HasKey(KXUiConfig.DataKey.SeenSyncPvpInfo))
        {
            FacebookSyncInfoWindow.Open(new(() => Start(friend), friend?.Name));
        }
        else if (friend is { } wanted)
        {
            user.Actions.StartFacebookSyncPvpMission(wanted.Key, reply => Wait(reply, wanted.Name)).Covered();
        }
        else
        {
            user.Actions.StartSyncPvpMission(user.MainArena, static reply => Wait(reply, "")).Covered();
        }
    }

    private static void Wait(StartSyncPvpMissionResponse reply, string friend)
    {
        if (reply.ExpiredFacebookToken) FacebookLoginWindow.Open(new(IsForFriends: true));
        else if (reply.NoFacebookFriends) UiMessageBox.Say("STR_FRIEND_IS_GONE", "name", friend);
        else SyncPvpMatchmakerWindow.Open(new(reply.BattleUrl ?? "", friend));
    }
}
