namespace Ostrel.Tools.Texts;

/// <summary>Goes through every window, section and widget and looks whether its texts have room.</summary>
public static class TextTour
{
    /// <summary>Names what is too long, and writes how much room each label has into the file, if there is one.</summary>
    public static int Run(ContentFolder content, ToolOptions asked)
    {
        var found = FindTooLong(content, new GameLog(), asked.Given.FirstOrDefault());
        foreach (var text in found) Console.WriteLine(text);
        Console.WriteLine(found.Count == 0 ? "Every text has room." : $"{found.Count} texts are too long.");
        return found.Count == 0 ? 0 : 1;
    }

    public static IReadOnlyList<string> FindTooLong(ContentFolder content, IEngineLog log, string? file = null)
    {
        using var gallery = new Gallery.Gallery(content, log);
        List<string> tooLong = [];
        foreach (var entry in gallery.Entries.Where(static entry => entry.StartsWith("Prefabs/Ui/", StringComparison.Ordinal) && !entry.StartsWith("Prefabs/Ui/Kit/", StringComparison.Ordinal)))
        {
            var stage = new Stage(log);
            gallery.Open(stage, entry);
            stage.Step();
            stage.Step();
            tooLong.AddRange(TextSizeChecker.FindTooLong(stage).Select(found => $"{entry}, {found.Label.Object.Name}: \"{found.Label.Text}\" is too large by {found.Excess}"));
            if (file is null) continue;
            TextSizeChecker.CheckAllTexts(stage, fill: true);
            TextSizeChecker.ExportMaxCharactersForVisibleLabels(stage, file);
        }

        return tooLong;
    }
}
