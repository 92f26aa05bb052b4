using Ostrel.Frame.Resources.Bundles;

namespace Ostrel.Game.Tests.Resources;

public sealed class BundleTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly List<string> asked = [];

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("734-5,9,7", 9, true)]
    [InlineData("1-2\n734-12\nx-1", 12, false)]
    [InlineData("734-3\n734-8", 3, false)]
    [InlineData("733-3\n734", null, false)]
    public void TheNewestSetOfABuildCounts(string text, int? code, bool isWhole)
    {
        var versions = new VersionCompatibility();
        Assert.Equal(isWhole, versions.Load(text) is null);
        Assert.Equal(code, versions.GetAssetBundleCodeFor(734));
    }

    [Fact]
    public async Task BundlesComeOnceAndTheNewestCopyIsTaken()
    {
        Pack("old", "local");
        using var bundles = Start();
        Assert.Equal("old", await Read(bundles));
        Assert.Equal("No compatible assetBundle found for appCode 1", await Publish(bundles, "new", appCode: 1));

        // What the server has newer counts as soon as it is here.
        Assert.Null(await Publish(bundles, "new"));
        Assert.True(bundles.ExistsAssetBundle("texts/greeting") is { Local: true, BundleName: "texts" });
        Assert.Equal(["texts"], bundles.GetAssetBundlesForUpdate());
        bundles.UnloadAllBundles();
        var progress = new List<DownloadAllABProgress>();
        Assert.Empty(await bundles.DownloadAllAssetBundles(progress.Add));
        Assert.Equal(progress.Single().TotalBytesToDowload, progress.Single().BytesDownloaded);
        Assert.Equal("new", await Read(bundles));
        Assert.Empty(bundles.GetAssetBundlesForUpdate());

        using var later = Start();
        Assert.Null(await later.DownloadCatalogue(734));
        Assert.Equal("new", await Read(later));
        Assert.Single(asked, static address => address.EndsWith("/texts", StringComparison.Ordinal));
        Assert.True(later.CleanBundleCache());
        Assert.Equal("old", await Read(Start()));
    }

    [Fact]
    public async Task EverybodyHearsOfATransferThatFails()
    {
        using var bundles = Start();
        await Publish(bundles, "new");
        File.Delete(Path.Combine(folder, "remote", "7", AssetBundleManager.PlatformFolder, "texts"));
        Assert.Equal([null, null], await Task.WhenAll(bundles.LoadBundle("texts"), bundles.LoadBundle("texts")));
        Assert.Equal(["texts"], await bundles.DownloadAllAssetBundles(parallelDownloads: 2));
        Assert.Null(await bundles.LoadBundle("unknown"));
        Assert.False(bundles.UnloadBundle("texts"));
    }

    [Fact]
    public void TheGameIsUnpackedAgainOnlyWhenItsBundlesHaveChanged()
    {
        Pack("old", "local");
        var unpacked = BundlePacker.Unpack(Path.Combine(folder, "local"), folder);
        var file = Path.Combine(unpacked, "Texts", "Greeting.txt");
        File.WriteAllText(file, "kept");
        Assert.Equal("kept", File.ReadAllText(Path.Combine(BundlePacker.Unpack(Path.Combine(folder, "local"), folder), "Texts", "Greeting.txt")));
        Pack("new", "local");
        BundlePacker.Unpack(Path.Combine(folder, "local"), folder);
        Assert.Equal("new", File.ReadAllText(file));
        Assert.Throws<InvalidDataException>(() => BundlePacker.Unpack(folder, folder));
    }

    private static async Task<string?> Read(AssetBundleManager bundles) =>
        (await bundles.LoadBundle("texts"))?.LoadAsset("Texts/Greeting.txt") is { } text ? System.Text.Encoding.UTF8.GetString(text) : null;

    private AssetBundleManager Start()
    {
        var bundles = new AssetBundleManager(Path.Combine(folder, "local"), Path.Combine(folder, "remote"), Path.Combine(folder, "cache"), async (address, path, _, _) =>
        {
            asked.Add(address);
            await Task.Yield();
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (!File.Exists(address)) return "missing";
            File.Copy(address, path, overwrite: true);
            return null;
        });
        bundles.InitAssetBundlesFromPackagedData();
        return bundles;
    }

    private Task<string?> Publish(AssetBundleManager bundles, string text, int appCode = 734)
    {
        Pack(text, Path.Combine("remote", "7", AssetBundleManager.PlatformFolder), AssetBundleManager.PlatformFolder);
        File.WriteAllText(Path.Combine(folder, "remote", "VersionCompatibility.txt"), "734-7,2");
        return bundles.DownloadCatalogue(appCode);
    }

    private void Pack(string text, string target, string manifest = BundleCatalogue.ManifestName)
    {
        var texts = Directory.CreateDirectory(Path.Combine(folder, "content of " + text, "Texts")).FullName;
        File.WriteAllText(Path.Combine(texts, "Greeting.txt"), text);
        BundlePacker.Pack(Path.GetDirectoryName(texts)!, Path.Combine(folder, target), manifest);
    }
}
