/*
 * Writes the tables as one HTML page that carries its own style and needs no script. Each row
 * becomes a name, its figures as Table.Write formats them, and a bar in the last cell that
 * compares the first figure with the largest one of its table.
 */
using System.Globalization;
using System.Net;
using System.Text;

namespace Ostrel.Reports;

/// <summary>The tables with bars, for a browser.</summary>
internal static class Page
{
    private const string Style = """
        body { font: 15px/1.5 sans-serif; margin: 2em auto; max-width: 60em; color: #2b2440; background: #fdf6e6 }
        table { border-collapse: collapse; width: 100%; margin-bottom: 2em } td, th { text-align: right; padding: 2px 10px }
        td:first-child { text-align: left } td:last-child { width: 45% } i { display: block; height: 14px; border-radius: 4px; background: #7a4fd0 }
        """;

    public static string Write(int players, IReadOnlyList<Table> tables)
    {
        var page = new StringBuilder($"<!doctype html><meta charset=\"utf-8\"><title>How {players} players play</title><style>{Style}</style><h1>How {players} players play</h1>");
        // Tables without rows are left out, and Max below depends on it, since it throws on an
        // empty sequence.
        foreach (var table in tables.Where(static table => table.Rows.Count > 0))
        {
            page.Append(CultureInfo.InvariantCulture, $"<h2>{table.Title}</h2><table><tr><th></th>");
            foreach (var column in table.Columns) page.Append(CultureInfo.InvariantCulture, $"<th>{column}</th>");
            page.Append("<th></th></tr>");
            var longest = table.Rows.Max(static row => row.Figures[0]);
            foreach (var row in table.Rows)
            {
                // Names come from the events, so a character such as < must be encoded or it would
                // be read as markup.
                page.Append(CultureInfo.InvariantCulture, $"<tr><td>{WebUtility.HtmlEncode(row.Name)}</td>");
                foreach (var figure in row.Figures) page.Append(CultureInfo.InvariantCulture, $"<td>{Table.Write(figure)}</td>");
                // A first figure of 30 beside a longest of 40 gives 75%. If the longest is 0, the
                // bar gets no width and nothing is divided by zero.
                page.Append(CultureInfo.InvariantCulture, $"<td><i style=\"width:{(longest > 0 ? 100 * row.Figures[0] / longest : 0):0}%\"></i></td></tr>");
            }

            page.Append("</table>");
        }

        return page.ToString();
    }
}
