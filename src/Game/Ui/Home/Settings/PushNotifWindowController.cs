/*
 * Passes the player's yes or no to the notification service and to the privacy policy, then
 * closes; both buttons run through Answer, so a refusal is recorded just as an agreement is.
 */
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Push;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>Asks whether the game may send word while the player is away.</summary>
[WindowName(KXUiConfig.Window.PushNotificationWindow)]
public sealed class PushNotifWindowController : GameWindow<PushNotifWindowController, object?, PushNotifWindowView>
{
    protected override void Show()
    {
        View.BtnAgree.Clicked += () => Answer(agreed: true);
        View.BtnDecline.Clicked += () => Answer(agreed: false);
    }

    private void Answer(bool agreed)
    {
        // Without a notification service this step is skipped, and the policy is still updated.
        SdkCore.GetService<INotificationManager>()?.ProvideConsent(agreed);
        Context.User.Actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { [PrivacyPolicySection.Push] = agreed });
        Close();
    }
}

public sealed class PushNotifWindowView : Window
{
    public CButton BtnAgree = null!;
    public CButton BtnDecline = null!;
}
