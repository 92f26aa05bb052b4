/*
 * Covers the helpers with which testers and builds report: chat messages, scenarios for the bot,
 * clip conversion, frame and download meters, and cheats tapped into corners. Most tests call one
 * helper directly and compare its result with a value worked out by hand. The chat is played by
 * the Chat handler at the end, which keeps the form it was sent or fails like a dead connection.
 */
using System.Net;
using System.Text.Json;
using Ostrel.Game.Services.Slack;
using Ostrel.Tools.Bot;
using Ostrel.Tools.Debugging;
using Ostrel.Tools.Recorder;
using static Ostrel.Tools.CheatEngine;

namespace Ostrel.Game.Tests.Tools;

public sealed class ReportTests
{
    /// <summary>
    /// Null and an empty attachment must both leave the field out altogether. The line break in the
    /// text becomes %0A and the brackets become %5B and %5D.
    /// </summary>
    [Theory]
    [InlineData(null, "token=xoxb-1&channel=exceptions&username=device&text=One%0ATwo")]
    [InlineData("", "token=xoxb-1&channel=exceptions&username=device&text=One%0ATwo")]
    [InlineData("[1]", "token=xoxb-1&channel=exceptions&username=device&text=One%0ATwo&attachments=%5B1%5D")]
    public async Task The_chat_gets_a_form(string? attachment, string form)
    {
        var chat = new Chat(HttpStatusCode.OK);
        await new SlackBot(new HttpClient(chat), new SlackConfig(new Uri("https://chat.test/api/chat.postMessage"), "xoxb-1")).SendMessage("device", "exceptions", "One\nTwo", attachment);
        Assert.Equal(form, chat.Received);
    }

    [Fact]
    public async Task A_chat_that_is_away_disturbs_nobody()
    {
        var config = new SlackConfig(new Uri("https://chat.test"), "xoxb-1");
        // Chat(null) throws HttpRequestException, so this line passes only if SendMessage swallows
        // the failure.
        await new SlackBot(new HttpClient(new Chat(null)), config).SendMessage("device", "exceptions", "One");
        // A config written into a log or message must not reveal its token.
        Assert.DoesNotContain(config.Token, $"{config}", StringComparison.Ordinal);
    }

    [Fact]
    public void A_build_tells_all_that_the_chat_wants_to_know()
    {
        var note = Assert.Single(JsonDocument.Parse(SlackBotMessageBuilder.CreateBuildFailedMessage("https://log", "Oh no", "")).RootElement.EnumerateArray());
        // The fields are compared as a sequence, so their order matters and empty ones must be
        // present too.
        Assert.Equal(
            ["pretext=Oh no", "fallback=The attachement isn't supported.", "title=Link to log", "title_link=https://log", "color=#ff0000", "text=", "text_link=", "author_name=", "author_link="],
            note.EnumerateObject().Select(static field => $"{field.Name}={field.Value}"));
    }

    [Theory]
    [InlineData("campaign:3", 3, 0)]
    [InlineData("random:60s", 1, 60)]
    [InlineData("home", 1, 0)]
    public void Scenarios_are_chosen_by_name(string text, int loops, double time)
    {
        var scenario = TestScenario.Read(text)!;
        Assert.Equal((loops, time), (scenario.Loops, scenario.Time));
        // With a time, progress is elapsed over total: 30 of 60 seconds is 0.5. Without one it
        // counts loops, so it is 0 at the start and the test adds 0.5 to share one expectation.
        // The second call overshoots for random (61 of 60 seconds) and home (3 of 1 loops) and
        // must stop at 1.
        Assert.Equal((0.5f, 1), (scenario.Progress(0, 30) + (time > 0 ? 0 : 0.5f), scenario.Progress(3, 61)));
    }

    [Fact]
    public void A_scenario_can_be_written_down()
    {
        using var folder = new TestFolder();
        var file = Path.Combine(folder, "steps.txt");
        // The comment, the blank line and the indentation must have no effect, and the text to
        // write may contain spaces. A chance of 0 leaves no step, and the last two lines together
        // yield the single CloseWindows.
        File.WriteAllText(file, "# to the shop\nopen Shop\n\n  press BtnBuy\nwrite InputName Wick of the Wood\nwait MessageWindow\npause 5\nmaybe 0 press BtnBuy\nmaybe 100 close\nplay home\n");
        var scenario = TestScenario.Read($"{file}:2")!;
        Assert.Equal(2, scenario.Loops);
        Assert.Equal(["Open Shop", "Press BtnBuy", "WriteToInputField InputName", "WaitFor MessageWindow", "Pause 5 s", "CloseWindows"], scenario.Script(new TestBot(new Stage(new GameLog()), static _ => { })).Select(static step => step.Name));
        File.WriteAllText(file, "if MessageWindow dance");
        // A known file with an order that cannot be read throws, and does so on reading, before
        // its condition is ever tested. An unknown scenario name gives null instead.
        Assert.Throws<FormatException>(() => TestScenario.Read(file));
    }

    /// <summary>
    /// The input folder itself contains the word GIFNAME and has to survive, so the name must not
    /// be replaced in a path that has already been put in.
    /// </summary>
    [Fact]
    public void Another_program_is_told_where_the_pictures_of_a_clip_are() =>
        Assert.Equal("-i /a/GIFNAME/*.png /b/Knight1_attack.gif", ImageMagickConverter.SetVariables("-i INPUT_PATH/*.png OUTPUT_PATH/GIFNAME.gif", "/a/GIFNAME", "Knight1_attack", "/b"));

    [Fact]
    public void Frames_are_counted_by_the_second()
    {
        var frames = new FrameMeasure(measureInterval: 1, remembered: 2);
        foreach (var rate in new[] { 10, 20, 40 })
        {
            var start = rate == 10 ? 0 : rate == 20 ? 1 : 2;
            // Later seconds skip frame 0, because that instant was already counted as the last
            // frame of the second before: at rate 20 the frames run from 1.05 to 2.0.
            for (var frame = start == 0 ? 0 : 1; frame <= rate; frame++) frames.Count(start + frame / (double)rate);
        }

        // Fps is that of the last second. The average covers the two remembered ones, (20 + 40) /
        // 2 = 30; the first second with 10 has dropped out.
        Assert.Equal((40, 30), (frames.Fps, frames.AvgFps));
    }

    [Fact]
    public void A_download_is_as_fast_as_what_came_in_the_last_interval()
    {
        var watcher = new DataWatcher(watchInterval: 2);
        watcher.UpdateData(3000, 2);
        watcher.UpdateData(9000, 3);
        // The total of 3000 after 2 seconds gives 1500 a second. The update at second 3 falls
        // within the next interval and changes nothing yet.
        Assert.Equal(1500, watcher.DownloadSpeed);
        watcher.UpdateData(11_000, 4);
        // From second 2 to 4 the total grew from 3000 to 11,000, and 8000 / 2 = 4000.
        Assert.Equal(4000, watcher.DownloadSpeed);
    }

    [Theory]
    [InlineData("")]
    [InlineData("shopping")]
    [InlineData("shop:s")]
    [InlineData("shop:-1")]
    [InlineData("shop:1:2")]
    public void Unknown_scenarios_are_refused(string text) => Assert.Null(TestScenario.Read(text));

    /// <summary>
    /// Height counts upwards, so 719 is the top. On 1280 by 720 a corner is a tenth of the width
    /// (128) and an eighth of the height (90), and a tap on the inner edge, such as x = 128 or y =
    /// 630, is already outside.
    /// </summary>
    [Theory]
    [InlineData(127, 719, Corner.TopLeft)]
    [InlineData(128, 719, Corner.Other)]
    [InlineData(1153, 631, Corner.TopRight)]
    [InlineData(1153, 630, Corner.Other)]
    [InlineData(0, 89, Corner.BottomLeft)]
    [InlineData(1279, 0, Corner.BottomRight)]
    [InlineData(640, 0, Corner.Other)]
    public void Cheats_are_tapped_into_corners(float x, float y, Corner corner) => Assert.Equal(corner, PressedCorner(new Vector2(x, y), new Vector2(1280, 720)));

    [Fact]
    public void A_cheat_counts_from_the_first_tap_on_its_first_corner()
    {
        Corner[] code = [Corner.TopLeft, Corner.TopRight];
        Assert.True(ContainsMatch([Corner.BottomLeft, .. code, Corner.Other], code));
        // The code does stand at the end, but matching starts at the first TopLeft, fails on
        // BottomLeft and is not tried again from the second TopLeft.
        Assert.False(ContainsMatch([Corner.TopLeft, Corner.BottomLeft, .. code], code));
        Assert.False(ContainsMatch([Corner.TopLeft], code));
        // An empty code must match nothing, or it would be set off by any tap.
        Assert.False(ContainsMatch(code, []));
    }

    /// <summary>Answers with that, or not at all.</summary>
    private sealed class Chat(HttpStatusCode? status) : HttpMessageHandler
    {
        public string Received { get; private set; } = "";

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            // The body is read before the answer is decided, so Received is filled even when the
            // next line throws for want of a status.
            Received = await request.Content!.ReadAsStringAsync(cancellationToken);
            return new HttpResponseMessage(status ?? throw new HttpRequestException("nobody there"));
        }
    }
}
