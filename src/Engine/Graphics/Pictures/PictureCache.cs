using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>Finished pictures on disk, found by what they were made from. Without a writable folder it stays empty.</summary>
internal sealed class PictureCache
{
    /// <summary>Changes whenever the same drawing would give other pixels.</summary>
    private const int Version = 2;

    /// <summary>Every size of the window and every change of a drawing leaves pictures behind; beyond this the oldest go.</summary>
    private const long MostBytes = 256 << 20;

    private readonly string folder;
    private readonly IEngineLog log;
    private bool isBroken;

    public PictureCache(string folder, IEngineLog log)
    {
        this.folder = folder;
        this.log = log;
        Try(() => Directory.CreateDirectory(folder));
    }

    public static string KeyOf(string text, float scale) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Version} {scale:R} {text}")).AsSpan(0, 12));

    public Raster? Read(string key)
    {
        var path = PathOf(key);
        if (isBroken || !File.Exists(path)) return null;
        try
        {
            // Else Windows refuses it while another thread is still putting it in its place.
            var stored = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            using var file = new BinaryReader(new DeflateStream(stored, CompressionMode.Decompress));
            var (left, top, width, height) = (file.ReadInt32(), file.ReadInt32(), file.ReadInt32(), file.ReadInt32());
            if (width is < 1 or > 8192 || height is < 1 or > 8192) throw new InvalidDataException("wrong size");
            var bytes = new byte[width * height * 4];
            file.BaseStream.ReadExactly(bytes);
            return new Raster(new PixelBlock(width, height, bytes), left, top);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            log.Warning($"the cached picture {path} is damaged and made anew: {error.Message}");
            return null;
        }
    }

    public void Write(string key, Raster raster)
    {
        if (isBroken) return;
        Try(() =>
        {
            var path = PathOf(key);
            var beside = $"{path}.{Environment.CurrentManagedThreadId}";
            try
            {
                using (var file = new BinaryWriter(new DeflateStream(File.Create(beside), CompressionLevel.Fastest)))
                {
                    file.Write(raster.Left);
                    file.Write(raster.Top);
                    file.Write(raster.Pixels.Width);
                    file.Write(raster.Pixels.Height);
                    file.Write(raster.Pixels.Bytes);
                }

                File.Move(beside, path, overwrite: true);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // The saved game needs the last of a full disk. Windows does not replace a file that is being read; the same picture stands in it.
                File.Delete(beside);
                if (!File.Exists(path)) throw;
            }
        });
    }

    /// <summary>Makes room by deleting what was written longest ago.</summary>
    public void Trim(long mostBytes = MostBytes) => Try(() =>
    {
        foreach (var file in new DirectoryInfo(folder).GetFiles("*.picture*").OrderByDescending(static file => file.LastWriteTimeUtc))
        {
            mostBytes -= file.Length;
            if (mostBytes < 0) file.Delete();
        }
    });

    private string PathOf(string key) => Path.Combine(folder, key + ".picture");

    private void Try(Action write)
    {
        try
        {
            write();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!isBroken) log.Warning($"pictures are not kept in {folder}: {error.Message}");
            isBroken = true;
        }
    }
}
