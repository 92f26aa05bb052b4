/*
 * Turns the clan's messages into lines of a scrolling list, sends what the player writes, and
 * handles asking for cards and giving them. The timer and the card events start only with the
 * first OnClanInfoLoaded, through Begin. SyncWithMessages takes each new message list and keeps
 * the lines it knows, so their JustGiven survives. Donate counts a gift in underway and JustGiven
 * before the server answers, and CopiesOf, GivenByPlayer and FindLimit include those counts.
 * Changes of cards and gifts end in ShowAnew, which refreshes the rows.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Hud;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Clans.Chat;

/// <summary>The fire of the clan: what was said there, what the player says, and the cards that friends give each other.</summary>
public sealed class ChatController : UiComponent
{
    private const float Rise = 0.2f;

    private readonly Dictionary<int, ChatLine> lines = [];
    /// <summary>
    /// One entry for each gift whose request has not ended, so the same card may stand here twice.
    /// </summary>
    private readonly List<string> underway = [];
    /// <summary>
    /// Null before the first request for cards; while its End is null, ShowWhenToAsk keeps the
    /// button off.
    /// </summary>
    private SentRequest? asking;

    public Template OwnText { get; set; } = null!;

    public Template Text { get; set; } = null!;

    public Template News { get; set; } = null!;

    public Template Request { get; set; } = null!;

    public LongList ScrollArea = null!;
    public SceneObject LblNoMessages = null!;

    /// <summary>Seen until the first messages have come.</summary>
    public SceneObject netLoadingWheel = null!;

    public CButton ScrollDownBtn = null!;
    public TextInput ChatInputField = null!;
    public CButton ChatBtn = null!;
    public CButton RequestCard = null!;
    public Label lblCardRequestTimer = null!;

    /// <summary>The player says something.</summary>
    public event Action? Saying;

    /// <summary>With its members as they are now.</summary>
    public Clan? Clan { get; private set; }

    private long Now => Clock.UnixMilliseconds;

    public bool IsOwn(ClanChatMessage message) => message.SenderKey == Root.Instance.Session.UserKey;

    public void OnClanInfoLoaded(Clan clan)
    {
        // Clan is still null only the first time, so the timer and the event handlers are set up
        // once. OnDestroyed reads the same null as a sign that there is nothing to unsubscribe.
        if (Clan is null) Begin();
        Clan = clan;
        ShowAnew();
    }

    /// <summary>Shows the chat as the server has it. Whoever reads older messages is not disturbed.</summary>
    public void SyncWithMessages(IReadOnlyList<ClanChatMessage> messages)
    {
        netLoadingWheel.ActiveSelf = false;
        LblNoMessages.ActiveSelf = messages.Count == 0;
        if (messages.Count == 0) return;
        var shown = new List<ChatLine>(messages.Count);
        foreach (var message in messages)
        {
            if (TemplateOf(message) is not { } template) continue;
            // The template has to match too, since a line cannot change its own.
            if (lines.TryGetValue(message.Index, out var line) && line.Template == template) line.Update(message);
            else line = new ChatLine(this, template, message);
            shown.Add(line);
        }

        var isNew = lines.Count > 0 && shown is [.., var last] && !lines.ContainsKey(last.Message.Index);
        lines.Clear();
        foreach (var line in shown) lines[line.Message.Index] = line;
        ScrollArea.Show(shown);
        if (isNew && ScrollArea.RowOf(shown[^1]) is { } row) row.SpringFrom(0.8f, Rise);
    }

    // Cards

    public int GivenByPlayer(CardRequest request) => request.ReceivedBy.GetValueOrDefault(Root.Instance.Session.UserKey);

    public int GivenByPlayer(ChatLine line) => GivenByPlayer(line.Request!) + line.JustGiven;

    /// <summary>Without those that are being given.</summary>
    public int CopiesOf(string card) => (Root.User.Cards.GetValueOrDefault(card)?.Count ?? 0) - underway.Count(given => given == card);

    /// <summary>Why the player cannot give to this request now.</summary>
    public DonationLimit? FindLimit(ChatLine line)
    {
        var card = line.Request!.CardRequested;
        var (data, rarity) = (Root.User.Data, Root.User.Data.Units[card].Rarity);
        // Once the donation day is over, the stored counts no longer matter and today starts from
        // 0. Gifts under way are added below by rarity: 3 stored and 2 under way make 5.
        var today = ClanRules.DayEnd(Root.User.DailyDonationTimestamp, data.Globals) > Now ? Root.User.DailyDonations.GetValueOrDefault(rarity) : 0;
        return ClanRules.FindLimit(
            CopiesOf(card),
            Root.User.Cards.GetValueOrDefault(card) is { } owned && owned.Level >= owned.MaxLevel,
            data.ClanDonations.GetValueOrDefault(rarity),
            GivenByPlayer(line),
            today + underway.Count(given => data.Units[given].Rarity == rarity));
    }

    /// <summary>Gives one copy. It counts at once, and no more when the server will not have it.</summary>
    /// <param name="line">Who asks for it.</param>
    /// <param name="from">There the player sees what it brings him.</param>
    public void Donate(ChatLine line, Vector3 from)
    {
        var card = line.Request!.CardRequested;
        // The count before the gift. If the answer leaves it no lower, the copy was not taken.
        var copies = Root.User.Cards[card].Count;
        underway.Add(card);
        line.JustGiven++;
        ShowAnew();
        Root.User.Actions.DonateCards(line.Message.Index, _ =>
        {
            // Somebody else may have given the last one.
            if (Root.User.Cards[card].Count >= copies)
            {
                // Finally leaves JustGiven alone after an answer, so it is taken back here, once.
                line.JustGiven--;
                return;
            }

            var coins = Root.User.Data.ClanDonations[Root.User.Data.Units[card].Rarity].RewardSC;
            Grants.Show(new Reward { Soft = coins });
            HudHelper.PlayFlyingText($"+ {coins}", from);
        }).Finally(end =>
        {
            // Takes out one entry only, so another gift of the same card stays counted. This and
            // JustGiven are put right even if the chat is gone; only the redrawing needs it alive.
            underway.Remove(card);
            if (end != RequestEnd.Answered) line.JustGiven--;
            if (this.Alive()) ShowAnew();
        });
    }

    protected override void OnCreated()
    {
        ChatBtn.Clicked += Send;
        ChatInputField.Entered += Send;
        ClansUtils.TakeNoEmoji(ChatInputField);
        ScrollDownBtn.Clicked += ScrollArea.ScrollToEnd;
        RequestCard.Clicked += () => CardRequestWindow.Open(new(Clan!, RequestCards));
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting || Clan is null) return;
        Root.User.Events.OnUnitsAdded -= OnCardsChanged;
        Root.User.Events.OnUnitLeveledUp -= OnCardChanged;
    }

    protected override void OnLateUpdate()
    {
        if (ScrollDownBtn.Object.ActiveSelf == ScrollArea.IsAtEnd) ScrollDownBtn.Object.ActiveSelf = !ScrollArea.IsAtEnd;
    }

    private void Begin()
    {
        RequestCard.Object.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.ClanCardRequest);
        this.EverySecond(ShowWhenToAsk);
        Root.User.Events.OnUnitsAdded += OnCardsChanged;
        Root.User.Events.OnUnitLeveledUp += OnCardChanged;
        ShowWhenToAsk();
    }

    /// <summary>
    /// Null leaves the message out of the list: a type that is not known here, or a request for a
    /// card missing from Units. That also keeps FindLimit and the row from looking up a card that
    /// is not there.
    /// </summary>
    private Template? TemplateOf(ClanChatMessage message) => message.Type switch
    {
        ClanChatMessage.PlainText => IsOwn(message) ? OwnText : Text,
        ClanChatMessage.LocalizedMessage => message.SenderKey is null ? News : Text,
        ClanChatMessage.CardRequest when Root.User.Data.Units.ContainsKey(CardRequestOf(message)) => Request,
        _ => null,
    };

    /// <summary>A newer server may know cards that this world does not have.</summary>
    private static string CardRequestOf(ClanChatMessage message) => Logic.Protocol.CardRequest.Of(message).CardRequested;

    private void Send()
    {
        var written = ChatInputField.Value;
        // The disabled button also stops the Entered event from sending the same text twice.
        if (string.IsNullOrWhiteSpace(written) || !ChatBtn.Interactable) return;
        ChatBtn.Interactable = false;
        Root.User.Actions.SendClanChatMessage(written).Finally(end =>
        {
            if (!this.Alive()) return;
            ChatBtn.Interactable = true;
            // Without an answer the text stays in the field for another try.
            if (end != RequestEnd.Answered) return;

            // He may be writing the next one already.
            if (ChatInputField.Value.StartsWith(written, StringComparison.Ordinal)) ChatInputField.Value = ChatInputField.Value[written.Length..];
            ScrollArea.ScrollToEnd();
        });
        Saying?.Invoke();
    }

    private void RequestCards(string card)
    {
        asking = Root.User.Actions.RequestCards(card).Finally(ShowWhenToAsk);
        ShowWhenToAsk();
    }

    /// <summary>The clan can be asked for cards again after some hours.</summary>
    private void ShowWhenToAsk()
    {
        if (!this.Alive()) return;
        var wait = Root.User.NextClanCardRequestTimeStamp - Now;
        // Both must hold: the waiting time is over and no request is open. With 90,000 ms left the
        // label shows the time for 90 seconds and the button is off.
        var canAsk = wait < 0 && asking is null or { End: not null };
        lblCardRequestTimer.Text = wait > 0 ? TimeUtils.FormatTime(wait / 1000) : Root.Instance.Text.GetText("STR_REQUEST");
        if (RequestCard.Interactable != canAsk) RequestCard.Enable(canAsk);
    }

    private void OnCardsChanged(IReadOnlyList<string> cards) => ShowAnew();

    private void OnCardChanged(string card) => ShowAnew();

    private void ShowAnew() => ScrollArea.Refresh();
}
