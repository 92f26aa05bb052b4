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

    public string TextId { get; set; } = "";

    public bool CapitalLetters { get; set; }

    public void SetTextId(string key, ITextManager texts)
    {
        if (key.Length == 0) return;
        TextId = key;
        SetText(texts.GetText(key));
    }

    public void SetText(string text) => label.Text = CapitalLetters ? TextUtility.ToCase(text, TextCaseFormat.UpperCase) : text;

    public void ClearText()
    {
        TextId = "";
        label.Text = "";
    }

    /// <summary>Shows its key anew after the texts have changed.</summary>
    public void Refresh(ITextManager texts) => SetTextId(TextId, texts);

    protected override void OnCreated()
    {
        label = Get<Label>()!;
        if (TextId.Length == 0 && label.Text.StartsWith(KeyStart, StringComparison.Ordinal)) TextId = label.Text;
        if (TextId.Length == 0) return;
        if (!Root.Instance.Text.HasText(TextId)) Stage.Log.Error($"There is no text \"{TextId}\" for {Object.Path}");
        Refresh(Root.Instance.Text);
    }
}
