using System.Text.Json.Nodes;

namespace Ostrel.Server.Tales;

/// <summary>An advertising network: one tale at a time, from the other end of the shelf, and play dollars for each that is seen.</summary>
internal sealed class TaleNetwork(TaleShelf shelf)
{
    /// <summary>At one place of the game in an hour.</summary>
    private const int MostEachHour = 12;

    private static readonly Dictionary<string, (string Ending, double Revenue)> Units = new()
    {
        ["rewarded"] = (".json", 0.012),
        ["interstitial"] = (".json", 0.006),
        ["banner"] = (".svg", 0.0004),
    };

    /// <param name="query">The unit, the tale that it showed last, those that would tell too much, and what was heard already, which comes after the others.</param>
    /// <param name="language">In which it is told.</param>
    /// <param name="isEmpty">There is no tale today.</param>
    /// <param name="isCapped">It has shown enough.</param>
    public JsonObject Answer(JsonObject query, string? language, bool isEmpty, bool isCapped)
    {
        Tale[] row = [.. shelf.Row(language).Reverse().ExceptBy(Ids("hidden"), static tale => tale.Id)];
        if (row.ExceptBy(Ids("heard"), static tale => tale.Id).ToArray() is { Length: > 0 } news) row = news;
        var next = Array.FindIndex(row, tale => tale.Id == $"{query["last"]}") + 1;
        return new()
        {
            ["mostEachHour"] = isCapped ? 0 : MostEachHour,
            ["tale"] = isEmpty || row.Length == 0 || !Units.TryGetValue($"{query["unit"]}", out var unit) ? null : Describe(row[next % row.Length], unit.Ending, unit.Revenue),
        };

        IEnumerable<string> Ids(string list) => (query[list] as JsonArray ?? []).Select(static id => $"{id}");
    }

    private static JsonObject Describe(Tale tale, string ending, double revenue) => new()
    {
        ["id"] = tale.Id,
        ["title"] = tale.Title,
        ["file"] = TaleShelf.AddressOf(tale, ending),
        ["page"] = TaleShelf.PageOf(tale),
        ["revenue"] = revenue,
    };
}
