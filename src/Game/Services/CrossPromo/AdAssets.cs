using Ostrel.Game.Services.Core.Assets;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>The files of all tales: a few at a time are brought here, each once. One that failed is tried again later.</summary>
public sealed class AdAssets(IAssetsService assets, int maximumActiveDownloads, TimeProvider time) : IDisposable
{
    /// <summary>A tale's file never changes: a new one has another address.</summary>
    private const uint ResourceVersion = 1;

    private static readonly TimeSpan FirstPause = TimeSpan.FromSeconds(10);

    private readonly Dictionary<string, State> files = [];
    private readonly SemaphoreSlim places = new(maximumActiveDownloads);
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
        return file.Coming is { } coming && (file.Path is not null || !coming.IsCompleted) ? coming : file.Coming = Bring(url, file);
    }

    public void Dispose()
    {
        isStopped = true;
        places.Dispose();
    }

    private State StateOf(string url) => files.TryGetValue(url, out var known) ? known : files[url] = new State();

    private async Task<string?> Bring(string url, State file)
    {
        if (isStopped) return null;
        await places.WaitAsync();
        var arrived = await Bring(assets, url);
        if (!isStopped) places.Release();
        if (!arrived.IsSuccessful)
        {
            Log.Info($"Could not download asset {url} with error {arrived.Error} status code {arrived.StatusCode}");
            file.NextTry = time.GetUtcNow() + FirstPause * (1 << Math.Min(file.Failures++, 6));
        }

        return file.Path = arrived.Path;
    }

    private sealed class State
    {
        public string? Path { get; set; }

        public Task<string?>? Coming { get; set; }

        public int Failures { get; set; }

        public DateTimeOffset NextTry { get; set; }
    }
}
