/*
 * Converts public player records and avatar looks to and from JSON, each through a private Form
 * that holds the names used on the line. UserInfoParser hands the caller's options on, so with
 * those of Wire the Visual member is handled by CustomizationParser. Both fill in defaults while
 * reading, so the rest of the code gets a name and a body even where the JSON has none.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>The public record of a player. A player without a name of his own goes by his id.</summary>
public sealed class UserInfoParser : JsonConverter<UserInfo>
{
    public override UserInfo Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        // Null does not reach this point: HandleNull is not overridden, so the serializer deals
        // with a JSON null itself.
        var form = JsonSerializer.Deserialize<Form>(ref reader, options)!;
        return new UserInfo
        {
            Key = form.Key,
            ClanKey = form.ClanKey,
            Id = form.Id,
            IsOnline = form.IsActive,
            Vip = form.Vip,
            Name = string.IsNullOrEmpty(form.Nick) ? form.Id : form.Nick,
            LastKnownLevel = form.Level,
            LastKnownTrophies = form.Trophies,
            LeagueIndexes = form.LeagueIndexes,
            Customization = form.Visual,
            TeamPower = form.TeamPower,
            Units = form.Team.ConvertAll(unit => new PublicUnit { Id = unit.PrototypeId, Level = unit.Level, EquippedPerks = unit.EquippedPerks }),
        };
    }

    /// <summary>
    /// Undoes the fallback of Read: a player with Id "p7" and Name "p7" is written with an empty
    /// nick, which reads back as "p7". Writing the id as nick would make it look like a name he
    /// chose.
    /// </summary>
    public override void Write(Utf8JsonWriter writer, UserInfo value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new Form
        {
            Key = value.Key,
            ClanKey = value.ClanKey,
            Id = value.Id,
            IsActive = value.IsOnline,
            Vip = value.Vip,
            Nick = value.Name == value.Id ? "" : value.Name,
            Level = value.LastKnownLevel,
            Trophies = value.LastKnownTrophies,
            LeagueIndexes = value.LeagueIndexes,
            Visual = value.Customization,
            TeamPower = value.TeamPower,
            Team = value.Units.ConvertAll(unit => new UnitForm(unit.Id, unit.Level, unit.EquippedPerks)),
        }, options);

    /// <summary>
    /// Renaming a member here changes the JSON. Level, Trophies, LeagueIndexes, Visual and Team
    /// must be present, while an absent Key or Id becomes empty text.
    /// </summary>
    private sealed record Form
    {
        public string Key { get; init; } = "";
        public string? ClanKey { get; init; }
        public string Id { get; init; } = "";
        public bool IsActive { get; init; }
        public bool Vip { get; init; }
        public string? Nick { get; init; }
        public required int Level { get; init; }
        public required Dictionary<string, int> Trophies { get; init; }
        public required Dictionary<string, int> LeagueIndexes { get; init; }
        public required CustomizationConfig Visual { get; init; }
        public int TeamPower { get; init; }
        public required List<UnitForm> Team { get; init; }
    }

    /// <summary>
    /// Under Wire's options all three values are required, so a unit without equipped perks needs
    /// an empty list.
    /// </summary>
    private sealed record UnitForm(string PrototypeId, int Level, List<string> EquippedPerks);
}

/// <summary>The look of an avatar; one without a body has the default one.</summary>
public sealed class CustomizationParser : JsonConverter<CustomizationConfig>
{
    public override CustomizationConfig Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var form = JsonSerializer.Deserialize<Form>(ref reader, options)!;
        return new CustomizationConfig
        {
            BodyId = string.IsNullOrEmpty(form.BodyTypeId) ? Globals.OstrelMale : form.BodyTypeId,
            SpriteOptions = form.SpriteOptions ?? [],
            ProfilePhotoUrl = form.ProfilePhotoUrl,
        };
    }

    /// <summary>
    /// The body is written as it stands, so a default filled in by Read is explicit from then on.
    /// </summary>
    public override void Write(Utf8JsonWriter writer, CustomizationConfig value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new Form(value.BodyId, value.SpriteOptions, value.ProfilePhotoUrl), options);

    /// <summary>
    /// Every parameter has a default, so an empty object is a valid look: default body, no sprite
    /// options, no photo.
    /// </summary>
    private sealed record Form(string? BodyTypeId = null, Dictionary<string, string>? SpriteOptions = null, string? ProfilePhotoUrl = null);
}
