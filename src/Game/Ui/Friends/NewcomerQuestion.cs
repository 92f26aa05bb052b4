using static Ostrel.Game.Ui.Friends.SocialLoginFlow;

namespace Ostrel.Game.Ui.Friends;

/// <summary>Whoever begins on a common server is asked once whether he has a profile there already. In his own game he cannot have one.</summary>
public static class NewcomerQuestion
{
    private const string Asked = "AskedNewcomer";

    public static IEnumerator<Wait> Ask(Root root)
    {
        if (Root.Setup.SkipLessons || !root.ServerController.IsJoined || root.DataSaver.HasKey(Asked) || !IsNew(root.Session.User!)) yield break;
        root.DataSaver.Save(Asked, 1);
        var isAnswered = false;
        LevelLoadingVisual.ShowFacebookConnect(Connect, Play);
        yield return Wait.Until(() => isAnswered);
        LevelLoadingVisual.HideFacebookConnect();

        // With the old profile the game begins anew, and nobody comes back here.
        void Connect() => FacebookLoginWindow.Open(
            new(OnLoginComplete: result =>
            {
                if (result == LoginResult.OK) Play();
            }),
            toFrontLayer: true);

        void Play() => isAnswered = true;
    }

    private static bool IsNew(IUser user) => user is { Level: 1, Progress: { PveBattlesWon: 0, PvpBattlesWon: 0 } };
}
