using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>Asks whether the game may count how it is played. Nothing changes before the player says "Good".</summary>
public sealed class ConsentSettingsWindow : GameWindow<ConsentSettingsWindow, Action<bool>>
{
    /// <summary>The question as the server knows it.</summary>
    public const string Attribution = "appsflyer";

    public SwitchController Setting2 = null!;
    public CButton BtnAgree = null!;

    protected override void Show()
    {
        var before = Root.Instance.Session.Consent.Has(Attribution);
        Setting2.Init(SwitchController.SwitchType.ST_CONSENT_APPS_FLYER, before);
        BtnAgree.Clicked += () =>
        {
            if (Setting2.On != before) Context.User.Actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { [Attribution] = Setting2.On });
            Close();
            Param(Setting2.On);
        };
    }
}
