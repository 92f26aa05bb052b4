/*
 * Turns the XML of a template into a tree of ObjectNode and gathers mistakes as texts, so that
 * reading can go on after them. ReadFile makes a scope from the parameters, then ReadObject,
 * TakeAttributes and ReadContent walk the elements. An element that uses another template leads
 * back into ReadFile, and what is written on and in that element is then laid over the result.
 * Nested calls share the stack of open paths, and a Content element leaves its place in the scope
 * for the template's user.
 */
using System.Xml;
using System.Xml.Linq;

namespace Ostrel.Engine.Templates;

/// <summary>Reads a template file into nodes: nested templates unfolded, overrides applied.</summary>
internal sealed class TemplateReader(TemplateLibrary library, Faults faults)
{
    /// <summary>
    /// Paths of the templates being read right now; ReadObject looks here to refuse one that would
    /// contain itself.
    /// </summary>
    private readonly Stack<string> open = new();

    public ObjectNode ReadFile(string path, XElement root, XElement? user = null, Scope? userScope = null)
    {
        open.Push(path);
        var scope = new Scope(path, ReadParameters(root, user, userScope));
        var node = ReadObject(root, scope);
        // Without a name on its root the object takes the last piece of the path: "Prefabs/Ui/Row"
        // gives "Row". The user's attributes come later and can still rename it.
        if (root.Attribute("name") is null) node.Name = path[(path.LastIndexOf('/') + 1)..];
        // This template's own Content wins; without one, a root that is itself a nested template
        // passes on the slot it brought along.
        node.Slot = scope.Slot ?? node.Slot;
        open.Pop();
        return node;
    }

    private static bool IsObject(XElement element) =>
        element.Name.LocalName is "Object" or "Rect" or "Use" or "Scene" || element.Name.LocalName.Contains('.');

    private Dictionary<string, string> ReadParameters(XElement root, XElement? user, Scope? userScope)
    {
        var values = new Dictionary<string, string>();
        foreach (var parameter in root.Elements("Param"))
        {
            var name = parameter.Attribute("name")?.Value ?? "";
            // The user's attribute wins and is filled in the user's scope, then comes the default.
            // With neither, a user gets a fault, while a template read by itself quietly takes the
            // sample, then the parameter's name.
            var value = user?.Attribute(name)?.Value is { } given ? userScope!.Fill(given) : parameter.Attribute("value")?.Value;
            if (value is null && user is not null) faults.Add(userScope!.File, user, $"needs the attribute \"{name}\"");
            values[name] = value ?? parameter.Attribute("sample")?.Value ?? name;
        }

        return values;
    }

    private ObjectNode ReadObject(XElement element, Scope scope)
    {
        var kind = element.Name.LocalName;
        ObjectNode node;
        if (kind is "Object" or "Rect" or "Scene")
        {
            node = new ObjectNode(element, scope, isRect: kind == "Rect");
            scope.Root ??= node;
            TakeAttributes(node, element, scope, []);
            ReadContent(node, element, scope, isOverride: false);
            return node;
        }

        // An element called Shop.Row stands for the path Prefabs/Ui/Shop/Row.
        var path = kind == "Use" ? scope.Fill(element.Attribute("template")?.Value ?? "") : $"Prefabs/Ui/{kind.Replace('.', '/')}";
        // A path that is still open counts as missing, or the recursion would not end.
        var used = open.Contains(path) ? null : library.Document(path, faults);
        if (used is null)
        {
            faults.Add(scope.File, element, open.Contains(path) ? $"\"{path}\" contains itself" : $"there is no template \"{path}\"");
            node = Broken(element, scope);
            scope.Root ??= node;
            return node;
        }

        node = ReadFile(path, used, element, scope);
        node.Scope = scope;
        scope.Root ??= node;
        // ReadParameters has already used these attributes, so they are passed over: a parameter
        // called "layer" gets the value and the object's layer stays as it was.
        TakeAttributes(node, element, scope, used.Elements("Param").Select(static parameter => parameter.Attribute("name")?.Value).Append("template"));
        ReadContent(node, element, scope, isOverride: true);
        return node;
    }

    private void TakeAttributes(ObjectNode node, XElement element, Scope scope, IEnumerable<string?> others)
    {
        var place = new Placement();
        foreach (var attribute in element.Attributes())
        {
            var name = attribute.Name.LocalName;
            if (others.Contains(name)) continue;
            var text = scope.Fill(attribute.Value);
            try
            {
                switch (name)
                {
                    // ReadContent judges these two before it reads a child; here they only must
                    // not be reported as unknown.
                    case "if" or "unless": break;
                    case "name": node.Name = text; break;
                    case "tag": node.Tag = text; break;
                    case "layer": node.Layer = ObjectLayers.Find(text) is >= 0 and var layer ? layer : throw new FormatException("there is no such layer"); break;
                    case "active": node.IsActive = bool.Parse(text); break;
                    case "keep": node.KeepAcrossScenes = bool.Parse(text); break;
                    default:
                        if (!place.Take(name, text)) faults.Add(scope.File, element, $"has no attribute \"{name}\"");
                        break;
                }
            }
            catch (FormatException error)
            {
                // A value that cannot be read costs only its own attribute; the loop goes on with
                // the next.
                faults.Add(scope.File, element, $"{name}=\"{text}\" cannot be read: {error.Message}");
            }
        }

        node.Place.Override(place);
    }

    private void ReadContent(ObjectNode node, XElement element, Scope scope, bool isOverride)
    {
        // Objects written inside a nested template go where its Content stood, otherwise behind
        // the children already there. Components and parts still concern the node itself.
        var (holder, index) = isOverride && node.Slot is { } slot ? slot : (node, node.Children.Count);
        foreach (var child in element.Elements())
        {
            if (child.Attribute("if") is { } wanted && IsEmpty(scope.Fill(wanted.Value))) continue;
            if (child.Attribute("unless") is { } unwanted && !IsEmpty(scope.Fill(unwanted.Value))) continue;
            switch (child.Name.LocalName)
            {
                case "Param":
                    break;
                case "Content":
                    // Remembers the place between the neighbours: after two objects the index is
                    // 2, so the user's objects later push the third one back. A second Content
                    // replaces the first.
                    scope.Slot = (holder, index);
                    break;
                case "Part":
                    ReadPart(node, child, scope);
                    break;
                default:
                    // The index moves on with each object, which keeps them in written order: from
                    // a slot at 2 they land at 2, 3 and so on.
                    if (IsObject(child)) holder.Insert(ReadObject(child, scope), index++);
                    else ReadComponent(node, child, scope, isOverride);
                    break;
            }
        }
    }

    /// <summary>Changes an object that came with a nested template.</summary>
    private void ReadPart(ObjectNode node, XElement element, Scope scope)
    {
        var name = scope.Fill(element.Attribute("name")?.Value ?? "");
        var part = TemplateCompiler.FindBelow(node, name);
        if (part is null)
        {
            faults.Add(scope.File, element, $"there is no \"{name}\" in {node.Name}");
            return;
        }

        // The name has served to find the part, so it is not taken as an attribute again.
        TakeAttributes(part, element, scope, ["name"]);
        ReadContent(part, element, scope, isOverride: true);
    }

    private void ReadComponent(ObjectNode node, XElement element, Scope scope, bool isOverride)
    {
        if (library.FindComponent(element.Name.LocalName) is not { } type)
        {
            faults.Add(scope.File, element, "there is no component of that name");
            MarkBroken(node, element, scope);
            return;
        }

        // An override changes the first component of the named type or one derived from it, so
        // Button also finds a Dropdown. If none fits, or outside overrides, a new one is added.
        var component = isOverride ? node.Components.Find(component => type.Type.IsAssignableFrom(component.Type.Type)) : null;
        if (component is null)
        {
            component = new ComponentNode(type, element, scope);
            node.Components.Add(component);
        }

        foreach (var attribute in element.Attributes())
        {
            if (attribute.Name.LocalName is not ("if" or "unless")) Set(attribute.Name.LocalName, attribute);
        }

        // Child elements come after the attributes, so they win when both set the same field.
        foreach (var child in element.Elements()) Set(child.Name.LocalName, child);

        void Set(string name, XObject source)
        {
            // Keeps the source unread, with the scope it was written in; an override replaces only
            // the fields it names.
            if (type.Find(name) is { } field) component.Fields[field] = (source, scope);
            else faults.Add(scope.File, element, $"has no field \"{name}\"; it has {string.Join(", ", type.Fields.Select(static field => field.Name).Order())}");
        }
    }

    public static ObjectNode Broken(XElement element, Scope scope)
    {
        var node = new ObjectNode(element, scope, isRect: true);
        if (element.Attribute("name") is { } name) node.Name = scope.Fill(name.Value);
        MarkBroken(node, element, scope);
        return node;
    }

    private static void MarkBroken(ObjectNode node, XElement element, Scope scope) =>
        node.Components.Add(new ComponentNode(AuthoredType.Of(typeof(BrokenPart)), element, scope));

    /// <summary>
    /// Only these exact texts count as empty; "0" or "False" count as filled.
    /// </summary>
    private static bool IsEmpty(string condition) => condition is "" or "false";
}

/// <summary>Collects what is wrong, each with its file, line and element.</summary>
internal sealed class Faults
{
    public List<string> Texts { get; } = [];

    public void Add(string file, XElement element, string text) =>
        Texts.Add($"{file}.xml({((IXmlLineInfo)element).LineNumber}): <{element.Name.LocalName}> {text}");
}
