/*
 * Holds the data exchanged with the queue server as JSON: the query that describes game and
 * device, and the replies with queues, tales, click targets and analytics addresses. The records
 * only carry values; QueueJson gives the serializer settings, which NetworkHandler uses for the
 * bodies it posts. Lists in the replies are nullable because a property missing from the JSON is
 * read as null, so readers must check them.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Game.Sdk.CrossPromo;

/// <summary>What the game tells the queue server about itself. Nothing in it tells who plays.</summary>
public sealed record CrossPromoWaterfallQuery
{
    public required string ProductId { get; init; }
    public string Idfa { get; init; } = "00000000-0000-0000-0000-000000000000";
    public string Idfv { get; init; } = "";
    public string Gaid { get; init; } = "";
    public required string UserCountry { get; init; }
    /// <summary>
    /// Computed, yet sent as well, since the serializer includes get-only properties: a country of
    /// DE also gives the region DE.
    /// </summary>
    public string UserRegion => UserCountry;
    public required CrossPromoScreenResolution Resolution { get; init; }
    public string OsType { get; init; } = "desktop";
    public string OsVersion { get; init; } = "";
    public int DeviceMemory { get; init; }
    public string UserAgent { get; init; } = "";
    public IReadOnlyList<string> SupportedClickTargets { get; init; } = ["web"];
    public required IReadOnlyList<string> AdUnits { get; init; }
    public string DeviceModel { get; init; } = "";
}

public sealed record CrossPromoScreenResolution(int Width, int Height);

public sealed record CrossPromoWaterfallResponse(List<CrossPromoQueue>? Queues);

public sealed record CrossPromoQueue(string AdUnit, List<QueueItem>? Queue);

/// <summary>A tale in one unit's queue.</summary>
public sealed record QueueItem(string ProductName, string ProductId, List<QueueAsset>? Assets, CrossPromoClickTarget? ClickTargets, CrossPromoAnalytics? Analytics, double? Revenue = null);

public sealed record QueueAsset(string Url, string AdUnitFormat, string AssetId, string OriginalName, string Size);

public sealed record CrossPromoClickTarget(CrossPromoWebTarget? Web);

public sealed record CrossPromoWebTarget(string? Url);

public sealed record CrossPromoAnalytics(List<CrossPromoAnalyticsItem>? OnClick, List<CrossPromoAnalyticsItem>? OnImpression);

public sealed record CrossPromoAnalyticsItem(string Uri);

/// <summary>The page with all tales, and what belongs to each of them.</summary>
public sealed record MoreGamesResponse(string HtmlUrl, Dictionary<string, CrossPromoClickTarget>? ClickTargets, Dictionary<string, CrossPromoAnalytics>? Analytics);

internal static class QueueJson
{
    /// <summary>
    /// Web defaults write names in camel case, so ProductId becomes productId. Null and default
    /// values are written too, such as a DeviceMemory of 0.
    /// </summary>
    public static JsonSerializerOptions Format { get; } = new(JsonSerializerDefaults.Web) { DefaultIgnoreCondition = JsonIgnoreCondition.Never };
}
