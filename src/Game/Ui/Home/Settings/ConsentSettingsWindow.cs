using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Sdk.Core;
using Ostrel.Game.Sdk.Push;
using static Ostrel.Logic.Protocol.PrivacyPolicySection;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>Asks whether the game may ring, and count how it is played. Nothing changes before the player says "Good".</summary>
public sealed class ConsentSettingsWindow : GameWindow<ConsentSettingsWindow, Action<bool>>
{
    public SwitchController Setting1 = null!;
    public SwitchController Setting2 = null!;
    public CButton BtnAgree = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var consent = Root.Instance.Session.Consent;
        Setting1.Init(SwitchController.SwitchType.ST_CONSENT_ONE_SIGNAL, consent.Has(Push));
        Setting2.Init(SwitchController.SwitchType.ST_CONSENT_APPS_FLYER, consent.Has(Attribution));
        BtnAgree.Clicked += () =>
        {
            if (Setting1.On != consent.Has(Push)) SdkCore.GetService<INotificationManager>()?.ProvideConsent(Setting1.On);
            if (Setting1.On != consent.Has(Push) || Setting2.On != consent.Has(Attribution))
                Context.User.Actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { [Push] = Setting1.On, [Attribution] = Setting2.On });
            Answer(Setting2.On);
        };
        BtnBack.Clicked += () => Answer(consent.Has(Attribution));
    }

    private void Answer(bool mayCount)
    {
        Close();
        Param(mayCount);
    }
}
