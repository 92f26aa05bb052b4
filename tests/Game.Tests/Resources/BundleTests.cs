/*
 * Follows asset bundles from packing and publishing through download and cache to the unpacked
 * game content. Folders inside one temporary folder play the parts: local holds the packaged
 * bundles, remote the server, cache what was downloaded, and content what is played. Pack and
 * Publish build bundles around a single greeting text, whose wording tells which copy was used.
 * Each call of Start makes a new AssetBundleManager on the same folders, as a restart of the
 * program would.
 */
using System.IO.Compression;
using System.Text.Json;
using Ostrel.Frame.Resources.Bundles;

namespace Ostrel.Game.Tests.Resources;

public sealed class BundleTests : IDisposable
{
    private readonly TestFolder folder = new();
    /// <summary>
    /// The address of each transfer that was begun, to prove that a bundle is not fetched twice.
    /// </summary>
    private readonly List<string> asked = [];

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// Load returns null when each line could be used. In the first case 9 wins as the highest
    /// number, not the last. The line x-1 is reported but does not spoil the good one before it. A
    /// second line for 734 is reported and the first keeps its 3. A line without numbers gives no
    /// code at all.
    /// </summary>
    [Theory]
    [InlineData("734-5,9,7", 9, true)]
    [InlineData("1-2\n734-12\nx-1", 12, false)]
    [InlineData("734-3\n734-8", 3, false)]
    [InlineData("733-3\n734", null, false)]
    public void The_newest_set_of_a_build_counts(string text, int? code, bool isWhole)
    {
        var versions = new VersionCompatibility();
        Assert.Equal(isWhole, versions.Load(text) is null);
        Assert.Equal(code, versions.GetAssetBundleCodeFor(734));
    }

    [Fact]
    public async Task Bundles_come_once_and_the_newest_copy_is_taken()
    {
        Pack("old", "local");
        using var bundles = Start();
        Assert.Equal("old", await Read(bundles));
        Assert.Equal("No compatible assetBundle found for appCode 1", await Publish(bundles, "new", appCode: 1));

        // What the server has newer counts as soon as it is here.
        Assert.Null(await Publish(bundles, "new"));
        // Only the catalogue is new so far: the bundle still counts as local, from the packaged
        // copy, and is due for an update.
        Assert.True(bundles.ExistsAssetBundle("texts/greeting") is { Local: true, BundleName: "texts" });
        Assert.Equal(["texts"], bundles.GetAssetBundlesForUpdate());
        // Drops the bundle that the first Read loaded, so the next one has to load it again and
        // can find the downloaded copy.
        bundles.UnloadAllBundles();
        var progress = new List<DownloadAllABProgress>();
        Assert.Empty(await bundles.DownloadAllAssetBundles(progress.Add));
        Assert.Equal(progress.Single().TotalBytesToDowload, progress.Single().BytesDownloaded);
        Assert.Equal("new", await Read(bundles));
        Assert.Empty(bundles.GetAssetBundlesForUpdate());

        using var later = Start();
        Assert.Null(await later.DownloadCatalogue(734));
        Assert.Equal("new", await Read(later));
        // The second manager read "new" out of the cache, so the bundle itself was requested only
        // once.
        Assert.Single(asked, static address => address.EndsWith("/texts", StringComparison.Ordinal));
        Assert.True(later.CleanBundleCache());
        // With the cache emptied, a new start has only the packaged copy left.
        Assert.Equal("old", await Read(Start()));
    }

    [Fact]
    public async Task Everybody_hears_of_a_transfer_that_fails()
    {
        using var bundles = Start();
        await Publish(bundles, "new");
        // The catalogue has been read and promises this bundle, so the gap shows only when the
        // transfer is tried.
        File.Delete(Path.Combine(folder, "remote", "7", AssetBundleManager.PlatformFolder, "texts"));
        // Both callers ask while the transfer is still open, and both must get their null instead
        // of waiting for ever.
        Assert.Equal([null, null], await Task.WhenAll(bundles.LoadBundle("texts"), bundles.LoadBundle("texts")));
        // The result names the bundles that failed; an empty one means that everything came.
        Assert.Equal(["texts"], await bundles.DownloadAllAssetBundles(parallelDownloads: 2));
        Assert.Null(await bundles.LoadBundle("unknown"));
        Assert.False(bundles.UnloadBundle("texts"));
    }

    [Fact]
    public async Task The_game_is_unpacked_again_only_when_its_bundles_have_changed()
    {
        Pack("old", "local");
        Assert.Equal("old", Play());
        // A mark made by hand in the unpacked content. If the next start unpacked again although
        // the bundles are the same, "old" would be back.
        File.WriteAllText(Path.Combine(folder, "content", "Texts", "Greeting.txt"), "kept");
        Assert.Equal("kept", Play());
        Pack("newer", "local");
        Assert.Equal("newer", Play());

        // What came from the server is played at the next start, and not when it is damaged.
        using (var bundles = Start())
        {
            Assert.Null(await Publish(bundles, "newest"));
            // The catalogue alone changes nothing in play, as the bundle it names has not been
            // downloaded.
            Assert.Equal("newer", Play());
            Assert.Empty(await bundles.DownloadAllAssetBundles());
        }

        Assert.Equal("newest", Play());
        // Damages the cached copies. Together with the removal of the unpacked content this forces
        // a new unpacking, which has to fall back on the packaged "newer".
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "cache"), "texts-*")) File.WriteAllText(file, "torn");
        Directory.Delete(Path.Combine(folder, "content"), recursive: true);
        Assert.Equal("newer", Play());
        // Now the packaged bundles are gone and the cached ones are torn, so there is nothing to
        // unpack from and the start fails.
        Directory.Delete(Path.Combine(folder, "local"), recursive: true);
        Assert.Throws<InvalidDataException>(Play);

        string Play()
        {
            using var bundles = Start();
            return File.ReadAllText(Path.Combine(BundlePacker.Unpack(bundles, folder), "Texts", "Greeting.txt"));
        }
    }

    [Fact]
    public async Task A_set_that_has_half_come_leaves_the_one_before_it_in_use()
    {
        Pack("old", "local");
        using (var bundles = Start())
        {
            Assert.Null(await Publish(bundles, "new"));
            Assert.Empty(await bundles.DownloadAllAssetBundles());
            // Only the catalogue of "newest" arrives. The next start must use neither that nor the
            // packaged "old", but "new", the last set that came completely.
            Assert.Null(await Publish(bundles, "newest"));
        }

        Assert.Equal("new", await Read(Start()));
    }

    /// <summary>
    /// The name and the hash of a manifest entry can each carry a path that climbs out of the
    /// folder, and Read must refuse either.
    /// </summary>
    [Theory]
    [InlineData("../texts", "1")]
    [InlineData("texts", "/../../texts")]
    public void A_set_names_no_files_outside_its_folder(string name, string hash)
    {
        var (manifest, infos) = (Path.Combine(folder, "manifest"), Path.Combine(folder, "infos"));
        // The entry is closed before the archive, and the archive before Read opens the file,
        // because a zip gets its directory only when it is disposed.
        using (var bundle = new ZipArchive(File.Create(manifest), ZipArchiveMode.Create))
        using (var entry = bundle.CreateEntry(BundleCatalogue.ManifestName).Open())
        {
            entry.Write(JsonSerializer.SerializeToUtf8Bytes(new Dictionary<string, ManifestEntry> { [name] = new(hash, []) }));
        }

        File.WriteAllText(infos, "{}");
        Assert.Throws<InvalidDataException>(() => BundleCatalogue.Read(manifest, infos));
    }

    [Fact]
    public async Task What_the_first_battles_need_comes_first_and_does_not_wait_for_the_rest()
    {
        Pack("old", "local");
        // ContentWith gives the same folder for the same text, so the picture added here is part
        // of what Publish packs as "new" below.
        Directory.CreateDirectory(Path.Combine(ContentWith("new"), "Sprites", "Events"));
        File.WriteAllText(Path.Combine(ContentWith("new"), "Sprites", "Events", "balloon.svg"), "<svg/>");
        // The resolver asks for this value again on each use. While it is false only the texts are
        // due; once it is true the sprites are listed as well.
        var knowsGame = false;
        using (var bundles = Start())
        {
            bundles.DownloadGroupResolver = new DownloadGroupResolver(() => knowsGame);
            Assert.Null(await Publish(bundles, "new"));
            Assert.Equal(["texts"], bundles.GetAssetBundlesForUpdate());
            Assert.Empty(await bundles.DownloadAllAssetBundles());
            knowsGame = true;
            Assert.Equal(["sprites-later"], bundles.GetAssetBundlesForUpdate());
        }

        using var next = Start();
        var played = BundlePacker.Unpack(next, folder);
        // The new texts are played although the sprites were never fetched, and the missing
        // sprites leave no folder behind.
        Assert.Equal(("new", false), (File.ReadAllText(Path.Combine(played, "Texts", "Greeting.txt")), Directory.Exists(Path.Combine(played, "Sprites"))));
    }

    /// <summary>
    /// Null when the bundle cannot be loaded or does not hold the text.
    /// </summary>
    private static async Task<string?> Read(AssetBundleManager bundles) =>
        (await bundles.LoadBundle("texts"))?.LoadAsset("Texts/Greeting.txt") is { } text ? System.Text.Encoding.UTF8.GetString(text) : null;

    private AssetBundleManager Start()
    {
        // Stands in for the network by copying a file. Null means success and a text is the error,
        // as the manager expects of a transfer.
        var bundles = new AssetBundleManager(Path.Combine(folder, "local"), Path.Combine(folder, "remote"), Path.Combine(folder, "cache"), async (address, path, _, _) =>
        {
            asked.Add(address);
            // Gives control back before the copy, so that two requests for one bundle can really
            // overlap.
            await Task.Yield();
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (!File.Exists(address)) return "missing";
            File.Copy(address, path, overwrite: true);
            return null;
        });
        // Packaged bundles are entered first and the cache after them, so that a newer downloaded
        // copy can take their place.
        bundles.InitAssetBundlesFromPackagedData();
        bundles.InitAssetBundlesFromCache();
        return bundles;
    }

    /// <summary>
    /// Puts the set on the server side and then lets the manager fetch the catalogue. The result is
    /// null or the error. The set is written even when appCode finds no match.
    /// </summary>
    private Task<string?> Publish(AssetBundleManager bundles, string text, int appCode = 734)
    {
        // The 7 becomes the folder of the set under remote, which the test of the failing transfer
        // spells out in its path.
        BundlePacker.Publish(ContentWith(text), Path.Combine(folder, "remote"), 7);
        return bundles.DownloadCatalogue(appCode);
    }

    private void Pack(string text, string target) => BundlePacker.Pack(ContentWith(text), Path.Combine(folder, target));

    private string ContentWith(string text)
    {
        var texts = Directory.CreateDirectory(Path.Combine(folder, "content of " + text, "Texts")).FullName;
        File.WriteAllText(Path.Combine(texts, "Greeting.txt"), text);
        return Path.GetDirectoryName(texts)!;
    }
}
