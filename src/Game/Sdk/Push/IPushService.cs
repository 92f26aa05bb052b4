namespace Ostrel.Game.Sdk.Push;

/// <summary>Whoever carries calls to the player.</summary>
public interface IPushService
{
    /// <summary>A call has brought the player back: its words, and what else it says ("type", "url").</summary>
    event Action<string, IReadOnlyDictionary<string, string>>? NotificationOpened;

    /// <summary>Without it nothing is carried.</summary>
    bool PushEnabled { get; set; }

    /// <summary>Where the server can reach this device; null while it cannot.</summary>
    string? PushToken { get; }
}
