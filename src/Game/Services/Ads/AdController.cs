using System.Diagnostics.CodeAnalysis;
using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Services.Ads;

/// <summary>Reports bear these names.</summary>
[SuppressMessage("Naming", "CA1707", Justification = "Reports bear these names.")]
public enum Format
{
    /// <summary>Offered, and paid for.</summary>
    REWARDED_VIDEO = 0,

    /// <summary>Interrupts.</summary>
    INTERSTITIAL = 1,
}

/// <summary>Whatever can be shown full screen.</summary>
public interface IAd
{
    bool IsReady(Format format);

    /// <summary>There is something to show, which is still being fetched.</summary>
    bool IsComing(Format format);

    /// <param name="format">What is to be shown.</param>
    /// <param name="place">Where in the game.</param>
    /// <param name="onEnd">Called exactly once, if it returns true; never otherwise.</param>
    bool ShowAd(Format format, string place, Action<ShowResult> onEnd);
}

/// <summary>Decides when the game may show something full screen, and reports how each show ended.</summary>
public sealed class AdController(IAd ads) : IAdController
{
    private long interstitialTimeStamp;

    public VideoStatus GetStatus() => GetStatus(Format.REWARDED_VIDEO);

    public VideoStatus GetStatus(Format format)
    {
        var status = ads.IsReady(format) ? VideoStatus.Ready : ads.IsComing(format) ? VideoStatus.Requesting : VideoStatus.NotAvailable;
        return status != VideoStatus.NotAvailable && format == Format.INTERSTITIAL && !MayInterrupt() ? VideoStatus.NotAvailable : status;
    }

    public bool Show(string place, Action<ShowResult> onEnd) => Show(Format.REWARDED_VIDEO, place, onEnd);

    public bool Show(Format format, string place, Action<ShowResult> onEnd)
    {
        if (format == Format.INTERSTITIAL) ResetInterstitialTime();
        return ads.IsReady(format) && ads.ShowAd(format, place, result =>
        {
            var how = result switch
            {
                ShowResult.Failed => AnalyticsEvent.ad_failed,
                ShowResult.Skipped => AnalyticsEvent.ad_skipped,
                _ => AnalyticsEvent.ad_watched,
            };
            AnalyticsManager.Track(how, ("format", $"{format}"), ("place", place));
            if (format == Format.REWARDED_VIDEO && result == ShowResult.Finished) ResetInterstitialTime();
            onEnd(result);
        });
    }

    /// <summary>The player is left alone for a while.</summary>
    public void ResetInterstitialTime() => interstitialTimeStamp = SystemTime.UtcNow;

    private bool MayInterrupt()
    {
        var user = Root.User;
        return SystemTime.UtcNow - interstitialTimeStamp > user.Data.Globals.MinInterstitialInterval && user.IsMissionFinished(user.Data.Globals.MinInterstitialMission);
    }
}
