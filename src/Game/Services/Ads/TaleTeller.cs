using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>Tells a tale on the whole screen. Each has one outcome, whatever becomes of its window.</summary>
public static class TaleTeller
{
    /// <summary>Frames: a window that has not opened after them never will. Seconds would say nothing on a slow machine.</summary>
    private const int Patience = 90;

    /// <param name="ad">What is told.</param>
    /// <param name="file">Holds it, if it is here.</param>
    /// <param name="place">Where it was asked for.</param>
    /// <param name="readOn">Opens its page in the browser.</param>
    /// <param name="onEnd">Hears the outcome; at once, if it cannot be told.</param>
    /// <returns>Whether it is told.</returns>
    public static bool Tell(AdData ad, string? file, string place, Action readOn, Action<ShowResult> onEnd)
    {
        TaleShow? show = null;
        if (file is null || Tale.Read(file) is not { } tale || TaleWindow.Open(show = new TaleShow(tale, ad, place, readOn, End), addBG: false, toFrontLayer: true) is not { } window)
        {
            onEnd(ShowResult.Failed);
            return false;
        }

        Root.Instance.StartTask(Watch());
        return true;

        IEnumerator<Wait> Watch()
        {
            for (var frame = 0; frame < Patience; frame++)
            {
                if (show.HasBegun) yield break;
                yield return Wait.NextFrame;
            }

            show.End(ShowResult.Failed);
            if (window.Alive()) window.Close();
        }

        void End(ShowResult result)
        {
            if (result == ShowResult.Finished) SdkCore.GetService<CrossPromoService>()?.Remember(ad);
            onEnd(result);
        }
    }

    /// <summary>Tells it for nothing but the pleasure, as soon as the last one has gone. It has had its turn then.</summary>
    /// <param name="tales">Have it.</param>
    /// <param name="id">Of the tale.</param>
    /// <param name="readOn">Opens its page in the browser.</param>
    public static void TellForPleasure(CrossPromoService tales, string id, Action readOn)
    {
        if (tales.GetAllAds(AdUnit.Rewarded).FirstOrDefault(ad => ad.Id == id) is { } ad) Root.Instance.StartTask(Steps());

        IEnumerator<Wait> Steps()
        {
            var windows = Root.Instance.UiManager.WindowManager;
            if (windows.GetWindow(nameof(TaleWindow)) is TaleWindow { IsTold: true } last) last.Leave();
            tales.Advance(ad);
            var coming = tales.GetFile(ad);
            yield return Wait.For(coming);
            yield return Wait.Until(() => windows.CanOpenWindow(nameof(TaleWindow)));
            var covered = SdkCore.GetService<QZSDK>()?.Banner.Cover();
            Tell(ad, coming.Result, "", readOn, _ => covered?.Dispose());
        }
    }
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

    public bool HasEnded => onEnd is null;

    public void ReadOn() => readOn();

    /// <summary>Only the first outcome counts.</summary>
    public void End(ShowResult result)
    {
        var listener = onEnd;
        onEnd = null;
        listener?.Invoke(result);
    }
}
