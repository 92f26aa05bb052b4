/*
 * Checks which inbox messages count as news, when the newspaper opens by itself and what its pages
 * show. The constructor completes the missions that unlock events and boots the UI manager with
 * the test player. A test then puts messages into his inbox with Add, says which were seen, and
 * calls News.Init or opens the window. Messages end by the clock of the TestUi, so a test can let
 * one run out by advancing that clock. The last test needs no made-up messages: it goes through
 * the letters in the content folder.
 */
using System.Text.Json;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Resources;
using Ostrel.Game.Ui.Events.News;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Tests.Ui.Events;

[Collection(TestGame.Collection)]
public sealed class NewsTests : IDisposable
{
    /// <summary>
    /// 24 × 60 × 60 × 1000 milliseconds, the unit in which LastsUntil is given here.
    /// </summary>
    private const int Day = 86_400_000;

    private readonly TestUi ui = new();
    private readonly User user = TestPlayer.Create(null!);

    public NewsTests()
    {
        user.Progress.CompletedMissions = [.. user.Data.Globals.EventsLockedLevelOrMission.Missions];
        ui.Manager.OnBootFinished(user);
    }

    /// <summary>
    /// Looked up at each use, so a test talks to whichever controller is current at that moment.
    /// </summary>
    private static GameEventsController News => GameEventsController.Current;

    private long Now => ui.Time.GetUtcNow().ToUnixTimeMilliseconds();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void News_are_new_until_they_or_later_ones_were_read()
    {
        var updates = 0;
        Add(5, Now + Day);
        Add(7, -1);
        Add(9, Now + Day);
        // Of the ids 5, 7 and 9 this leaves 7 and 9, so two are new and the older of them, 7, is
        // offered. An end of -1 does not make 7 a thing of the past.
        News.SaveSeenMessageId(6);
        News.Init();
        Assert.Equal((2, 7), (News.NewEventsCount, News.GetUnseenEventId(onAppStart: false)));
        News.OnUpdated += () => updates++;
        // 9 is the highest id, so the count falls to 0 and OnUpdated is raised. The lower 8 that
        // follows must neither raise it again nor make 9 new once more, hence one update in all.
        News.SaveSeenMessageId(9);
        News.SaveSeenMessageId(8);
        Assert.Equal((0, 1, false), (News.NewEventsCount, updates, News.ShowEventOnStartup()));
    }

    [Fact]
    public void What_is_over_is_no_news()
    {
        // Half a second left already counts as over, while 1,999 ms keep message 2 active.
        Add(1, Now + 500);
        Add(2, Now + 1000 + 999);
        News.Init();
        Assert.Equal([2], News.GetActiveEvents().Select(static message => message.Id));
        // Three seconds outlast what message 2 had left. Init is not called again: one step of the
        // game has to be enough to notice.
        ui.Time.Advance(TimeSpan.FromSeconds(3));
        ui.Driver.Step();
        Assert.Equal((false, 0, false), (News.IsEventRunning, News.NewEventsCount, News.ShowEventOnStartup()));
    }

    [Fact]
    public void Who_has_not_come_to_the_events_hears_nothing_of_them()
    {
        // Takes back what the constructor gave. Even a message without an end must then not make
        // an event run.
        user.Progress.CompletedMissions = [];
        Add(1, -1);
        News.Init();
        Assert.False(News.IsEventRunning);
    }

    [Fact]
    public void What_always_shows_opens_at_the_start_though_it_was_read()
    {
        Add(1, -1).ShowPopup = "Once";
        Add(2, -1).ShowPopup = "Always";
        // Seen up to 2 means that both are read, so only ShowPopup can still bring one up:
        // "Always" does so at the start of the app and not otherwise, "Once" not at all.
        News.SaveSeenMessageId(2);
        News.Init();
        Assert.Equal((2, null), (News.GetUnseenEventId(onAppStart: true), News.GetUnseenEventId(onAppStart: false)));
        Assert.True(News.ShowEventOnStartup());
    }

    [Fact]
    public void The_newspaper_opens_at_the_oldest_unread_piece_and_each_has_its_own_page()
    {
        Add(1, -1).LocalizedTitle = "STR_OK";
        // The second piece has the higher priority, yet the window opens at the first, because the
        // oldest unread one wins.
        var second = Add(2, Now + Day);
        (second.LocalizedTitle, second.AssetName, second.Priority) = ("STR_YES", "../Windows/QuitWindow", 1);
        (second.ButtonLabels, second.ButtonUrls) = (["STR_NO", "Not a key"], ["qmr://openarena", "file:///etc/passwd"]);
        var window = EventInfoWindow.Open(false)!;
        ui.Driver.Wait(0.5f);
        Assert.Equal("OK", Page().lblTitle!.Text);
        // Turning to the page is what marks it as read: the count is 0 afterwards, without a call
        // to SaveSeenMessageId here.
        ui.Driver.Tap("Event_2/BtnEvent");
        ui.Driver.Step();
        Assert.Equal("Yes", Page().lblTitle!.Text);
        // A label that is a text key is translated, STR_NO to "No"; one that is not is shown as it
        // was written.
        Assert.Equal(["No", "Not a key"], Page().BtnActions.Select(static button => button.Object.InChildren<Engine.Graphics.Label>()!.Text));
        Assert.Equal(0, News.NewEventsCount);

        // A second link to the same network has a button of its own.
        (second.ButtonLabels, second.ButtonUrls) = (["a", "b", "c"], ["https://facebook.com/a", "https://facebook.com/b", "https://instagram.com/c"]);
        // The message was changed in place, so the page has to be built again from it to show the
        // three new links.
        ui.Driver.Tap("Event_2/BtnEvent");
        ui.Driver.Step();
        // Read in the order of the children, where the button of b stands before that of a. That
        // is why the expected order differs from ButtonLabels.
        Assert.Equal(["b", "a", "c"], Page().Object.FindDeep("actions")!.Children.Where(static button => button.ActiveSelf).Select(static button => button.InChildren<Engine.Graphics.Label>()!.Text));

        // Searches anew at each call, and fails if the page shown before were still there beside
        // the new one.
        EventInfoData Page() => Assert.Single(window.pnlContent.AllInChildren<EventInfoData>());
    }

    /// <summary>The text is longer than its room, and the wheel shows its end.</summary>
    [Fact]
    public void A_long_piece_of_news_scrolls()
    {
        Add(1, -1).LocalizedText = "STR_OK";
        var window = EventInfoWindow.Open(false)!;
        ui.Driver.Wait(0.5f);
        var area = window.pnlContent.InChildren<ScrollComponent>()!;
        var text = window.pnlContent.InChildren<EventInfoData>()!.lblText!;
        // Thirty lines make the text more than twice as high as its area. The step after it lets
        // the layout follow before sizes are read.
        text.Text = string.Join('\n', Enumerable.Repeat("The baker looks for his spoon.", 30));
        ui.Driver.Step();
        Assert.True(text.Object.Rect.Size.Y > 2 * area.Object.Rect.Size.Y);
        // Position 1 is the top; turning the wheel by -40 moves it towards 0, the end of the text.
        Assert.Equal(1, area.VerticalPosition, 0.01f);
        ui.Driver.Turn(-40, "view");
        Assert.True(area.VerticalPosition < 0.5f);
    }

    [Fact]
    public void The_letter_in_the_corner_gives_way_to_the_newspaper_beside_the_map()
    {
        Add(1, -1);
        ui.Manager.DoPostInit();
        var frame = ui.Manager.MainFrame!;
        frame.OpenContent("PveContent");
        News.Init();
        ui.Driver.Step();
        Assert.False(Letter());
        Assert.Single(ui.Stage.FindAll<GameEventsLandingBtn>());
        // Leaving the map has to bring the letter back by itself, as Init is not called a second
        // time.
        frame.OpenContent("ShopContent");
        Assert.True(Letter());

        bool Letter() => frame.Object.FindDeep("news")!.IsActive;
    }

    [Fact]
    public void Every_letter_has_its_texts_and_pictures()
    {
        var published = Path.Combine(Engine.ContentFolder.OfProgram.Root, "Published");
        foreach (var letter in Server.Content.ServerContent.Load(Engine.ContentFolder.OfProgram.Root).Letters)
        {
            foreach (var member in letter.Payload.EnumerateObject())
            {
                // A single value is wrapped in an array, so that lists and single values go
                // through the same checks. Whatever is not a string is passed over.
                foreach (var value in member.Value.ValueKind == JsonValueKind.Array ? [.. member.Value.EnumerateArray()] : new[] { member.Value })
                {
                    if (value.ValueKind != JsonValueKind.String || value.GetString() is not { } text) continue;
                    if (text.StartsWith("STR_", StringComparison.Ordinal)) Assert.True(Root.Instance.Text.HasText(text), text);
                    // The type of the letter decides the folder: 8 looks in Events, 5 in Offers
                    // and the rest in Messages. The text is also the message of the assertion, so
                    // a failure names the missing picture.
                    if (member.Name == "image") Assert.True(File.Exists(Path.Combine(published, letter.Type switch { 8 => "Events", 5 => "Offers", _ => "Messages" }, LocalizedDataDownloader.Localize(text, "default"))), text);
                }
            }
        }
    }

    /// <summary>
    /// Returns the very object that lies in the inbox, so a test can go on setting its fields. The
    /// id is also the key: adding the same id twice replaces the first message. The end is in Unix
    /// milliseconds, with -1 for none.
    /// </summary>
    private EventMessage Add(int id, long until)
    {
        var message = new EventMessage { Id = id, LastsUntil = until };
        user.Inbox.Messages[id] = message;
        return message;
    }
}
