using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Frame.Resources;

/// <summary>The languages that a device can report. Their names are the locales.</summary>
public enum DeviceLanguage
{
    Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English, Estonian, Faroese,
    Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian,
    Norwegian, Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish,
    Ukrainian, Vietnamese, ChineseSimplified, ChineseTraditional, Hindi, Unknown,
}

public static class DeviceLanguages
{
    /// <summary>The locale that always has texts.</summary>
    public const string Default = TextFolder.Complete;

    /// <summary>The two letters with which a desktop's language setting begins, and the language's own name; in the order of <see cref="DeviceLanguage"/>.</summary>
    private static readonly (string Code, string Name)[] Known =
    [
        ("af", "Afrikaans"), ("ar", "العربية"), ("eu", "Euskara"), ("be", "Беларуская"), ("bg", "Български"), ("ca", "Català"), ("zh", "中文"),
        ("cs", "Čeština"), ("da", "Dansk"), ("nl", "Nederlands"), ("en", "English"), ("et", "Eesti"), ("fo", "Føroyskt"), ("fi", "Suomi"),
        ("fr", "Français"), ("de", "Deutsch"), ("el", "Ελληνικά"), ("he", "עברית"), ("hu", "Magyar"), ("is", "Íslenska"), ("id", "Bahasa Indonesia"),
        ("it", "Italiano"), ("ja", "日本語"), ("ko", "한국어"), ("lv", "Latviešu"), ("lt", "Lietuvių"), ("no", "Norsk"), ("pl", "Polski"),
        ("pt", "Português"), ("ro", "Română"), ("ru", "Русский"), ("hr", "Hrvatski"), ("sk", "Slovenčina"), ("sl", "Slovenščina"), ("es", "Español"),
        ("sv", "Svenska"), ("th", "ไทย"), ("tr", "Türkçe"), ("uk", "Українська"), ("vi", "Tiếng Việt"), ("--", "简体中文"), ("--", "繁體中文"), ("hi", "हिन्दी"),
    ];

    /// <summary>The language of a setting such as "de_DE.UTF-8" or "de-DE"; a desktop that has none speaks English.</summary>
    public static DeviceLanguage Of(string? setting)
    {
        var parts = (setting ?? "C").Split('.', '@')[0].Split('_', '-');
        if (parts is ["C" or "POSIX", ..]) return DeviceLanguage.English;
        if (parts is ["zh", .. var place]) return Array.Exists(place, static part => part is "TW" or "HK" or "MO" or "Hant") ? DeviceLanguage.ChineseTraditional : DeviceLanguage.ChineseSimplified;
        var code = parts[0] switch
        {
            "nb" or "nn" => "no",
            "sr" or "bs" or "sh" => "hr",
            var other => other,
        };
        var at = Array.FindIndex(Known, known => known.Code == code);
        return at < 0 ? DeviceLanguage.Unknown : (DeviceLanguage)at;
    }

    /// <summary>The best first: whoever grew up with one Chinese script can read the other.</summary>
    public static IReadOnlyList<DeviceLanguage> ReadBySpeakersOf(DeviceLanguage language) =>
        language is DeviceLanguage.ChineseTraditional or DeviceLanguage.ChineseSimplified ? [language, DeviceLanguage.ChineseSimplified, DeviceLanguage.ChineseTraditional] : [language];

    /// <summary>As its speakers write it: "Deutsch".</summary>
    public static string NameOf(string locale) => Enum.TryParse<DeviceLanguage>(locale, out var language) && (int)language < Known.Length ? Known[(int)language].Name : locale;
}
