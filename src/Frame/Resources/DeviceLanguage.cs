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
    public const string Default = nameof(DeviceLanguage.English);

    /// <summary>By the two letters with which a desktop's language setting begins, in the order of the languages.</summary>
    private const string Codes = "af ar eu be bg ca zh cs da nl en et fo fi fr de el he hu is id it ja ko lv lt no pl pt ro ru hr sk sl es sv th tr uk vi -- -- hi";

    /// <summary>The language of this desktop.</summary>
    public static DeviceLanguage Current => Of(SystemSetting);

    /// <summary>Such as "pt_BR.UTF-8"; null when there is none.</summary>
    public static string? SystemSetting => Setting("LC_ALL") ?? Setting("LC_MESSAGES") ?? Setting("LANG");

    /// <summary>The language of a setting such as "de_DE.UTF-8"; a desktop that has none speaks English.</summary>
    public static DeviceLanguage Of(string? setting)
    {
        if (setting is null or "C" or "POSIX" || setting.StartsWith("C.", StringComparison.Ordinal)) return DeviceLanguage.English;
        if (setting.StartsWith("zh_", StringComparison.Ordinal))
            return setting.StartsWith("zh_TW", StringComparison.Ordinal) || setting.StartsWith("zh_HK", StringComparison.Ordinal) ? DeviceLanguage.ChineseTraditional : DeviceLanguage.ChineseSimplified;
        var code = setting.Split('_', '.', '-')[0] switch
        {
            "nb" or "nn" => "no",
            "sr" or "bs" or "sh" => "hr",
            var other => other,
        };
        var at = Array.IndexOf(Codes.Split(' '), code);
        return at < 0 ? DeviceLanguage.Unknown : (DeviceLanguage)at;
    }

    private static string? Setting(string name) => Environment.GetEnvironmentVariable(name) is { Length: > 0 } setting ? setting : null;
}
