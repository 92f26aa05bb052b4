using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Server.Content;

/// <summary>The game's texts by language. Each is read when somebody asks for it.</summary>
public sealed partial class TextTables(string contentFolder)
{
    /// <summary>As browsers name the languages.</summary>
    private static readonly Dictionary<string, string> Codes = new(StringComparer.OrdinalIgnoreCase)
    {
        ["en"] = TextFolder.Complete, ["de"] = "German", ["es"] = "Spanish", ["fr"] = "French", ["ja"] = "Japanese", ["ko"] = "Korean",
        ["pl"] = "Polish", ["pt"] = "Portuguese", ["ru"] = "Russian", ["zh"] = "ChineseSimplified",
    };

    private readonly HashSet<string> languages = [.. TextFolder.Languages(contentFolder)];
    private readonly ConcurrentDictionary<string, OrderedDictionary<string, string>> texts = new();
    private readonly ConcurrentDictionary<string, Table> tables = new();

    /// <summary>As clients keep it; null when there is none in that language.</summary>
    public Table? Find(string language) => languages.Contains(language) ? tables.GetOrAdd(language, ReadTable) : null;

    /// <summary>In that language, or else in English; null when nobody has written it.</summary>
    public string? Find(string key, string language) => In(language).GetValueOrDefault(key) ?? In(TextFolder.Complete).GetValueOrDefault(key);

    /// <summary>The first of these that has texts, or English. They look like "de" or "pt-BR".</summary>
    public string Choose(IEnumerable<string> codes) =>
        codes.Select(static code => Codes.GetValueOrDefault(code.Split('-')[0], "")).FirstOrDefault(languages.Contains) ?? TextFolder.Complete;

    /// <summary>A page for browsers with the texts in place of their keys, which stand in it as "{STR_COME_TITLE}".</summary>
    public string Fill(string page, string language) => Key().Replace(page, key => WebUtility.HtmlEncode(Find(key.Value.Trim('{', '}'), language) ?? ""));

    /// <summary>The keys that begin so, in the order in which they are written.</summary>
    public string[] KeysOf(string beginning) => [.. In(TextFolder.Complete).Keys.Where(key => key.StartsWith(beginning, StringComparison.Ordinal))];

    private OrderedDictionary<string, string> In(string language) =>
        languages.Contains(language) ? texts.GetOrAdd(language, Read) : [];

    private OrderedDictionary<string, string> Read(string language) => TextFolder.Read(contentFolder, language);

    private Table ReadTable(string language)
    {
        var table = TextFolder.Join(contentFolder, language);
        return new Table(Encoding.UTF8.GetBytes(table), MD5.Md5Sum(table));
    }

    [GeneratedRegex(@"\{STR_\w+\}")]
    private static partial Regex Key();

    public sealed record Table(byte[] Bytes, string Md5);
}
