using Ostrel.Engine.Ui;

namespace Ostrel.Tools.Texts;

/// <summary>Measures for translators how many letters fit into the label of its object.</summary>
public sealed class TextSizeChecker : Component
{
    private const int MostLetters = 199;

    private static readonly string[] Words =
    [
        "lorem", "ipsum", "dolor", "sit", "amet", "consectetuer", "adipiscing", "elit", "sed", "diam",
        "nonummy", "nibh", "euismod", "tincidunt", "ut", "laoreet", "dolore", "magna", "aliquam", "erat",
    ];

    public static string LongXXX { get; } = new('x', 85);

    /// <summary>What stood there before the measuring text.</summary>
    public string OriginalText { get; set; } = "";

    public bool ShowTextFieldName { get; set; }

    /// <summary>-1 until it is measured, and where the whole measuring text has room.</summary>
    public int MaxCharactersCount { get; private set; } = -1;

    public Label TextField => Get<Label>()!;

    /// <param name="stage">Whose labels are measured.</param>
    /// <param name="fill">With one long word instead of several.</param>
    public static void CheckAllTexts(Stage stage, bool fill)
    {
        foreach (var label in stage.FindAll<Label>()) label.Object.GetOrAdd<TextSizeChecker>().Check(fill);
    }

    public static void RevertTexts(Stage stage)
    {
        foreach (var checker in stage.FindAll<TextSizeChecker>()) checker.RevertText();
    }

    public static void ShowTextFieldNames(Stage stage)
    {
        foreach (var checker in stage.FindAll<TextSizeChecker>()) checker.ShowTextFieldName = !checker.ShowTextFieldName;
    }

    /// <summary>Adds the numbers of what is on screen to those that the file has from other screens.</summary>
    public static void ExportMaxCharactersForVisibleLabels(Stage stage, string filename)
    {
        var records = File.Exists(filename) ? IOUtils.Deserialize<List<MaxCharCountInfo>>(filename) ?? [] : [];
        var places = new Dictionary<string, int>();
        for (var i = 0; i < records.Count; i++) places[records[i].TextFieldPath] = i;
        foreach (var checker in stage.FindAll<TextSizeChecker>())
        {
            var record = new MaxCharCountInfo(checker.Transform.GetPath(), Root.Instance.Text.GetTextId(checker.OriginalText), checker.MaxCharactersCount);
            if (places.TryAdd(record.TextFieldPath, records.Count)) records.Add(record);
            else records[places[record.TextFieldPath]] = record;
        }

        IOUtils.Serialize(records, filename);
    }

    /// <summary>Lines of sentences of random words, of each more than the lower bound and up to the upper one.</summary>
    public static string LoremIpsum(int minWords, int maxWords, int minSentences, int maxSentences, int numLines)
    {
        var sentences = minSentences + Random.Shared.Next(Math.Max(1, maxSentences - minSentences)) + 1;
        var words = minWords + Random.Shared.Next(Math.Max(1, maxWords - minWords)) + 1;
        return string.Concat(Enumerable.Range(0, numLines).Select(_ => string.Concat(Enumerable.Range(0, sentences).Select(_ => Sentence())) + "\n"));

        string Sentence() => string.Join(' ', Random.Shared.GetItems(Words, words)) + ". ";
    }

    /// <summary>Labels on screen whose text is larger than their room, and by how much of it.</summary>
    public static IEnumerable<(Label Label, Vector2 Excess)> FindTooLong(Stage stage)
    {
        foreach (var label in stage.FindAll<Label>())
        {
            if (FindExcess(label) is { } excess) yield return (label, excess);
        }
    }

    /// <summary>By how much the text is larger than its room; null when it is not, and no word is cut.</summary>
    public static Vector2? FindExcess(Label label)
    {
        if (label is not { Text.Length: > 0, Transform: RectTransform { Size: { X: > 1, Y: > 1 } room } }) return null;
        var excess = label.TextSize - room;

        // In a row or column a text has as much room as that leaves to it.
        if (label.Object.Parent?.Get<LayoutGroup>() is { } group) excess.X = MathF.Max(excess.X, group.Overflow);

        // Lines are higher than what is written in them.
        return excess.X > 1 || label.HasCutWord || (label.Wrap && excess.Y > label.Size * 0.3f) ? excess : null;
    }

    public void Check(bool fill)
    {
        var label = TextField;
        var width = label.Transform is RectTransform rect ? rect.Size.X : 0;
        var sample = fill ? LongXXX : LoremIpsum(5, 20, 1, 1, 1).TrimEnd('\n');
        var longest = Math.Min(MostLetters, sample.Length);
        var length = longest;
        while (length > 0 && label.Measure(sample[..length]).X > width) length--;
        if (length < longest) MaxCharactersCount = length;
        label.Text = sample[..length];
    }

    public void RevertText() => TextField.Text = OriginalText;

    protected override void OnCreated() => OriginalText = TextField.Text;

    /// <summary>The room of one label. Texts from elsewhere have no id.</summary>
    public sealed record MaxCharCountInfo(string TextFieldPath, string? TextId, int MaxChars);
}
