namespace Ostrel.Game.Services.Ads;

/// <summary>A page for testers: each kind of tale at the press of a button, and how it ended.</summary>
[WindowName("TestVideoAdWindow")]
public sealed class TestVideoController : GameWindow<TestVideoController>
{
    public const string Place = "test_screen";

    public Label adResultTF = null!;
    public CButton BtnRewardedVideo = null!;
    public CButton BtnInterstitial = null!;
    public CButton BtnBack = null!;

    /// <summary>Shows one whatever the rules for players say; false when there is none.</summary>
    public static bool Try(Format format, Action<ShowResult> onEnd) => Root.Instance.AdController is AdController ads && ads.Show(format, Place, onEnd);

    protected override void Show()
    {
        BtnRewardedVideo.Clicked += () => Try(Format.REWARDED_VIDEO, ShowResult);
        BtnInterstitial.Clicked += () => Try(Format.INTERSTITIAL, ShowResult);
        BtnBack.Clicked += Close;
    }

    private void ShowResult(ShowResult result) => adResultTF.Text = $"{result}";
}
