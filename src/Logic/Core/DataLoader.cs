namespace Ostrel.Logic.Core;

/// <summary>Small tables for tools, written as "key;value;key;value".</summary>
public static class DataLoader
{
    /// <summary>The table at an address; null when it does not answer.</summary>
    public static async Task<Dictionary<string, string>?> Load(string address) =>
        await IOUtils.ReadBytesFromPath(address).ConfigureAwait(false) is { } text ? Parse(System.Text.Encoding.UTF8.GetString(text)) : null;

    /// <summary>Empty pieces count for nothing, a key without a value has the empty one, and no key may come twice.</summary>
    public static Dictionary<string, string> Parse(string text) =>
        text.Split(';', StringSplitOptions.RemoveEmptyEntries).Chunk(2).ToDictionary(static pair => pair[0], static pair => pair.ElementAtOrDefault(1) ?? "");
}
