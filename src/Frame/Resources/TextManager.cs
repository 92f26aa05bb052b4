/*
 * Finds the text for an id in the table of one language and fills in its placeholders. Init takes
 * the fixed tokens and loads the first table; Load and LoadAsync exchange it later through
 * ReadTexts, which lays the server's table over the game's own. Fixed tokens are replaced once, in
 * Parse, while the tokens of a single call and the line breaks wait for GetText.
 * SaveLocalizationToCache only stores a newer table, so Load must follow before its texts are
 * seen.
 */
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Frame.Resources;

/// <summary>
/// The text tables: those that came with the game, and newer ones of the server in the data folder. A table has a line for
/// the key and a line for its text in turn; "{*name*}" in a text is a placeholder and "\n" a line break.
/// </summary>
public sealed class TextManager(string contentFolder, string dataFolder) : ITextManager
{
    public const string TOKEN_START = "{*";
    public const string TOKEN_END = "*}";

    private static readonly BaseLog Log = Logging.Get("default");

    private readonly List<KeyValuePair<string, string>> compiledTokens = [];
    /// <summary>
    /// Kept by locale, and dropped when a new table is saved for it.
    /// </summary>
    private readonly Dictionary<string, string> md5Hashes = [];

    /// <summary>Tables that could not be written; they serve for this run.</summary>
    private readonly Dictionary<string, string> unsaved = [];

    /// <summary>
    /// Null until a table has been loaded; a failed load leaves the former one in place.
    /// </summary>
    private OrderedDictionary<string, string>? texts;

    public IReadOnlyList<DeviceLanguage> Localizations { get; private set; } = [];

    public IReadOnlyList<string> LocalizationFiles => [.. Localizations.Select(static language => $"Texts/Texts_{language}")];

    /// <summary>
    /// The locale that Init was asked for, even when the default's texts had to serve; Load does
    /// not change it.
    /// </summary>
    public string CurrentLocale { get; private set; } = "";

    public string GetText(string textId, params IReadOnlyList<string> tokens)
    {
        var text = Find(textId);
        // Tokens come as name and value in turn: "n", "3" turns "{*n*} left" into "3 left". A last
        // name without a value is ignored.
        for (var i = 1; i < tokens.Count; i += 2) text = text.Replace(Placeholder(tokens[i - 1]), tokens[i]);
        return WithLineBreaks(text);
    }

    public string GetText(string textId, IReadOnlyDictionary<string, string> tokens)
    {
        var text = Find(textId);
        foreach (var (name, value) in tokens) text = text.Replace(Placeholder(name), value);
        return WithLineBreaks(text);
    }

    public bool HasText(string textId) => texts?.ContainsKey(textId) ?? false;

    /// <summary>
    /// Searches the whole table and returns the first id with that text, or null. The second try
    /// turns real line breaks back into the two characters that the table holds. A text whose
    /// placeholders GetText has filled is not found.
    /// </summary>
    public string? GetTextId(string? text)
    {
        if (string.IsNullOrEmpty(text) || texts is null) return null;
        return KeyOf(text) ?? KeyOf(text.Replace("\n", "\\n"));

        string? KeyOf(string wanted) => texts.FirstOrDefault(entry => entry.Value == wanted).Key;
    }

    public IReadOnlyList<DeviceLanguage> RefreshAvailableLocalizations()
    {
        var languages = TextFolder.Languages(contentFolder).ToHashSet();
        // The order is that of the enum, not of the folder, and a language that the enum lacks is
        // left out.
        return Localizations = [.. Enum.GetValues<DeviceLanguage>().Where(language => languages.Contains($"{language}"))];
    }

    public void Init(string locale, string defaultLocale, IReadOnlyDictionary<string, string> compiledTokens)
    {
        foreach (var (name, replacement) in compiledTokens)
        {
            // Names are accepted with or without their marks: "name" and "{*name*}" both become
            // "{*name*}". This must be done before Load, since Parse uses the finished list.
            var start = name.StartsWith(TOKEN_START, StringComparison.Ordinal) ? "" : TOKEN_START;
            var end = name.EndsWith(TOKEN_END, StringComparison.Ordinal) ? "" : TOKEN_END;
            this.compiledTokens.Add(new(start + name + end, replacement));
        }

        if (Localizations.Count == 0) RefreshAvailableLocalizations();
        CurrentLocale = locale;
        if (!Load(locale)) Load(defaultLocale);
    }

    public bool Load(string locale)
    {
        if (ReadTexts(locale) is not { } read) return false;
        texts = read;
        return true;
    }

    public IEnumerator<Wait> LoadAsync(string locale, Action<bool> onFinished)
    {
        var reading = Task.Run(() => ReadTexts(locale));
        yield return Wait.For(reading);
        // Only the reading happens on the other thread; the table is exchanged here, after the
        // wait.
        texts = reading.Result ?? texts;
        onFinished(reading.Result is not null);
    }

    public void SaveLocalizationToCache(string locale, string data)
    {
        md5Hashes.Remove(locale);
        // An unsaved table would go before the file in ReadNewerTable and hide the one written
        // now.
        unsaved.Remove(locale);
        try
        {
            SafeFile.Write(CachedTable(locale), data);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Can't save localization {locale} - {error.Message}");
            unsaved[locale] = data;
        }
    }

    public string GetMd5Hash(string locale)
    {
        if (md5Hashes.TryGetValue(locale, out var known)) return known;
        // Hashes the server's table if there is one, else the game's own, never the two merged. An
        // empty result means no table, and Localizator then asks the server for nothing.
        return ReadTable(locale) is { Length: > 0 } table ? md5Hashes[locale] = MD5.Md5Sum(table) : "";
    }

    /// <summary>Whether a text can be a table at all, and is neither empty, torn by a crash nor something else's answer.</summary>
    public static bool IsTable(string text) => text.StartsWith("STR_", StringComparison.Ordinal) && !text.Contains('\0');

    private static string Placeholder(string name) => TOKEN_START + name + TOKEN_END;

    private static string WithLineBreaks(string text) => text.Replace("\\n", "\n");

    /// <summary>
    /// "?" shows that no table is loaded, an empty text that the table lacks the id.
    /// </summary>
    private string Find(string textId) => texts is null ? "?" : texts.GetValueOrDefault(textId, "");

    private string CachedTable(string locale) => Path.Combine(dataFolder, $"Texts_{locale}");

    /// <summary>What the server's table lacks, since it is older than the game, comes from the game's own.</summary>
    private OrderedDictionary<string, string>? ReadTexts(string locale)
    {
        var (own, newer) = (ReadBuiltInTable(locale), ReadNewerTable(locale));
        if (newer is null) return own is null ? null : Parse(own);
        var read = Parse(newer);
        // TryAdd keeps the server's text where both tables have the key, and adds only what is
        // missing.
        foreach (var (key, text) in Parse(own ?? "")) read.TryAdd(key, text);
        return read;
    }

    private string? ReadTable(string locale) => ReadNewerTable(locale) ?? ReadBuiltInTable(locale);

    private string? ReadNewerTable(string locale) => unsaved.GetValueOrDefault(locale) ?? ReadCachedTable(locale);

    /// <summary>The server's table; null when there is none that can be read.</summary>
    private string? ReadCachedTable(string locale)
    {
        try
        {
            var path = CachedTable(locale);
            if (!File.Exists(path)) return null;
            var table = File.ReadAllText(path);
            if (IsTable(table)) return table;
            Log.Warning($"Can't read localization {locale} from cache - the file is damaged and was set aside");
            // Set aside and answered with null, so the callers fall back on the game's own table.
            SafeFile.SetAside(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Can't read localization {locale} from cache - {error.Message}");
        }

        return null;
    }

    private string? ReadBuiltInTable(string locale)
    {
        try
        {
            // Asking for the language first makes an unknown locale a plain null instead of an
            // error.
            return TextFolder.Languages(contentFolder).Contains(locale) ? TextFolder.Join(contentFolder, locale) : null;
        }
        catch (WorldDocumentException error)
        {
            Log.Error(error.Message);
            return null;
        }
    }

    private OrderedDictionary<string, string> Parse(string table)
    {
        var parsed = new OrderedDictionary<string, string>();
        var lines = new StringReader(table);
        while (lines.ReadLine() is { } key)
        {
            // A key in the last line without a text gets an empty one. Of equal keys the last text
            // counts, in the place of the first.
            var text = lines.ReadLine() ?? "";
            foreach (var (placeholder, replacement) in compiledTokens) text = text.Replace(placeholder, replacement);
            parsed[key] = text;
        }

        return parsed;
    }
}
