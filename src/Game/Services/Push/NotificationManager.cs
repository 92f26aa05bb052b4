/*
 * Joins the push service to the rest of the game: it passes on the player's consent, registers the
 * device's token with the server and follows what a notification links to. Initialize subscribes
 * to three events and then applies the stored consent; Deinitialize takes the same three back. A
 * notification is kept in one field until PerformNotificationDeeplink uses it, at once when the
 * main frame is active, otherwise when the map scene has loaded.
 */
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Services.Push;

/// <summary>Asks the player whether he wants push notifications, and opens what they lead to.</summary>
public sealed class NotificationManager(Root root, IPushService service) : ICoreService, INotificationManager
{
    private const string AlreadyShownKey = "notificationsAlreadyShown";

    private (string Message, IReadOnlyDictionary<string, string> Data)? opened;
    private bool alreadyAskedThisSession;

    /// <summary>The server knows the address of this device for notifications.</summary>
    public bool Registered { get; private set; }

    public Task Initialize(CancellationToken cancel)
    {
        service.NotificationOpened += OnOpened;
        root.UiManager.EventDispatcher.Register(Types.UiSceneLoaded, OnSceneLoaded);
        root.Session.ResumeSequence.OnFinished += OnSessionResume;
        ProvideConsent(root.Session.Consent.Has(PrivacyPolicySection.Push));
        return Task.CompletedTask;
    }

    public void Deinitialize()
    {
        service.NotificationOpened -= OnOpened;
        root.UiManager.EventDispatcher.Unregister(Types.UiSceneLoaded, OnSceneLoaded);
        root.Session.ResumeSequence.OnFinished -= OnSessionResume;
    }

    public void ProvideConsent(bool consent)
    {
        service.PushEnabled = consent;
        // Withdrawn consent ends here after switching the service off, and Registered stays true,
        // so consenting again sends no second registration. A service without a token, such as
        // ChestBell, is switched on without being registered.
        if (!consent || Registered || service.PushToken is not { Length: > 0 } token) return;
        Registered = true;
        root.Session.User!.Actions.RegisterForNotifications("desktop", token);
    }

    public void PromptForNotificationPermission(INotificationManager.PromptReason reason)
    {
        if (service.PushEnabled || alreadyAskedThisSession || root.DataSaver.GetBool(AlreadyShownKey)) return;
        // Set before the box opens, so that a refusal also counts until the session resumes; the
        // saved key is written only on a yes.
        alreadyAskedThisSession = true;
        UiMessageBox.OpenYesNoMessage(root.Text.GetText(reason == INotificationManager.PromptReason.Social ? "STR_ASK_FOR_PUSH_NOTIFICATION_SOCIAL" : "STR_ASK_FOR_PUSH_NOTIFICATION_DAILY_GACHA"), () =>
        {
            root.DataSaver.Save(AlreadyShownKey, true);
            root.Session.User!.Actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { [PrivacyPolicySection.Push] = true });
            ProvideConsent(true);
        });
    }

    public void PerformNotificationDeeplink()
    {
        if (opened is not var (message, data)) return;
        // Emptied before the link is followed, so a scene load that comes later finds nothing to
        // open again.
        opened = null;
        AnalyticsManager.Track(AnalyticsEvent.notification_open, ("type", data.GetValueOrDefault("type")), ("message", message));
        // Without an absolute url, as with ChestBell, whose data hold only a type, the opening is
        // tracked and leads nowhere.
        if (data.TryGetValue("url", out var url) && Uri.IsWellFormedUriString(url, UriKind.Absolute)) root.DeepLinker.LinkTo(url);
    }

    private void OnOpened(string message, IReadOnlyDictionary<string, string> data)
    {
        // A newer notification replaces one that is still waiting.
        opened = (message, data);
        if (root.UiManager.MainFrame is { Object.IsActive: true }) PerformNotificationDeeplink();
    }

    /// <summary>What a notification leads to during a battle waits until the player is on the map.</summary>
    private void OnSceneLoaded(string? scene)
    {
        if (scene == KXUiConfig.Scene.Map) PerformNotificationDeeplink();
    }

    /// <summary>After a longer absence the player may be asked again.</summary>
    private void OnSessionResume() => alreadyAskedThisSession = false;
}
