using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Game.Sdk.CrossPromo;

namespace Ostrel.Game.Ads;

/// <summary>The picture of a tale, large or small; who presses it hears the tale, for nothing but the pleasure.</summary>
public sealed class TalePoster : Component
{
    public CButton frame = null!;
    public Image poster = null!;
    public Label? title;

    public void Show(CrossPromoService tales, AdData ad, Action? before = null)
    {
        title?.Text = ad.Name;
        frame.RemoveAllListeners();
        frame.Clicked += () =>
        {
            before?.Invoke();
            Root.Instance.StartTask(Tell(tales, ad.Id));
        };
        StartTask(ShowPicture(poster, tales, ad));
    }

    /// <summary>Puts the tale's picture into a frame as soon as it is here.</summary>
    public static IEnumerator<Wait> ShowPicture(Image frame, CrossPromoService tales, AdData ad)
    {
        var coming = tales.GetFile(ad);
        yield return Wait.For(coming);
        if (coming.Result is not { } file) yield break;
        var reading = File.ReadAllTextAsync(file);
        yield return Wait.For(reading);
        if (!reading.IsCompletedSuccessfully || frame.Stage.Painter.Sprites.FromDrawing($"Tales/{ad.Id}", reading.Result) is not { } picture) yield break;
        (frame.Sprite, frame.Color) = (picture, Color.White);
        tales.ExecuteImpression(ad);
    }

    private static IEnumerator<Wait> Tell(CrossPromoService tales, string id)
    {
        if (tales.GetAllAds(AdUnit.Rewarded).FirstOrDefault(ad => ad.Id == id) is not { } ad) yield break;
        var coming = tales.GetFile(ad);
        yield return Wait.For(coming);
        if (coming.Result is not { } file || Tale.Read(file) is not { } tale) yield break;

        // The last one may still be going.
        var windows = Root.Instance.UiManager.WindowManager;
        yield return Wait.Until(() => windows.CanOpenWindow(nameof(TaleWindow)));
        TaleWindow.Open(new TaleShow(tale, ad, "", () => _ = tales.ExecuteClick(ad), static _ => { }), addBG: false, toFrontLayer: true);
    }
}

/// <summary>Shows the next tale's picture on something that leads to the tales.</summary>
public sealed class TaleBanner : Component
{
    public Image poster = null!;

    protected override void OnStart()
    {
        if (Sdk.Core.SdkCore.GetService<CrossPromoService>() is not { } tales || tales.GetAd(AdUnit.Banner) is not { } ad) return;
        StartTask(TalePoster.ShowPicture(poster, tales, ad));
        tales.Advance(AdUnit.Banner, ad);
    }
}
