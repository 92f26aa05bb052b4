namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Messages from outside while the game is closed.</summary>
public interface IFirebaseMessagingService
{
    event Action<IReadOnlyDictionary<string, string>>? MessageReceived;

    event Action<string>? TokenReceived;

    /// <summary>Null before one has come.</summary>
    string? PushToken { get; }
}
