/*
 * Keeps sprites in memory under names that are compared exactly. A taken name is free again only
 * after Remove or Clear, so exchanging a sprite takes Remove and then Cache.
 */
namespace Ostrel.Frame.Resources;

/// <summary>Sprites by name.</summary>
public interface ISpriteCache
{
    /// <summary>The first sprite of a name stays.</summary>
    void Cache(string name, Sprite sprite);

    void Remove(string name);

    void Clear();

    Sprite? Get(string name);

    bool Exists(string name);
}

public sealed class SpriteCache : ISpriteCache
{
    private readonly Dictionary<string, Sprite> cache = [];

    public int Count => cache.Count;

    public void Cache(string name, Sprite sprite) => cache.TryAdd(name, sprite);

    public void Remove(string name) => cache.Remove(name);

    public void Clear() => cache.Clear();

    /// <summary>
    /// Null for an unknown name, so there is no need to ask Exists first.
    /// </summary>
    public Sprite? Get(string name) => cache.GetValueOrDefault(name);

    public bool Exists(string name) => cache.ContainsKey(name);
}
