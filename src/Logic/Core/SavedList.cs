using System.Text.Json;

namespace Ostrel.Logic.Core;

/// <summary>A list that the device remembers, stored as "[1,2,3]". One that cannot be read begins anew.</summary>
public class SavedList<T> : Serializable
{
    private static readonly BaseLog Log = Logging.Get("default");

    public List<T> Items { get; set; } = [];

    public string Serialize() => JsonSerializer.Serialize(Items);

    public void Init(string text)
    {
        try
        {
            Items = text.Length == 0 ? [] : JsonSerializer.Deserialize<List<T>>(text) ?? [];
        }
        catch (JsonException error)
        {
            Log.Warning($"{GetType().Name} begins anew, since \"{text}\" cannot be read: {error.Message}");
            Items = [];
        }
    }
}
