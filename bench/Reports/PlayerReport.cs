using System.Text.Json;

namespace Ostrel.Reports;

/// <summary>One thing that a player's game has counted.</summary>
internal sealed record Happening(string Name, JsonElement Data)
{
    public DateTimeOffset Time => Data.GetProperty("time").GetDateTimeOffset();

    public string Text(string key) => Data.TryGetProperty(key, out var value) ? value.ToString() : "";

    public double Number(string key) => Data.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number ? value.GetDouble() : 0;
}

/// <summary>All that one player's game has counted, the oldest first.</summary>
internal sealed record PlayerReport(IReadOnlyList<Happening> Happenings)
{
    /// <summary>Every folder with events is one player.</summary>
    public static List<PlayerReport> ReadAll(string folder) =>
    [
        .. Directory.EnumerateFiles(folder, "events*.jsonl", SearchOption.AllDirectories)
            .GroupBy(Path.GetDirectoryName, StringComparer.Ordinal)
            .OrderBy(static player => player.Key, StringComparer.Ordinal)
            .Select(static player => new PlayerReport([.. player.OrderByDescending(static file => file.EndsWith("-older.jsonl", StringComparison.Ordinal)).SelectMany(File.ReadLines).Select(Read).OfType<Happening>()])),
    ];

    /// <summary>Since the first thing that was counted; days between two visits count, too.</summary>
    public double MinutesUntil(Predicate<Happening> happened) => (Happenings.First(happening => happened(happening)).Time - Happenings[0].Time).TotalMinutes;

    public IEnumerable<Happening> Of(string name) => Happenings.Where(happening => happening.Name == name);

    /// <summary>Null for a line that was cut off.</summary>
    private static Happening? Read(string line)
    {
        try
        {
            var data = JsonDocument.Parse(line).RootElement;
            return new Happening(data.GetProperty("event").GetString()!, data);
        }
        catch (Exception error) when (error is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            return null;
        }
    }
}
