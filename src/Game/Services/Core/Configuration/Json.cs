/*
 * Maps objects to a PropertyTree and back by reflection, with PropertiesOf deciding for both
 * directions which properties count and under which names. Writing goes through Write, which calls
 * itself for each nested value. Reading starts with an object fresh from its constructor, and Fill
 * hands each node found to TryRead, which uses ReadTree for trees and Convert for single values.
 * TryRead also catches what does not fit, so a bad value costs only itself and not the object
 * around it. Alongside the tree runs an optional known object, from which the matching old value
 * is taken in such a case.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Text.Json.Serialization;

namespace Ostrel.Game.Services.Core.Configuration;

/// <summary>
/// Objects as JSON and back: public properties by name, whatever the case. What does not fit is reported and left out. A
/// property declared as an interface or abstract class names the type of its value; only known types are made from a name.
/// </summary>
/// <param name="knownTypes">What a name in JSON may stand for.</param>
public sealed class Json(IReadOnlyDictionary<string, Type>? knownTypes = null)
{
    private const string InstanceType = "core_InstanceType";

    /// <summary>For records that hold nothing abstract.</summary>
    public static Json Plain { get; } = new();

    public string SerializeToString(object value) => SerializeToPropertyTree(value).ToJson();

    /// <summary>
    /// The root has to become a tree, so a string or number ends in the ArgumentException. It is
    /// passed with its own runtime type, which is never abstract, so no type name is written for
    /// the root.
    /// </summary>
    public PropertyTree SerializeToPropertyTree(object value) =>
        Write(value, value.GetType()) as PropertyTree ?? throw new ArgumentException($"A {value.GetType().Name} is no object.");

    /// <exception cref="InvalidJsonFormatException">The text is no JSON.</exception>
    public T DeserializeFromString<T>(string text) where T : class, new() => DeserializeFromPropertyTree<T>(PropertyTree.FromJson(text));

    /// <summary>What the tree does not say stays as the constructor leaves it.</summary>
    /// <param name="tree">The object's values.</param>
    /// <param name="known">Has the values that hold where the tree says something that does not fit.</param>
    public T DeserializeFromPropertyTree<T>(PropertyTree tree, T? known = null) where T : class, new()
    {
        var made = new T();
        Fill(made, tree, known);
        return made;
    }

    /// <summary>
    /// A property without a public setter is passed over in both directions. Without a
    /// JsonPropertyName only the first letter is lowered, so PatienceForEach becomes
    /// patienceForEach.
    /// </summary>
    private static IEnumerable<(string Name, PropertyInfo Property)> PropertiesOf(Type type) =>
        from property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance)
        where property is { CanRead: true, SetMethod.IsPublic: true } && property.GetIndexParameters().Length == 0
            && property.GetCustomAttribute<JsonIgnoreAttribute>() is null
        let name = property.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? char.ToLowerInvariant(property.Name[0]) + property.Name[1..]
        select (name, property);

    private static bool IsAbstract(Type type) => type.IsAbstract || type.IsInterface;

    /// <summary>
    /// Arrays and exactly List&lt;&gt; count as lists; for another type the result is null and
    /// reading goes on to treat it as a map or an object.
    /// </summary>
    private static Type? ElementOf(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    private static Type? ValueOf(Type type) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>) && type.GetGenericArguments() is [var key, var value] && key == typeof(string)
            ? value
            : null;

    /// <summary>
    /// Finds the old value that belongs to a child: by key in a map, by index in a list. Null means
    /// there is nothing to fall back on.
    /// </summary>
    private static object? Inside(object? known, string key) => known switch
    {
        IDictionary map => map[key],
        IList list when int.TryParse(key, CultureInfo.InvariantCulture, out var index) && index < list.Count => list[index],
        _ => null,
    };

    private void Fill(object target, PropertyTree tree, object? known)
    {
        foreach (var (name, property) in PropertiesOf(target.GetType()))
        {
            // The exact name wins; only without it are the keys searched regardless of case.
            var node = tree[name] ?? tree.Children.FirstOrDefault(child => child.Key.Equals(name, StringComparison.OrdinalIgnoreCase)).Value;
            if (node is not null && TryRead(node, property.PropertyType, name, known is null ? null : property.GetValue(known), out var value)) property.SetValue(target, value);
        }
    }

    /// <summary>
    /// False means the caller must leave the value out: a property then keeps what its constructor
    /// gave it, and a list or map gets no entry.
    /// </summary>
    private bool TryRead(PropertyNode node, Type type, string name, object? known, out object? value)
    {
        value = null;

        // A patch that is taken back leaves a null where nothing was.
        if (node is JsonProperty { IsNull: true }) return false;
        try
        {
            // A nullable type is unwrapped first, because the conversion works on the type beneath
            // it.
            value = node is PropertyTree tree ? ReadTree(tree, type, name, known) : Convert((JsonProperty)node, Nullable.GetUnderlyingType(type) ?? type);
            return true;
        }
        catch (Exception error) when (error is FormatException or OverflowException or InvalidCastException or ArgumentException)
        {
            Log.Warning($"Can't parse and match type for field: {name} with value '{(node as JsonProperty)?.Value ?? "{…}"}'");
            // The fallback is the known instance itself, not a copy, so both objects then share
            // it.
            value = known;
            return known is not null;
        }
    }

    private object ReadTree(PropertyTree tree, Type type, string name, object? known)
    {
        if (ElementOf(type) is { } element)
        {
            // Items that do not fit are dropped and later ones move up. Reading 1, x, 3 as
            // integers gives 1, 3 without a known list, but 1, 8, 3 when the known one is 7, 8, 9.
            // The items are gathered first because an array needs its length when it is made.
            var items = tree.Children.Select(child => (Fits: TryRead(child.Value, element, name, Inside(known, child.Key), out var item), Item: item)).Where(read => read.Fits).ToArray();
            var list = type.IsArray ? Array.CreateInstance(element, items.Length) : (IList)Activator.CreateInstance(type)!;
            for (var i = 0; i < items.Length; i++)
            {
                if (type.IsArray) list[i] = items[i].Item;
                else list.Add(items[i].Item);
            }

            return list;
        }

        if (ValueOf(type) is { } entry)
        {
            var map = (IDictionary)Activator.CreateInstance(type)!;
            foreach (var (key, node) in tree.Children)
            {
                if (TryRead(node, entry, key, Inside(known, key), out var value)) map[key] = value;
            }

            return map;
        }

        // Thrown for TryRead to catch, which then reports the field and falls back like for any
        // other misfit.
        if (type.IsPrimitive || type == typeof(string) || type.IsEnum) throw new FormatException("This is no single value.");
        var made = Activator.CreateInstance(InstanceTypeOf(tree, type))!;
        // Properties of one type cannot be read from an object of another, so known values help
        // only when both have exactly the same type.
        Fill(made, tree, known?.GetType() == made.GetType() ? known : null);
        return made;
    }

    /// <summary>
    /// A name in the tree is honoured even where the declared type is concrete, but it must be
    /// among the known types and assignable to the declared one. Without a name a concrete type
    /// stands for itself.
    /// </summary>
    private Type InstanceTypeOf(PropertyTree tree, Type declared)
    {
        if (tree[InstanceType] is not JsonProperty name)
            return IsAbstract(declared) ? throw new FormatException($"It does not say which {declared.Name} it is.") : declared;
        return knownTypes?.GetValueOrDefault(name.Value) is { } type && type.IsAssignableTo(declared) ? type : throw new FormatException($"There is no {declared.Name} of the name {name}.");
    }

    /// <summary>
    /// Works from the text alone and ignores which kind of JSON value it was, so both 5 and "5" fit
    /// a number or a string. The invariant culture keeps 1.5 the same on every device. Text that
    /// cannot be converted throws, for example 300 for a byte, and TryRead handles it.
    /// </summary>
    private static object Convert(JsonProperty property, Type type)
    {
        var text = property.Value;
        if (type == typeof(string)) return text;
        if (type.IsEnum) return Enum.Parse(type, text, ignoreCase: true);
        if (type == typeof(TimeSpan)) return TimeSpan.ParseExact(text, "c", CultureInfo.InvariantCulture);
        if (type == typeof(DateTime)) return DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);
        return ((IConvertible)text).ToType(type, CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// The declared type matters only for objects: if it is abstract, the name of the actual type
    /// goes in first, so that InstanceTypeOf can find it again.
    /// </summary>
    private PropertyNode Write(object? value, Type declared)
    {
        switch (value)
        {
            case null: return JsonProperty.Null;
            case string text: return new JsonProperty(text);
            case bool flag: return new JsonProperty(flag ? "true" : "false", JsonObjectType.Boolean);
            // TimeSpan's plain text form is the same "c" format that Convert demands.
            case Enum or TimeSpan: return new JsonProperty(value.ToString()!);
            case DateTime time: return new JsonProperty(time.ToString("s", CultureInfo.InvariantCulture));
            case IFormattable number when value.GetType().IsPrimitive || value is decimal:
                return new JsonProperty(number.ToString(null, CultureInfo.InvariantCulture), JsonObjectType.Number);
        }

        var tree = new PropertyTree(hasSequentialLayout: value is IList);
        switch (value)
        {
            case IDictionary map:
                foreach (DictionaryEntry entry in map) tree[$"{entry.Key}"] = Write(entry.Value, typeof(object));
                break;
            case IList list:
                // Indexes serve as keys, as they do when JsonParser reads an array. The element
                // type is passed on so that items of a list of interfaces get their type names.
                for (var i = 0; i < list.Count; i++) tree[i.ToString(CultureInfo.InvariantCulture)] = Write(list[i], ElementOf(value.GetType()) ?? typeof(object));
                break;
            default:
                if (IsAbstract(declared)) tree[InstanceType] = new JsonProperty(NameOf(value.GetType()));
                foreach (var (name, property) in PropertiesOf(value.GetType())) tree[name] = Write(property.GetValue(value), property.PropertyType);
                break;
        }

        return tree;
    }

    /// <summary>
    /// Refuses to write a type that is not registered, since InstanceTypeOf could not turn it back
    /// into an object.
    /// </summary>
    private string NameOf(Type type) => knownTypes?.FirstOrDefault(known => known.Value == type).Key ?? throw new ArgumentException($"{type.Name} has no name that could be read again.");
}
