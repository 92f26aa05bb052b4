namespace Ostrel.Game.Ui.Players;

public static class LeaderboardUtils
{
    /// <summary>Opens what everybody may know of the player with this key.</summary>
    /// <param name="part">He is a friend, and this ends it.</param>
    public static void ShowUserDetail(string userKey, Action? part = null) => Root.User.Actions.GetUserDetails(userKey, reply =>
    {
        if (reply.Info is { } info) UserDetailsWindow.Open(new(info, Part: part));
    }).Covered();
}
