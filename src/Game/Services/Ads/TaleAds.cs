/*
 * Answers whether an ad is ready, may come or can be shown by looking up the services anew on each
 * call; while the service a method asks is missing, its answer is false.
 */
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>Shows tales, as soon as the services have begun.</summary>
public sealed class TaleAds : IAd
{
    private static QZSDK? Tales => SdkCore.GetService<QZSDK>();

    public bool IsReady(Format format) => Tales?.IsReady(UnitOf(format)) == true;

    public bool IsComing(Format format) => SdkCore.GetService<CrossPromoService>()?.GetAllAds(UnitOf(format)).Count > 0;

    public bool ShowAd(Format format, string place, Action<ShowResult> onEnd)
    {
        // Without the service onEnd is not called; the caller has only the false.
        if (Tales is not { } tales) return false;
        tales.Show(UnitOf(format), place, onEnd);
        return true;
    }

    private static AdUnit UnitOf(Format format) => format == Format.INTERSTITIAL ? AdUnit.Interstitial : AdUnit.Rewarded;
}
