using System.IO.Compression;
using System.Security.Cryptography;

namespace Ostrel.Frame.Resources.Bundles;

/// <summary>Files of the game packed into one.</summary>
public sealed class AssetBundle(string name, string path) : IDisposable
{
    private readonly ZipArchive files = ZipFile.OpenRead(path);

    public string Name => name;

    /// <summary>A file's fingerprint.</summary>
    public static string HashOf(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(SHA256.HashData(file).AsSpan(0, 16));
    }

    public byte[]? LoadAsset(string asset)
    {
        if (files.GetEntry(asset) is not { } entry) return null;
        using var content = entry.Open();
        var bytes = new byte[entry.Length];
        content.ReadExactly(bytes);
        return bytes;
    }

    /// <summary>Writes all files below a folder.</summary>
    public void Unpack(string folder) => files.ExtractToDirectory(folder, overwriteFiles: true);

    public void Dispose() => files.Dispose();
}
