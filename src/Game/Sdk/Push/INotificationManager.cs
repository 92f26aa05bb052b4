namespace Ostrel.Game.Sdk.Push;

/// <summary>Word that reaches the player while he does something else.</summary>
public interface INotificationManager
{
    enum PromptReason
    {
        Social = 0,
        DailyGacha = 1,
    }

    /// <summary>Asks whether the player wants to be called, unless he has said so before.</summary>
    void PromptForNotificationPermission(PromptReason reason);

    /// <summary>Goes where the call that brought the player back leads, once.</summary>
    void PerformNotificationDeeplink();

    void ProvideConsent(bool consent);
}
