/*
 * Checks the way of a tale's files from the server to the screen: the queue that picks the next
 * tale, the store that fetches and reads its files, the reading of a queue's answer, the repeated
 * asking of a server, and the test of foreign drawings and pictures. Shelf takes the place of the
 * download service and writes into a temporary folder, while Answers takes that of the web server.
 * Both record what they were asked, and the tests compare those records. xUnit builds the class
 * anew for each case, so folder, clock and shelf start fresh, and time passes only when a test
 * moves the clock.
 */
using System.Net;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Assets;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.CrossPromo;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Ui.Home.Settings;
using SkiaSharp;

namespace Ostrel.Game.Tests.Services;

public sealed class TaleQueueTests : IDisposable
{
    private readonly FakeTimeProvider time = new();
    private readonly TestFolder folder = new();
    private readonly Shelf shelf;

    public TaleQueueTests() => shelf = new(folder);

    public void Dispose() => folder.Dispose();

    [Fact]
    public void A_tale_that_cannot_come_holds_up_nobody_and_is_tried_again()
    {
        using var assets = new AdAssets(shelf, 3, time);
        AdData[] ads = [Ad("a"), Ad("b"), Ad("c")];
        // The filter hides "b", so the queue has to step over it without fetching its file; that
        // is why "b" is missing from the list of what was asked below.
        var queue = new AdQueue(ads, assets, new Filter { Hidden = "b" });
        shelf.Missing.Add("a");
        queue.Prefetch(1);
        Assert.Null(queue.Next);
        // The first call spent its one try on "a" and got nothing. This one must go on to "c" and
        // not ask for "a" again, as no time has passed since it failed.
        queue.Prefetch(1);
        Assert.Equal("c", queue.Next!.Id);
        Assert.Equal(["a", "c"], shelf.Asked);

        // The shown one goes to the end; the lost one is found.
        shelf.Missing.Clear();
        queue.Advance(queue.Next);
        // The clock has to move before "a" is tried again; the second Prefetch above, with the
        // clock standing still, left it alone.
        time.Advance(TimeSpan.FromSeconds(11));
        queue.Prefetch(2);
        Assert.Equal("a", queue.Next!.Id);
    }

    [Theory]
    [InlineData("{\"title\":\"Without pages\"}")]
    [InlineData("<svg viewBox='0 0 9 9'><circle r=")]
    [InlineData("")]
    public async Task A_damaged_file_is_thrown_away_and_comes_anew(string damaged)
    {
        using var assets = new AdAssets(shelf, 3, time);
        shelf.Text = damaged;
        Assert.Null(await assets.Get("a"));
        // A damaged file must not stay on the shelf, where it could be taken for a good one.
        Assert.Empty(Directory.GetFiles(folder));
        shelf.Text = Shelf.Drawing;
        // The same AdAssets is asked again with the clock standing still, so the earlier null must
        // not be kept as the answer.
        Assert.NotNull(await assets.Get("a"));
    }

    [Fact]
    public async Task Three_files_come_at_a_time_and_then_the_one_that_is_wanted_most()
    {
        // As in the game, all of it happens on one thread.
        SynchronizationContext.SetSynchronizationContext(null);
        using var assets = new AdAssets(shelf, 3, time);
        // The test and the shelf hold the same list, so each download that starts adds its own
        // turn to it.
        var line = shelf.Line = [];
        var files = "abcde".Select(name => assets.Get($"{name}")).ToArray();
        Assert.Equal("abc", string.Concat(shelf.Asked));
        Assert.Same(files[0], assets.Get("a"));
        // Asking again gives the same task and starts no second download, and "e", wanted once
        // more while it waits, is fetched before "d".
        Assert.Same(files[4], assets.Get("e"));
        // The list holds only three turns at first. With no synchronization context, SetResult
        // runs the waiting download on at once on this thread: ending "a" starts "e", which adds
        // line[3], and ending "b" starts "d", which adds line[4]. If the next download began
        // later, line[3] would be out of range.
        for (var i = 0; i < files.Length; i++) line[i].SetResult();
        Assert.All(await Task.WhenAll(files), static file => Assert.NotNull(file));
        Assert.Equal("abced", string.Concat(shelf.Asked));
    }

    [Fact]
    public async Task What_is_odd_in_a_queue_is_left_out()
    {
        using var http = new HttpClient(new Answers(["""
            {"queues":[null,{"adUnit":"banner","queue":[null,{"productId":"empty"},
              {"productId":"odd","assets":[null,{"url":null,"adUnitFormat":"hdBannerFormat"}]},
              {"assets":[{"url":"/nameless.svg","adUnitFormat":"hdBannerFormat"}]},
              {"productId":"good","assets":[{"url":"/good.svg","adUnitFormat":"HDBannerFormat"}],"analytics":{"onClick":[null]}}]}]}
            """, "404"]));
        var host = (EngineHostService)new SceneObject(new Stage(new TestGame.TestLog()), "host").Add(new EngineHostService());
        var (server, network) = (new TaleServer(static () => Task.FromResult("http://host")), new NetworkHandler(http, time));
        using var tales = new CrossPromoService(
            new CrossPromoConfigNode(), new CrossPromoWaterfallSource(server, "/", network, static () => new Vector2(960, 540)), [], new ClickTarget(http, server, static _ => true), shelf, new LocalAdFilter(new Dictionary<string, string> { ["good"] = "won" }, static _ => true, new MemorySaver()), new Nobody(), host, time);
        await tales.Initialize(TestContext.Current.CancellationToken);
        // Two entries pass: the one without a productId and "good", whose format is written with
        // other capitals. The null entries, the tale without assets and the one whose only address
        // is null fall away without breaking the rest.
        Assert.Equal(["", "good"], tales.GetAllAds(AdUnit.Banner).Select(static ad => ad.Id));
        tales.Deinitialize();
    }

    /// <summary>
    /// A number is the status of an answer, "none" a request that throws. 404 is an answer like any
    /// other and ends the asking, though nothing was delivered; 500, 503 and a broken request lead
    /// to another try, and 204 counts as delivered.
    /// </summary>
    [Theory]
    [InlineData("200", 1, true)]
    [InlineData("404", 1, false)]
    [InlineData("none 503 200", 3, true)]
    [InlineData("500 500 204", 3, true)]
    public void A_server_is_asked_until_it_has_answered(string answers, int requests, bool delivered)
    {
        var server = new Answers(answers.Split(' '));
        using var http = new HttpClient(server);
        var isDelivered = time.PassUntil(TimeSpan.FromSeconds(0.5), () => new NetworkHandler(http, time).SendGetAsync(new Uri("http://host/count"), TestContext.Current.CancellationToken));
        Assert.Equal((requests, delivered), (server.Requests, isDelivered));
    }

    /// <summary>
    /// A reference within the drawing, as url(#a), and a byte order mark in front are allowed.
    /// Links to files or hosts, scripts, event attributes, document types and text that is no XML
    /// are refused, and so is an xmlns attribute, even the usual one of SVG.
    /// </summary>
    [Theory]
    [InlineData("<svg viewBox='0 0 9 9'><circle r='4' fill='url(#a)'/></svg>", true)]
    [InlineData("\uFEFF<svg viewBox='0 0 9 9'/>", true)]
    [InlineData("<svg viewBox='0 0 9 9'><image href='file:///etc/passwd'/></svg>", false)]
    [InlineData("<svg viewBox='0 0 9 9'><script>alert()</script></svg>", false)]
    [InlineData("<svg viewBox='0 0 9 9'><circle r='4' fill='url(http://host/a)'/></svg>", false)]
    [InlineData("<svg viewBox='0 0 9 9' onload='run()'/>", false)]
    [InlineData("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'/>", false)]
    [InlineData("<!DOCTYPE svg [<!ENTITY x SYSTEM 'file:///etc/passwd'>]><svg viewBox='0 0 9 9'>&x;</svg>", false)]
    [InlineData("no drawing", false)]
    public void A_drawing_from_elsewhere_is_only_a_drawing(string drawing, bool isShown)
    {
        var log = new TestGame.TestLog();
        Assert.Equal(isShown, new Stage(log).Painter.Sprites.FromDrawing("tale", drawing) is not null);
        // A refusal must leave an error in the log as well as give null, and an accepted drawing
        // must leave none.
        Assert.Equal(isShown, log.Errors.Count == 0);
    }

    [Theory]
    [InlineData(8, true)]
    [InlineData(9000, false)]
    public void A_picture_from_elsewhere_is_not_larger_than_the_game_can_show(int width, bool isShown)
    {
        // The picture is one pixel high, so it is the width alone that makes 9000 too much, not
        // the area or the size of the file.
        using var bitmap = new SKBitmap(width, 1);
        Assert.Equal(isShown, new Stage(new TestGame.TestLog()).Painter.Sprites.FromFile("tale", bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray()) is not null);
    }

    /// <summary>Else each telling of a tale would keep its pictures for ever.</summary>
    [Fact]
    public void A_drawing_from_elsewhere_is_drawn_once()
    {
        var sprites = new Stage(new TestGame.TestLog()).Painter.Sprites;
        const string drawing = "<svg viewBox='0 0 9 9'><circle r='4'/></svg>";
        Assert.Same(sprites.FromDrawing("tale", drawing), sprites.FromDrawing("tale", drawing));
    }

    /// <summary>
    /// The id serves as the address of the only asset too, so the shelf's list of what was asked
    /// can be read as a list of tales.
    /// </summary>
    private static AdData Ad(string id) => new(AdUnit.Rewarded, id, id, [new QueueAsset(id)]);

    private sealed class Filter : IAdFilter
    {
        public string Hidden { get; init; } = "";

        public HashSet<string> Heard { get; } = [];

        public bool CanShowAd(AdData ad) => ad.Id != Hidden;

        public bool IsHeard(AdData ad) => Heard.Contains(ad.Id);

        public void Remember(AdData heard) => Heard.Add(heard.Id);
    }

    private sealed class Nobody : IAdvertisingIdService
    {
        public event Action<ConsentStatus>? ConsentStatusChanged;

        public Task<AdvertisingIdInfo> GetAdvertisingIdInfoAsync()
        {
            // Raised before the task is handed back, so a listener hears the refusal earlier than
            // the caller does.
            ConsentStatusChanged?.Invoke(ConsentStatus.Denied);
            return Task.FromResult(new AdvertisingIdInfo(IsSupported: true, "", ConsentStatus.Denied));
        }

        public ConsentStatus GetCachedConsentStatus() => ConsentStatus.Denied;
    }

    private sealed class Answers(string[] answers) : HttpMessageHandler
    {
        public int Requests { get; private set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            // The count rises before the answer is looked at, so a request that throws is counted
            // too: "none 503 200" makes 3. Asking beyond the last answer throws.
            var answer = answers[Requests++];
            if (answer == "none") throw new HttpRequestException();
            return Task.FromResult(int.TryParse(answer, out var status)
                ? new HttpResponseMessage((HttpStatusCode)status)
                : new HttpResponseMessage { Content = new StringContent(answer) });
        }
    }

    /// <summary>Has every file at once, but those that are missing.</summary>
    private sealed class Shelf(string folder) : IAssetsService
    {
        public const string Drawing = "<svg viewBox='0 0 9 9'><circle r='4'/></svg>";

        public string Text { get; set; } = Drawing;

        public HashSet<string> Missing { get; } = [];

        public List<string> Asked { get; } = [];

        /// <summary>Where it is set, each file comes when its turn here has ended.</summary>
        public List<TaskCompletionSource>? Line { get; set; }

        /// <summary>
        /// Without Line it runs to its end within the call and returns a finished task, which lets
        /// a test look at the queue right after Prefetch. With Line, the address is noted when the
        /// download starts, but Missing and Text are read only when its turn has ended.
        /// </summary>
        public async Task<AssetFile> DownloadTemporaryResource(string url, uint version, IProgress<float>? progress = null)
        {
            Asked.Add(url);
            if (Line is not null)
            {
                var turn = new TaskCompletionSource();
                Line.Add(turn);
                await turn.Task;
            }

            if (Missing.Contains(url)) return AssetFile.Failed(AssetsRequestStatusCode.BadWebRequest);
            File.WriteAllText(PathOf(url), Text);
            return new AssetFile(PathOf(url));
        }

        /// <summary>
        /// Only temporary files are served here; a call to one of the members that throw makes the
        /// test fail.
        /// </summary>
        public void AddDefaultVariant(string identifier) => throw new NotSupportedException();

        public bool IsResourceUpToDate(string resource, string? variant = null) => throw new NotSupportedException();

        public AssetsResourceVariant FindVariant(string resource, string? variant = null) => throw new NotSupportedException();

        public Task<AssetFile> DownloadResource(string resource, string? variant = null, IProgress<float>? progress = null) => throw new NotSupportedException();

        public void CancelDownload(string resource, string? variant = null) => throw new NotSupportedException();

        public void DeleteCachedResource(string resource, string? variant = null) => throw new NotSupportedException();

        public bool IsTemporaryResourceUpToDate(string url, uint version) => throw new NotSupportedException();

        public void DeleteTemporaryResource(string url) => File.Delete(PathOf(url));

        /// <summary>
        /// Only the last part of the address is used. An address such as "/good.svg" is rooted, and
        /// Path.Combine would drop the folder for it; two addresses with the same file name share
        /// one file.
        /// </summary>
        private string PathOf(string url) => Path.Combine(folder, Path.GetFileName(url));
    }
}
