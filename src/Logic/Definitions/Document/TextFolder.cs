using System.Text;
using System.Text.Json;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>
/// Joins a language's text table from the small files in which it is written, each an object of texts by key. The table
/// has a line for the key and a line for its text in turn; line breaks inside a text are written as \n.
/// </summary>
public static class TextFolder
{
    private static readonly JsonSerializerOptions Reading = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>The whole table. A file that cannot be read is named in the <see cref="WorldDocumentException"/>.</summary>
    public static string Join(string folder)
    {
        var table = new StringBuilder();
        foreach (var file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            foreach (var (key, text) in Read(file))
                table.Append(key).Append('\n').Append(text.ReplaceLineEndings("\\n")).Append('\n');
        }
        return table.ToString();
    }

    private static Dictionary<string, string> Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file), Reading) ?? [];
        }
        catch (JsonException e)
        {
            throw WorldDocumentException.In(file, e);
        }
    }
}
