/*
 * Runs the clan chat against a SilentLine, where each request waits until the test takes or
 * answers it. The constructor enters a player known as "me", opens the clan section, answers its
 * two opening requests and taps through to the chat. Tests then either hand messages to
 * SyncWithMessages or type and tap as a player would, and read the result from the rows on screen.
 * Rows sorts those by height, and Seen and Requests build on it.
 */
using System.Text.Json;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Clans.Chat;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui.Clans;

/// <summary>The chat of a clan and the cards that are asked for in it.</summary>
[Collection(TestGame.Collection)]
public sealed class ClanChatTests : IDisposable
{
    private const string Card = "Knight1";

    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly User user;
    private readonly ChatController chat;

    public ClanChatTests()
    {
        // Two copies of the card: the donation test watches this number fall to 1 and, after a
        // refusal, return to 2.
        user = ui.Enter(line, (Card, 1, 2));
        ui.Manager.DoPostInit();
        // Key, clan and experiment are set before the section is shown. "me" is also the key by
        // which the tests mark the player's own messages and gifts.
        Root.Instance.Session.UserKey = "me";
        user.Profile.ClanKey = "clan";
        Root.Instance.Experimentation.Data = new() { [Experimentation.ClanCardRequest] = true };
        ui.Manager.ShowMainFrame("Clans");
        line.Answer<GetClanInfoRequest>(new GetClanInfoResponse { Status = "OK", Clan = new() { Key = "clan", UsePassword = false, Members = [], Leader = "a" } });
        line.Answer<GetClanChatRequest>(new GetClanChatResponse { Status = "OK" });
        ui.Driver.Tap("BtnChat");
        chat = ui.Stage.Find<ChatController>()!;
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Whoever_reads_old_messages_is_not_disturbed_and_whoever_reads_the_last_sees_the_next()
    {
        Show(5000);
        Assert.Contains("5000", Seen());
        // Of 5000 messages only a few have a row, hidden rows included, so rows must be reused
        // while scrolling.
        Assert.InRange(chat.Object.AllInChildren<Message>(includeInactive: true).Count, 1, 40);
        Show(5001);
        Assert.Contains("5001", Seen());

        chat.ScrollArea.Get<ScrollComponent>()!.VerticalPosition = 0.5f;
        ui.Driver.Step(3);
        var (before, places) = (Seen(), Places());
        Assert.DoesNotContain("5001", before);
        // The ten oldest messages vanish and nine new ones arrive, yet the texts on screen and
        // their places must stay the same.
        Show(5010, from: 11);
        Assert.Equal(before, Seen());
        Assert.All(places.Zip(Places()), static pair => Assert.Equal(pair.First, pair.Second, 0.5f));
        Assert.True(chat.ScrollDownBtn.Object.IsActive);
        ui.Driver.Tap("ScrollDownBtn");
        ui.Driver.Step(2);
        Assert.Contains("5010", Seen());

        List<float> Places() => [.. Rows().Select(static row => row.Transform.Position.Y)];
    }

    [Fact]
    public void What_is_written_is_sent_once_and_stays_when_it_does_not_arrive()
    {
        ui.Driver.Tap("ChatInputField");
        ui.Driver.Type("  \U0001F3F3\uFE0F\u200D\U0001F308");
        ui.Driver.Press(KeyboardKey.Enter);
        // The emoji are dropped, joiner included, which leaves two spaces, and a blank text is not
        // sent.
        Assert.True(line.IsEmpty);
        ui.Driver.Type("Привет 🐉");
        ui.Driver.Press(KeyboardKey.Enter);
        ui.Driver.Press(KeyboardKey.Enter);
        // Emoji go but spaces stay, untrimmed. Enter was pressed twice, yet the next request in
        // line is the one for news, so the text was sent once.
        Assert.Equal("  Привет ", line.Take<SendClanChatMessageRequest>().Text);
        line.Take<GetClanChatRequest>();
        Assert.NotEmpty(chat.ChatInputField.Value);

        // What was said comes back with the answer, not when somebody asks for news the next time.
        ui.Driver.Press(KeyboardKey.Enter);
        line.Answer<SendClanChatMessageRequest>(new EmptyResponse());
        // The request for news is in line together with the message, so what was said appears
        // without waiting for a later poll.
        line.Answer<GetClanChatRequest>(new GetClanChatResponse { Status = "OK", Messages = [Say(1, ClanChatMessage.PlainText, new { text = "Привет" }, "me")] });
        ui.Driver.Step(2);
        Assert.Empty(chat.ChatInputField.Value);
        Assert.Equal(["Привет"], Seen());
    }

    [Theory]
    [InlineData(RequestEnd.Answered, "4 / 10", "1/", false)]
    [InlineData(RequestEnd.Refused, "3 / 10", "2/", true)]
    [InlineData(RequestEnd.Failed, "3 / 10", "2/", true)]
    public void A_card_that_is_given_counts_at_once_but_not_if_it_is_refused(RequestEnd end, string received, string copies, bool canGive)
    {
        // Both requests are for the same card, so one gift must lower the copies shown on both,
        // while only the first one's count rises from 3 to 4.
        chat.SyncWithMessages([Request(7, "a", ("b", 3)), Request(8, "a", ("b", 1))]);
        ui.Driver.Step(2);
        ui.Driver.Tap("BtnDonate_7");
        Assert.Equal("4 / 10", Requests()[0].cardsCountTxt.Text);
        Assert.Contains(" 1/", Requests()[1].youHaveTxt.Text, StringComparison.Ordinal);
        if (end == RequestEnd.Answered)
        {
            // The test acts for the server and takes the copy away before answering, so the player
            // really has 1 left.
            user.Cards[Card].Count--;
            line.Answer<DonateCardsRequest>(new EmptyResponse());
        }
        else
        {
            Assert.Equal(7, Assert.IsType<DonateCardsRequest>(line.Take(end)).MessageIndex);
        }

        Assert.Equal(received, Requests()[0].cardsCountTxt.Text);
        Assert.Contains($" {copies}", Requests()[1].youHaveTxt.Text, StringComparison.Ordinal);
        ui.Driver.Tap("BtnDonate_7");
        // After an accepted gift the second tap sends nothing; after a refusal or failure it sends
        // a new request.
        Assert.Equal(canGive, !line.IsEmpty);

        // The server's own count takes the place of the guess.
        if (end != RequestEnd.Answered) return;
        chat.SyncWithMessages([Request(7, "a", ("b", 3), ("me", 1)), Request(8, "a", ("b", 1))]);
        // The server now counts 3 from b and 1 from the player. A guess still added on top would
        // show 5.
        Assert.Equal("4 / 10", Requests()[0].cardsCountTxt.Text);
    }

    [Fact]
    public void What_is_said_meanwhile_takes_no_button_away_from_under_the_pointer()
    {
        // Twenty lines of talk before the request, so that one more message would move the list
        // and the button with it.
        List<ClanChatMessage> said = [.. Enumerable.Range(1, 20).Select(static index => Say(index, ClanChatMessage.PlainText, new { text = "Hm" }, "a")), Request(21, "a")];
        chat.SyncWithMessages(said);
        ui.Driver.Step(3);
        var place = ui.Driver.Pointer = ui.Stage.Pointers.PlaceOf(ui.Stage.Find("BtnDonate_21")!)!.Value;
        ui.Driver.Step();
        chat.SyncWithMessages([.. said, Request(22, "a")]);
        ui.Driver.Step(3);
        // With the pointer on the button the list holds still; once the pointer has left, it
        // catches up with the end.
        Assert.Equal(place, ui.Stage.Pointers.PlaceOf(ui.Stage.Find("BtnDonate_21")!));
        ui.Driver.Pointer = default;
        ui.Driver.Step(2);
        Assert.True(chat.ScrollArea.IsAtEnd);
    }

    /// <summary>
    /// Each row trips one limit. With these rules for Common, one card given is already the maximum
    /// and 20 is the limit of a day, so 19 still passes.
    /// </summary>
    [Theory]
    [InlineData(0, false, 0, 0, DonationLimit.NoCopies)]
    [InlineData(5, true, 0, 0, DonationLimit.Maxed)]
    [InlineData(5, false, 1, 0, DonationLimit.Given)]
    [InlineData(5, false, 0, 20, DonationLimit.Day)]
    [InlineData(5, false, 0, 19, null)]
    public void Generosity_has_its_limits(int copies, bool isMaxed, int given, int today, DonationLimit? limit) =>
        Assert.Equal(limit, ClanRules.FindLimit(copies, isMaxed, user.Data.ClanDonations[Rarities.Common], given, today));

    [Fact]
    public void Cards_can_be_asked_for_again_after_a_refusal()
    {
        ui.Driver.Tap("RequestCard");
        ui.Driver.Wait(0.5f);
        ui.Driver.Tap(Card);
        ui.Driver.Wait(0.5f);
        // The button is locked from the moment of asking, before any answer, and only the refusal
        // frees it.
        Assert.False(chat.RequestCard.Interactable);
        Assert.Equal(Card, Assert.IsType<RequestCardsRequest>(line.Take(RequestEnd.Refused)).Card);
        Assert.True(chat.RequestCard.Interactable);

        // 3,660,000 ms are 61 minutes, so after the wait of 1.1 s, which lets the timer refresh,
        // more than an hour is still left.
        user.Profile.NextClanCardRequestTimeStamp = ui.Time.GetUtcNow().ToUnixTimeMilliseconds() + 3_660_000;
        ui.Driver.Wait(1.1f);
        Assert.False(chat.RequestCard.Interactable);
        Assert.StartsWith("1h", chat.lblCardRequestTimer.Text, StringComparison.Ordinal);
    }

    private static ClanChatMessage Say(int index, string type, object payload, string sender) =>
        new() { Index = index, Created = default, Type = type, SenderKey = sender, Name = sender, Payload = JsonSerializer.SerializeToElement(payload, Wire.Replies) };

    private static ClanChatMessage Request(int index, string sender, params (string Key, int Count)[] givers) =>
        Say(index, ClanChatMessage.CardRequest, new CardRequest(Card, 10, givers.ToDictionary(static giver => giver.Key, static giver => giver.Count)), sender);

    /// <summary>Every third message is long.</summary>
    private void Show(int last, int from = 1)
    {
        // A long message repeats "word" index % 50 times, so 33 has 33 of them and rows differ in
        // height. Each text starts with its index, which Seen relies on.
        chat.SyncWithMessages([.. Enumerable.Range(from, last - from + 1).Select(static index =>
            Say(index, ClanChatMessage.PlainText, new { text = index % 3 == 0 ? $"{index} {string.Join(' ', Enumerable.Repeat("word", index % 50))}" : $"{index}" }, index % 2 == 0 ? "me" : "a"))]);
        ui.Driver.Step(3);
    }

    /// <summary>
    /// Cast throws on any other kind of row, so this suits only chats made up of card requests;
    /// Seen likewise needs plain text alone.
    /// </summary>
    private List<RequestCardMessage> Requests() => [.. Rows().Cast<RequestCardMessage>()];

    /// <summary>
    /// Sorted from top to bottom by position, so that callers need not rely on the order of the
    /// children.
    /// </summary>
    private IEnumerable<Message> Rows() => chat.Object.AllInChildren<Message>().OrderByDescending(static row => row.Rect.AnchoredPosition.Y);

    private List<string> Seen() => [.. Rows().Cast<TextMessage>().Select(static row => row.messageTxt.Text.Split(' ')[0])];
}
