using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>Reports what becomes of tales that fill the screen: they have come, are seen, or have failed.</summary>
/// <param name="tales">Tells which have come.</param>
/// <param name="reports">Hears of it.</param>
/// <param name="isOnline">Whether the server answers: without it no tale can be expected.</param>
/// <param name="device">Has the screen on which they are seen.</param>
public sealed class AnalyticsTracker(CrossPromoService tales, IFirebaseService reports, Func<Task<bool>> isOnline, DeviceInfo device) : ICoreService
{
    private const float SmallestTablet = 7;

    public Task Initialize(CancellationToken cancel)
    {
        tales.Loaded += TrackFill;
        return Task.CompletedTask;
    }

    public void Deinitialize() => tales.Loaded -= TrackFill;

    /// <summary>Told once of a screen that fits into a hand.</summary>
    public void TrackNoTablet()
    {
        if (device.Diagonal < SmallestTablet) reports.LogEventOnce("no_tablet");
    }

    public void TrackDisplay(AdUnit adType, string placement)
    {
        if (NameOf(adType) is not { } type) return;
        reports.LogEvent("ad", new Dictionary<string, object?> { ["ad_type"] = type, ["ad_location"] = placement });
        if (adType == AdUnit.Rewarded) reports.LogEvent("ad_video", new Dictionary<string, object?> { ["ad_location"] = placement });
    }

    public async Task TrackAdFail(AdUnit adType, string placement)
    {
        if (NameOf(adType) is not { } type) return;
        if (await isOnline()) reports.LogEvent("ad_fail", new Dictionary<string, object?> { ["ad_type"] = type, ["ad_location"] = placement });
        else Log.Warning("No internet connection");
    }

    private static string? NameOf(AdUnit adType) => adType switch
    {
        AdUnit.Interstitial => "interstitial",
        AdUnit.Rewarded => "rewarded",
        _ => null,
    };

    public void TrackFill(AdUnit adType)
    {
        if (NameOf(adType) is { } type) reports.LogEvent("ad_fill", new Dictionary<string, object?> { ["ad_type"] = type });
    }
}
