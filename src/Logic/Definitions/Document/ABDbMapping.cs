using System.Text.Json.Serialization.Metadata;

namespace Ostrel.Logic.Definitions.Document;

/// <summary>A redirect of a column: the path to it and the name to read instead.</summary>
public sealed class ABRemap
{
    public string Path { get; set; } = "";
    public string Replacement { get; set; } = "";
}

/// <summary>
/// Reads variants of columns in place of the standard ones. A path walks the document: "Missions/*/EnrageTimer" is that
/// member of every mission.
/// </summary>
public sealed class ABDbMapping
{
    /// <summary>By record type: member name to the name read instead.</summary>
    public Dictionary<Type, Dictionary<string, string>> ResolverMap { get; set; } = [];

    public ABDbMapping(IEnumerable<KeyValuePair<string, string>> remaps)
    {
        foreach (var (path, replacement) in remaps)
        {
            var parts = path.Split('/');
            var type = GetTokenType(parts);
            if (type == typeof(IgnoredType)) Console.WriteLine($"Type {type} found for remap {path}");
            if (!ResolverMap.TryGetValue(type, out var names)) ResolverMap[type] = names = [];
            names[parts[^1]] = replacement;
        }
    }

    /// <summary>The record that the path's last part is a member of.</summary>
    public static Type GetTokenType(IReadOnlyList<string> parts)
    {
        var type = typeof(JsonDb);
        for (var i = 0; i < parts.Count - 1; i++)
        {
            if (parts[i] == "*")
            {
                type = type.GetGenericArguments() switch
                {
                    [] => typeof(IgnoredType),
                    [var element] => element,
                    [_, var value] => value,
                    _ => type,
                };
            }
            else if (parts[i + 1] == "*" && type.GetProperty(parts[i]) is { } member)
            {
                type = member.PropertyType;
            }
        }
        return type;
    }

    /// <summary>Renames the mapped members of a record before the reader uses it.</summary>
    public void Apply(JsonTypeInfo type)
    {
        if (!ResolverMap.TryGetValue(type.Type, out var names)) return;
        foreach (var property in type.Properties)
            if (names.TryGetValue(property.Name, out var replacement)) property.Name = replacement;
    }

    /// <summary>Stands for a path that leads to no record.</summary>
    public sealed class IgnoredType;
}
