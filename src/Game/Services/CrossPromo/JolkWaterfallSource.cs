/*
 * Fetches tales from a queue server and turns them into AdData. Query translates the units into
 * the server's names, Ask posts them and repeats failed tries, QueueJson reads the body, and
 * Convert makes a tale of each item or drops it. Null means that no usable answer came, an empty
 * list that the server answered without a usable tale.
 */
using System.Text.Json.Serialization;
using Ostrel.Game.Services.Core.Metadata;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>The second queue server: it has neither icons nor a shelf, is asked three times at most, and hears of what was seen by itself.</summary>
public sealed class JolkWaterfallSource(TaleServer server, string address, NetworkHandler network) : IWaterfallsSource
{
    private const string QueueRoute = "/api/queue";
    private const int Attempts = 3;

    /// <summary>
    /// Lies between tries, so twice at most: with NetworkHandler's limit of 20 seconds for an
    /// answer, the tries take up to 3 × 20 + 2 × 3 = 66 seconds.
    /// </summary>
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(3);

    /// <summary>
    /// These names go out in the request and are also the keys looked up in the answer, where case
    /// counts. A unit without an entry is not asked for.
    /// </summary>
    private static readonly Dictionary<AdUnit, string> Units = new()
    {
        [AdUnit.Banner] = "banner",
        [AdUnit.EmbeddedSquare] = "video",
        [AdUnit.Interstitial] = "interstitial",
        [AdUnit.Rewarded] = "rewarded",
    };

    public async Task<IReadOnlyList<AdData>?> Query(IReadOnlyCollection<AdUnit> units, string idfa, CancellationToken cancel)
    {
        var asked = Units.Where(unit => units.Contains(unit.Key)).ToArray();
        // The region stays empty for a player without an advertising id; the language is sent all
        // the same.
        var payload = new QueuePayload(idfa, "", CrossPromoWaterfallSource.Product, idfa == IAdvertisingIdService.Nobody ? "" : SystemLocale.Current.Region, SystemLocale.Current.Language, [.. asked.Select(static unit => unit.Value)]);
        if (QueueJson.Read<QueueResponse>(await Ask(payload, cancel))?.AdUnits is not { } queues) return null;
        // Tales come unit by unit in the order of the table above, not of the caller's list, and
        // within a unit as the server sent them. A missing queue counts as empty.
        return
        [
            .. from unit in asked
               from item in queues.GetValueOrDefault(unit.Value) ?? []
               let ad = Convert(item, unit.Key)
               where ad is not null
               select ad,
        ];
    }

    private static AdData? Convert(QueueResponseElement? item, AdUnit unit)
    {
        // A banner needs a "standard" file, other units a "video" one: a rewarded item with only
        // "standard" is dropped.
        if (item?.Assets?.GetValueOrDefault(unit == AdUnit.Banner ? "standard" : "video") is { Length: > 0 } file)
            return new AdData(unit, item.AppId ?? "", item.AppName ?? "", [new QueueAsset(file)]) { ClickUrls = item.ClickUrl is { Length: > 0 } click ? [click] : [], ImpressionUrls = [item.ImpressionUrl ?? ""] };
        Log.Warning($"[jolk] {item?.AppName} has nothing to show.");
        return null;
    }

    private async Task<string?> Ask(QueuePayload payload, CancellationToken cancel)
    {
        var url = await server.AddressOf(address, QueueRoute);
        for (var attempt = 1; attempt <= Attempts && !cancel.IsCancellationRequested; attempt++)
        {
            // Wait does not throw when cancelled; the try that follows then ends at once with
            // status 0, and the loop stops.
            if (attempt > 1) await network.Wait(Pause, cancel);
            var (status, body) = await network.SendJsonPostAsyncNoRetries(url, payload, cancel);
            if (status is >= 200 and < 300) return body;
            Log.Warning($"[jolk] Could not fetch data from server on attempt {attempt} of {Attempts}. Http return code: {status}.");
            // Asking again with the same payload is pointless after 400; other failures, even 404,
            // use up the tries.
            if (status == 400) break;
        }

        return null;
    }

    private sealed record QueuePayload(
        [property: JsonPropertyName("idfa")] string Idfa,
        [property: JsonPropertyName("idfv")] string Idfv,
        [property: JsonPropertyName("app_id")] string AppId,
        [property: JsonPropertyName("device_region")] string DeviceRegion,
        [property: JsonPropertyName("device_language")] string DeviceLanguage,
        [property: JsonPropertyName("ad_units")] IReadOnlyList<string> AdUnits);

    private sealed record QueueResponse([property: JsonPropertyName("ad_units")] Dictionary<string, List<QueueResponseElement?>?>? AdUnits);

    private sealed record QueueResponseElement(
        [property: JsonPropertyName("app_id")] string? AppId,
        [property: JsonPropertyName("app_name")] string? AppName,
        [property: JsonPropertyName("click_url")] string? ClickUrl,
        [property: JsonPropertyName("impression_url")] string? ImpressionUrl,
        [property: JsonPropertyName("assets")] Dictionary<string, string>? Assets);
}
