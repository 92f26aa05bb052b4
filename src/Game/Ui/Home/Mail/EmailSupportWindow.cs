using System.Runtime.InteropServices;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Metadata;

namespace Ostrel.Game.Ui.Home.Mail;

/// <summary>Three letter boxes for the makers of the game. The letter says from which game it comes.</summary>
public sealed class EmailSupportWindow : GameWindow<EmailSupportWindow, string?>
{
    public CButton BtnSendBug = null!;
    public CButton BtnSendFeedback = null!;
    public CButton BtnSendPaymentIssue = null!;
    public CButton BtnBack = null!;

    /// <summary>Empty while nobody reads such letters.</summary>
    public static string SupportEmail => SdkCore.GetService<IApplicationMetadataService>()?.SupportEmail ?? "";

    protected override void Show()
    {
        BtnSendBug.Clicked += () => Send("BUG");
        BtnSendFeedback.Clicked += () => Send("ACCOUNT");
        BtnSendPaymentIssue.Clicked += () => Send("PAYMENT");
        BtnBack.Clicked += Close;
    }

    private void Send(string about)
    {
        var body = $"{Text($"STR_UI_SUPPORT_{about}_BODY")}\n\n\n\n\n________________\n{Text("STR_UI_SUPPORT_DONT_MODIFY")}\nsrc: {Param ?? "-"}\n{Tag()}";
        if (MailProgram.Write(SupportEmail, Text($"STR_UI_SUPPORT_{about}_SUBJECT"), body)) Context.SoundManager.PlaySfx("Stamp");
        else UiMessageBox.Say("STR_NO_MAIL_PROGRAM");
    }

    private string Tag() =>
        $"ID:{Context.User.Id} | Version:{Version_Platform.Version}({Version_Platform.BundleCode}) | OS:{RuntimeInformation.OSDescription} "
        + $"| Device:{RuntimeInformation.OSArchitecture} | Language:{Root.Instance.DataSaver.GetString(KXUiConfig.DataKey.Locale)}";
}
