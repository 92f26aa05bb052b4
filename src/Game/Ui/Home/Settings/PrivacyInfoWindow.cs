/*
 * Fetches one of two server pages and turns its HTML into text that the label can show. Show sets
 * a title of its own and an empty body until the page comes, then ShowPage cuts it down with the
 * regexes below. Their order matters: headlines are put in brackets before the tags are stripped,
 * and coloured only after, or the colour would be stripped too.
 */
using System.Net;
using System.Text.RegularExpressions;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>The house rules, or what the game knows of its player, as the server's pages tell it. True shows the latter.</summary>
public sealed partial class PrivacyInfoWindow : GameWindow<PrivacyInfoWindow, bool>
{
    public Label lblTitle = null!;
    public Label lblText = null!;
    public CButton BtnClose = null!;

    protected override void Show()
    {
        BtnClose.Clicked += Close;
        (lblTitle.Text, lblText.Text) = (Text(Param ? "STR_PRIVACY" : "STR_TERMS"), "");
        var cover = new Cover();
        Root.Instance.Session.ReadPage(Param ? "/privacypolicy/qmr/" : "/termsofuse/qmr/", page =>
        {
            cover.Dispose();
            if (this.Alive()) ShowPage(page);
        }, error =>
        {
            cover.Dispose();
            UiMessageBox.Say(error.TextKey);
        });
    }

    private void ShowPage(string page)
    {
        // Read from the whole page, since the next step cuts the h1 away; a page without one keeps
        // the title set in Show.
        if (Title().Match(page) is { Success: true } title) lblTitle.Text = WebUtility.HtmlDecode(title.Groups[1].Value);
        // An h2 that holds Data becomes the line [Data], which Marked finds again once the tags
        // are gone.
        var body = Headline().Replace(Before().Replace(page, ""), "\n[$1]\n").Replace("</p>", "\n", StringComparison.Ordinal);

        // Whatever else is marked up there is only read.
        body = WebUtility.HtmlDecode(Tag().Replace(body, "")).Replace("<", "", StringComparison.Ordinal);
        lblText.Text = Marked().Replace(body.Trim(), "<size=120%><color=#C62F5A>$1</color></size>");
    }

    [GeneratedRegex("<h1>(.*?)</h1>")]
    private static partial Regex Title();

    /// <summary>
    /// Singleline lets the dot cross line ends, so all up to the last closing h1 goes.
    /// </summary>
    [GeneratedRegex("^.*</h1>", RegexOptions.Singleline)]
    private static partial Regex Before();

    [GeneratedRegex("<h2>(.*?)</h2>\n?")]
    private static partial Regex Headline();

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tag();

    [GeneratedRegex(@"^\[(.*)\]$", RegexOptions.Multiline)]
    private static partial Regex Marked();
}
