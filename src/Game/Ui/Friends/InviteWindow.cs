using Ostrel.Game.Ui.Home.Mail;

namespace Ostrel.Game.Ui.Friends;

/// <summary>
/// What the stork takes along: a link, a word to type, and a present for both. Only who has an account can invite, and only to a
/// server that others reach; in his own game he can still tell the word to whoever shares the computer.
/// </summary>
public sealed class InviteWindow : GameWindow<InviteWindow>
{
    /// <summary>The link; where nobody could follow it, this is said instead.</summary>
    public SceneObject sent = null!;
    public SceneObject atHome = null!;
    public Label lblLink = null!;
    public CButton BtnCopyLink = null!;
    public CButton BtnByMail = null!;

    /// <summary>The word, and what it brings.</summary>
    public SceneObject told = null!;
    public Label lblWord = null!;
    public Label lblYours = null!;
    public Label lblTheirs = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var canBeReached = Root.Instance.ServerController.IsJoined;
        sent.ActiveSelf = BtnByMail.Object.ActiveSelf = canBeReached;
        atHome.ActiveSelf = !canBeReached;
        told.ActiveSelf = false;
        lblLink.Text = "";

        // What the first task gives comes at once; the others are surprises.
        lblYours.Text = lblTheirs.Text = $"x{Context.User.Data.InviteTasks.Values.First().RewardHC}";
        BtnBack.Clicked += Close;
        AskForLink();
    }

    private void AskForLink()
    {
        FriendsLine.Ask("invitation", null, answer =>
        {
            if (!this.Alive()) return;
            if (answer.Link is not null) Fill(answer.Link, answer.Word!);
            else if (Root.Instance.ServerController.IsJoined) FacebookLoginWindow.Open(new(OnLoginComplete: OnLogin, IsForFriends: true));
        });
    }

    private void Fill(string link, string word)
    {
        told.ActiveSelf = true;
        (lblLink.Text, lblWord.Text) = (link, word);
        BtnByMail.Clicked += () => EmailInviteWindow.Open(link);
        BtnCopyLink.Clicked += () =>
        {
            UiHelper.Copy(link, BtnCopyLink);
            Context.User.Actions.FriendInvite();
        };
    }

    private void OnLogin(SocialLoginFlow.LoginResult result)
    {
        if (result == SocialLoginFlow.LoginResult.OK) AskForLink();
        else Close();
    }
}
