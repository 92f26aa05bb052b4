using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Push;
using static Ostrel.Logic.Protocol.PrivacyPolicySection;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>Asks whether the game may ring, count how it is played, and be known to those who have tales. Nothing changes before the player says "Good".</summary>
public sealed class ConsentSettingsWindow : GameWindow<ConsentSettingsWindow, Action<bool, bool>>
{
    public SwitchController Setting1 = null!;
    public SwitchController Setting2 = null!;
    public SwitchController Setting3 = null!;
    public CButton BtnAgree = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var consent = Root.Instance.Session.Consent;
        Setting1.Init(SwitchController.SwitchType.ST_CONSENT_ONE_SIGNAL, consent.Has(Push));
        Setting2.Init(SwitchController.SwitchType.ST_CONSENT_APPS_FLYER, consent.Has(Attribution));
        Setting3.Init(SwitchController.SwitchType.ST_CONSENT_TALES, consent.Has(Tales));
        BtnAgree.Clicked += () =>
        {
            if (Setting1.On != consent.Has(Push)) SdkCore.GetService<INotificationManager>()?.ProvideConsent(Setting1.On);
            if (Setting1.On != consent.Has(Push) || Setting2.On != consent.Has(Attribution) || Setting3.On != consent.Has(Tales))
                Context.User.Actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { [Push] = Setting1.On, [Attribution] = Setting2.On, [Tales] = Setting3.On });
            Answer(Setting2.On, Setting3.On);
        };
        BtnBack.Clicked += () => Answer(consent.Has(Attribution), consent.Has(Tales));
    }

    private void Answer(bool mayCount, bool mayKnow)
    {
        Close();
        Param(mayCount, mayKnow);
    }
}
