namespace Ostrel.Game.Resources;

/// <summary>Content that would be fetched after the game. This game comes whole: there is never anything to fetch or to unload.</summary>
public sealed class AssetBundles
{
    public IReadOnlyList<string> GetAssetBundlesForUpdate() => [];

    public void UnloadBundle(string name, bool unloadAllLoadedObjects)
    {
    }
}
