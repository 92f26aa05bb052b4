using System.IO.Compression;
using System.Text.Json;

namespace Ostrel.Frame.Resources.Bundles;

/// <summary>Packs the game's content into bundles, one for each of its folders, and plays from them.</summary>
public static class BundlePacker
{
    /// <summary>Bundles that hold the same bear the same fingerprint, whenever they were packed.</summary>
    private static readonly DateTimeOffset AnyTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>What nobody meets in his first battles. It is packed apart, as the second group, and may come later.</summary>
    private static readonly string[] Later =
        ["Prefabs/Gallery", "Prefabs/Ui/Events", "Sprites/Clans", "Sprites/ClanFlags", "Sprites/Events", "Sprites/Finale", "Sprites/LiveOpsEvents", "Sprites/Studio", "Sprites/Tales"];

    /// <param name="content">The folder with everything that is not code.</param>
    /// <param name="target">Gets the bundles and the files that describe them.</param>
    /// <param name="manifestName">As the set's manifest is to be called.</param>
    public static void Pack(string content, string target, string manifestName = BundleCatalogue.ManifestName)
    {
        Directory.CreateDirectory(target);
        var (manifest, infos) = (new Dictionary<string, ManifestEntry>(), new Dictionary<string, AssetBundleExternalInfo>());
        foreach (var group in Directory.GetDirectories(content).Order(StringComparer.Ordinal)
            .SelectMany(static folder => Directory.GetFiles(folder, "*", SearchOption.AllDirectories)).Select(AssetOf).Order(StringComparer.Ordinal)
            .GroupBy(static asset => (Folder: asset[..asset.IndexOf('/')], IsLater: Array.Exists(Later, start => asset.StartsWith(start + "/", StringComparison.Ordinal)))))
        {
            var (name, assets) = (group.Key.Folder.ToLowerInvariant() + (group.Key.IsLater ? "-later" : ""), group.ToList());
            var path = Path.Combine(target, name);
            using (var bundle = new ZipArchive(File.Create(path), ZipArchiveMode.Create))
            {
                foreach (var asset in assets) Add(bundle, asset, File.ReadAllBytes(Path.Combine(content, asset)));
            }

            manifest[name] = new ManifestEntry(AssetBundle.HashOf(path), []);
            infos[name] = new AssetBundleExternalInfo { Size = new FileInfo(path).Length, Assets = assets, BuiltIn = true, DownloadGroup = group.Key.IsLater ? 1 : 0 };
        }

        using (var bundle = new ZipArchive(File.Create(Path.Combine(target, manifestName)), ZipArchiveMode.Create))
        {
            Add(bundle, BundleCatalogue.ManifestName, JsonSerializer.SerializeToUtf8Bytes(manifest));
        }

        SafeFile.Write(Path.Combine(target, BundleCatalogue.InfoFile), JsonSerializer.Serialize(infos), forAll: true);

        string AssetOf(string file) => Path.GetRelativePath(content, file).Replace('\\', '/');
    }

    /// <summary>Packs a set for a server, whose players of this build get it: the highest number counts.</summary>
    /// <param name="content">The folder with everything that is not code.</param>
    /// <param name="published">The server's folder of bundles.</param>
    /// <param name="set">Number of the set.</param>
    public static void Publish(string content, string published, int set)
    {
        Pack(content, Path.Combine(published, $"{set}", AssetBundleManager.PlatformFolder), AssetBundleManager.PlatformFolder);
        var (list, build) = (Path.Combine(published, VersionCompatibility.FileName), $"{Version_Platform.BundleCode}-");
        var others = File.Exists(list) ? File.ReadAllLines(list).Where(line => !line.StartsWith(build, StringComparison.Ordinal)) : [];
        SafeFile.Write(list, string.Join('\n', others.Append($"{build}{set}")), forAll: true);
    }

    /// <summary>A folder with the content of the bundles; made at the first start with them and whenever they change.</summary>
    /// <exception cref="InvalidDataException">There are no readable bundles.</exception>
    public static string Unpack(AssetBundleManager bundles, string dataFolder)
    {
        // Of a later group there may be nothing yet.
        var names = bundles.BundleNames.Where(name => bundles.ExistsAssetBundle(name, assetBundleOnly: true) is { Cached: true }).ToArray();
        if (names.Length == 0) throw new InvalidDataException("There are no bundles to play from.");
        var folder = Path.Combine(dataFolder, "content");
        var stamp = Path.Combine(folder, "unpacked.txt");
        if (File.Exists(stamp) && File.ReadAllText(stamp) == Hashes()) return folder;
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        foreach (var name in names)
        {
            // Nothing is waited for: all of them are here.
            var bundle = bundles.LoadBundle(name, onlyIfCached: true).Result ?? throw new InvalidDataException($"The bundle {name} cannot be read.");
            bundle.Unpack(folder);
        }

        bundles.UnloadAllBundles();
        SafeFile.Write(stamp, Hashes());
        return folder;

        string Hashes() => string.Join('\n', names.Select(name => $"{name} {bundles.ExistsAssetBundle(name, assetBundleOnly: true)?.Manifest?.Hash}"));
    }

    private static void Add(ZipArchive bundle, string name, byte[] content)
    {
        var entry = bundle.CreateEntry(name, CompressionLevel.Optimal);
        entry.LastWriteTime = AnyTime;
        using var stream = entry.Open();
        stream.Write(content);
    }
}
