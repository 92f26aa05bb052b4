using System.Xml.Linq;

namespace Ostrel.Engine.Templates;

/// <summary>One reading of one file: its parameters fill the file's texts, and its names are found before those inside nested templates.</summary>
internal sealed class Scope(string file, Dictionary<string, string> parameters)
{
    public string File => file;

    public ObjectNode Root { get; set; } = null!;

    /// <summary>Where the user's own objects go.</summary>
    public (ObjectNode Holder, int Index)? Slot { get; set; }

    /// <summary>Puts the parameters' values in place of "{name}".</summary>
    public string Fill(string text)
    {
        if (parameters.Count == 0 || !text.Contains('{')) return text;
        foreach (var (name, value) in parameters) text = text.Replace($"{{{name}}}", value);
        return text;
    }
}

/// <summary>An object as the files tell it, with everything nested and overridden already in place.</summary>
internal sealed class ObjectNode(XElement element, Scope scope, bool isRect)
{
    public XElement Element => element;

    /// <summary>The file in which the object is named.</summary>
    public Scope Scope { get; set; } = scope;

    public bool IsRect => isRect;

    public string Name { get; set; } = element.Name.LocalName;

    public string Tag { get; set; } = "";

    public int? Layer { get; set; }

    public bool IsActive { get; set; } = true;

    public bool KeepAcrossScenes { get; set; }

    public Placement Place;

    public ObjectNode? Parent { get; set; }

    public List<ObjectNode> Children { get; } = [];

    public List<ComponentNode> Components { get; } = [];

    /// <summary>Where objects written below a use of the template go; null for the end of its root.</summary>
    public (ObjectNode Holder, int Index)? Slot { get; set; }

    /// <summary>Its place in the finished template.</summary>
    public int Index { get; set; } = -1;

    public void Insert(ObjectNode child, int at)
    {
        child.Parent = this;
        Children.Insert(at, child);
    }

    /// <summary>Itself and everything below, in document order.</summary>
    public IEnumerable<ObjectNode> Tree() => Children.SelectMany(static child => child.Tree()).Prepend(this);
}

internal sealed class ComponentNode(AuthoredType type, XElement element, Scope scope)
{
    public AuthoredType Type => type;

    public XElement Element => element;

    public Scope Scope => scope;

    /// <summary>What is written for each field, and in which file; the last writer holds.</summary>
    public Dictionary<AuthoredField, (XObject Source, Scope Scope)> Fields { get; } = [];
}
