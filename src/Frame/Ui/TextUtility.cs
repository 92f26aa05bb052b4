using System.Globalization;
using System.Text;

namespace Ostrel.Frame.Ui;

public enum TextCaseFormat
{
    Raw = 0,
    UpperCase = 1,
    LowerCase = 2,
    SentenceCase = 3,
    TitleCase = 4,
}

/// <summary>Texts in capital letters and small ones, and in columns.</summary>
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

    /// <summary>The fields of a line from a table. What stands in double quotes may hold the separator, and a quote by doubling it.</summary>
    public static List<string> SplitCsvLine(string line, char separator = ',')
    {
        var fields = new List<string>();
        var field = new StringBuilder();
        var isQuoted = false;
        for (var i = 0; i < line.Length; i++)
        {
            if (line[i] == '"' && isQuoted && i + 1 < line.Length && line[i + 1] == '"') field.Append(line[i++]);
            else if (line[i] == '"') isQuoted = !isQuoted;
            else if (line[i] == separator && !isQuoted) Take();
            else field.Append(line[i]);
        }

        if (line.Length > 0) Take();
        return fields;

        void Take()
        {
            fields.Add(field.ToString());
            field.Clear();
        }
    }

    /// <summary>Each sentence begins with a capital letter, and has no other.</summary>
    public static string ToSentenceCase(string text, char delimiter = '.') => string.Join(delimiter, text.Trim().Split(delimiter).Select(static sentence =>
    {
        var first = sentence.Length - sentence.TrimStart().Length;
        return first == sentence.Length ? sentence : sentence[..first] + char.ToUpperInvariant(sentence[first]) + sentence[(first + 1)..].ToLowerInvariant();
    }));
}
