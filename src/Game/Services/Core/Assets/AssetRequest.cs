using System.Text;
using Ostrel.Frame.Resources.Bundles;

namespace Ostrel.Game.Services.Core.Assets;

public enum AssetRequestState
{
    Idle = 0,
    Downloading = 1,
    Loading = 2,
}

/// <summary>An asset on its way: its file comes, then it is opened. It ends once, and throws nothing.</summary>
public abstract class AssetRequest : IProgress<float>
{
    public event Action<AssetRequest>? ProgressUpdated;

    public event Action<AssetRequest>? Finished;

    public AssetRequestState State { get; private set; }

    public bool IsDone { get; private set; }

    public bool IsSuccessful => IsDone && StatusCode == AssetsRequestStatusCode.Success;

    /// <summary>One of <see cref="AssetsRequestStatusCode"/>.</summary>
    public int StatusCode { get; private set; }

    public string? Error { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Said when the file is not what it should be.</summary>
    protected abstract string CannotBeLoaded { get; }

    public void Report(float value)
    {
        if (IsDone) return;
        Progress = value;
        ProgressUpdated?.Invoke(this);
    }

    /// <summary>Waits for a file no longer. It still comes for whoever asks next.</summary>
    public void CancelDownload()
    {
        if (State == AssetRequestState.Downloading) Finish(AssetsRequestStatusCode.ClientClosedRequest);
        else Log.Warning("Cannot cancel request which is currently not downloading file.");
    }

    public async Task Load(Task<AssetFile> coming)
    {
        State = AssetRequestState.Downloading;

        // Whoever has asked can still begin to listen.
        await Task.Yield();
        var file = await coming;
        if (IsDone) return;
        if (file.Path is { } path) await LoadFromFile(path);
        else Finish(file.StatusCode, file.Error);
    }

    public async Task LoadFromFile(string path)
    {
        State = AssetRequestState.Loading;
        try
        {
            if (await Open(path)) Finish(AssetsRequestStatusCode.Success);
            else Finish(AssetsRequestStatusCode.ResourceLoadFailed, CannotBeLoaded);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Finish(AssetsRequestStatusCode.ResourceLoadFailed, $"{CannotBeLoaded} {error.Message}");
        }
    }

    /// <returns>Whether the file is what was asked for.</returns>
    protected abstract Task<bool> Open(string path);

    private void Finish(int status, string? error = null)
    {
        StatusCode = status;
        if (status != AssetsRequestStatusCode.Success) Log.Warning($"Asset request finished with an error: \"{Error = error ?? AssetsRequestStatusCode.GetMessage(status)}\".");
        Report(1);
        (IsDone, State) = (true, AssetRequestState.Idle);
        Finished?.Invoke(this);
    }
}

/// <summary>A picture: PNG, JPEG or a drawing.</summary>
/// <param name="sprites">Make it.</param>
/// <param name="name">For the log.</param>
public sealed class TextureRequest(SpriteLibrary sprites, string name) : AssetRequest
{
    public Sprite? LoadedTexture { get; private set; }

    protected override string CannotBeLoaded => "Requested texture cannot be loaded. Make sure it is encoded as jpg or png.";

    protected override async Task<bool> Open(string path)
    {
        var file = await File.ReadAllBytesAsync(path);
        LoadedTexture = sprites.FromFile(name, file) ?? sprites.FromDrawing(name, Encoding.UTF8.GetString(file));
        return LoadedTexture is not null;
    }
}

/// <summary>Files packed into one. Whoever has asked for it disposes of it.</summary>
/// <param name="name">Its own.</param>
/// <param name="open">It need not be opened: others use it already.</param>
public sealed class BundleRequest(string name, AssetBundle? open = null) : AssetRequest
{
    public AssetBundle? Bundle { get; private set; }

    protected override string CannotBeLoaded => "Requested asset bundle cannot be loaded.";

    protected override async Task<bool> Open(string path)
    {
        Bundle = await Task.Run(() => open ?? new AssetBundle(name, path));
        return true;
    }
}
