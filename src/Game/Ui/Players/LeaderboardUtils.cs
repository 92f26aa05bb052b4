namespace Ostrel.Game.Ui.Players;

public static class LeaderboardUtils
{
    /// <summary>Opens what everybody may know of the player with this key.</summary>
    public static void ShowUserDetail(string userKey) => Root.User.Actions.GetUserDetails(userKey, static reply =>
    {
        if (reply.Info is { } info) UserDetailsWindow.Open(new(info));
    }).Covered();
}
