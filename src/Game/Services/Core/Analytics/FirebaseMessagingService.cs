using System.Security.Cryptography;
using System.Text;

namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Nobody writes to a game that is closed. What rings while it runs is passed on to whoever wants to know.</summary>
/// <param name="installation">Has the number of this device. It disguises other players in reports, so it does not leave it.</param>
public sealed class FirebaseMessagingService(IFirebaseService installation) : ICoreService, IFirebaseMessagingService
{
    public event Action<IReadOnlyDictionary<string, string>>? MessageReceived;

    public event Action<string>? TokenReceived;

    public string? PushToken => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"push {installation.AppInstanceId}")))[..32];

    public Task Initialize(CancellationToken cancel)
    {
        TokenReceived?.Invoke(PushToken!);
        return Task.CompletedTask;
    }

    public void Receive(string type, string message) => MessageReceived?.Invoke(new Dictionary<string, string> { ["type"] = type, ["message"] = message });
}
