namespace Ostrel.Frame.Resources;

/// <summary>The system's fonts that suit a language better than any that has its letters.</summary>
public sealed class LanguageFontOverrider : Component
{
    private const string Table = "Fonts/LanguageFontOverrider";

    public List<Language> languages = [];

    /// <summary>The families for that locale, the best first; none for languages that our own fonts write.</summary>
    public static IReadOnlyList<string> FontsOf(string locale, IResourceManager resources) =>
        resources.LoadTemplate(Table)?.Get<LanguageFontOverrider>()?.languages.Find(language => language.Name == locale)?.Fonts ?? [];

    public sealed record Language
    {
        public string Name { get; set; } = "";

        public List<string> Fonts { get; set; } = [];
    }
}
