/*
 * Compiles the nodes of a template into the flat ObjectPlan array from which Template.Build makes
 * copies. Compile numbers all nodes before it plans any, since a field may point to an object
 * further down. Each written field goes through Read, which passes attributes to FromText and
 * elements to FromElement and turns their FormatException into a fault, so its message must name
 * what was expected. The outcome is an IValue, whose Make receives the objects of one copy and
 * picks those it refers to by index.
 */
using System.Collections;
using System.Reflection;
using System.Xml.Linq;
using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Templates;

/// <summary>Turns nodes into a plan: texts into values, names into places in the plan.</summary>
internal sealed class TemplateCompiler(TemplateLibrary library, Faults faults)
{
    /// <summary>
    /// A node's position here is its Index and its place in the plan. The list is not emptied, so
    /// one compiler serves one Compile.
    /// </summary>
    private readonly List<ObjectNode> nodes = [];

    public ObjectPlan[] Compile(ObjectNode root)
    {
        foreach (var node in root.Tree())
        {
            // A Scene keeps the Index -1, so its children get Parent -1 and stand at the top.
            if (node.Element.Name == "Scene") continue;
            node.Index = nodes.Count;
            nodes.Add(node);
        }

        // Template takes the first object it builds, so the plan must hold at least one.
        if (nodes.Count == 0)
        {
            faults.Add(root.Scope.File, root.Element, "holds no object");
            nodes.Add(TemplateReader.Broken(root.Element, root.Scope));
        }

        return [.. nodes.Select(Plan)];
    }

    /// <summary>A descendant by name or path "a/b": those named in the same file before those inside nested templates.</summary>
    public static ObjectNode? FindBelow(ObjectNode top, string path, Scope? scope = null)
    {
        var parts = path.Split('/');
        var below = top.Tree().ToList();
        // Only the first part is sought at every depth, top itself included; each further part
        // must be a direct child of the one before. For "List/Row" the first List found decides,
        // and the result is null when it has no child Row.
        var found = below.Find(node => node.Scope == (scope ?? top.Scope) && node.Name == parts[0])
            ?? below.Find(node => node.Name == parts[0]);
        foreach (var part in parts.Skip(1)) found = found?.Children.Find(child => child.Name == part);
        return found;
    }

    private ObjectPlan Plan(ObjectNode node) => new()
    {
        Name = node.Name,
        Tag = node.Tag,
        Layer = node.Layer ?? (node.IsRect ? ObjectLayers.UI : ObjectLayers.Default),
        IsActive = node.IsActive,
        IsRect = node.IsRect,
        KeepAcrossScenes = node.KeepAcrossScenes,
        Place = node.Place,
        Parent = node.Parent?.Index ?? -1,
        Components = [.. node.Components.Select(component => Plan(node, component))],
    };

    private ComponentPlan Plan(ObjectNode node, ComponentNode component)
    {
        var values = new List<(AuthoredField, IValue)>();
        if (component.Type.Type == typeof(BrokenPart)) return new ComponentPlan(component.Type, []);
        foreach (var field in component.Type.Fields)
        {
            if (component.Fields.TryGetValue(field, out var written))
            {
                // Names and parameters are looked up in the file that wrote the value, which may
                // be another than the component's own.
                var context = new Context(node, component.Element, written.Scope);
                // Null means that a fault was noted; the field is then not set and keeps what the
                // new component holds.
                if (Read(field.Type, written.Source, context) is { } value) values.Add((field, value));
            }
            else if (IsReference(field.Type) && !typeof(Delegate).IsAssignableFrom(field.Type))
            {
                // A field takes the object of its own name.
                var named = FindIn(component.Scope, field.Name);
                if (named is not null && Reference(field.Type, named) is { } reference) values.Add((field, reference));
                else if (field.IsNeeded()) faults.Add(component.Scope.File, component.Element, $"needs an object \"{field.Name}\"{Kind(field.Type)}");
            }
        }

        return new ComponentPlan(component.Type, [.. values]);
    }

    private static string Kind(Type type) => type == typeof(SceneObject) ? "" : $" with a {type.Name}";

    private static bool IsReference(Type type) =>
        type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || typeof(Transform).IsAssignableFrom(type);

    /// <summary>
    /// The exact name comes first, in the scope and then in nested templates; only then is case
    /// ignored, within the scope alone. So a field closeButton finds an object CloseButton, unless
    /// a nested one is called exactly closeButton.
    /// </summary>
    private static ObjectNode? FindIn(Scope scope, string name) =>
        FindBelow(scope.Root, name, scope)
        ?? scope.Root.Tree().FirstOrDefault(node => node.Scope == scope && node.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    private static IValue? Reference(Type type, ObjectNode node)
    {
        if (type == typeof(SceneObject)) return new ObjectReference(node.Index);
        if (typeof(Transform).IsAssignableFrom(type)) return new TransformReference(node.Index);
        // The object itself comes first, then those below it in document order; the first
        // component that fits is taken.
        foreach (var candidate in node.Tree())
        {
            var at = candidate.Components.FindIndex(component => type.IsAssignableFrom(component.Type.Type));
            if (at >= 0) return new ComponentReference(candidate.Index, at);
        }

        return null;
    }

    /// <summary>
    /// Items of a list element and parts of a record come through here one by one, so an unreadable
    /// one does not stop the others. Items of a comma text go straight to FromText, where one
    /// failure loses the whole list.
    /// </summary>
    private IValue? Read(Type type, XObject source, in Context context)
    {
        try
        {
            return source is XAttribute attribute
                ? FromText(type, context.Scope.Fill(attribute.Value), context)
                : FromElement(type, (XElement)source, context);
        }
        catch (FormatException error)
        {
            var name = source is XAttribute attribute ? attribute.Name.LocalName : ((XElement)source).Name.LocalName;
            faults.Add(context.Scope.File, source as XElement ?? context.Element, $"{name} cannot be read: expected {error.Message}");
            return type == typeof(Sprite) ? new Constant(library.Stage.Painter.Sprites.Placeholder) : null;
        }
    }

    private IValue FromText(Type type, string text, in Context context)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
        {
            if (text.Length == 0) return new Constant(null);
            type = inner;
        }

        if (library.LoaderOf(type) is { } load)
        {
            // Resources are loaded while compiling, and all copies share them. Loading a Template
            // does not compile it, so a file may name itself in a field.
            return text.Length == 0 ? new Constant(null) : new Constant(load(text) ?? throw new FormatException($"a {type.Name}, \"{text}\" does not exist"));
        }

        if (typeof(Delegate).IsAssignableFrom(type)) return Handler(type, text, context);
        if (IsReference(type))
        {
            if (text.Length == 0) return new Constant(null);
            var node = text == "." ? context.Node : FindIn(context.Scope, text);
            return (node is null ? null : Reference(type, node)) ?? throw new FormatException($"an object{Kind(type)}, there is no \"{text}\"");
        }

        if (ItemType(type) is { } item)
        {
            // "1, 2,,3" gives three items, and an empty text gives an empty list.
            var parts = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            var values = new IValue[parts.Length];
            for (var i = 0; i < parts.Length; i++) values[i] = FromText(item, parts[i], context);
            return new ListValue(type, item, values);
        }

        return ValueText.TryRead(type, text, out var value)
            ? new Constant(value)
            : throw new FormatException($"child elements for a {type.Name}");
    }

    private IValue FromElement(Type type, XElement element, in Context context)
    {
        // An element without children or attributes is read as the text it holds, trimmed because
        // that may stand on a line of its own.
        if (!element.HasElements && !element.HasAttributes) return FromText(type, context.Scope.Fill(element.Value.Trim()), context);
        if (ItemType(type) is { } item)
        {
            var values = new List<IValue>();
            foreach (var child in element.Elements())
            {
                if (Read(item, child, context) is { } value) values.Add(value);
            }

            return new ListValue(type, item, [.. values]);
        }

        return Record(Nullable.GetUnderlyingType(type) ?? type, element, context);
    }

    /// <summary>A value of several parts: through its constructor when it has one with names, else field by field.</summary>
    private RecordValue Record(Type type, XElement element, Context context)
    {
        if (type.IsAbstract || IsReference(type)) throw new FormatException($"a {type.Name} written as text");
        var written = element.Attributes().Cast<XObject>().Concat(element.Elements()).ToDictionary(NameOf, StringComparer.OrdinalIgnoreCase);
        // The public constructor with the most parameters is used, unless there is one without
        // any; then every part is set as a field. A struct that declares no constructor also
        // leaves null here.
        var constructor = type.GetConstructors().MaxBy(static constructor => constructor.GetParameters().Length);
        if (type.GetConstructor([]) is not null) constructor = null;
        // Parts that fill a parameter are removed, and ToArray makes this happen before the loop
        // below takes the rest as fields. For a record (int Min, int Max = 10), min="2" gives 2
        // and 10, while leaving out Min is a fault. An argument that cannot be read is passed as
        // null.
        var arguments = constructor?.GetParameters().Select(parameter =>
            written.Remove(parameter.Name!, out var source) ? Read(parameter.ParameterType, source, context) ?? new Constant(null)
            : parameter.HasDefaultValue ? new Constant(parameter.DefaultValue)
            : throw new FormatException($"\"{parameter.Name}\" in {element.Name.LocalName}")).ToArray();
        var authored = AuthoredType.Of(type);
        var fields = new List<(AuthoredField, IValue)>();
        foreach (var (name, source) in written)
        {
            if (authored.Find(name) is not { } field) throw new FormatException($"one of {string.Join(", ", authored.Fields.Select(static field => field.Name))}, not \"{name}\"");
            if (Read(field.Type, source, context) is { } value) fields.Add((field, value));
        }

        return new RecordValue(type, constructor, arguments ?? [], [.. fields]);

        static string NameOf(XObject source) => source is XAttribute attribute ? attribute.Name.LocalName : ((XElement)source).Name.LocalName;
    }

    /// <summary>"Close", "panel.Close" or "panel.Open(2)": an operation of a component on that object, or here and above.</summary>
    private HandlerValue Handler(Type type, string text, in Context context)
    {
        // "panel.Open(2)" splits into the object panel, the name Open and the argument 2. The
        // argument is cut off first, so that a dot inside it, as in 2.5, is not taken for the one
        // after the object.
        var argumentAt = text.IndexOf('(');
        var argument = argumentAt < 0 ? null : text[(argumentAt + 1)..].TrimEnd(')', ' ');
        var call = argumentAt < 0 ? text : text[..argumentAt];
        var dot = call.LastIndexOf('.');
        var name = call[(dot + 1)..];
        var start = dot < 0 ? context.Node : FindIn(context.Scope, call[..dot]);
        for (var node = start; node is not null; node = dot < 0 ? node.Parent : null)
        {
            for (var i = 0; i < node.Components.Count; i++)
            {
                // Without an argument the method must have as many parameters as the delegate,
                // with one exactly one. Empty parentheses count as an argument with empty text.
                var wanted = argument is null ? type.GetMethod("Invoke")!.GetParameters().Length : 1;
                var method = Array.Find(node.Components[i].Type.Type.GetMethods(), method => method.Name == name && method.GetParameters().Length == wanted);
                if (method is null) continue;
                var value = argument is null ? null : FromText(method.GetParameters()[0].ParameterType, argument, context);
                return new HandlerValue(type, new ComponentReference(node.Index, i), method, value);
            }
        }

        throw new FormatException($"an operation, no component has \"{text}\"");
    }

    /// <summary>
    /// Besides arrays this takes List&lt;T&gt; and the interfaces it fits, such as
    /// IReadOnlyList&lt;T&gt;; a dictionary gives null.
    /// </summary>
    private static Type? ItemType(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.IsAssignableFrom(typeof(List<>).MakeGenericType(type.GenericTypeArguments[..1])) ? type.GenericTypeArguments[0]
        : null;

    /// <summary>
    /// Node is where "." and operations without an object name start, Element gives faults their
    /// place, and Scope supplies the parameters and names.
    /// </summary>
    private readonly record struct Context(ObjectNode Node, XElement Element, Scope Scope);
}

internal sealed class ObjectPlan
{
    public required string Name { get; init; }

    public required string Tag { get; init; }

    public required int Layer { get; init; }

    public required bool IsActive { get; init; }

    public required bool IsRect { get; init; }

    public required bool KeepAcrossScenes { get; init; }

    public required Placement Place { get; init; }

    /// <summary>
    /// The parent's position in the plan, or -1 at the top. It must be lower than the object's own,
    /// because Template.Build looks the parent up among those already made.
    /// </summary>
    public required int Parent { get; init; }

    public required ComponentPlan[] Components { get; init; }
}

/// <summary>
/// Stands at the same position as its component on the made object; ComponentReference and
/// Template.Build count on that order.
/// </summary>
internal sealed record ComponentPlan(AuthoredType Type, (AuthoredField Field, IValue Value)[] Fields);

/// <summary>What a field gets in each new copy.</summary>
internal interface IValue
{
    /// <summary>
    /// Needs all objects of the copy with their components in place, in the order of the plan.
    /// </summary>
    object? Make(SceneObject[] made);
}

/// <summary>
/// All copies get the same instance, whereas lists and records are made anew for each.
/// </summary>
internal sealed record Constant(object? Value) : IValue
{
    public object? Make(SceneObject[] made) => Value;
}

internal sealed record ObjectReference(int Index) : IValue
{
    public object Make(SceneObject[] made) => made[Index];
}

internal sealed record TransformReference(int Index) : IValue
{
    public object Make(SceneObject[] made) => made[Index].Transform;
}

internal sealed record ComponentReference(int Index, int Component) : IValue
{
    public object Make(SceneObject[] made) => made[Index].Components[Component];
}

internal sealed record ListValue(Type Type, Type ItemType, IValue[] Items) : IValue
{
    public object Make(SceneObject[] made)
    {
        if (Type.IsArray)
        {
            var array = Array.CreateInstance(ItemType, Items.Length);
            for (var i = 0; i < Items.Length; i++) array.SetValue(Items[i].Make(made), i);
            return array;
        }

        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(ItemType))!;
        foreach (var item in Items) list.Add(item.Make(made));
        return list;
    }
}

internal sealed record RecordValue(Type Type, ConstructorInfo? Constructor, IValue[] Arguments, (AuthoredField Field, IValue Value)[] Fields) : IValue
{
    public object Make(SceneObject[] made)
    {
        var record = Constructor is null
            ? Activator.CreateInstance(Type)!
            : Constructor.Invoke(Array.ConvertAll(Arguments, argument => argument.Make(made)));
        // The record is held as an object, so a struct stays in one box while its fields are set.
        foreach (var (field, value) in Fields) field.Set(record, value.Make(made));
        return record;
    }
}

internal sealed record HandlerValue(Type Type, ComponentReference Target, MethodInfo Method, IValue? Argument) : IValue
{
    public object Make(SceneObject[] made)
    {
        // The target comes from the copy being built, so each copy's handler calls its own
        // component. A given argument is made once here and passed again at each call.
        var target = Target.Make(made);
        if (Argument is null) return Method.CreateDelegate(Type, target);
        var argument = Argument.Make(made);
        Action call = () => Method.Invoke(target, [argument]);
        return call;
    }
}
