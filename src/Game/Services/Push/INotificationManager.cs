namespace Ostrel.Game.Services.Push;

/// <summary>Push notifications: what reaches the player while he does something else.</summary>
public interface INotificationManager
{
    enum PromptReason
    {
        Social = 0,
        DailyGacha = 1,
    }

    /// <summary>Asks whether the player wants notifications, unless he has said so before.</summary>
    void PromptForNotificationPermission(PromptReason reason);

    /// <summary>Opens, once, what the notification that brought the player back leads to.</summary>
    void PerformNotificationDeeplink();

    void ProvideConsent(bool consent);
}
