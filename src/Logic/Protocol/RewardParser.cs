/*
 * Converts a Reward to and from JSON by way of the private Form, whose members fix the names and
 * say which must be present. Read and Write mirror each other, so a member added to one belongs in
 * the other and in Form. Both pass the caller's options on to Form, which is a type of its own and
 * so does not lead back into this converter.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>The one form of a reward on the line. Null and the empty text are a reward of nothing.</summary>
public sealed class RewardParser : JsonConverter<Reward>
{
    /// <summary>
    /// Without this the serializer would turn a JSON null into a null Reward and never call Read.
    /// </summary>
    public override bool HandleNull => true;

    public override Reward Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.Null || (reader.TokenType == JsonTokenType.String && reader.GetString() == "")) return new Reward();
        var form = JsonSerializer.Deserialize<Form>(ref reader, options)!;
        return new Reward
        {
            Soft = form.SC,
            Hard = form.HC,
            Experience = form.Xp,
            Units = form.Units ?? [],
            LeveledCards = form.LeveledCards?.ConvertAll(card => new Reward.Card { Id = card.TypeId, Level = card.Level, Count = card.Count }) ?? [],
            OstrelGear = form.OstrelGear,
        };
    }

    public override void Write(Utf8JsonWriter writer, Reward value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new Form
        {
            SC = value.Soft,
            HC = value.Hard,
            Xp = value.Experience,
            Units = value.Units,
            LeveledCards = value.LeveledCards.ConvertAll(card => new CardForm(card.Id, card.Level, card.Count)),
            OstrelGear = value.OstrelGear,
        }, options);

    /// <summary>
    /// The names are spelled out because Wire's camel-casing would turn Xp into xp. Reading fails
    /// when SC, HC or OstrelGear is absent; absent Xp becomes 0.
    /// </summary>
    private sealed record Form
    {
        [JsonPropertyName("SC")] public required int SC { get; init; }
        [JsonPropertyName("HC")] public required int HC { get; init; }
        [JsonPropertyName("Xp")] public int Xp { get; init; }
        [JsonPropertyName("Units")] public Dictionary<string, int>? Units { get; init; }
        [JsonPropertyName("LeveledCards")] public List<CardForm>? LeveledCards { get; init; }
        [JsonPropertyName("OstrelGear")] public required List<string> OstrelGear { get; init; }
    }

    private sealed record CardForm(string TypeId, int Level, int Count);
}
