/*
 * Starts a request for a picture or bundle and hands it back while its file may still be coming.
 * Each extension method pairs a new request with the matching download of the assets service, and
 * Begin joins the two. A configured bundle that is already open skips the download.
 */
using Ostrel.Frame.Resources.Bundles;

namespace Ostrel.Game.Services.Core.Assets;

/// <summary>Pictures and bundles from servers, ready for use.</summary>
public static class AssetsResourcesLoader
{
    public static TextureRequest LoadTexture(this IAssetsService assets, SpriteLibrary sprites, string resource, string? variant = null) =>
        Begin(new TextureRequest(sprites, resource), progress => assets.DownloadResource(resource, variant, progress));

    public static TextureRequest LoadTemporaryTexture(this IAssetsService assets, SpriteLibrary sprites, string url, uint version) =>
        Begin(new TextureRequest(sprites, url), progress => assets.DownloadTemporaryResource(url, version, progress));

    public static BundleRequest LoadBundle(this IAssetsService assets, string resource, string? variant = null)
    {
        if (assets.FindVariant(resource, variant).ResourceName is not { Length: > 0 } name) name = resource;
        if (AssetBundle.Share(name) is not { } open) return Begin(new BundleRequest(name), progress => assets.DownloadResource(resource, variant, progress));
        Log.Info(() => $"Loading asset bundle \"{name}\" from memory...");
        var request = new BundleRequest(name, open);
        // The path may be empty because a request that holds an open bundle never reads it.
        Exceptions.Watch(request.LoadFromFile(""));
        return request;
    }

    public static BundleRequest LoadTemporaryBundle(this IAssetsService assets, string url, uint version) =>
        Begin(new BundleRequest(url), progress => assets.DownloadTemporaryResource(url, version, progress));

    private static T Begin<T>(T request, Func<IProgress<float>, Task<AssetFile>> download) where T : AssetRequest
    {
        // The request is itself the download's progress listener. AssetsService throws for an
        // unknown resource during this call, so that error reaches the caller, not the request.
        Exceptions.Watch(request.Load(download(request)));
        return request;
    }
}
