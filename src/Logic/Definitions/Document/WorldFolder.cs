using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>
/// Joins the world document from the small files in which it is written. A table is the file TABLE.json or all files of
/// the folder TABLE (also in folders below it), each holding rows exactly as the document has them: an object of rows by
/// id, a list, or a single record. Objects are merged, lists follow each other in the order of the file names, and a value
/// given twice is an error. Comments and trailing commas are allowed. The version gets the digest of all tables behind it,
/// so that no change goes unnoticed.
/// </summary>
public static class WorldFolder
{
    private const string Version = "Version";

    private static readonly JsonDocumentOptions Reading = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    /// <summary>Where a content folder has the files.</summary>
    public static string In(string contentFolder) => Path.Combine(contentFolder, "Data", "World");

    /// <summary>The whole document. A file that cannot be read is named in the <see cref="WorldDocumentException"/>.</summary>
    public static string Join(string folder)
    {
        using var output = new MemoryStream();
        using (var writer = new Utf8JsonWriter(output))
        {
            var version = "";
            writer.WriteStartObject();
            foreach (var table in Files(folder).GroupBy(file => TableOf(folder, file)))
            {
                var parts = table.Select(file => new Part(file, Read(file))).ToList();
                if (table.Key == Version)
                {
                    version = parts[0].Value.GetString();
                    continue;
                }
                writer.WritePropertyName(table.Key);
                Merge(writer, table.Key, parts);
            }
            writer.Flush();
            var digest = CryptographicOperations.HashData(HashAlgorithmName.MD5, output.GetBuffer().AsSpan(0, (int)output.Length));
            writer.WriteString(Version, $"{version}-{Convert.ToHexStringLower(digest)[..8]}");
            writer.WriteEndObject();
        }
        return Encoding.UTF8.GetString(output.GetBuffer(), 0, (int)output.Length);
    }

    private static IEnumerable<string> Files(string folder) =>
        Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal);

    private static string TableOf(string folder, string file) =>
        Path.GetRelativePath(folder, file).Split(Path.DirectorySeparatorChar, 2) is [var table, _] ? table : Path.GetFileNameWithoutExtension(file);

    private static JsonElement Read(string file)
    {
        try
        {
            using var document = JsonDocument.Parse(File.ReadAllBytes(file), Reading);
            return document.RootElement.Clone();
        }
        catch (JsonException e)
        {
            throw WorldDocumentException.In(file, e);
        }
    }

    /// <summary>Writes one value from all files that give a part of it.</summary>
    private static void Merge(Utf8JsonWriter writer, string path, List<Part> parts)
    {
        if (parts.Count == 1)
        {
            parts[0].Value.WriteTo(writer);
        }
        else if (parts.TrueForAll(p => p.Value.ValueKind == JsonValueKind.Object))
        {
            writer.WriteStartObject();
            foreach (var member in parts.SelectMany(p => p.Value.EnumerateObject().Select(m => (m.Name, Part: p with { Value = m.Value }))).GroupBy(m => m.Name))
            {
                writer.WritePropertyName(member.Key);
                Merge(writer, $"{path}.{member.Key}", [.. member.Select(m => m.Part)]);
            }
            writer.WriteEndObject();
        }
        else if (parts.TrueForAll(p => p.Value.ValueKind == JsonValueKind.Array))
        {
            writer.WriteStartArray();
            foreach (var item in parts.SelectMany(p => p.Value.EnumerateArray())) item.WriteTo(writer);
            writer.WriteEndArray();
        }
        else
        {
            throw new WorldDocumentException($"{path} is given twice, in {string.Join(" and ", parts.Select(p => p.File))}.");
        }
    }

    private sealed record Part(string File, JsonElement Value);
}
