namespace Ostrel.Server.Protocol;

/// <summary>What strangers have written, for whoever reads it in a terminal: that would obey some signs.</summary>
internal static class PlainText
{
    public static string Line(string text) => string.Concat(text.Select(static sign => char.IsControl(sign) ? ' ' : sign));

    public static string Lines(string text) => string.Join('\n', text.Split('\n').Select(Line));
}
