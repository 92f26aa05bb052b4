using Ostrel.Frame.Resources;

namespace Ostrel.Tools.Texts;

/// <summary>Goes through every window, section and widget and looks whether its texts have room.</summary>
public static class TextTour
{
    /// <summary>Names what is too long, and writes how much room each label has into the file, if there is one.</summary>
    public static int Run(ContentFolder content, ToolOptions asked)
    {
        var found = FindTooLong(content, new GameLog(), [asked.Language("--language")], asked.Given.FirstOrDefault());
        foreach (var text in found) Console.WriteLine(text);
        Console.WriteLine(found.Count == 0 ? "Every text has room." : $"{found.Count} texts are too long.");
        return found.Count == 0 ? 0 : 1;
    }

    /// <param name="content">Has the templates.</param>
    /// <param name="log">Is told what is wrong with them.</param>
    /// <param name="languages">In which they are looked at, one after the other.</param>
    /// <param name="file">Takes the room of each label.</param>
    public static IReadOnlyList<string> FindTooLong(ContentFolder content, IEngineLog log, IReadOnlyList<DeviceLanguage> languages, string? file = null)
    {
        using var gallery = new Gallery.Gallery(content, log) { Language = languages[0] };
        var texts = languages.ToDictionary(static language => language, language => Read(content, $"{language}"));
        List<string> tooLong = [];
        foreach (var entry in gallery.Entries.Where(static entry => entry.StartsWith("Prefabs/Ui/", StringComparison.Ordinal) && !entry.StartsWith("Prefabs/Ui/Kit/", StringComparison.Ordinal)))
        {
            var stage = new Stage(log);
            gallery.Open(stage, entry);
            stage.Step();
            foreach (var language in languages)
            {
                foreach (var text in stage.FindAll<TextExt>()) text.Refresh(texts[language]);
                stage.Step();
                tooLong.AddRange(TextSizeChecker.FindTooLong(stage).Select(found => $"{language}, {entry}, {found.Label.Object.Name}: \"{found.Label.Text}\" is too large by {found.Excess}"));
            }

            if (file is null) continue;
            TextSizeChecker.CheckAllTexts(stage, fill: true);
            TextSizeChecker.ExportMaxCharactersForVisibleLabels(stage, file);
        }

        return tooLong;
    }

    private static TextManager Read(ContentFolder content, string language)
    {
        var texts = new TextManager(content.Root, Path.GetTempPath());
        texts.Init(language, DeviceLanguages.Default, TextUtils.GetPrecompiledTextTokens());
        return texts;
    }
}
