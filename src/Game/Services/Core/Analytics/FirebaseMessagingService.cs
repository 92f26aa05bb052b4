namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>A desktop gets no messages while the game is closed: no token ever comes.</summary>
public sealed class FirebaseMessagingService : ICoreService, IFirebaseMessagingService
{
    public event Action<IReadOnlyDictionary<string, string>>? MessageReceived
    {
        add { }
        remove { }
    }

    public event Action<string>? TokenReceived
    {
        add { }
        remove { }
    }

    public string? PushToken => null;

    public Task Initialize(CancellationToken cancel) => Task.CompletedTask;
}
