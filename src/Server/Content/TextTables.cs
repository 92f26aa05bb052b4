using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Server.Content;

/// <summary>The game's texts by language. Each is read when somebody asks for it.</summary>
public sealed partial class TextTables(string contentFolder)
{
    /// <summary>What browsers call the language.</summary>
    private const string Code = "STR_LANGUAGE_CODE";

    private readonly HashSet<string> languages = [.. TextFolder.Languages(contentFolder)];
    private readonly ConcurrentDictionary<string, OrderedDictionary<string, string>> texts = new();
    private readonly ConcurrentDictionary<string, Table> tables = new();

    /// <summary>As clients keep it; null when there is none in that language.</summary>
    public Table? Find(string language) => languages.Contains(language) ? tables.GetOrAdd(language, ReadTable) : null;

    /// <summary>In that language, or else in English; null when nobody has written it.</summary>
    public string? Find(string key, string language) => In(language).GetValueOrDefault(key) ?? In(TextFolder.Complete).GetValueOrDefault(key);

    /// <summary>The first of these that has texts, or English. They look like "de" or "pt-BR".</summary>
    public string Choose(IEnumerable<string> codes) =>
        codes.Select(code => languages.FirstOrDefault(language => IsAlike(code, In(language).GetValueOrDefault(Code)))).OfType<string>().FirstOrDefault() ?? TextFolder.Complete;

    /// <summary>A page for browsers with the texts in place of their keys, which stand in it as "{STR_COME_TITLE}".</summary>
    public string Fill(string page, string language) => Key().Replace(page, key => WebUtility.HtmlEncode(Find(key.Value.Trim('{', '}'), language) ?? ""));

    /// <summary>The keys that begin so, in the order in which they are written.</summary>
    public string[] KeysOf(string beginning) => [.. In(TextFolder.Complete).Keys.Where(key => key.StartsWith(beginning, StringComparison.Ordinal))];

    /// <summary>Whoever reads "pt-PT" can read "pt-BR".</summary>
    private static bool IsAlike(string code, string? other) => code.Split('-')[0].Equals(other?.Split('-')[0], StringComparison.OrdinalIgnoreCase);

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
