/*
 * Reads a text as a value of a type known only at run time, trying the types with rules of their
 * own first and then a public static Parse found by reflection. Malformed text ends in a
 * FormatException whose message says what was expected.
 */
using System.Globalization;
using System.Reflection;

namespace Ostrel.Engine.Templates;

/// <summary>Plain values written as text.</summary>
internal static class ValueText
{
    /// <summary>
    /// False means only that there is no way to read this type; text that does not suit a known
    /// type throws instead.
    /// </summary>
    public static bool TryRead(Type type, string text, out object? value)
    {
        value = null;
        if (type == typeof(string)) value = text;
        else if (type == typeof(bool)) value = bool.Parse(text);
        else if (type == typeof(Vector2)) value = Vector2(text);
        else if (type == typeof(Vector3)) value = Vector3(text);
        else if (type.IsEnum) value = ReadEnum(type, text);
        else if (type.GetMethod("Parse", BindingFlags.Public | BindingFlags.Static, [typeof(string), typeof(IFormatProvider)]) is { } parse)
        {
            try
            {
                value = parse.Invoke(null, [text, CultureInfo.InvariantCulture]);
            }
            catch (TargetInvocationException error) when (error.InnerException is { } cause)
            {
                // Reflection wraps what Parse throws; unwrapping it here turns an overflow, too,
                // into the FormatException that callers can catch.
                throw new FormatException(type.IsPrimitive ? $"a number, not \"{text}\"" : cause.Message, cause);
            }
        }
        else return false;

        return true;
    }

    public static float[] Numbers(string text)
    {
        // Empty pieces are dropped, so "10, 20" gives two numbers and blank text none.
        var parts = text.Split((char[])[' ', ','], StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(parts, float.Parse);
    }

    public static Vector2 Vector2(string text) =>
        Numbers(text) is [var x, var y] ? new Vector2(x, y) : throw new FormatException("two numbers");

    /// <summary>
    /// With two numbers z becomes 0.
    /// </summary>
    private static Vector3 Vector3(string text) => Numbers(text) switch
    {
        [var x, var y] => new Vector3(x, y, 0),
        [var x, var y, var z] => new Vector3(x, y, z),
        _ => throw new FormatException("two or three numbers"),
    };

    /// <summary>
    /// Spaces become commas, which lets flags be combined: "Left Top" is read as "Left,Top".
    /// </summary>
    private static object ReadEnum(Type type, string text) =>
        Enum.TryParse(type, text.Replace(' ', ','), ignoreCase: true, out var value)
            ? value
            : throw new FormatException($"one of {string.Join(", ", Enum.GetNames(type).Take(20))}");
}
