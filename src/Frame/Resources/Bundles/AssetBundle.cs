using System.IO.Compression;
using System.Security.Cryptography;

namespace Ostrel.Frame.Resources.Bundles;

/// <summary>Files of the game packed into one. It closes when everybody who uses it has disposed of it.</summary>
public sealed class AssetBundle : IDisposable
{
    private static readonly List<AssetBundle> Open = [];

    private readonly ZipArchive files;
    private int users = 1;

    public AssetBundle(string name, string path)
    {
        Name = name;
        files = ZipFile.OpenRead(path);
        lock (Open) Open.Add(this);
    }

    public string Name { get; }

    /// <summary>The bundle of that name if somebody has it open, for one more user.</summary>
    public static AssetBundle? Share(string name)
    {
        lock (Open)
        {
            var found = Open.Find(bundle => bundle.Name == name);
            if (found is not null) found.users++;
            return found;
        }
    }

    /// <summary>A file's fingerprint.</summary>
    public static string HashOf(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(SHA256.HashData(file).AsSpan(0, 16));
    }

    public byte[]? LoadAsset(string asset)
    {
        lock (files)
        {
            if (files.GetEntry(asset) is not { } entry) return null;
            using var content = entry.Open();
            var bytes = new byte[entry.Length];
            content.ReadExactly(bytes);
            return bytes;
        }
    }

    /// <summary>Writes all files below a folder.</summary>
    public void Unpack(string folder)
    {
        lock (files) files.ExtractToDirectory(folder, overwriteFiles: true);
    }

    public void Dispose()
    {
        lock (Open)
        {
            if (--users > 0) return;
            Open.Remove(this);
        }

        files.Dispose();
    }
}
