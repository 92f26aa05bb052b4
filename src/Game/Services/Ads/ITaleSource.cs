using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>Has tales for the whole screen. There are two: the queue of the game's own server, and an advertising network.</summary>
public interface ITaleSource
{
    bool IsReady(AdUnit unit, string place);

    /// <param name="unit">Whether the player has asked for it.</param>
    /// <param name="place">Where in the game.</param>
    /// <param name="onEnd">Always hears how it ended, once; at once, if there is nothing to tell.</param>
    void Show(AdUnit unit, string place, Action<ShowResult> onEnd);
}

/// <summary>An advertising network. It is told whether the player may be known to it, and begins only then.</summary>
public interface IAdsProvider : ITaleSource
{
    /// <summary>A tale was seen, at a place of the game, and its maker pays.</summary>
    event Action<AdData, string>? ImpressionSuccess;

    /// <param name="autoInterstitialCaching">Tales that interrupt are fetched before anybody asks.</param>
    void Initialize(bool autoInterstitialCaching);

    void SetConsent(bool hasConsent);

    void StartCachingInterstitial();

    /// <summary>Forgets what it has and asks anew.</summary>
    void Refill();

    void ShowBanner();

    void HideBanner();
}
