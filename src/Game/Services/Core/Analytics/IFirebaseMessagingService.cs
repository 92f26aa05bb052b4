namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Messages for the player, wherever he is.</summary>
public interface IFirebaseMessagingService
{
    /// <summary>Its "type" and its "message".</summary>
    event Action<IReadOnlyDictionary<string, string>>? MessageReceived;

    event Action<string>? TokenReceived;

    /// <summary>The address of this device.</summary>
    string? PushToken { get; }

    void Receive(string type, string message);
}
