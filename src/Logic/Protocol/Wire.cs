using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>
/// The JSON rules of the line between client and server. Member names are camel-cased, map keys stay as they are,
/// enumerations travel as numbers. A member that is not nullable must be there when it is marked as required.
/// </summary>
public static class Wire
{
    /// <summary>Requests write every member, null ones too.</summary>
    public static readonly JsonSerializerOptions Requests = Create(JsonIgnoreCondition.Never);

    /// <summary>Replies and profile sections leave null members out: absent means "none" or "unchanged".</summary>
    public static readonly JsonSerializerOptions Replies = Create(JsonIgnoreCondition.WhenWritingNull);

    private static JsonSerializerOptions Create(JsonIgnoreCondition ignore)
    {
        var options = new JsonSerializerOptions
        {
            PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
            DefaultIgnoreCondition = ignore,
            RespectNullableAnnotations = true,
            RespectRequiredConstructorParameters = true,
            Converters =
            {
                new ActionRequestConverter(),
                new RewardParser(),
                new UserInfoParser(),
                new CustomizationParser(),
                new InboxMessageFactory(),
                new LiveOpsEventRewardParser(),
            },
        };
        options.MakeReadOnly(populateMissingResolver: true);
        return options;
    }
}
