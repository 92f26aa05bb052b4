using Ostrel.Frame.Core.DeepLinks;
using Ostrel.Frame.Net;

namespace Ostrel.Game.Ui.Friends;

/// <summary>
/// Links from outside the program. Whoever opens one starts the program again, which leaves it in the game's folder: there it
/// is found by the game that runs already, or by this one as soon as its player is in the menu.
/// </summary>
public sealed class IncomingLinks : BehaviourBase
{
    private const string FileName = "link";

    /// <summary>Pages must not choose what the player wears, open others, or make friends for him unseen.</summary>
    private static readonly string[] Inside = ["qmr://setuserprofile", "qmr://openurl", "qmr://invite"];

    private DateTime shownAt;

    /// <returns>False when nothing can be left there.</returns>
    public static bool Leave(string folder, string link)
    {
        try
        {
            File.WriteAllText(Path.Combine(folder, FileName), link);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    protected override void OnCreated() => this.EverySecond(Look);

    private void Look()
    {
        var path = Path.Combine(Root.Setup.DataFolder, FileName);
        if (!File.Exists(path) || Root.Instance is not { } root) return;

        // The player comes from his browser or his post. What he did here before may have to end first.
        var leftAt = File.GetLastWriteTimeUtc(path);
        if (leftAt != shownAt) root.Device.ShowWindow();
        shownAt = leftAt;
        if (root is not { SocialLoginFinished: true, UiManager.Turns.IsFree: true }) return;
        try
        {
            var link = File.ReadAllText(path);
            File.Delete(path);
            Follow(root, link);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException or KeyNotFoundException)
        {
            Logging.Get("default").Warning($"A link from outside leads nowhere: {error.Message}");
        }
    }

    private static void Follow(Root root, string link)
    {
        if (Invitation.Read(link) is { } invitation)
        {
            if (invitation.Server == new Uri(root.ServerController.Url)) Accept(root, invitation.Code);
            else UiMessageBox.OpenYesNoMessage(root.Text.GetText("STR_INVITE_ELSEWHERE", "server", invitation.Server.Authority), () => Join(root, invitation, link));
        }
        else if (!Inside.Contains(link.Split('?')[0]))
        {
            root.DeepLinker.LinkTo(AppDeepLinker.ResolveApplink(link));
        }
    }

    /// <summary>Friends need an account: whoever has none makes it now, and then they find each other.</summary>
    private static void Accept(Root root, string code) => root.Session.User!.Actions.AcceptInvite(code, static _ => FacebookFriendsWindow.Open()).Covered();

    /// <summary>The game begins anew on the other server, and finds the link there again.</summary>
    private static void Join(Root root, Invitation invitation, string link)
    {
        var cover = new Cover();
        root.Scheduler.Follow(invitation.Open(), opening =>
        {
            cover.Dispose();
            if (opening.Result is not { } server)
            {
                UiMessageBox.Say("STR_INVITE_NO_ANSWER", "server", invitation.Server.Authority);
                return;
            }

            JoinedServer.Remember(Root.Setup.DataFolder, server);
            Leave(Root.Setup.DataFolder, link);
            Root.Setup = Root.Setup.On(new ServerController(server.Address, server.SigningKey, joined: true));
            root.Restart();
        });
    }
}
