using System.Runtime.InteropServices;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Home.Mail;

/// <summary>A letter to whoever runs the server. It says from which game it comes.</summary>
public sealed class SupportLetterWindow : GameWindow<SupportLetterWindow, SupportLetterWindow.Occasion>
{
    public Image box = null!;
    public Label lblTitle = null!;
    public Label lblAsk = null!;
    public TextInput InputLetter = null!;
    public CButton BtnPost = null!;
    public CButton BtnDone = null!;
    public CButton BtnBack = null!;

    /// <summary>First the one is seen, then the other.</summary>
    public SceneObject write = null!;
    public SceneObject posted = null!;

    /// <summary>Says who will read it.</summary>
    public TextExt lblThanks = null!;

    private string Tag =>
        $"src: {Param.Source ?? "-"} | ID:{Context.User.Id} | Version:{Version_Platform.Version}({Version_Platform.BundleCode}) | OS:{RuntimeInformation.OSDescription} "
        + $"| Device:{RuntimeInformation.OSArchitecture} | Language:{Root.Instance.DataSaver.GetString(KXUiConfig.DataKey.Locale)}";

    protected override void Show()
    {
        box.Sprite = Context.ResourceManager.Load<Sprite>($"Sprites/Help/{Param.Picture}");
        lblTitle.Text = Text($"STR_SUPPORT_{Param.About}");
        lblAsk.Text = Text($"STR_UI_SUPPORT_{Param.About}_BODY");
        if (!Root.Instance.ServerController.IsJoined) lblThanks.SetTextId("STR_LETTER_POSTED_HOME", Context.TextManager);
        BtnPost.Clicked += Post;
        BtnDone.Clicked += Close;
        BtnBack.Clicked += Close;
    }

    private void Post()
    {
        var text = InputLetter.Value.Trim();
        if (text.Length == 0) return;
        const int longestTag = 400;
        var (tag, cover) = (Tag, new Cover());
        Root.Instance.Session.Ask<object>("/letters", new { about = Param.About.ToLowerInvariant(), text, tag = tag[..Math.Min(tag.Length, longestTag)] }, _ =>
        {
            cover.Dispose();
            if (!this.Alive()) return;
            (write.ActiveSelf, posted.ActiveSelf) = (false, true);
            Context.SoundManager.PlaySfx("Stamp");
        }, error =>
        {
            cover.Dispose();
            UiMessageBox.Say(error.TextKey);
        });
    }

    /// <param name="About">BUG, ACCOUNT or PAYMENT.</param>
    /// <param name="Picture">Who lives in the letter box.</param>
    /// <param name="Source">What had happened when the player wanted to write, if anything.</param>
    public sealed record Occasion(string About, string Picture, string? Source);
}
