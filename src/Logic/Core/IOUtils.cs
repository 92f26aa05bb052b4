using System.Buffers.Binary;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Ostrel.Logic.Core;

/// <summary>Files beyond what .NET does in one call. What is written replaces the old file only when it is complete.</summary>
public static class IOUtils
{
    private static readonly BaseLog Log = Logging.Get("default");
    private static readonly HttpClient Web = new() { Timeout = TimeSpan.FromSeconds(30) };

    private static readonly JsonSerializerOptions Json = new()
    {
        WriteIndented = true,
        PropertyNameCaseInsensitive = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>Reads a file or, for a path with "://", an address. An address that does not answer gives null, a missing file an error.</summary>
    public static async Task<byte[]?> ReadBytesFromPath(string path)
    {
        if (!path.Contains("://")) return File.ReadAllBytes(path);
        try
        {
            return await Web.GetByteArrayAsync(new Uri(path));
        }
        catch (Exception e) when (e is HttpRequestException or TaskCanceledException or UriFormatException)
        {
            return null;
        }
    }

    /// <summary>Like <see cref="ReadBytesFromPath"/> for text; an address that does not answer gives the empty text.</summary>
    public static async Task<string> ReadTextFromPath(string path)
    {
        if (!path.Contains("://")) return File.ReadAllText(path);
        if (await ReadBytesFromPath(path) is not { } bytes) return "";
        using var reader = new StreamReader(new MemoryStream(bytes));
        return reader.ReadToEnd();
    }

    /// <summary>The whole text, or null when it cannot be read.</summary>
    public static string? LoadText(string path)
    {
        try
        {
            return File.ReadAllText(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cannot read {path}: {e.Message}");
            return null;
        }
    }

    public static void Save(string text, string path) => SafeFile.Write(path, text);

    /// <summary>Indented JSON, enumerations as numbers.</summary>
    public static string Serialize<T>(T value) => JsonSerializer.Serialize(value, Json);

    public static void Serialize<T>(T value, string path) => Save(Serialize(value), path);

    /// <summary>The value that the JSON file holds; the default when there is no file.</summary>
    public static T? Deserialize<T>(string path) => File.Exists(path) ? JsonSerializer.Deserialize<T>(File.ReadAllText(path), Json) : default;

    /// <summary>Empties the folder, which stays.</summary>
    public static void DeleteFolder(string folder)
    {
        foreach (var file in Directory.GetFiles(folder)) File.Delete(file);
        foreach (var child in Directory.GetDirectories(folder)) Directory.Delete(child, recursive: true);
    }

    /// <summary>Creates the folder and its parents, from the root when <paramref name="absolute"/> is set. A drive letter is kept.</summary>
    public static void CreateFolders(string path, bool absolute) =>
        Directory.CreateDirectory(absolute && path is not [_, ':', '/' or '\\', ..] ? "/" + path.TrimStart('/') : path);

    /// <summary>Copies the folder's own files and returns whether all are there now; a failure ends it and is logged.</summary>
    public static bool CopyAllFiles(string source, string target, bool createTarget, bool overwriteExisting)
    {
        try
        {
            if (createTarget) Directory.CreateDirectory(target);
            foreach (var file in Directory.GetFiles(source))
            {
                var copy = Path.Combine(target, Path.GetFileName(file));
                if (overwriteExisting || !File.Exists(copy)) File.Copy(file, copy, overwriteExisting);
            }
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot copy {source} to {target}: {e.Message}");
            return false;
        }
    }

    /// <summary>Copies everything in the folder; a file that is already there is an error.</summary>
    public static void CopyFolderRecursively(string source, string destination)
    {
        Directory.CreateDirectory(destination);
        foreach (var file in Directory.GetFiles(source)) File.Copy(file, Path.Combine(destination, Path.GetFileName(file)));
        foreach (var child in Directory.GetDirectories(source))
            CopyFolderRecursively(child, Path.Combine(destination, Path.GetFileName(child)));
    }

    /// <summary>
    /// Packs files into one: the number of blocks, their lengths, then the blocks. A file that cannot be read makes it
    /// return false and write nothing.
    /// </summary>
    public static bool JoinFiles(IReadOnlyList<string> paths, string output)
    {
        List<byte[]> blocks;
        try
        {
            blocks = [.. paths.Select(File.ReadAllBytes)];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot pack {output}: {e.Message}");
            return false;
        }
        SafeFile.Write(output, stream =>
        {
            using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
            writer.Write(blocks.Count);
            foreach (var block in blocks) writer.Write(block.Length);
            foreach (var block in blocks) writer.Write(block);
        });
        return true;
    }

    public static List<byte[]> SplitFile(string path) => SplitFile(File.ReadAllBytes(path));

    /// <summary>The blocks of a packed file. Data that is cut or damaged is an error.</summary>
    public static List<byte[]> SplitFile(byte[] data)
    {
        var count = ReadLength(0);
        if (count > data.Length / sizeof(int) - 1) throw Damaged();
        var blocks = new List<byte[]>(count);
        var start = sizeof(int) * (count + 1);
        for (var i = 1; i <= count; i++)
        {
            var length = ReadLength(i);
            if (length > data.Length - start) throw Damaged();
            blocks.Add(data[start..(start + length)]);
            start += length;
        }
        return blocks;

        int ReadLength(int position)
        {
            if (data.Length < sizeof(int) * (position + 1)) throw Damaged();
            var length = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(sizeof(int) * position));
            return length >= 0 ? length : throw Damaged();
        }

        static InvalidDataException Damaged() => new("The packed file is cut or damaged.");
    }
}
