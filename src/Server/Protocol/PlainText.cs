using System.Globalization;

namespace Ostrel.Server.Protocol;

/// <summary>What strangers have written, for whoever reads it in a terminal: that would obey some signs.</summary>
internal static class PlainText
{
    public static string Line(string text) => string.Concat(text.Select(static sign => char.IsControl(sign) ? ' ' : sign));

    /// <summary>Whether there is something to see: signs that only join or part others are nothing by themselves.</summary>
    public static bool IsSeen(string text) => text.Any(static sign => !char.IsWhiteSpace(sign) && char.GetUnicodeCategory(sign) != UnicodeCategory.Format);

    public static string Lines(string text) => string.Join('\n', text.Split('\n').Select(Line));
}
