using System.Text;
using System.Text.Json;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>
/// Joins a language's text table from the small files in which it is written, each an object of texts by key. The table
/// has a line for the key and a line for its text in turn; line breaks inside a text are written as \n.
/// </summary>
public static class TextFolder
{
    /// <summary>The language that has every text.</summary>
    public const string Complete = "English";

    private const string Prefix = "Texts_";

    private static readonly JsonSerializerOptions Reading = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, AllowDuplicateProperties = false };

    /// <summary>Those that have texts.</summary>
    public static IEnumerable<string> Languages(string contentFolder)
    {
        var texts = Path.Combine(contentFolder, "Texts");
        if (!Directory.Exists(texts)) return [];
        return Directory.EnumerateDirectories(texts, Prefix + "*").Select(static folder => Path.GetFileName(folder)[Prefix.Length..]);
    }

    /// <summary>The texts that are written in that language.</summary>
    /// <exception cref="WorldDocumentException">A file cannot be read; the message names it.</exception>
    public static OrderedDictionary<string, string> Read(string contentFolder, string language)
    {
        var texts = new OrderedDictionary<string, string>();
        var folder = Path.Combine(contentFolder, "Texts", Prefix + language);
        if (!Directory.Exists(folder)) return texts;
        foreach (var file in Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            foreach (var (key, text) in ReadFile(file)) texts[key] = text;
        }

        return texts;
    }

    /// <summary>The whole table. A text that the language lacks is there in English.</summary>
    /// <exception cref="WorldDocumentException">A file cannot be read; the message names it.</exception>
    public static string Join(string contentFolder, string language)
    {
        var texts = Read(contentFolder, Complete);
        if (language != Complete)
        {
            foreach (var (key, text) in Read(contentFolder, language)) texts[key] = text;
        }

        var table = new StringBuilder();
        foreach (var (key, text) in texts) table.Append(key).Append('\n').Append(text.ReplaceLineEndings("\\n")).Append('\n');
        return table.ToString();
    }

    private static Dictionary<string, string> ReadFile(string file)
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
