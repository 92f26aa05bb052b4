/*
 * Holds the shapes of the JSON exchanged with queue servers, and the one set of options by which
 * it is written and read. NetworkHandler writes its payloads with QueueJson.Format;
 * JolkWaterfallSource and Tale read with it. Much in the answers may be null, down to single list
 * elements, so whoever reads them checks at each level.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>What the game tells the queue server about itself.</summary>
public sealed record CrossPromoWaterfallQuery
{
    public required string ProductId { get; init; }
    public required string Idfa { get; init; }
    public string Idfv { get; init; } = "";
    public string Gaid { get; init; } = "";
    public required string UserCountry { get; init; }
    /// <summary>
    /// Computed, yet serialized like the rest: the country goes out twice, as userCountry and
    /// userRegion.
    /// </summary>
    public string UserRegion => UserCountry;
    public required CrossPromoScreenResolution Resolution { get; init; }
    public string OsType { get; init; } = "desktop";
    public string OsVersion { get; init; } = "";
    public int DeviceMemory { get; init; }
    public string UserAgent { get; init; } = "";
    /// <summary>
    /// Matches CrossPromoClickTarget, which has a web target and no other.
    /// </summary>
    public IReadOnlyList<string> SupportedClickTargets { get; init; } = ["web"];
    public required IReadOnlyList<string> AdUnits { get; init; }
    public string DeviceModel { get; init; } = "";
}

public sealed record CrossPromoScreenResolution(int Width, int Height);

public sealed record CrossPromoWaterfallResponse(List<CrossPromoQueue?>? Queues);

public sealed record CrossPromoQueue(string AdUnit, List<QueueItem?>? Queue);

/// <summary>A tale in one unit's queue.</summary>
public sealed record QueueItem(string? ProductName, string? ProductId, List<QueueAsset?>? Assets, CrossPromoClickTarget? ClickTargets, CrossPromoAnalytics? Analytics, string? Placement = null);

/// <summary>
/// JolkWaterfallSource builds one from a file's address alone, so the other fields may be null.
/// </summary>
public sealed record QueueAsset(string Url, string? AdUnitFormat = null, string? AssetId = null, string? OriginalName = null, string? Size = null);

public sealed record CrossPromoClickTarget(CrossPromoWebTarget? Web);

public sealed record CrossPromoWebTarget(string? Url);

public sealed record CrossPromoAnalytics(List<CrossPromoAnalyticsItem?>? OnClick, List<CrossPromoAnalyticsItem?>? OnImpression);

public sealed record CrossPromoAnalyticsItem(string? Uri);

/// <summary>The page with all tales, and what belongs to each of them.</summary>
public sealed record MoreGamesResponse(string? HtmlUrl, Dictionary<string, CrossPromoClickTarget?>? ClickTargets, Dictionary<string, CrossPromoAnalytics?>? Analytics);

internal static class QueueJson
{
    /// <summary>
    /// Web defaults write ProductId as productId and ignore case when reading property names; a
    /// JsonPropertyName attribute overrides the naming. Never means that nulls and defaults are
    /// written too, so an unset DeviceMemory goes out as 0. The options can't be changed after
    /// their first use.
    /// </summary>
    public static JsonSerializerOptions Format { get; } = new(JsonSerializerDefaults.Web) { DefaultIgnoreCondition = JsonIgnoreCondition.Never };

    /// <summary>Null when the server's answer is not what was asked for.</summary>
    public static T? Read<T>(string? answer) where T : class
    {
        // A failed request arrives here as null, and was reported where it failed, so nothing more
        // is logged.
        if (string.IsNullOrEmpty(answer)) return null;
        try
        {
            // The JSON literal null also gives null, without an error.
            return JsonSerializer.Deserialize<T>(answer, Format);
        }
        catch (JsonException error)
        {
            Log.Error($"The tale server's answer cannot be read: {error.Message}");
            return null;
        }
    }
}
