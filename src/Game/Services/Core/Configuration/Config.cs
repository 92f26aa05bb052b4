namespace Ostrel.Game.Services.Core.Configuration;

/// <summary>Part of the configuration, read by the service that it is for. A patch changes the object in place.</summary>
public abstract class ConfigNode
{
    /// <summary>The server has changed what stands here.</summary>
    public event Action? UpdatedExternally;

    internal void OnContentExternallyUpdated() => UpdatedExternally?.Invoke();
}

/// <summary>The key under which a node stands.</summary>
public interface IKeyedNode
{
    static abstract string ConfigKey { get; }
}

/// <summary>The services' whole configuration. What it lacks has its default value.</summary>
public sealed class Config(PropertyTree tree, Json? json = null)
{
    private readonly Json json = json ?? Json.Plain;

    /// <summary>As it came with the game: what a patch says wrongly stays so.</summary>
    private readonly PropertyTree shipped = (PropertyTree)tree.Copy();

    private readonly Dictionary<string, (ConfigNode Node, Action Refresh)> nodes = [];

    public PropertyTree Tree => tree;

    /// <summary>A damaged text is an empty configuration: every service takes its default values.</summary>
    public static Config Read(string text)
    {
        try
        {
            return new Config(PropertyTree.FromJson(text));
        }
        catch (InvalidJsonFormatException error)
        {
            Log.Error($"Corrupted config file. Check config.json. {error.Message}");
            return new Config(new PropertyTree());
        }
    }

    /// <summary>The same object for every reader.</summary>
    public T GetConfigNode<T>() where T : ConfigNode, IKeyedNode, new()
    {
        if (nodes.TryGetValue(T.ConfigKey, out var known)) return (T)known.Node;
        var node = Read<T>(T.ConfigKey);
        nodes[T.ConfigKey] = (node, () => CopyTo(node, Read<T>(T.ConfigKey)));
        return node;
    }

    /// <summary>Takes over a patch, and tells the readers of every part that it touches.</summary>
    public void Update(PropertyTree patch)
    {
        tree.Update(patch);
        foreach (var key in patch.Children.Keys)
        {
            if (!nodes.TryGetValue(key, out var known)) continue;
            known.Refresh();
            known.Node.OnContentExternallyUpdated();
        }
    }

    private static void CopyTo<T>(T node, T fresh)
    {
        foreach (var property in typeof(T).GetProperties())
        {
            if (property is { CanRead: true, SetMethod.IsPublic: true }) property.SetValue(node, property.GetValue(fresh));
        }
    }

    private T Read<T>(string key) where T : class, new()
    {
        if (tree.FindTree(key) is not { } part) return new T();
        return json.DeserializeFromPropertyTree(part, shipped.FindTree(key) is { } own ? json.DeserializeFromPropertyTree<T>(own) : null);
    }
}
