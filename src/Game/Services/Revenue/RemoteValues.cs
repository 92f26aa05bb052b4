namespace Ostrel.Game.Services.Revenue;

/// <summary>How remote values are read that switch something on or list something.</summary>
internal static class RemoteValues
{
    public static bool IsOn(this IReadOnlyDictionary<string, string> values, string key) => values.TryGetValue(key, out var value) && value.Equals("TRUE", StringComparison.OrdinalIgnoreCase);

    public static IEnumerable<string> List(this IReadOnlyDictionary<string, string> values, string key) =>
        values.GetValueOrDefault(key, "").Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
}
