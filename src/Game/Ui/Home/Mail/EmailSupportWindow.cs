using System.ComponentModel;
using System.Diagnostics;

namespace Ostrel.Game.Ui.Home.Mail;

/// <summary>Three letter boxes for whoever runs the server, and the way to the licences of all that the program consists of.</summary>
public sealed class EmailSupportWindow : GameWindow<EmailSupportWindow, string?>
{
    /// <summary>Only the published program has them.</summary>
    private static readonly string Licences = Path.Combine(AppContext.BaseDirectory, "Licences");

    public CButton BtnSendBug = null!;
    public CButton BtnSendFeedback = null!;
    public CButton BtnSendPaymentIssue = null!;
    public CButton BtnLicences = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnSendBug.Clicked += () => SupportLetterWindow.Open(new("BUG", "bug", Param));
        BtnSendFeedback.Clicked += () => SupportLetterWindow.Open(new("ACCOUNT", "idea", Param));
        BtnSendPaymentIssue.Clicked += () => SupportLetterWindow.Open(new("PAYMENT", "purse", Param));
        BtnLicences.Object.ActiveSelf = Directory.Exists(Licences);
        BtnLicences.Clicked += ShowLicences;
        BtnBack.Clicked += Close;
    }

    private static void ShowLicences()
    {
        try
        {
            using var files = Process.Start(new ProcessStartInfo(Licences) { UseShellExecute = true });
        }
        catch (Exception error) when (error is Win32Exception or FileNotFoundException)
        {
            // Whoever has no such program still learns where they lie.
            UiMessageBox.OpenMessage("", Licences);
        }
    }
}
