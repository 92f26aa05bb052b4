/*
 * Asks a queue server by JSON posts and turns its answers into the tales and the shelf that
 * CrossPromoService hands out. Both queries send their question through Ask and build their tales
 * with Make; for the queues, Convert first picks the files that suit the unit. A null result means
 * that the answer held nothing usable, while an empty list is a valid answer. Nothing is kept
 * between calls, so the queries do not depend on each other's order.
 */
using System.Runtime.InteropServices;
using Ostrel.Game.Services.Core.Metadata;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>The first queue server: it says for each tale which links to call when it was seen or pressed, and has the shelf of all tales.</summary>
/// <param name="server">Has its whole address.</param>
/// <param name="address">Where it is asked.</param>
/// <param name="network">Asks it.</param>
/// <param name="screenSize">In pixels.</param>
public sealed class CrossPromoWaterfallSource(TaleServer server, string address, NetworkHandler network, Func<Vector2> screenSize) : IWaterfallsSource
{
    public const string Product = "ostrel";

    private const string QueueRoute = "/api/runtime/queue";
    private const string MoreGamesRoute = "/api/runtime/MoreGamesQueue";

    /// <summary>How the server calls a unit, and the files of a tale that show it: the second where there is none of the first.</summary>
    private static readonly Dictionary<AdUnit, (string Name, string Format, string OtherFormat)> Units = new()
    {
        [AdUnit.EmbeddedSquare] = ("embedded", "hdEmbeddedFormat", "hdEmbeddedFormat"),
        [AdUnit.Banner] = ("banner", "hdBannerFormat", "sdBannerFormat"),
        [AdUnit.Interstitial] = ("interstitial", "videoInterstitialFormatLandscape", "videoInterstitialFormat"),
        [AdUnit.Rewarded] = ("rewarded", "videoRewardedFormatLandscape", "videoRewardedFormat"),
        [AdUnit.InteractiveIcon] = ("interactiveIcons", "bigInteractiveIconsFormat", "smallInteractiveIconsFormat"),
    };

    /// <summary>
    /// The tales of a unit keep the server's order, and AdQueue takes the first that is ready and
    /// unheard, so the server decides what comes first.
    /// </summary>
    public async Task<IReadOnlyList<AdData>?> Query(IReadOnlyCollection<AdUnit> units, string idfa, CancellationToken cancel)
    {
        // A unit without an entry in Units, such as MoreGames, drops out here, so Convert can look
        // its unit up without a check.
        var asked = Units.Where(unit => units.Contains(unit.Key)).ToArray();
        // Null makes CrossPromoService.FillQueues pause and ask again; a list of queues, even an
        // empty one, ends its asking.
        if ((await Ask<CrossPromoWaterfallResponse>(QueueRoute, idfa, [.. asked.Select(static unit => unit.Value.Name)], cancel))?.Queues is not { } queues) return null;
        return
        [
            .. from unit in asked
               from item in queues.Find(queue => queue?.AdUnit == unit.Value.Name)?.Queue ?? []
               let ad = Convert(item, unit.Key)
               where ad is not null
               select ad,
        ];
    }

    public async Task<MoreGames?> QueryForMoreGames(string idfa, CancellationToken cancel)
    {
        if (await Ask<MoreGamesResponse>(MoreGamesRoute, idfa, ["moreGames"], cancel) is not { HtmlUrl: { Length: > 0 } page, ClickTargets: { } targets } answer) return null;
        // Keyed by product, because the service looks shelf tales up by the Id of what was seen or
        // pressed. The one asset is needed although it has no address: AdData.Complete reads the
        // current content on a click and would throw on an empty list.
        return new MoreGames(page, targets.Where(static target => LeadsSomewhere(target.Key, target.Value)).ToDictionary(
            static target => target.Key,
            target => Make(AdUnit.MoreGames, target.Key, "", [new QueueAsset("")], null, target.Value, answer.Analytics?.GetValueOrDefault(target.Key))));
    }

    private static bool LeadsSomewhere(string id, CrossPromoClickTarget? target)
    {
        if (target?.Web?.Url is { Length: > 0 }) return true;
        Log.Error($"There is missing a click target. The entry will be skipped!. ProductId: {id}");
        return false;
    }

    private static AdData Make(AdUnit unit, string id, string name, List<QueueAsset> contents, string? placement, CrossPromoClickTarget? target, CrossPromoAnalytics? analytics)
    {
        // Without a web address ClickTarget looks for the page through the click links instead;
        // without impression links the service reports nothing when the tale is seen.
        return new AdData(unit, id, name, contents)
        {
            Placement = placement ?? AdData.DefaultPlacement,
            WebUrl = target?.Web?.Url,
            ImpressionUrls = Links(analytics?.OnImpression),
            ClickUrls = Links(analytics?.OnClick),
        };

        static List<string> Links(List<CrossPromoAnalyticsItem?>? items) => [.. (items ?? []).Select(static link => link?.Uri).OfType<string>()];
    }

    private async Task<T?> Ask<T>(string route, string idfa, string[] units, CancellationToken cancel) where T : class
    {
        // For Nobody the question says nothing of the device: region, system and model stay empty,
        // and the resolution is 0 by 0.
        var isKnown = idfa != IAdvertisingIdService.Nobody;
        var screen = isKnown ? screenSize() : Vector2.Zero;
        var query = new CrossPromoWaterfallQuery
        {
            ProductId = Product,
            Idfa = idfa,
            UserCountry = isKnown ? SystemLocale.Current.Region : "",
            Resolution = new CrossPromoScreenResolution((int)screen.X, (int)screen.Y),
            OsVersion = isKnown && route == QueueRoute ? RuntimeInformation.OSDescription : "",
            AdUnits = units,
            DeviceModel = isKnown ? DeviceInfo.Model ?? "" : "",
        };
        return QueueJson.Read<T>(await network.SendJsonPostAsync(await server.AddressOf(address, route), query, cancel));
    }

    /// <summary>An item without a file for the unit is left out.</summary>
    private static AdData? Convert(QueueItem? item, AdUnit unit)
    {
        var (_, format, otherFormat) = Units[unit];
        // The two formats are never mixed. An interstitial with two landscape files and one
        // videoInterstitialFormat file gets the two; only with no landscape file does it get the
        // other. A null item yields no files either way and ends at the warning.
        var contents = Of(format);
        if (contents.Count == 0) contents = Of(otherFormat);
        if (item is not null && contents.Count > 0) return Make(unit, item.ProductId ?? "", item.ProductName ?? "", contents, item.Placement, item.ClickTargets, item.Analytics);
        Log.Warning($"The entry does not have video content! The entry will be skipped. ProductName: {item?.ProductName}. ProductId: {item?.ProductId} ");
        return null;

        List<QueueAsset> Of(string wanted) => [.. (item?.Assets ?? []).OfType<QueueAsset>().Where(asset => wanted.Equals(asset.AdUnitFormat, StringComparison.OrdinalIgnoreCase) && asset.Url is { Length: > 0 })];
    }
}
