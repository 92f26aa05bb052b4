using System.Text;

namespace Ostrel.Game.Services.Core.Configuration;

/// <summary>What a value was in JSON. It is kept as text all the same.</summary>
public enum JsonObjectType
{
    String = 0,
    Object = 1,
    Number = 2,
    Boolean = 3,
    Array = 4,
    Null = 5,
}

/// <summary>Something under a key: a value or a whole tree.</summary>
public abstract class PropertyNode;

/// <summary>A single value.</summary>
public sealed class JsonProperty(string value, JsonObjectType type = JsonObjectType.String) : PropertyNode
{
    public static JsonProperty Null => new("null", JsonObjectType.Null);

    public string Value => value;

    public JsonObjectType ObjectType => type;

    public bool IsNull => value == "null" && type != JsonObjectType.String;

    public override string ToString() => value;
}

/// <summary>A JSON object or array that can be changed, and changed back. The keys of an array are its indexes.</summary>
public sealed class PropertyTree(bool hasSequentialLayout = false) : PropertyNode
{
    private readonly OrderedDictionary<string, PropertyNode> children = [];

    public bool HasSequentialLayout { get; private set; } = hasSequentialLayout;

    public IReadOnlyDictionary<string, PropertyNode> Children => children;

    public PropertyNode? this[string key]
    {
        get => children.GetValueOrDefault(key);
        set => children[key] = value!;
    }

    /// <exception cref="InvalidJsonFormatException">The text is no JSON object or array.</exception>
    public static PropertyTree FromJson(string text) => new JsonParser(text).Parse();

    /// <summary>
    /// What undoes a patch: in its shape, each value as <paramref name="first"/> has it, else as <paramref name="second"/>
    /// has it, else null.
    /// </summary>
    public static PropertyTree ThreeWayMerge(PropertyTree source, PropertyTree? first, PropertyTree? second)
    {
        var result = new PropertyTree(source.HasSequentialLayout);
        foreach (var (key, node) in source.children)
        {
            var (before, now) = (first?[key], second?[key]);
            switch (node, before ?? now)
            {
                case (PropertyTree tree, PropertyTree):
                    result[key] = ThreeWayMerge(tree, before as PropertyTree, now as PropertyTree);
                    break;
                case (JsonProperty { IsNull: false }, PropertyTree):
                    // Update refuses to do this, so nothing is to be undone.
                    break;
                case (JsonProperty, { } known):
                    result[key] = known.Copy();
                    break;
                default:
                    result[key] = JsonProperty.Null;
                    break;
            }
        }

        return result;
    }

    /// <summary>The value or tree at a path such as "servicesFacade/waitForRemoteConfig".</summary>
    public PropertyNode? Find(string path)
    {
        PropertyNode? at = this;
        foreach (var key in path.Split('/')) at = (at as PropertyTree)?[key];
        return at;
    }

    public PropertyTree? FindTree(string path) => Find(path) as PropertyTree;

    /// <summary>Takes over what the patch says and keeps the rest. A null removes a tree; any other value leaves it alone.</summary>
    public void Update(PropertyTree patch)
    {
        foreach (var (key, node) in patch.children)
        {
            switch (node, this[key])
            {
                case (PropertyTree changes, PropertyTree tree):
                    tree.Update(changes);
                    break;
                case (JsonProperty { IsNull: false }, PropertyTree):
                    Log.Warning("The change from PropertyTree to Property is not supported for values other than 'null'!");
                    break;
                default:
                    this[key] = node.Copy();
                    break;
            }
        }
    }

    public string ToJson()
    {
        var text = new StringBuilder();
        JsonWriter.Write(text, this);
        return text.ToString();
    }
}

internal static class PropertyNodes
{
    public static PropertyNode Copy(this PropertyNode node)
    {
        if (node is not PropertyTree tree) return node;
        var copy = new PropertyTree(tree.HasSequentialLayout);
        foreach (var (key, child) in tree.Children) copy[key] = child.Copy();
        return copy;
    }
}
