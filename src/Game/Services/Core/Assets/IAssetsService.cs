namespace Ostrel.Game.Services.Core.Assets;

/// <summary>A file that was asked for.</summary>
/// <param name="Path">On this device; null after a failure.</param>
/// <param name="StatusCode">One of <see cref="AssetsRequestStatusCode"/>.</param>
/// <param name="Error">What went wrong.</param>
public sealed record AssetFile(string? Path, int StatusCode = AssetsRequestStatusCode.Success, string? Error = null)
{
    public bool IsSuccessful => Path is not null;

    public static AssetFile Failed(int status, string? error = null) => new(null, status, error ?? AssetsRequestStatusCode.GetMessage(status));
}

/// <summary>
/// Files that come from servers and stay on this device: resources by the name that the configuration gives them, others by
/// their address. Who asks for what is on its way waits for the same transfer. Nothing here throws for a failed transfer.
/// </summary>
public interface IAssetsService
{
    /// <summary>Resources with several variants are taken in this one, unless another is asked for.</summary>
    void AddDefaultVariant(string identifier);

    bool IsResourceUpToDate(string resource, string? variant = null);

    /// <summary>What the configuration says about it.</summary>
    AssetsResourceVariant FindVariant(string resource, string? variant = null);

    /// <summary>From the game's own files, this device or the server, whichever has it first.</summary>
    Task<AssetFile> DownloadResource(string resource, string? variant = null, IProgress<float>? progress = null);

    /// <summary>Ends the transfer for everybody who waits for it.</summary>
    void CancelDownload(string resource, string? variant = null);

    void DeleteCachedResource(string resource, string? variant = null);

    /// <param name="url">Over http or https; a path without a host lies on the game's server.</param>
    /// <param name="version">An older copy is replaced.</param>
    /// <param name="progress">From 0 to 1.</param>
    Task<AssetFile> DownloadTemporaryResource(string url, uint version, IProgress<float>? progress = null);

    bool IsTemporaryResourceUpToDate(string url, uint version);

    void DeleteTemporaryResource(string url);
}
