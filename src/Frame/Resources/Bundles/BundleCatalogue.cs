using System.Text.Json;

namespace Ostrel.Frame.Resources.Bundles;

/// <summary>What a set of bundles tells about one of them beside its content.</summary>
public sealed record AssetBundleExternalInfo
{
    /// <summary>In bytes.</summary>
    public long Size { get; init; }

    /// <summary>Group 0 may come at once, the others when the player has come far enough.</summary>
    public int DownloadGroup { get; init; }

    public List<string> Assets { get; init; } = [];

    /// <summary>It came with the game.</summary>
    public bool BuiltIn { get; init; }

    /// <summary>By what assets are searched for: "assets/ui/icon" of "Assets/Ui/Icon.big.png".</summary>
    public IEnumerable<string> AssetNames => Assets.Select(static asset => asset.ToLowerInvariant().Split('.')[0]);
}

/// <summary>A bundle's fingerprint, and all other bundles that it needs.</summary>
public sealed record ManifestEntry(string Hash, IReadOnlyList<string> Dependencies);

/// <summary>A set of bundles, as the files beside them describe it.</summary>
/// <param name="Manifest">By name, in order.</param>
/// <param name="Infos">By name in lower case.</param>
public sealed record BundleCatalogue(IReadOnlyDictionary<string, ManifestEntry> Manifest, IReadOnlyDictionary<string, AssetBundleExternalInfo> Infos)
{
    public const string ManifestName = "assetbundlemanifest";
    public const string InfoFile = "externalabinfo.json";

    private static readonly JsonSerializerOptions Form = new() { PropertyNameCaseInsensitive = true };

    public static BundleCatalogue Empty { get; } = new(new Dictionary<string, ManifestEntry>(), new Dictionary<string, AssetBundleExternalInfo>());

    /// <exception cref="InvalidDataException">One of the files is missing or damaged.</exception>
    public static BundleCatalogue Read(string manifestBundle, string infoFile)
    {
        try
        {
            using var bundle = new AssetBundle(ManifestName, manifestBundle);
            var manifest = JsonSerializer.Deserialize<OrderedDictionary<string, ManifestEntry>>(bundle.LoadAsset(ManifestName), Form)!;
            var infos = JsonSerializer.Deserialize<OrderedDictionary<string, AssetBundleExternalInfo>>(File.ReadAllText(infoFile), Form)!;

            // They become names of files in the folder for what was downloaded.
            if (manifest.FirstOrDefault(static bundle => !IsFileName(bundle.Key) || !IsFileName(bundle.Value.Hash)) is { Key: { } name }) throw new IOException($"\"{name}\" is no bundle.");
            return new BundleCatalogue(manifest, infos.ToDictionary(static info => info.Key.ToLowerInvariant(), static info => info.Value));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or ArgumentException)
        {
            throw new InvalidDataException($"The catalogue of {Path.GetDirectoryName(infoFile)} cannot be read: {error.Message}", error);
        }
    }

    private static bool IsFileName(string? text) => text?.AsSpan().ContainsAny('/', '\\', ':') == false;

    /// <summary>Those that came with the game only.</summary>
    public BundleCatalogue BuiltIn() => this with { Manifest = Manifest.Where(bundle => Infos.GetValueOrDefault(bundle.Key) is { BuiltIn: true }).ToDictionary() };

    /// <summary>The first bundle with an asset whose name ends so, and that asset.</summary>
    public (string Bundle, string Asset)? FindAsset(string ending)
    {
        foreach (var (bundle, info) in Infos)
        {
            if (info.AssetNames.FirstOrDefault(asset => asset.EndsWith(ending, StringComparison.Ordinal)) is { } asset) return (bundle, asset);
        }

        return null;
    }
}
