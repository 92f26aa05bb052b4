/*
 * Tests AssetsService with real files in a test folder, a fake server and a fake clock. Start
 * builds a new service over the same folder, which acts as a restart of the program: whatever the
 * new one knows, it has read from the disk. The server numbers its answers, so the text of a file
 * tells which request brought it.
 */
using System.IO.Compression;
using System.Net;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Frame.Resources.Bundles;
using Ostrel.Game.Services.Core.Assets;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Files;

namespace Ostrel.Game.Tests.Services;

public sealed class AssetsTests : IDisposable
{
    private const string Picture = "/Tales/poster.png";

    private readonly TestFolder folder = new();
    private readonly FakeTimeProvider time = new(DateTimeOffset.UtcNow);
    private readonly FakeServer server = new();
    private readonly HttpClient http;

    public AssetsTests() => http = new HttpClient(server);

    public void Dispose()
    {
        http.Dispose();
        folder.Dispose();
    }

    [Fact]
    public async Task A_file_is_fetched_once_and_found_again()
    {
        var assets = Start();
        // Both calls are under way together and must share one transfer. The count of 1 further
        // down covers them and the restarted service as well.
        var both = await Task.WhenAll(assets.DownloadTemporaryResource(Picture, 1), assets.DownloadTemporaryResource(Picture, 1));
        Assert.All(both, file => Assert.Equal("content 1", File.ReadAllText(file.Path!)));
        Assert.EndsWith(".png", both[0].Path);

        Assert.True((await Start().DownloadTemporaryResource(Picture, 1)).IsSuccessful);
        Assert.Equal(1, server.Requests);

        // A newer version is asked for, then the file breaks.
        var newer = await Start().DownloadTemporaryResource(Picture, 2);
        Assert.Equal("content 2", File.ReadAllText(newer.Path!));
        // The version still fits but the content is cut short, so the next service must notice the
        // damage and fetch the file a third time.
        File.WriteAllText(newer.Path!, "cont");
        Assert.Equal("content 3", File.ReadAllText((await Start().DownloadTemporaryResource(Picture, 2)).Path!));
    }

    /// <summary>
    /// A 404, a body shorter than announced and an address that cannot be fetched over HTTP all
    /// count as a bad request, a 502 as an error of the server. The last address has dots, a
    /// question mark and a colon, and its file must still end up inside the folder.
    /// </summary>
    [Theory]
    [InlineData("", AssetsRequestStatusCode.BadWebRequest)]
    [InlineData("file:///etc/passwd", AssetsRequestStatusCode.BadWebRequest)]
    [InlineData("http://host/missing", AssetsRequestStatusCode.BadWebRequest)]
    [InlineData("http://host/broken", AssetsRequestStatusCode.ServerError)]
    [InlineData("http://host/cut", AssetsRequestStatusCode.BadWebRequest)]
    [InlineData("http://host/../../a?b=1:2", AssetsRequestStatusCode.Success)]
    public async Task Every_request_ends_and_leaves_no_half_file(string url, int status)
    {
        var file = await Start().DownloadTemporaryResource(url, 1);
        Assert.Equal((status, status == 0), (file.StatusCode, file.IsSuccessful));
        // A success leaves two files, the content and its .meta, while a failure leaves nothing,
        // not even a part.
        Assert.Equal(status == 0 ? 2 : 0, Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Length);
    }

    [Fact]
    public async Task A_transfer_that_stands_still_is_given_up()
    {
        var download = Start().DownloadTemporaryResource("http://host/silent", 1);
        while (!download.IsCompleted)
        {
            // The server never answers this address, so only the timeout ends the transfer, and
            // that runs on the fake clock. The short real delay lets the waiting code go on
            // between two advances.
            time.Advance(TimeSpan.FromSeconds(5));
            await Task.Delay(5, TestContext.Current.CancellationToken);
        }

        Assert.False((await download).IsSuccessful);
    }

    [Fact]
    public async Task Old_and_unknown_files_are_cleaned_away()
    {
        var assets = Start();
        await assets.DownloadResource("map");
        await assets.DownloadTemporaryResource(Picture, 1);
        File.WriteAllText(Path.Combine(folder, "AssetBundles", "forgotten"), "");
        // The record itself is readable, but the configuration knows no resource of this name.
        File.WriteAllText(Path.Combine(folder, "AssetBundles", "forgotten.meta"), """{"fileVersion":1}""");
        File.WriteAllText(Path.Combine(folder, "Temp", "damaged.meta"), "{");
        File.WriteAllText(Path.Combine(folder, "Temp", "cut.new.part"), "half");

        await Start().Initialize(TestContext.Current.CancellationToken);
        Assert.True(Start().IsResourceUpToDate("map") && Start().IsTemporaryResourceUpToDate(Picture, 1));
        // The map and the poster remain, each with its .meta. The four files written by hand are
        // gone.
        Assert.Equal(4, Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Length);

        // After eight days unused the temporary file has expired, while a resource named in the
        // configuration has no such limit.
        time.Advance(TimeSpan.FromDays(8));
        await Start().Initialize(TestContext.Current.CancellationToken);
        Assert.True(Start().IsResourceUpToDate("map"));
        Assert.False(Start().IsTemporaryResourceUpToDate(Picture, 1));
    }

    /// <summary>
    /// The drawing opens as a picture but not as a bundle, and plain text as neither, though both
    /// were fetched well. If the transfer itself fails, its own code is passed on for both kinds.
    /// </summary>
    [Theory]
    [InlineData("drawing", AssetsRequestStatusCode.Success, AssetsRequestStatusCode.ResourceLoadFailed)]
    [InlineData("text", AssetsRequestStatusCode.ResourceLoadFailed, AssetsRequestStatusCode.ResourceLoadFailed)]
    [InlineData("missing", AssetsRequestStatusCode.BadWebRequest, AssetsRequestStatusCode.BadWebRequest)]
    [InlineData("silent", AssetsRequestStatusCode.ClientClosedRequest, AssetsRequestStatusCode.ClientClosedRequest)]
    public async Task Pictures_and_bundles_are_opened_or_say_why_not(string file, int picture, int bundle)
    {
        var (assets, url) = (Start(), $"http://host/{file}");
        var texture = assets.LoadTemporaryTexture(new Stage(new TestGame.TestLog()).Painter.Sprites, url, 1);
        AssetRequest[] requests = [texture, assets.LoadTemporaryBundle(url, 1)];
        foreach (var request in requests)
        {
            // No one advances the clock here, so without the cancel the silent request would never
            // be done.
            if (file == "silent") request.CancelDownload();
            while (!request.IsDone) await Task.Delay(1, TestContext.Current.CancellationToken);
        }

        Assert.Equal([picture, bundle], requests.Select(static request => request.StatusCode));
        Assert.Equal(picture == 0, texture.LoadedTexture is not null);
    }

    [Fact]
    public async Task A_bundle_that_somebody_has_open_serves_others_until_the_last_one_leaves()
    {
        // The braceless using closes the archive before the service starts, and only then is the
        // zip complete on the disk.
        using (var file = ZipFile.Open(Path.Combine(folder, "nest"), ZipArchiveMode.Create)) file.CreateEntry("egg");
        var assets = Start();

        // The second one has no file of its own.
        var (first, second) = (await Load("nest"), await Load("perch"));
        first.Dispose();
        // The second Dispose of the same handle must not count again, or it would take away the
        // bundle that the other one still uses.
        first.Dispose();
        Assert.NotNull(second.LoadAsset("egg"));
        second.Dispose();
        // Both resources carry the bundle name "owls", which is how perch could share what nest
        // had opened. Now that the last user has left, there is nothing to share.
        Assert.Null(AssetBundle.Share("owls"));

        async Task<AssetBundle> Load(string resource)
        {
            var request = assets.LoadBundle(resource);
            while (!request.IsDone) await Task.Delay(1, TestContext.Current.CancellationToken);
            return request.Bundle!;
        }
    }

    private AssetsService Start()
    {
        // Of the three resources, map comes from the server, nest from a file in the folder, and
        // perch has neither path, only the bundle name it shares with nest.
        var config = new Config(PropertyTree.FromJson("""{"CoreAssets":{"timeout":20000,"serverConfig":{"url":"http://host/"},"resources":[{"identifier":"map","defaultVariant":{"serverRelativePath":"/map.jpg"}},{"identifier":"nest","defaultVariant":{"resourceName":"owls","streamingAssetsPath":"nest"}},{"identifier":"perch","defaultVariant":{"resourceName":"owls"}}]}}"""));
        return new AssetsService(config, new AssetCache(folder, time), new FileDownloader(http, time), () => Task.FromResult("http://host"), path => Path.Combine(folder, path));
    }

    private sealed class FakeServer : HttpMessageHandler
    {
        public int Requests { get; private set; }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            Requests++;
            var path = request.RequestUri!.AbsolutePath;
            // A delay of -1 has no end, so only the caller's cancellation leads out of it, by an
            // exception.
            if (path == "/silent") await Task.Delay(-1, cancellationToken);
            var response = new HttpResponseMessage(path switch { "/missing" => HttpStatusCode.NotFound, "/broken" => HttpStatusCode.BadGateway, _ => HttpStatusCode.OK })
            {
                Content = new StringContent(path == "/drawing" ? """<svg viewBox="0 0 8 8"><path d="M0 0H8V8z"/></svg>""" : $"content {Requests}"),
            };
            // StringContent would call each body text/plain, so the type is set to fit the ending
            // of the path.
            response.Content.Headers.ContentType = new(path.EndsWith(".png", StringComparison.Ordinal) ? "image/png" : path.EndsWith(".jpg", StringComparison.Ordinal) ? "image/jpeg" : "text/plain");
            // More is announced than the few characters of the body, which makes the transfer look
            // broken off.
            if (path == "/cut") response.Content.Headers.ContentLength = 100;
            return response;
        }
    }
}
