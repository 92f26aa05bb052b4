namespace Ostrel.Frame.Resources;

/// <summary>All texts that the player sees, by key ("STR_TEAM_POWER"), in the language in use.</summary>
public interface ITextManager
{
    /// <summary>
    /// The text with its placeholders filled from alternating names and values: <c>GetText("STR_TEAM_POWER", "value", "120")</c>.
    /// An unknown key gives the empty text.
    /// </summary>
    string GetText(string textId, params IReadOnlyList<string> tokens);

    string GetText(string textId, IReadOnlyDictionary<string, string> tokens);

    bool HasText(string textId);

    /// <summary>The languages that have texts.</summary>
    IReadOnlyList<DeviceLanguage> Localizations { get; }

    /// <summary>The resource paths of their tables.</summary>
    IReadOnlyList<string> LocalizationFiles { get; }

    IReadOnlyList<DeviceLanguage> RefreshAvailableLocalizations();

    /// <summary>The locale asked for at the start; it may lack texts of its own.</summary>
    string CurrentLocale { get; }

    /// <summary>The first key with exactly that text.</summary>
    string? GetTextId(string? text);

    /// <param name="locale">The language to load.</param>
    /// <param name="defaultLocale">Serves when the language has no texts.</param>
    /// <param name="compiledTokens">Placeholders that always mean the same.</param>
    void Init(string locale, string defaultLocale, IReadOnlyDictionary<string, string> compiledTokens);

    /// <summary>Turns to the texts of that language; false when it has none, and nothing changes.</summary>
    bool Load(string locale);

    IEnumerator<Wait> LoadAsync(string locale, Action<bool> onFinished);

    /// <summary>Keeps a table that the server has sent, for the next <see cref="Load"/> and the next starts.</summary>
    void SaveLocalizationToCache(string locale, string data);

    /// <summary>The MD5 of the language's table as it is on this device; empty when there is none.</summary>
    string GetMd5Hash(string locale);
}
