using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Sdk.Core;
using Ostrel.Game.Sdk.Push;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>Asks whether the game may send word while the player is away.</summary>
public sealed class PushNotifWindowController : WindowController
{
    public override void Init(object? param)
    {
        base.Init(param);
        var view = (PushNotifWindowView)View;
        view.BtnAgree.Clicked += () => Answer(agreed: true);
        view.BtnDecline.Clicked += () => Answer(agreed: false);
    }

    private void Answer(bool agreed)
    {
        SdkCore.GetService<INotificationManager>()?.ProvideConsent(agreed);
        Context.User.Actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { [ConsentSettingsWindow.Push] = agreed });
        Close();
    }
}

public sealed class PushNotifWindowView : Window
{
    public CButton BtnAgree = null!;
    public CButton BtnDecline = null!;
}
