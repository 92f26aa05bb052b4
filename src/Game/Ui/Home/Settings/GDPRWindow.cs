/*
 * Asks for agreement to the privacy page and the terms before the game goes on: Agree stores the
 * consent and hands control back through Param, while the quit button leaves the game and stores
 * nothing here.
 */
namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>The house rules on the front door. Whoever does not agree stays outside.</summary>
public sealed class GDPRWindow : GameWindow<GDPRWindow, Action?>
{
    /// <summary>Says where all that is kept.</summary>
    public SceneObject stay = null!;
    public CButton BtnPrivacy = null!;
    public CButton BtnTerms = null!;
    public CButton BtnAgree = null!;
    public CButton BtnQuit = null!;

    protected override void Show()
    {
        if (Root.Instance.ServerController.IsJoined) stay.Child("text")!.Get<TextExt>()!.SetTextId("STR_RULE_STAY_THERE", Context.TextManager);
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
        // Called after the saves, so whatever the caller runs next finds the agreement already
        // stored; null means that nobody waits for it.
        Param?.Invoke();
        Close();
    }
}
