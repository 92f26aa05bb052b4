namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Nobody writes to a game that is closed. What rings while it runs is passed on to whoever wants to know.</summary>
/// <param name="installation">Has the number that the server knows this device by.</param>
public sealed class FirebaseMessagingService(IFirebaseService installation) : ICoreService, IFirebaseMessagingService
{
    public event Action<IReadOnlyDictionary<string, string>>? MessageReceived;

    public event Action<string>? TokenReceived;

    public string? PushToken => installation.AppInstanceId;

    public Task Initialize(CancellationToken cancel)
    {
        TokenReceived?.Invoke(installation.AppInstanceId);
        return Task.CompletedTask;
    }

    public void Receive(string type, string message) => MessageReceived?.Invoke(new Dictionary<string, string> { ["type"] = type, ["message"] = message });
}
