using System.Text.Json;
using Ostrel.Game.Services.Core.Requests;

namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Takes the values from the game's own server, which has them in a file.</summary>
/// <param name="http">For the transfer.</param>
/// <param name="ownServer">The game's server, once it can be asked.</param>
public sealed class FirebaseRemoteConfigService(HttpClient http, Func<Task<string>> ownServer) : ICoreService, IFirebaseRemoteConfigService
{
    private static readonly Route File = new("Remote/Config.json");

    public event Action<IReadOnlyDictionary<string, string>>? RemoteConfigLoadingSucceeded;

    public event Action? RemoteConfigLoadingFailed;

    public bool IsRemoteConfigLoaded { get; private set; }

    public IReadOnlyDictionary<string, string> RemoteConfig { get; private set; } = new Dictionary<string, string>();

    public Task Initialize(CancellationToken cancel)
    {
        // Whoever needs the values hears of them; nobody's start waits.
        if (!IsRemoteConfigLoaded) FetchRemoteConfig();
        return Task.CompletedTask;
    }

    public void FetchRemoteConfig() => Exceptions.Watch(Fetch(CancellationToken.None));

    public async Task Fetch(CancellationToken cancel)
    {
        if (await new JsonApiGetRequest<Dictionary<string, JsonElement>>(http, ownServer, File).SendAsync(cancel) is not { } values)
        {
            Log.Warning("Downloading Firebase Remote Config failed.");
            RemoteConfigLoadingFailed?.Invoke();
            return;
        }

        // Values are texts; trees stand there as they are, so that they can be read.
        RemoteConfig = values.ToDictionary(static entry => entry.Key, static entry => $"{entry.Value}");
        IsRemoteConfigLoaded = true;
        RemoteConfigLoadingSucceeded?.Invoke(RemoteConfig);
    }
}
