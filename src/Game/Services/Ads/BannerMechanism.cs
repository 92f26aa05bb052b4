using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>
/// Fills the one place for a banner, anew after a while: every so many times from the queue of the game's own server, else from
/// the network. While a tale fills the screen there is none.
/// </summary>
/// <param name="tales">The queue.</param>
/// <param name="banners">The place.</param>
/// <param name="parameter">Values that may change while the game runs.</param>
/// <param name="host">The game's frames.</param>
/// <param name="time">How long a tale was to be seen.</param>
public sealed class BannerMechanism(CrossPromoService tales, BannerStand banners, Func<string, string> parameter, IEngineHostService host, TimeProvider time)
{
    private const float DefaultRefreshTime = 20;

    /// <summary>Others that have the screen.</summary>
    private readonly Semaphore covers = new();

    private SceneTask? refreshing;
    private AdData? own;
    private TimeSpan ownTime;
    private long? ownSince;
    private bool ownWasSeen;
    private int count;
    private bool isWanted;

    public IAdsProvider? AdsProvider
    {
        get;
        set
        {
            field = value;
            if (isWanted) Fill();
        }
    }

    /// <summary>Every so many places belong to the queue, the first among them; 0: none.</summary>
    private int Interval => int.TryParse(parameter("JolkBannerInterval"), CultureInfo.InvariantCulture, out var interval) ? interval : 0;

    private float RefreshTime => float.TryParse(parameter("BannerRefreshTime"), CultureInfo.InvariantCulture, out var seconds) && seconds > 0 ? seconds : DefaultRefreshTime;

    public void ShowBanner()
    {
        if (isWanted) return;
        isWanted = true;
        Fill();
    }

    public void HideBanner()
    {
        isWanted = false;
        Empty();
    }

    /// <summary>Something else has the screen, until the result is disposed.</summary>
    public IDisposable Cover()
    {
        covers.Raise();
        Empty();
        return new Undo(() =>
        {
            covers.Release();
            if (isWanted) Fill();
        });
    }

    private void Empty()
    {
        refreshing?.Stop();
        banners.Take(this);
        if (ownSince is { } since) ownTime += time.GetElapsedTime(since);
        ownSince = null;
        AdsProvider?.HideBanner();
    }

    private void Fill()
    {
        Empty();
        if (covers.IsLocked) return;
        if (Interval >= 1 && count % Interval == 0) PutUpOwn();
        else if (AdsProvider is null) return;
        else AdsProvider.ShowBanner();
        count++;
        refreshing = host.InvokeAfterRealtime(Fill, RefreshTime);
    }

    /// <summary>One that was covered before its time comes back. Without any the place stays empty until the next time.</summary>
    private void PutUpOwn()
    {
        if (own is null || ownTime.TotalSeconds >= RefreshTime)
        {
            (own, ownTime, ownWasSeen) = (tales.GetAd(AdUnit.Banner), TimeSpan.Zero, false);
            if (own is not null) tales.Advance(own);
        }

        if (own is not { } ad) return;
        ownSince = time.GetTimestamp();
        banners.Put(this, ad, tales.GetFile(ad), OnSeen, () => Exceptions.Watch(tales.ExecuteClick(ad)));

        void OnSeen()
        {
            if (!ownWasSeen) tales.ExecuteImpression(ad);
            ownWasSeen = true;
        }
    }
}
