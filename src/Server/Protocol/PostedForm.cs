using System.Buffers;
using System.Text;

namespace Ostrel.Server.Protocol;

/// <summary>The fields of a posted form. Their values are decoded where they stand: a long one is never there twice.</summary>
internal sealed class PostedForm
{
    private const int MostFields = 4;
    private const int LongestName = 20;

    private readonly Dictionary<string, ReadOnlyMemory<byte>> fields = [];

    /// <param name="body">Belongs to the form for as long as it is read.</param>
    public PostedForm(Memory<byte> body)
    {
        foreach (var range in body.Span.Split((byte)'&'))
        {
            var field = body[range];
            var name = field.Span.IndexOf((byte)'=');
            if (name is > 0 and <= LongestName)
                fields[Encoding.ASCII.GetString(field.Span[..name])] = Decode(field[(name + 1)..]);
            if (fields.Count == MostFields)
                break;
        }
    }

    /// <summary>Nothing when the form lacks it.</summary>
    public ReadOnlyMemory<byte> this[string name] => fields.GetValueOrDefault(name);

    private static ReadOnlyMemory<byte> Decode(Memory<byte> value)
    {
        var text = value.Span;
        var length = 0;
        for (var i = 0; i < text.Length; i++, length++)
        {
            text[length] = text[i] == '+' ? (byte)' ' : text[i];
            if (text[length] == '%' && i + 2 < text.Length && Convert.FromHexString(text.Slice(i + 1, 2), text.Slice(length, 1), out _, out _) == OperationStatus.Done)
                i += 2;
        }
        return value[..length];
    }
}
