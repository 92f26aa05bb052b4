using Ostrel.Engine.Templates;

namespace Ostrel.Frame.Resources;

/// <summary>Templates under the names that their users gave them. Names are compared exactly, and without regard to case when clearing.</summary>
public sealed class ResourceCache(IResourceManager resources, Component owner)
{
    private readonly Dictionary<string, Template> cache = [];

    public Template? Get(string name) => cache.GetValueOrDefault(name);

    public List<string> GetKeys() => [.. cache.Keys];

    public Template Cache(string name, Template template) => cache[name] = template;

    /// <summary>Takes in the template of that path; null when there is none.</summary>
    public Template? Cache(string path) => Get(path) ?? (resources.LoadTemplate(path) is { } template ? Cache(path, template) : null);

    /// <summary>Like <see cref="Cache(string)"/>; a missing template is never reported.</summary>
    public IEnumerator<Wait> CacheAsync(string path, Action<Template>? onFinished)
    {
        if (Get(path) is null) yield return Wait.For(owner.StartTask(resources.LoadTemplate(path, Keep, localAsync: false)));
        if (Get(path) is { } template) onFinished?.Invoke(template);

        void Keep(Template? loaded)
        {
            if (loaded is not null) Cache(path, loaded);
        }
    }

    /// <summary>Drops everything whose name contains none of these texts.</summary>
    public void Clear(IReadOnlyList<string>? keepList = null)
    {
        foreach (var name in GetKeys())
        {
            if (keepList is null || !keepList.Any(kept => name.Contains(kept, StringComparison.OrdinalIgnoreCase))) cache.Remove(name);
        }
    }

    public bool Clear(string id) =>
        cache.Keys.FirstOrDefault(name => name.Equals(id, StringComparison.OrdinalIgnoreCase)) is { } found && cache.Remove(found);
}
