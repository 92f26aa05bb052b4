namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>The house rules on the front door. Whoever does not agree stays outside.</summary>
public sealed class GDPRWindow : GameWindow<GDPRWindow, Action?>
{
    public CButton BtnPrivacy = null!;
    public CButton BtnTerms = null!;
    public CButton BtnAgree = null!;
    public CButton BtnQuit = null!;

    protected override void Show()
    {
        BtnPrivacy.Clicked += static () => PrivacyInfoWindow.Open(true, toFrontLayer: true);
        BtnTerms.Clicked += static () => PrivacyInfoWindow.Open(false, toFrontLayer: true);
        BtnAgree.Clicked += Agree;
        BtnQuit.Clicked += Root.Instance.Quit;
    }

    private void Agree()
    {
        var saver = Root.Instance.DataSaver;
        saver.Save(KXUiConfig.DataKey.GdprAgreed, true);
        saver.Save(KXUiConfig.DataKey.Gdpr2Agreed, true);
        saver.Save(KXUiConfig.DataKey.GdprAgreedTimestamp, $"{TimeUtils.UnixTimeNowMilliseconds}");
        Param?.Invoke();
        Close();
    }
}
