/*
 * Turns a type into a case-insensitive table of named setters through reflection, so that a
 * template can fill in an object by member names. The table is built once per type, on first
 * request, and shared from then on. A caller gets it by type, creates an instance, looks up a name
 * and sets the value through the entry found.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Ostrel.Engine.Templates;

/// <summary>What a template can set on a type: its public fields, properties and events, found without regard to case.</summary>
internal sealed class AuthoredType
{
    private static readonly ConcurrentDictionary<Type, AuthoredType> Known = new();

    private readonly Dictionary<string, AuthoredField> fields = new(StringComparer.OrdinalIgnoreCase);

    private AuthoredType(Type type)
    {
        Type = type;
        const BindingFlags shown = BindingFlags.Public | BindingFlags.Instance;
        foreach (var field in type.GetFields(shown))
        {
            // Readonly fields are left out.
            if (!field.IsInitOnly) fields[field.Name] = new AuthoredField(field, field.FieldType, field.SetValue);
        }

        foreach (var property in type.GetProperties(shown))
        {
            // Only a public setter counts, init accessors included; indexers are skipped because
            // they need arguments besides the value.
            if (property.GetSetMethod() is not { } setter || property.GetIndexParameters().Length > 0) continue;
            // Of what Component itself declares, only Enabled can be set; properties declared in
            // derived types pass.
            if (property.DeclaringType == typeof(Component) && property.Name != nameof(Component.Enabled)) continue;
            var invoker = MethodInvoker.Create(setter);
            // TryAdd keeps an earlier entry, so a field "speed" wins over a property "Speed".
            fields.TryAdd(property.Name, new AuthoredField(property, property.PropertyType, (thing, value) => invoker.Invoke(thing, value)));
        }

        foreach (var happening in type.GetEvents(shown))
        {
            // Setting an event adds a handler and leaves those already there.
            fields.TryAdd(happening.Name, new AuthoredField(happening, happening.EventHandlerType!, (thing, value) => happening.AddEventHandler(thing, (Delegate)value!)));
        }
    }

    public Type Type { get; }

    public IReadOnlyCollection<AuthoredField> Fields => fields.Values;

    public static AuthoredType Of(Type type) => Known.GetOrAdd(type, static type => new AuthoredType(type));

    public AuthoredField? Find(string name) => fields.GetValueOrDefault(name);

    public object Create() => Activator.CreateInstance(Type)!;
}

internal sealed class AuthoredField(MemberInfo member, Type type, Action<object, object?> set)
{
    public string Name => member.Name;

    public Type Type => type;

    public void Set(object thing, object? value) => set(thing, value);

    /// <summary>Whether the code counts on a value being there: its type is not marked with a question mark.</summary>
    public bool IsNeeded()
    {
        // Events and types compiled without nullable annotations give false; a plain int gives
        // true, an int? false.
        var nullability = new NullabilityInfoContext();
        return member switch
        {
            FieldInfo field => nullability.Create(field).WriteState,
            PropertyInfo property => nullability.Create(property).WriteState,
            _ => NullabilityState.Nullable,
        } == NullabilityState.NotNull;
    }
}
