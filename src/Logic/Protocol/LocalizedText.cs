using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>What everybody reads in his own language.</summary>
/// <param name="TextId">The key of the text.</param>
/// <param name="Params">Fill its placeholders; a value may be a key, too.</param>
[method: JsonConstructor]
public sealed record LocalizedText(string TextId, Dictionary<string, string> Params)
{
    /// <summary>The value that names the player whom it is about by his key: he reads it in other words.</summary>
    public const string Player = "player";

    public LocalizedText(string textId, params (string Name, string Value)[] values)
        : this(textId, values.ToDictionary(static value => value.Name, static value => value.Value))
    {
    }
}
