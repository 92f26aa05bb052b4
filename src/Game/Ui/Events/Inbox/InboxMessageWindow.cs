using Ostrel.Frame.Resources;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>A letter, brought by the snail: text, a picture if it has one, and a button that may lead somewhere.</summary>
public sealed class InboxMessageWindow : GameWindow<InboxMessageWindow, InboxMessageWindow.MessageParams>
{
    public Label lblMessage = null!;
    public Label lblButton = null!;
    public SceneObject imgTick = null!;
    public SceneObject banner = null!;
    public LocalizedDataDownloader ImgBanner = null!;
    public CButton BtnOK = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        Context.SoundManager.PlaySfx("Paper");
        var message = Param.Message;
        lblMessage.Text = Param.Text;
        lblButton.Text = Context.TextManager.HasText(message.ButtonLabel ?? "") ? Text(message.ButtonLabel!) : message.ButtonLabel ?? "";
        lblButton.Object.ActiveSelf = lblButton.Text.Length > 0;
        imgTick.ActiveSelf = lblButton.Text.Length == 0;
        banner.ActiveSelf = !string.IsNullOrEmpty(message.Image);
        ImgBanner.Show("Messages", message.Image);

        // Without a link there is nothing to decline.
        BtnBack.Object.ActiveSelf = !string.IsNullOrEmpty(message.Url);
        BtnOK.BackKeyClick = !BtnBack.Object.ActiveSelf;
        BtnBack.Clicked += () =>
        {
            Param.OnCloseClick?.Invoke();
            Close();
        };
        lblMessage.Get<OpenHyperlinks>()!.Leaving += Confirm;
        BtnOK.Clicked += () =>
        {
            Confirm();
            MessageLink.Follow(message.Url);
        };

        void Confirm()
        {
            Param.OnConfirmClick?.Invoke();
            Close();
        }
    }

    /// <param name="Message">The letter.</param>
    /// <param name="Text">What it says, in the player's language.</param>
    /// <param name="OnConfirmClick">He has read it.</param>
    /// <param name="OnCloseClick">He has read it, and does not follow its link.</param>
    public sealed record MessageParams(BaseInboxMessage Message, string Text, Action? OnConfirmClick = null, Action? OnCloseClick = null);
}
