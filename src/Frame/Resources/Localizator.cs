using static Ostrel.Frame.Ui.KXUiConfig;

namespace Ostrel.Frame.Resources;

/// <summary>Chooses the language that the game starts in and asks the server for newer texts.</summary>
/// <param name="texts">Holds the texts.</param>
/// <param name="saver">Remembers the player's choice.</param>
/// <param name="language">The language of the device.</param>
/// <param name="download">Gets the table of a language from the server; nothing when the one with this MD5 is the newest.</param>
public sealed class Localizator(ITextManager texts, IDataSaver saver, DeviceLanguage language, Func<string, string, Task<string>> download)
{
    /// <summary>The texts or their language have changed: whatever shows one shows it anew.</summary>
    public event Action<string>? OnTextsChanged;

    /// <summary>The player's choice, as long as the device's language has not gained or lost its texts since.</summary>
    public string InitLocalization()
    {
        var read = DeviceLanguages.ReadBySpeakersOf(language).Intersect(texts.RefreshAvailableLocalizations()).ToList();
        var isSupported = read.Count > 0;
        var isFirstStart = !saver.HasKey(DataKey.Locale) || !saver.HasKey(DataKey.IsLocaleSupported);
        if (!isFirstStart && saver.GetBool(DataKey.IsLocaleSupported) == isSupported) return saver.GetString(DataKey.Locale);
        saver.Save(DataKey.IsLocaleSupported, isSupported);
        saver.Save(DataKey.Locale, isSupported ? $"{read[0]}" : DeviceLanguages.Default);
        return saver.GetString(DataKey.Locale);
    }

    /// <summary>Reports whether the server had newer texts; they are in use then.</summary>
    public IEnumerator<Wait> ReloadTextsFilesFromServer(Action<bool>? onFinish = null)
    {
        var locale = saver.FindString(DataKey.Locale) ?? $"{language}";
        var hash = texts.GetMd5Hash(locale);
        if (hash.Length == 0)
        {
            onFinish?.Invoke(false);
            yield break;
        }

        var downloading = download(locale, hash);
        yield return Wait.For(downloading);
        var isNew = downloading.IsCompletedSuccessfully && TextManager.IsTable(downloading.Result);
        if (isNew)
        {
            texts.SaveLocalizationToCache(locale, downloading.Result);

            // The player may have turned to another language meanwhile.
            isNew = !saver.HasKey(DataKey.Locale) || saver.GetString(DataKey.Locale) == locale;
        }

        if (isNew)
        {
            texts.Load(locale);
            RefreshTexts(locale);
        }

        onFinish?.Invoke(isNew);
    }

    public void RefreshTexts(string langId) => OnTextsChanged.Raise(langId);
}
