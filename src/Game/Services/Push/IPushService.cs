namespace Ostrel.Game.Services.Push;

/// <summary>Brings push notifications to the player.</summary>
public interface IPushService
{
    /// <summary>The player has come back because of a notification: its text, and its data ("type", "url").</summary>
    event Action<string, IReadOnlyDictionary<string, string>>? NotificationOpened;

    /// <summary>The player wants notifications.</summary>
    bool PushEnabled { get; set; }

    /// <summary>The address of this device for notifications from the server; null without one.</summary>
    string? PushToken { get; }
}
