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

    /// <summary>As many links as the page has room for.</summary>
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
        for (var i = 0; i < BtnActions.Count; i++)
        {
            BtnActions[i].Object.ActiveSelf = i < message.ButtonUrls.Count;
            if (i >= message.ButtonUrls.Count) continue;
            var (link, label) = (message.ButtonUrls[i], message.ButtonLabels.ElementAtOrDefault(i) ?? "");
            if (Root.User.ClanKey is not null && texts.HasText(label + ForMembers)) label += ForMembers;
            BtnActions[i].Object.InChildren<Label>()!.Text = texts.HasText(label) ? texts.GetText(label) : label;
            BtnActions[i].Clicked += () => Follow(link, leave);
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
