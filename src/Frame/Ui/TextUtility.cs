using System.Globalization;

namespace Ostrel.Frame.Ui;

public enum TextCaseFormat
{
    Raw = 0,
    UpperCase = 1,
    LowerCase = 2,
    SentenceCase = 3,
    TitleCase = 4,
}

/// <summary>Texts in capital letters and small ones.</summary>
public static class TextUtility
{
    public static string ToCase(string text, TextCaseFormat format) => format switch
    {
        TextCaseFormat.Raw => text,
        TextCaseFormat.UpperCase => text.ToUpperInvariant(),
        TextCaseFormat.LowerCase => text.ToLowerInvariant(),
        TextCaseFormat.SentenceCase => ToSentenceCase(text),
        TextCaseFormat.TitleCase => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(text.ToLowerInvariant()),
        _ => throw new ArgumentOutOfRangeException(nameof(format), "Unsupported TextCaseFormat"),
    };

    /// <summary>Each sentence begins with a capital letter, and has no other.</summary>
    public static string ToSentenceCase(string text, char delimiter = '.') => string.Join(delimiter, text.Trim().Split(delimiter).Select(static sentence =>
    {
        var first = sentence.Length - sentence.TrimStart().Length;
        return first == sentence.Length ? sentence : sentence[..first] + char.ToUpperInvariant(sentence[first]) + sentence[(first + 1)..].ToLowerInvariant();
    }));
}
