/*
 * Reports that a tale was seen, in two ways under one contract: true when something was delivered,
 * false when the caller may turn to another target. The first calls the tale's own links through
 * NetworkHandler, with its retries. The second posts one report, for tales whose single impression
 * link is empty, as JolkWaterfallSource makes them when its server sent none.
 */
using System.Text.Json.Serialization;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>Somebody who wants to know that a tale was seen.</summary>
public interface IImpressionTarget
{
    /// <summary>Whether he has heard of it; else the next one is told.</summary>
    Task<bool> ExecuteImpression(AdData ad, string idfa, CancellationToken cancel);
}

/// <summary>Calls the links that came with the tale.</summary>
public sealed class DefaultImpressionTarget(TaleServer server, NetworkHandler network) : IImpressionTarget
{
    public async Task<bool> ExecuteImpression(AdData ad, string idfa, CancellationToken cancel)
    {
        var wasDelivered = false;
        foreach (var link in ad.ImpressionUrls)
        {
            // A link that starts with a slash first gets the own server's address; what is then no
            // absolute http or https address is skipped. |= does not short-circuit, so the later
            // links are called even after one was delivered.
            if (Uri.TryCreate(ad.Complete(await server.AddressOf(link)), UriKind.Absolute, out var url) && url.Scheme is "http" or "https") wasDelivered |= await network.SendGetAsync(url, cancel);
        }

        return wasDelivered;
    }
}

/// <summary>Tells the second queue server of its tales, whose links are empty.</summary>
public sealed class JolkImpressionTarget(TaleServer server, string address, NetworkHandler network) : IImpressionTarget
{
    private const string EventRoute = "/api/event";

    public async Task<bool> ExecuteImpression(AdData ad, string idfa, CancellationToken cancel)
    {
        // Exactly one empty link matches; an empty list or a link with text is left to another
        // target.
        if (ad.ImpressionUrls is not [""]) return false;
        var place = ad.Unit == AdUnit.EmbeddedSquare ? AdData.DefaultPlacement : $"{ad.Unit}".ToLowerInvariant();
        var report = new EventPayload(idfa, "", CrossPromoWaterfallSource.Product, "display", place, ad.Name, ad.Id, "tale", ad.ClickUrls is [var click, ..] ? click : "", ad.CurrentContent.Url);
        // There is one try, and no answer gives status 0, hence false.
        var (status, _) = await network.SendJsonPostAsyncNoRetries(await server.AddressOf(address, EventRoute), report, cancel);
        return status is >= 200 and < 300;
    }

    private sealed record EventPayload(
        [property: JsonPropertyName("tracking_idfa")] string Idfa,
        [property: JsonPropertyName("tracking_idfv")] string Idfv,
        [property: JsonPropertyName("app_id")] string AppId,
        [property: JsonPropertyName("event_type")] string EventType,
        [property: JsonPropertyName("placement_name")] string Placement,
        [property: JsonPropertyName("promoted_app_name")] string Name,
        [property: JsonPropertyName("promoted_app_id")] string Id,
        [property: JsonPropertyName("promoted_app_type")] string Type,
        [property: JsonPropertyName("url")] string Url,
        [property: JsonPropertyName("asset")] string Asset);
}
