using Ostrel.Game.Services.Core.Assets;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>The files of all tales: a few at a time are brought here, each once, and those that are wanted most come first. One that failed is tried again later.</summary>
public sealed class AdAssets(IAssetsService assets, int maximumActiveDownloads, TimeProvider time) : IDisposable
{
    /// <summary>A tale's file never changes: a new one has another address.</summary>
    private const uint ResourceVersion = 1;

    private static readonly TimeSpan FirstPause = TimeSpan.FromSeconds(10);

    private readonly Dictionary<string, State> files = [];
    private readonly List<State> waiting = [];
    private int freePlaces = maximumActiveDownloads;
    private bool isStopped;

    /// <summary>Brings the file. One that cannot be shown does not stay, so that a sound one can come.</summary>
    public static async Task<AssetFile> Bring(IAssetsService assets, string url)
    {
        var arrived = await assets.DownloadTemporaryResource(url, ResourceVersion);
        if (arrived.Path is not { } path || Tale.CanBeShown(path)) return arrived;
        assets.DeleteTemporaryResource(url);
        return AssetFile.Failed(AssetsRequestStatusCode.ResourceLoadFailed);
    }

    /// <summary>Where the file lies on this device; null as long as it does not.</summary>
    public string? PathOf(string url) => files.GetValueOrDefault(url)?.Path;

    /// <summary>Sees to it that the file comes; false while it rests after a failure.</summary>
    public bool Want(string url)
    {
        var file = StateOf(url);
        if (file.Path is null && file.Coming is not { IsCompleted: false } && time.GetUtcNow() < file.NextTry) return false;
        Exceptions.Watch(Get(url));
        return true;
    }

    /// <summary>The file, brought here if need be; null when it cannot be had now.</summary>
    public Task<string?> Get(string url)
    {
        var file = StateOf(url);
        file.Wishes++;
        return file.Coming is { } coming && (file.Path is not null || !coming.IsCompleted) ? coming : file.Coming = Bring(url, file);
    }

    public void Dispose() => isStopped = true;

    private State StateOf(string url) => files.TryGetValue(url, out var known) ? known : files[url] = new State();

    private async Task<string?> Bring(string url, State file)
    {
        if (isStopped) return null;
        if (freePlaces > 0) freePlaces--;
        else await Queue(file);
        var arrived = await Bring(assets, url);
        GiveUpPlace();
        if (!arrived.IsSuccessful)
        {
            Log.Info($"Could not download asset {url} with error {arrived.Error} status code {arrived.StatusCode}");
            file.NextTry = time.GetUtcNow() + FirstPause * (1 << Math.Min(file.Failures++, 6));
        }

        return file.Path = arrived.Path;
    }

    private Task Queue(State file)
    {
        waiting.Add(file);
        return (file.Turn = new()).Task;
    }

    private void GiveUpPlace()
    {
        if (isStopped) return;
        if (waiting.MaxBy(static file => file.Wishes) is not { } next)
        {
            freePlaces++;
            return;
        }

        waiting.Remove(next);
        next.Turn!.SetResult();
    }

    private sealed class State
    {
        public string? Path { get; set; }

        public Task<string?>? Coming { get; set; }

        /// <summary>Ends when there is a place for it.</summary>
        public TaskCompletionSource? Turn { get; set; }

        /// <summary>How often somebody has asked for it.</summary>
        public int Wishes { get; set; }

        public int Failures { get; set; }

        public DateTimeOffset NextTry { get; set; }
    }
}
