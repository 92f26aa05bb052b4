/*
 * Collects the days of a played month and tells them as one HTML page. Whoever plays fills a
 * DiaryDay's lists and hands it to Diary.Add, which keeps it in memory and writes index.html anew
 * from all days so far. The page opens with a table of one row per day, whose numbers link to the
 * sections below it. What is put into a day after its Add reaches the page only with the next Add.
 */
using System.Globalization;
using System.Net;
using System.Text;

namespace Ostrel.Tools.Month;

/// <summary>One day of the diary.</summary>
/// <param name="Number">From 1.</param>
/// <param name="Date">Of the world's clock.</param>
public sealed record DiaryDay(int Number, DateTimeOffset Date)
{
    /// <summary>What had never been there before, by kind.</summary>
    public List<(string Kind, string Name)> New { get; } = [];

    /// <summary>What happened, with the time of the day.</summary>
    public List<string> Events { get; } = [];

    /// <summary>
    /// File names relative to the page. They are escaped whole, so a slash would become %2F and no
    /// longer part a folder from a file.
    /// </summary>
    public List<string> Pictures { get; } = [];

    /// <summary>How the player stands in the evening, by name.</summary>
    public List<(string Name, string Value)> Standing { get; } = [];

    /// <summary>What he can look forward to.</summary>
    public List<string> Ahead { get; } = [];

    /// <summary>What he wanted to do and could not.</summary>
    public List<string> Troubles { get; } = [];
}

/// <summary>A page that tells a player's month, day by day, with pictures.</summary>
public sealed class Diary(string folder, Habits habits)
{
    /// <summary>
    /// Filled by Replace and not by string.Format, which would take the braces of the styles for
    /// places to fill.
    /// </summary>
    private const string Head = """
        <!DOCTYPE html><html lang="en"><head><meta charset="utf-8"><title>{0}</title><style>
        body{font:16px/1.45 Georgia,serif;max-width:1100px;margin:2em auto;padding:0 1em;background:#fbf3df;color:#4a3524}
        h1,h2{color:#8a3f12}table{border-collapse:collapse;font-size:14px}td,th{padding:3px 9px;text-align:right;border-bottom:1px solid #dcc9a3}
        section{border-top:3px solid #dcc9a3;margin-top:2em}.empty{background:#f6d4c4}.pictures img{width:32%;margin:.3%;border-radius:6px}
        .trouble{color:#b3261e}details{font-size:14px}</style></head><body>
        """;

    private readonly List<DiaryDay> days = [];

    /// <summary>
    /// The full path is kept, so a later change of the working directory does not move the diary.
    /// </summary>
    public string Folder { get; } = Directory.CreateDirectory(folder).FullName;

    public void Add(DiaryDay day)
    {
        // Must come before Write, which takes the table's headings from the first day and would
        // fail on an empty list.
        days.Add(day);
        File.WriteAllText(Path.Combine(Folder, "index.html"), Write());
    }

    private static string Safe(string text) => WebUtility.HtmlEncode(text);

    private string Write()
    {
        var page = new StringBuilder(Head.Replace("{0}", $"A month of the {habits.Name} player", StringComparison.Ordinal));
        page.AppendLine(CultureInfo.InvariantCulture, $"<h1>A month of the {habits.Name} player</h1><p>An hour a day; {Safe(habits.About)}.</p>");
        page.Append("<table><tr><th>day</th>");
        // Only the first day names the columns. Later rows write bare values, so every day needs
        // the same standings in the same order.
        foreach (var (name, _) in days[0].Standing) page.Append(CultureInfo.InvariantCulture, $"<th>{Safe(name)}</th>");
        page.AppendLine("<th>new</th></tr>");
        foreach (var day in days)
        {
            page.Append(CultureInfo.InvariantCulture, $"<tr{(day.New.Count == 0 ? " class=\"empty\"" : "")}><td><a href=\"#{day.Number}\">{day.Number}</a></td>");
            foreach (var (_, value) in day.Standing) page.Append(CultureInfo.InvariantCulture, $"<td>{Safe(value)}</td>");
            page.AppendLine(CultureInfo.InvariantCulture, $"<td>{day.New.Count}</td></tr>");
        }

        page.AppendLine("</table>");
        foreach (var day in days) Write(page, day);
        return page.Append("</body></html>").ToString();
    }

    private static void Write(StringBuilder page, DiaryDay day)
    {
        // The id is what the table's link points to, so two days with one number would share a
        // target. The invariant culture gives English names, such as "Monday, 3 March".
        page.AppendLine(CultureInfo.InvariantCulture, $"<section id=\"{day.Number}\"><h2>Day {day.Number}, {day.Date:dddd, d MMMM}</h2>");
        if (day.New.Count == 0) page.AppendLine("<p class=\"empty\">Nothing new.</p>");
        // Kinds come in the order of their first find: card A, chest B, card C gives "card: A, C"
        // and then "chest: B".
        foreach (var kind in day.New.GroupBy(static found => found.Kind))
            page.AppendLine(CultureInfo.InvariantCulture, $"<p><b>{Safe(kind.Key)}:</b> {Safe(string.Join(", ", kind.Select(static found => found.Name)))}</p>");
        page.Append("<p class=\"pictures\">");
        foreach (var picture in day.Pictures) page.Append(CultureInfo.InvariantCulture, $"<a href=\"{Uri.EscapeDataString(picture)}\"><img loading=\"lazy\" src=\"{Uri.EscapeDataString(picture)}\" alt=\"\"></a>");
        page.AppendLine("</p>");
        page.AppendLine(CultureInfo.InvariantCulture, $"<p><b>Ahead:</b> {(day.Ahead.Count == 0 ? "nothing" : Safe(string.Join("; ", day.Ahead)))}.</p>");
        foreach (var trouble in day.Troubles) page.AppendLine(CultureInfo.InvariantCulture, $"<p class=\"trouble\">{Safe(trouble)}</p>");
        page.AppendLine("<details><summary>The day</summary><ul>");
        foreach (var happening in day.Events) page.AppendLine(CultureInfo.InvariantCulture, $"<li>{Safe(happening)}</li>");
        page.AppendLine("</ul></details></section>");
    }
}
