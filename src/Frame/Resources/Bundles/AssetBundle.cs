using System.IO.Compression;
using System.Security.Cryptography;

namespace Ostrel.Frame.Resources.Bundles;

/// <summary>Files of the game packed into one. Whoever has it disposes of his own; it closes when the last one has.</summary>
public sealed class AssetBundle : IDisposable
{
    private static readonly List<Archive> Open = [];

    private readonly Archive archive;
    private bool isDisposed;

    public AssetBundle(string name, string path) : this(new Archive(name, ZipFile.OpenRead(path)))
    {
        lock (Open) Open.Add(archive);
    }

    private AssetBundle(Archive archive) => this.archive = archive;

    public string Name => archive.Name;

    /// <summary>The bundle of that name if somebody has it open, for one more user.</summary>
    public static AssetBundle? Share(string name)
    {
        lock (Open)
        {
            if (Open.Find(archive => archive.Name == name) is not { } found) return null;
            found.Users++;
            return new AssetBundle(found);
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
        ObjectDisposedException.ThrowIf(isDisposed, this);
        lock (archive)
        {
            if (archive.Files.GetEntry(asset) is not { } entry) return null;
            using var content = entry.Open();
            var bytes = new byte[entry.Length];
            content.ReadExactly(bytes);
            return bytes;
        }
    }

    /// <summary>Writes all files below a folder.</summary>
    public void Unpack(string folder)
    {
        lock (archive) archive.Files.ExtractToDirectory(folder, overwriteFiles: true);
    }

    public void Dispose()
    {
        lock (Open)
        {
            if (isDisposed) return;
            isDisposed = true;
            if (--archive.Users > 0) return;
            Open.Remove(archive);
        }

        archive.Files.Dispose();
    }

    private sealed class Archive(string name, ZipArchive files)
    {
        public string Name => name;

        public ZipArchive Files => files;

        public int Users { get; set; } = 1;
    }
}
