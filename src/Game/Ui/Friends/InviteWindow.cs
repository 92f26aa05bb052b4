using Ostrel.Game.Ui.Home.Mail;

namespace Ostrel.Game.Ui.Friends;

/// <summary>What the stork takes along: a link, a word to type, and a present for both. Only who has an account can invite.</summary>
public sealed class InviteWindow : GameWindow<InviteWindow>
{
    public Label lblLink = null!;
    public Label lblWord = null!;
    public Label lblYours = null!;
    public Label lblTheirs = null!;
    public CButton BtnCopyLink = null!;
    public CButton BtnByMail = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        // What the first task gives comes at once; the others are surprises.
        lblYours.Text = lblTheirs.Text = $"x{Context.User.Data.InviteTasks.Values.First().RewardHC}";
        (lblLink.Text, lblWord.Text) = ("", "");
        BtnCopyLink.Enable(false);
        BtnByMail.Enable(false);
        BtnBack.Clicked += Close;
        FriendsLine.Ask("invitation", null, answer =>
        {
            if (!this.Alive()) return;
            if (answer.Link is { } link) Fill(link, answer.Word!);
            else FacebookLoginWindow.Open(new(OnLoginComplete: result =>
            {
                Close();
                if (result == SocialLoginFlow.LoginResult.OK) Open();
            }));
        });
    }

    private void Fill(string link, string word)
    {
        lblWord.Text = word;

        // Nobody else reaches the server that runs in this very program.
        var canCome = Root.Instance.ServerController.IsJoined;
        lblLink.Text = canCome ? link : Text("STR_INVITE_AT_HOME");
        BtnCopyLink.Enable(canCome);
        BtnByMail.Enable(canCome);
        BtnCopyLink.Clicked += () =>
        {
            Stage.Controls.Copy(link);
            Context.SoundManager.PlaySfx("Stamp");
            Context.User.Actions.FriendInvite();
        };
        BtnByMail.Clicked += () => EmailInviteWindow.Open(link);
    }
}
