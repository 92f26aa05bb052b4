using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Game.Sdk.Core;
using Ostrel.Game.Sdk.CrossPromo;
using Ostrel.Game.Sdk.Revenue;

namespace Ostrel.Game.Ads;

/// <summary>Shows tales full screen. Each show has one outcome, whatever becomes of its window.</summary>
public sealed class TaleAds(Root root) : IAd
{
    /// <summary>A window that does not open in this time never will, as far as the player is concerned.</summary>
    private const float Patience = 1.5f;

    private CrossPromoService? tales;

    private CrossPromoService? Tales => tales ??= SdkCore.GetService<CrossPromoService>();

    private static AnalyticsTracker? Reports => SdkCore.GetService<AnalyticsTracker>();

    public bool IsReady(Format format) => Tales?.IsAdAvailable(UnitOf(format)) == true;

    public bool IsComing(Format format) => Tales?.GetAllAds(UnitOf(format)).Count > 0;

    public bool ShowAd(Format format, string place, Action<ShowResult> onEnd)
    {
        var unit = UnitOf(format);
        if (Tales?.GetAd(unit) is not { } ad) return false;

        // Also one that cannot be read has had its turn, else it would come for ever.
        var file = Tales.GetFile(ad);
        Tales.Advance(unit, ad);
        if (!file.IsCompletedSuccessfully || file.Result is not { } path || Tale.Read(path) is not { } tale) return Fail();

        var show = new TaleShow(tale, ad, place, () => _ = Tales.ExecuteClick(ad), onEnd);
        if (TaleWindow.Open(show, addBG: false, toFrontLayer: true) is not { } window) return Fail();
        Tales.ExecuteImpression(ad);
        Reports?.TrackDisplay(unit, place);
        SdkCore.GetService<AdImpressionTracker>()?.TrackImpression(ad.Revenue);
        root.StartTask(Watch());
        return true;

        IEnumerator<Wait> Watch()
        {
            yield return Wait.RealSeconds(Patience);
            if (show.HasBegun) yield break;
            Fail();
            show.End(ShowResult.Failed);
            if (window.Alive()) window.Close();
        }

        bool Fail()
        {
            _ = Reports?.TrackAdFail(unit, place);
            return false;
        }
    }

    private static AdUnit UnitOf(Format format) => format == Format.INTERSTITIAL ? AdUnit.Interstitial : AdUnit.Rewarded;
}

/// <summary>A tale on its way to its one outcome.</summary>
/// <param name="tale">What is told.</param>
/// <param name="ad">Whose turn it was.</param>
/// <param name="place">Where it was asked for.</param>
/// <param name="readOn">Opens its page in the browser.</param>
/// <param name="onEnd">Hears the outcome.</param>
public sealed class TaleShow(Tale tale, AdData ad, string place, Action readOn, Action<ShowResult> onEnd)
{
    private Action<ShowResult>? onEnd = onEnd;

    public Tale Tale => tale;

    public string Id => ad.Id;

    public string Place => place;

    /// <summary>The player sees it.</summary>
    public bool HasBegun { get; set; }

    public void ReadOn() => readOn();

    /// <summary>Only the first outcome counts.</summary>
    public void End(ShowResult result)
    {
        var listener = onEnd;
        onEnd = null;
        listener?.Invoke(result);
    }
}
