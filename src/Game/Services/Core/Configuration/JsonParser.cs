/*
 * Reads the text in one pass by recursive descent, with all methods moving the shared position
 * forward. Parse accepts an object or array as the root, ReadTree calls itself for nested ones,
 * and ReadString and ReadScalar make the single values. Each method expects the position on its
 * first character and leaves it just behind what it read, except ReadEscape, which stops on the
 * last character. Because the position is never reset, an instance serves for one Parse.
 */
using System.Globalization;
using System.Text;

namespace Ostrel.Game.Services.Core.Configuration;

/// <summary>Reads JSON into a tree, and forgives scalars without quotes that are none.</summary>
internal sealed class JsonParser(string text)
{
    /// <summary>
    /// The root has depth 0, so 65 levels can be read and the next one fails. Without a limit, deep
    /// input could overflow the stack, which cannot be caught.
    /// </summary>
    private const int DeepestNesting = 64;

    private int at;

    public PropertyTree Parse()
    {
        SkipSpace();
        if (Current is not ('{' or '[')) throw Error("Expected an object or an array");
        var tree = ReadTree(0);
        SkipSpace();
        return at == text.Length ? tree : throw Error("Expected the end");
    }

    /// <summary>
    /// Past the end this gives a null character, so text that breaks off runs into one of the
    /// errors instead of an index out of range.
    /// </summary>
    private char Current => at < text.Length ? text[at] : '\0';

    private PropertyTree ReadTree(int depth)
    {
        if (depth > DeepestNesting) throw Error("Nested too deeply");
        var isArray = Current == '[';
        var (tree, end) = (new PropertyTree(isArray), isArray ? ']' : '}');
        at++;
        SkipSpace();
        while (Current != end)
        {
            var key = isArray ? tree.Children.Count.ToString(CultureInfo.InvariantCulture) : ReadKey();
            // If an object repeats a key, the later value replaces the earlier one.
            tree[key] = Current switch
            {
                '{' or '[' => ReadTree(depth + 1),
                '"' => new JsonProperty(ReadString()),
                _ => ReadScalar(),
            };
            SkipSpace();
            // The end is checked again after a comma, so a trailing one is accepted: [1,2,] has
            // two items.
            if (Current == ',') at++;
            else if (Current != end) throw Error($"Expected ',' or '{end}'");
            SkipSpace();
        }

        at++;
        return tree;
    }

    private string ReadKey()
    {
        if (Current == ':') throw Error("Read a ':' character, but there is no key before it.");
        if (Current != '"') throw Error($"Read a '{Current}' character, but because currently not parsing neither key, nor value, this is not allowed.");
        var key = ReadString();
        SkipSpace();
        if (Current != ':') throw Error("Expected ':'");
        at++;
        SkipSpace();
        return key;
    }

    private string ReadString()
    {
        var value = new StringBuilder();
        // The step skips the opening quote at first, and later the character just handled,
        // including the last one of an escape.
        for (at++; Current != '"'; at++)
        {
            if (at >= text.Length) throw Error("A text does not end");
            value.Append(Current == '\\' ? ReadEscape() : Current);
        }

        at++;
        return value.ToString();
    }

    private char ReadEscape()
    {
        at++;
        switch (Current)
        {
            case '"' or '\\' or '/': return Current;
            case 'b': return '\b';
            case 'f': return '\f';
            case 'n': return '\n';
            case 'r': return '\r';
            case 't': return '\t';
            case 'u':
                var digits = text.Substring(at + 1, Math.Min(4, text.Length - at - 1));
                if (digits.Length < 4 || !ushort.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var code))
                    throw new InvalidJsonFormatException($"The incoming unicode sequence '0x{digits}' can not be parsed to an integer!");
                at += 4;
                return (char)code;
            default:
                throw new InvalidJsonFormatException($"The incoming character '{Current}' ({(int)Current}) is not a valid escaped character!");
        }
    }

    private JsonProperty ReadScalar()
    {
        var start = at;
        // Spaces do not end a scalar, so hello world without quotes becomes one text, with a
        // warning.
        while (at < text.Length && Current is not (',' or '}' or ']' or '\n' or '\r'))
        {
            if (Current == '"') throw Error("Read a '\"' character, but currently parsing unenquoted value, this is not allowed!");
            at++;
        }

        var value = text[start..at].Trim();
        switch (value)
        {
            case "": throw Error("Expected a value");
            case "true" or "false": return new JsonProperty(value, JsonObjectType.Boolean);
            case "null": return JsonProperty.Null;
            // The parsed number is thrown away and the text kept, so 1.0 does not turn into 1.
            case var _ when double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out _):
                return new JsonProperty(value, JsonObjectType.Number);
            default:
                Log.Warning($"The value {value} is not a proper unescaped value in JSON. This will throw exceptions in future updates");
                return new JsonProperty(value);
        }
    }

    private void SkipSpace()
    {
        while (at < text.Length && char.IsWhiteSpace(text[at])) at++;
    }

    private InvalidJsonFormatException Error(string problem)
    {
        // Shows up to 30 characters, beginning at most 10 before the position: at 25 the excerpt
        // starts at 15.
        var start = Math.Max(0, at - 10);
        return new($"JSON error at '{at}' '{text.Substring(start, Math.Min(30, text.Length - start))}': {problem}");
    }
}
