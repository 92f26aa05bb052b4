/*
 * Claims to be ready for every format, so a caller gets the whole course of an ad without a
 * network: ShowAd lights a sign, returns true at once, and a timer later reports Finished.
 */
namespace Ostrel.Game.Services.Ads;

/// <summary>Shows a sign for two seconds in place of a tale, so that testers need not hear one each time.</summary>
public sealed class FakeAdController : Component, IAd
{
    private const string Template = "Prefabs/Ui/Components/Tales/FakeAd";
    private const float Length = 2;

    public SceneObject interstitialTransform = null!;
    public SceneObject rvTransform = null!;

    public static FakeAdController Make(Root root) => Root.Setup.Templates.Make(Template, root.UiManager.Env.SceneCanvas.TopPanel.Object)!.Get<FakeAdController>()!;

    public bool IsReady(Format format) => true;

    public bool IsComing(Format format) => false;

    public bool ShowAd(Format format, string place, Action<ShowResult> onEnd)
    {
        // Both signs are set on each call, so a format other than these two lights neither, yet
        // still ends as Finished.
        interstitialTransform.ActiveSelf = format == Format.INTERSTITIAL;
        rvTransform.ActiveSelf = format == Format.REWARDED_VIDEO;
        After(Length, () =>
        {
            onEnd(ShowResult.Finished);
            interstitialTransform.ActiveSelf = rvTransform.ActiveSelf = false;
        });
        return true;
    }

    /// <summary>
    /// Keeps both signs dark until the first ShowAd, however the template was saved.
    /// </summary>
    protected override void OnCreated() => interstitialTransform.ActiveSelf = rvTransform.ActiveSelf = false;
}
