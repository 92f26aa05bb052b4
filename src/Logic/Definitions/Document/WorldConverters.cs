/*
 * Turns single JSON values into the simple types used by the world's records, and WorldJson
 * registers these converters in its options. The base class asks TryRead of the concrete converter
 * for the value; on false it throws a JsonException that says what was expected and what was
 * found. The serializer adds the path to that exception, from which WorldJson names the table, row
 * and member.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>How single values of the world document are read; a value of another kind is refused by saying what was expected.</summary>
public abstract class WorldConverter<T>(string expected) : JsonConverter<T>
{
    /// <summary>
    /// By default the serializer deals with null itself for reference types, and TextConverter
    /// would not get to turn it into the empty text.
    /// </summary>
    public override bool HandleNull => true;

    public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        TryRead(ref reader, out var value) ? value : throw new JsonException($"expected {expected}, found {Describe(ref reader)}");

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        throw new NotSupportedException("The world document is only read.");

    /// <summary>
    /// Return false to refuse the value, and leave the reader on its token: Describe looks at that
    /// same token for the message.
    /// </summary>
    protected abstract bool TryRead(ref Utf8JsonReader reader, out T value);

    /// <summary>
    /// Quotes a number from its raw bytes, so the message shows it as the file has it, such as
    /// 1e12. A list in place of a whole number gives "expected a whole number, found a list".
    /// </summary>
    private static string Describe(ref Utf8JsonReader reader) => reader.TokenType switch
    {
        JsonTokenType.String => $"the text \"{reader.GetString()}\"",
        JsonTokenType.Number => "the number " + Encoding.UTF8.GetString(reader.ValueSpan),
        JsonTokenType.StartObject => "an object",
        JsonTokenType.StartArray => "a list",
        var token => token.ToString().ToLowerInvariant(),
    };
}

/// <summary>Whole numbers; a fraction is rounded, halves to the even neighbour.</summary>
public sealed class CustomIntConverter() : WorldConverter<int>("a whole number")
{
    protected override bool TryRead(ref Utf8JsonReader reader, out int value)
    {
        value = 0;
        // Asking the reader for a number on another kind of token throws an
        // InvalidOperationException, which would bypass the refusal with its message.
        if (reader.TokenType != JsonTokenType.Number) return false;
        if (reader.TryGetInt32(out value)) return true;
        // Reached by fractions, by forms such as 3.0 and by numbers too large for an int. 2.5
        // gives 2 and 3.5 gives 4.
        var rounded = Math.Round(reader.GetDouble(), MidpointRounding.ToEven);
        // The range is checked before the cast, because casting a double outside it gives no
        // dependable int.
        if (rounded is < int.MinValue or > int.MaxValue) return false;
        value = (int)rounded;
        return true;
    }

    public override int ReadAsPropertyName(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        int.TryParse(reader.GetString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var key)
            ? key
            : throw new JsonException($"expected a whole number as the key, found \"{reader.GetString()}\"");
}

/// <summary>Like <see cref="CustomIntConverter"/>, from 0 to 255.</summary>
public sealed class CustomByteConverter() : WorldConverter<byte>("a whole number from 0 to 255")
{
    protected override bool TryRead(ref Utf8JsonReader reader, out byte value)
    {
        value = 0;
        if (reader.TokenType != JsonTokenType.Number) return false;
        // Rounding comes before the range check, so 255.4 is accepted as 255, while 255.5 becomes
        // 256 and is refused.
        var rounded = Math.Round(reader.GetDouble(), MidpointRounding.ToEven);
        if (rounded is < byte.MinValue or > byte.MaxValue) return false;
        value = (byte)rounded;
        return true;
    }
}

public sealed class NumberConverter() : WorldConverter<float>("a number")
{
    protected override bool TryRead(ref Utf8JsonReader reader, out float value)
    {
        value = 0;
        return reader.TokenType == JsonTokenType.Number && reader.TryGetSingle(out value);
    }
}

public sealed class FlagConverter() : WorldConverter<bool>("true or false")
{
    protected override bool TryRead(ref Utf8JsonReader reader, out bool value)
    {
        // Only the bare JSON words count; 1, 0 and the quoted text "true" are refused.
        value = reader.TokenType == JsonTokenType.True;
        return value || reader.TokenType == JsonTokenType.False;
    }
}

/// <summary>Text; numbers and flags are taken as they are written, and null as the empty text.</summary>
public sealed class TextConverter() : WorldConverter<string>("a text")
{
    protected override bool TryRead(ref Utf8JsonReader reader, out string value)
    {
        value = reader.TokenType switch
        {
            JsonTokenType.String => reader.GetString()!,
            JsonTokenType.Number or JsonTokenType.True or JsonTokenType.False => Encoding.UTF8.GetString(reader.ValueSpan),
            _ => "",
        };
        // An object or a list also gave the empty text above, so the token decides: empty is
        // accepted only from a text or a null.
        return value.Length > 0 || reader.TokenType is JsonTokenType.String or JsonTokenType.Null;
    }

    /// <summary>Keys of tables pass through here.</summary>
    public override string ReadAsPropertyName(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => reader.GetString()!;
}
