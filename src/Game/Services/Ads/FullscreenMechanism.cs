using System.Globalization;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>
/// Decides which source tells the next tale on the whole screen. Usually the network does; every so many times the queue comes
/// first, up to a cap, and it always fills in when the network has nothing.
/// </summary>
/// <param name="unit">Tales for a reward, or those that interrupt; each has parameters of its own.</param>
/// <param name="queue">The tales of the game's own server.</param>
/// <param name="parameter">A value that may change while the game runs; empty when it is not set.</param>
/// <param name="time">Since when the network is there.</param>
public sealed class FullscreenMechanism(AdUnit unit, ITaleSource queue, Func<string, string> parameter, TimeProvider time)
{
    private readonly string interval = $"Jolk{unit}Interval";
    private readonly string maxNumber = $"Jolk{unit}MaxNumber";
    private readonly string possibleFirst = $"Cp{unit}PossibleFirst";
    private readonly string preFillDelay = $"Cp{unit}PreFillDelay";
    private readonly string availabilityCheck = $"Cp{unit}AvailabilityCheck";
    private readonly long start = time.GetTimestamp();
    private int normalAdsCounter;
    private int cpCounter;
    private bool firstNonCPFired;
    private long? mediationStart;

    public ITaleSource? AdsProvider
    {
        get;
        set
        {
            if (field is not null) return;
            (field, mediationStart) = (value, time.GetTimestamp());
        }
    }

    /// <summary>Every so many times the queue comes first; 0: only where the network has nothing; below: never.</summary>
    private int Interval => Number(interval, 0);

    /// <summary>So often the queue comes first in one run; below 0: as often as it likes.</summary>
    private int MaxNumber => Number(maxNumber, -1);

    /// <summary>Whether the queue may be seen at all: some wait until the network has shown one, or some time has passed.</summary>
    private bool IsCpFirstAllowed
    {
        get
        {
            if (firstNonCPFired || parameter(possibleFirst) != "FALSE") return true;
            var delay = double.TryParse(parameter(preFillDelay), CultureInfo.InvariantCulture, out var seconds) ? seconds : -1;

            // Tales for a reward wait for the network; the others only for the time.
            var since = mediationStart ?? (unit == AdUnit.Interstitial ? start : null);
            return firstNonCPFired = delay > 0 && since is { } begun && time.GetElapsedTime(begun).TotalSeconds > delay;
        }
    }

    /// <param name="place">Where in the game.</param>
    /// <param name="withCP">The queue counts, whatever the parameters say.</param>
    public bool IsReady(string place, bool withCP) =>
        AdsProvider?.IsReady(unit, place) == true
        || Interval >= 0 && (withCP || !parameter(availabilityCheck).Equals("FALSE", StringComparison.OrdinalIgnoreCase)) && MayShowQueue(place);

    /// <param name="place">Where in the game.</param>
    /// <param name="onEnd">Always hears how it ended, once.</param>
    public void Show(string place, Action<ShowResult> onEnd)
    {
        var mayShowQueue = MayShowQueue(place);
        if (mayShowQueue && Interval >= 1 && normalAdsCounter + 1 >= Interval)
        {
            cpCounter++;
            ShowQueue();
        }
        else if (AdsProvider?.IsReady(unit, place) == true)
        {
            firstNonCPFired = true;
            normalAdsCounter++;
            AdsProvider.Show(unit, place, onEnd);
        }
        else if (mayShowQueue && Interval >= 0)
        {
            ShowQueue();
        }
        else
        {
            onEnd(ShowResult.Failed);
        }

        void ShowQueue()
        {
            normalAdsCounter = 0;
            queue.Show(unit, place, onEnd);
        }
    }

    private bool MayShowQueue(string place) => queue.IsReady(unit, place) && (MaxNumber < 0 || cpCounter < MaxNumber) && IsCpFirstAllowed;

    private int Number(string name, int otherwise) => int.TryParse(parameter(name), CultureInfo.InvariantCulture, out var number) ? number : otherwise;
}
