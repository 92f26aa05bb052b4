using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Assets;

/// <summary>
/// Files from servers on this device, each by its key: the data file has the key's name and an extension, a small file
/// beside it tells version and extension. A damaged entry counts as missing.
/// </summary>
public sealed class AssetCache(string folder, TimeProvider time)
{
    public const string ResourcesRelativePath = "AssetBundles";
    public const string TemporaryFilesRelativePath = "Temp";

    private const string MetaExtension = ".meta";

    private static readonly Dictionary<string, string> Extensions = new()
    {
        ["video/mp4"] = ".mp4",
        ["text/html"] = ".html",
        ["image/png"] = ".png",
        ["image/gif"] = ".gif",
        ["image/jpg"] = ".jpg",
        ["image/jpeg"] = ".jpg",
    };

    public static string KeyOf(AssetsResource resource, AssetsResourceVariant variant) =>
        string.Join('/', new[] { ResourcesRelativePath, SafeName(resource.Identifier), SafeName(variant.Identifier) }.Where(static name => name.Length > 0));

    /// <summary>"Temp/poster_12345": the address's file name and a number for the whole address.</summary>
    public static string KeyOf(string url)
    {
        var name = Path.GetFileNameWithoutExtension(url[(url.LastIndexOf('/') + 1)..]);
        return $"{TemporaryFilesRelativePath}/{SafeName(name)}_{Math.Abs((long)Hash(url))}";
    }

    public static string CombineUri(string serverUrl, string path) => serverUrl.Length > 0
        ? Frame.Core.Extensions.Combine(serverUrl, path)
        : throw new ArgumentException("Server url cannot be empty.");

    /// <summary>Where a new file of the key is written; <see cref="Keep"/> puts it in its place.</summary>
    public string ArrivalPathOf(string key) => Path.Combine(folder, key + ".new");

    /// <summary>The file, if it is there and new enough.</summary>
    public string? Find(string key, uint requiredVersion)
    {
        if (ReadMeta(key) is not { } meta || meta.FileVersion < requiredVersion) return null;
        var file = DataFile(key, meta.FileExtension);
        if (!File.Exists(file) || meta.FileLength is { } length && length != new FileInfo(file).Length) return null;
        if (meta.FileVersion > requiredVersion)
            Log.Warning($"Cached resource '{key}' version is higher than required. It can cause unexpected error in future updates.");
        Touch(key);
        return file;
    }

    /// <summary>Takes a file that has arrived into the cache.</summary>
    public string Keep(string key, uint version, string? mimeType)
    {
        var arrived = ArrivalPathOf(key);
        var meta = new AssetMetadata
        {
            FileVersion = version,
            MimeType = mimeType,
            FileExtension = Extensions.GetValueOrDefault(mimeType ?? "", ""),
            FileLength = new FileInfo(arrived).Length,
        };
        Delete(key);
        var file = DataFile(key, meta.FileExtension);
        File.Move(arrived, file, overwrite: true);
        SafeFile.Write(MetaFile(key), Json.Plain.SerializeToString(meta));
        return file;
    }

    /// <summary>Removes the file and what stands beside it.</summary>
    public void Delete(string key)
    {
        // A damaged entry does not tell which of them it is.
        foreach (var extension in Extensions.Values.Append("").Distinct()) DeleteFile(DataFile(key, extension));
        DeleteFile(MetaFile(key));
    }

    /// <summary>Removes what nobody names any more, what nobody has used for long, what is damaged, and the rest of transfers that the last run did not end.</summary>
    public void Sweep(IReadOnlySet<string> knownKeys, TimeSpan retention)
    {
        Sweep(ResourcesRelativePath, knownKeys.Contains, "Removed undefined assets resource from the cache");
        Sweep(TemporaryFilesRelativePath, key => time.GetUtcNow() - File.GetLastWriteTimeUtc(MetaFile(key)) <= retention, "Removed unused assets temporary file from the cache");
    }

    private static string SafeName(string name) => string.Concat(name.Select(static letter => char.IsLetterOrDigit(letter) || letter is '-' or '_' or '.' ? letter : '_')).Trim('.');

    private static int Hash(string text)
    {
        var (first, second) = (5381u, 5381u);
        for (var i = 0; i < text.Length; i += 2)
        {
            first = first * 33 ^ text[i];
            if (i + 1 < text.Length) second = second * 33 ^ text[i + 1];
        }

        return unchecked((int)(first + second * 1566083941));
    }

    private static void DeleteFile(string path)
    {
        try
        {
            if (File.Exists(path)) File.Delete(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Error while deleting file '{path}': {error.Message}");
        }
    }

    private void Sweep(string relativeFolder, Func<string, bool> isWanted, string why)
    {
        var top = new DirectoryInfo(Path.Combine(folder, relativeFolder));
        if (!top.Exists) return;
        var kept = new HashSet<string>();
        foreach (var file in top.GetFiles("*" + MetaExtension, SearchOption.AllDirectories))
        {
            var key = Path.GetRelativePath(folder, file.FullName)[..^MetaExtension.Length].Replace('\\', '/');
            if (isWanted(key) && ReadMeta(key) is { } meta) kept.UnionWith([Path.GetFullPath(MetaFile(key)), Path.GetFullPath(DataFile(key, meta.FileExtension))]);
            else Log.Info($"{why}: {key}");
        }

        foreach (var file in top.GetFiles("*", SearchOption.AllDirectories).Where(file => !kept.Contains(file.FullName))) DeleteFile(file.FullName);
        foreach (var empty in top.GetDirectories("*", SearchOption.AllDirectories).Reverse().Where(static part => !part.EnumerateFileSystemInfos().Any())) empty.Delete();
    }

    private string DataFile(string key, string extension) => Path.Combine(folder, key + extension);

    private string MetaFile(string key) => Path.Combine(folder, key + MetaExtension);

    private AssetMetadata? ReadMeta(string key)
    {
        try
        {
            return File.Exists(MetaFile(key)) ? Json.Plain.DeserializeFromString<AssetMetadata>(File.ReadAllText(MetaFile(key))) : null;
        }
        catch (Exception error) when (error is InvalidJsonFormatException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Could not read meta file of '{key}': {error.Message}");
            return null;
        }
    }

    /// <summary>Remembers that the file was used today.</summary>
    private void Touch(string key)
    {
        try
        {
            File.SetLastWriteTimeUtc(MetaFile(key), time.GetUtcNow().UtcDateTime);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cannot mark '{key}' as used: {error.Message}");
        }
    }
}
