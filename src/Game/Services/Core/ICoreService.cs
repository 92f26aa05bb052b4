namespace Ostrel.Game.Services.Core;

/// <summary>Something the game is served with by others: counting, consent, files from elsewhere. Started by <see cref="SdkCore"/>.</summary>
public interface ICoreService
{
    /// <summary>Runs on the main thread. A service that cannot work throws; one that takes too long is left behind.</summary>
    Task Initialize(CancellationToken cancel);

    void Deinitialize()
    {
    }
}
