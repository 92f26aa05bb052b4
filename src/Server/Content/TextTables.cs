using System.Collections.Concurrent;
using System.Text;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Server.Content;

/// <summary>The game's texts by language. Each is read when somebody asks for it.</summary>
public sealed class TextTables(string contentFolder)
{
    private readonly HashSet<string> languages = [.. TextFolder.Languages(contentFolder)];
    private readonly ConcurrentDictionary<string, OrderedDictionary<string, string>> texts = new();
    private readonly ConcurrentDictionary<string, Table> tables = new();

    /// <summary>As clients keep it; null when there is none in that language.</summary>
    public Table? Find(string language) => languages.Contains(language) ? tables.GetOrAdd(language, ReadTable) : null;

    /// <summary>In that language, or else in English; null when nobody has written it.</summary>
    public string? Find(string key, string language) => In(language).GetValueOrDefault(key) ?? In(TextFolder.Complete).GetValueOrDefault(key);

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

    public sealed record Table(byte[] Bytes, string Md5);
}
