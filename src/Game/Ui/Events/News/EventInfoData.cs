using Ostrel.Frame.Resources;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.News;

/// <summary>A page of news. What a piece has no text for is left out.</summary>
public sealed class EventInfoData : UiComponent
{
    /// <summary>Ends the key of a button's text for those who are in a clan already.</summary>
    private const string ForMembers = "_MEMBER";

    public LocalizedDataDownloader? imgBanner;
    public Label? lblTitle;
    public Label? lblSubTitle;
    public Label? lblText;

    /// <summary>What is seen of the text. Without links it reaches to the foot of the page.</summary>
    public RectTransform? view;

    /// <summary>Links to these two have buttons of their own where the page does.</summary>
    public CButton? btnGoToFacebook;
    public CButton? btnGoToInstagram;

    /// <summary>As many other links as the page has room for.</summary>
    public List<CButton> BtnActions { get; set; } = [];

    /// <param name="message">What it tells.</param>
    /// <param name="leave">Called when the player follows a link.</param>
    public void Init(EventMessage message, Action leave)
    {
        var texts = Root.Instance.Text;
        imgBanner?.Show("Events", message.Image);
        Write(lblTitle, message.LocalizedTitle);
        Write(lblSubTitle, message.LocalizedSubtitle);
        Write(lblText, message.LocalizedText);
        lblText?.Get<OpenHyperlinks>()?.Leaving += leave;
        if (message.ButtonUrls.Count == 0) view?.OffsetMin = view.OffsetMin with { Y = 0 };
        foreach (var button in BtnActions.Append(btnGoToFacebook).Append(btnGoToInstagram)) button?.Object.ActiveSelf = false;
        foreach (var (i, link) in message.ButtonUrls.Index())
        {
            var own = link.Contains("facebook.com", StringComparison.OrdinalIgnoreCase) ? btnGoToFacebook
                : link.Contains("instagram.com", StringComparison.OrdinalIgnoreCase) ? btnGoToInstagram : null;
            if ((own is { Object.ActiveSelf: false } ? own : BtnActions.ElementAtOrDefault(i)) is not { } button) continue;
            var label = message.ButtonLabels.ElementAtOrDefault(i) ?? "";
            if (Root.User.ClanKey is not null && texts.HasText(label + ForMembers)) label += ForMembers;
            button.Object.ActiveSelf = true;
            button.Object.InChildren<Label>()!.Text = texts.HasText(label) ? texts.GetText(label) : label;
            button.Clicked += () => Follow(link, leave);
        }

        void Write(Label? label, string? key)
        {
            if (label is null) return;
            label.Object.ActiveSelf = !string.IsNullOrEmpty(key);
            label.Text = texts.GetText(key ?? "");
        }
    }

    private static void Follow(string link, Action leave)
    {
        AnalyticsManager.Track(AnalyticsEvent.game_event_url_click, ("url", link));
        leave();
        MessageLink.Follow(link);
    }
}
