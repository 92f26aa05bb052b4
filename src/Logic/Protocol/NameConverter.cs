using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>An enumeration that travels by the names of its members. Another name reads as the fallback, or fails without one.</summary>
public abstract class NameConverter<T>(T? fallback = null) : JsonConverter<T> where T : struct, Enum
{
    public override bool HandleNull => true;

    public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var name = Normalize(reader.GetString());
        return Enum.TryParse<T>(name, out var value) ? value : fallback ?? throw new JsonException($"\"{name}\" is no {typeof(T).Name}");
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());

    protected virtual string? Normalize(string? name) => name;
}
