namespace Ostrel.Frame.Resources;

/// <summary>How each font is set: titles are large, and their lines stand closer together than those of a letter.</summary>
public sealed class FontSettings : Component
{
    public List<Settings> fonts = [];

    /// <summary>None for fonts that are set as usual.</summary>
    public static Settings? GetFontSettings(string name, IResourceManager resources) =>
        resources.LoadTemplate("Fonts/FontSettings")?.Get<FontSettings>()?.fonts.Find(font => font.Name == name);

    public sealed record Settings
    {
        public string Name { get; set; } = "";

        public float LineSpacing { get; set; } = 1;
    }
}
