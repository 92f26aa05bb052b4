using Ostrel.Frame.Resources;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// Shows the text of its key in the player's language on the label beside it. A label that begins with "STR_" is its own
/// key.
/// </summary>
public sealed class TextExt : BehaviourBase
{
    private const string KeyStart = "STR_";

    private Label label = null!;
    private IReadOnlyList<string> tokens = [];

    public string TextId { get; set; } = "";

    public bool CapitalLetters { get; set; }

    /// <summary>Writes a text that follows the player into another language.</summary>
    /// <param name="label">Where it is read.</param>
    /// <param name="key">Of the text.</param>
    /// <param name="tokens">Names and values of its placeholders, in turn.</param>
    public static void Write(Label label, string key, params IReadOnlyList<string> tokens) =>
        label.Object.GetOrAdd<TextExt>().SetTextId(key, Root.Instance.Text, tokens);

    /// <summary>Writes what is the same in all languages.</summary>
    public static void WriteName(Label label, string name)
    {
        label.Get<TextExt>()?.ClearText();
        label.Text = name;
    }

    public void SetTextId(string key, ITextManager texts, params IReadOnlyList<string> tokens)
    {
        if (key.Length == 0) return;
        (TextId, this.tokens) = (key, tokens);
        SetText(texts.GetText(key, tokens));
    }

    public void SetText(string text) => label.Text = CapitalLetters ? TextUtility.ToCase(text, TextCaseFormat.UpperCase) : text;

    public void ClearText()
    {
        TextId = "";
        label.Text = "";
    }

    /// <summary>Shows its key anew after the texts have changed.</summary>
    public void Refresh(ITextManager texts) => SetTextId(TextId, texts, tokens);

    protected override void OnCreated()
    {
        label = Get<Label>()!;
        if (TextId.Length == 0 && label.Text.StartsWith(KeyStart, StringComparison.Ordinal)) TextId = label.Text;
        if (TextId.Length == 0) return;
        if (!Root.Instance.Text.HasText(TextId)) Stage.Log.Error($"There is no text \"{TextId}\" for {Object.Path}");
        Refresh(Root.Instance.Text);
    }
}
