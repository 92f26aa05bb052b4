/*
 * Walks the tree depth first and appends everything to the caller's one StringBuilder, with Write
 * calling itself for each child.
 */
using System.Text;
using System.Text.Json;

namespace Ostrel.Game.Services.Core.Configuration;

/// <summary>Writes a tree as compact JSON.</summary>
internal static class JsonWriter
{
    public static void Write(StringBuilder text, PropertyNode node)
    {
        if (node is JsonProperty property)
        {
            // Numbers, booleans and null go out bare, exactly as their text was kept.
            if (property.ObjectType == JsonObjectType.String) WriteText(text, property.Value);
            else text.Append(property.Value);
            return;
        }

        var tree = (PropertyTree)node;
        text.Append(tree.HasSequentialLayout ? '[' : '{');
        var isFirst = true;
        foreach (var (key, child) in tree.Children)
        {
            if (!isFirst) text.Append(',');
            isFirst = false;
            // An array's keys are dropped, so its items are numbered anew from 0 when read again.
            if (!tree.HasSequentialLayout)
            {
                WriteText(text, key);
                text.Append(':');
            }

            Write(text, child);
        }

        text.Append(tree.HasSequentialLayout ? ']' : '}');
    }

    /// <summary>
    /// The relaxed encoder still escapes quotes, backslashes and control characters.
    /// </summary>
    private static void WriteText(StringBuilder text, string value) =>
        text.Append('"').Append(JsonEncodedText.Encode(value, System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping)).Append('"');
}
