using System.Reflection;

namespace Ostrel.Game.Services;

/// <summary>What a type was called before. An older server's configuration may still say so.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class FormerlyKnownAsAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>Types as configurations name them.</summary>
public static class ReflectionUtility
{
    private static readonly Lazy<Dictionary<string, string>> FormerTypeNames = new(static () => new(
        from type in typeof(ReflectionUtility).Assembly.GetTypes()
        from former in type.GetCustomAttributes<FormerlyKnownAsAttribute>(inherit: false)
        select KeyValuePair.Create(former.Name, type.Name)));

    /// <summary>For types that cannot say it themselves.</summary>
    public static void AddFormerTypeName(string former, string current) => FormerTypeNames.Value[former] = current;

    /// <summary>What is known by the name of a type, or by one that the type had before.</summary>
    public static T? FindIncludingFormerNames<T>(this IReadOnlyDictionary<string, T> known, string typeName) where T : class =>
        known.GetValueOrDefault(typeName) ?? known.GetValueOrDefault(FormerTypeNames.Value.GetValueOrDefault(typeName, ""));
}
