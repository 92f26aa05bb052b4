namespace Ostrel.Game.Services.Ads;

/// <summary>What the network learns of players who agree to being known, beside their number.</summary>
public static class PlayerSegment
{
    private const int MostWords = 3;

    /// <param name="parameter">Has the words by which the server sorts players.</param>
    /// <param name="source">How he found the game.</param>
    /// <param name="pays">For anything.</param>
    public static Dictionary<string, string> Describe(Func<string, string> parameter, string source, bool pays)
    {
        var segment = new Dictionary<string, string>();
        for (var i = 1; i <= MostWords; i++)
        {
            if (parameter($"ironsource_custom_segment_name_{i}") is { Length: > 0 } name && parameter($"ironsource_custom_segment_value_{i}") is { Length: > 0 } value) segment[name] = value;
        }

        segment["RAMMemory"] = $"{GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20}";
        segment["AdSource"] = string.Concat(source.Split('-', '_', ' '));
        segment["IsPaying"] = pays ? "1" : "0";
        return segment;
    }
}
