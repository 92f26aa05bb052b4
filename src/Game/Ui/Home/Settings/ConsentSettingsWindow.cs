using Ostrel.Game.Battle;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Push;
using static Ostrel.Logic.Protocol.PrivacyPolicySection;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>Asks whether the game may ring, count how it is played, and be known to those who have tales. Nothing changes before the player says "Good".</summary>
public sealed class ConsentSettingsWindow : GameWindow<ConsentSettingsWindow, ConsentSettingsWindow.Question>
{
    /// <summary>Stands in the store of this device when the player has said "Good", and not only "Later".</summary>
    public const string AnsweredKey = "ConsentAnswered";

    /// <summary>Of the whole screen, where it stands as a small window.</summary>
    private const float PopupSize = 0.8f;

    private const float WidestScreen = 4000;

    public SceneObject background = null!;
    public SceneObject ground = null!;
    public RectTransform Panel = null!;
    public RectTransform content = null!;
    public SwitchController Setting1 = null!;
    public SwitchController Setting2 = null!;
    public SwitchController Setting3 = null!;
    public CButton BtnAgree = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        Lay(Param.Layout);
        if (Param.PausesGame) BattleSession.HardPause.SetHardPause();
        var consent = Root.Instance.Session.Consent;
        Setting1.Init(SwitchController.SwitchType.ST_CONSENT_ONE_SIGNAL, consent.Has(Push));
        Setting2.Init(SwitchController.SwitchType.ST_CONSENT_APPS_FLYER, consent.Has(Attribution));
        Setting3.Init(SwitchController.SwitchType.ST_CONSENT_TALES, consent.Has(Tales));
        BtnAgree.Clicked += () =>
        {
            if (Setting1.On != consent.Has(Push)) SdkCore.GetService<INotificationManager>()?.ProvideConsent(Setting1.On);
            if (Setting1.On != consent.Has(Push) || Setting2.On != consent.Has(Attribution) || Setting3.On != consent.Has(Tales))
                Context.User.Actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { [Push] = Setting1.On, [Attribution] = Setting2.On, [Tales] = Setting3.On });
            Root.Instance.DataSaver.Save(AnsweredKey, true);
            Answer(Setting2.On, Setting3.On);
        };
        BtnBack.Clicked += () => Answer(consent.Has(Attribution), consent.Has(Tales));
    }

    protected override void OnDestroyed()
    {
        if (Param is { PausesGame: true }) BattleSession.HardPause.SetHardResume();
    }

    /// <summary>Where it leaves room, the game is seen behind it.</summary>
    private void Lay(UsercentricsPopupLayout layout)
    {
        if (layout is UsercentricsPopupLayout.Default or UsercentricsPopupLayout.Fullscreen) return;
        View.FullScreen = background.ActiveSelf = false;
        ground.ActiveSelf = true;
        content.LocalScale = new Vector3(PopupSize);
        if (layout == UsercentricsPopupLayout.CenterPopup) return;
        Panel.AnchorMin = Panel.AnchorMax = Panel.Pivot = content.Pivot = new Vector2(0.5f, 0);
        Panel.AnchoredPosition = default;
        if (layout == UsercentricsPopupLayout.Sheet) ground.Rect.SizeDelta += new Vector2(WidestScreen, 0);
    }

    private void Answer(bool mayCount, bool mayKnow)
    {
        Close();
        Param.OnAnswer(mayCount, mayKnow);
    }

    /// <param name="Layout">How much of the screen it takes.</param>
    /// <param name="PausesGame">No battle goes on meanwhile.</param>
    /// <param name="OnAnswer">Hears whether the game may count, and whether the player may be known.</param>
    public sealed record Question(UsercentricsPopupLayout Layout, bool PausesGame, Action<bool, bool> OnAnswer);
}
