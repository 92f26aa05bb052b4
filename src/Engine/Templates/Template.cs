using System.Xml.Linq;

namespace Ostrel.Engine.Templates;

/// <summary>A file's objects, read and resolved once, of which copies are made. The same path is always the same template.</summary>
public sealed class Template
{
    private readonly TemplateLibrary library;
    private ObjectPlan[]? plan;
    private SceneObject? original;

    internal Template(TemplateLibrary library, string path)
    {
        this.library = library;
        Path = path;
    }

    public string Path { get; }

    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    /// <summary>What is wrong in the file and those it uses: file, line, element and what was expected.</summary>
    public IReadOnlyList<string> Faults { get; private set; } = [];

    /// <summary>The template's own objects, to be read; they never come alive.</summary>
    public SceneObject Original => original ??= Build(null)[0];

    /// <summary>The first component of the type in the template, without making a copy.</summary>
    public T? Get<T>() where T : class => Original.InChildren<T>(includeInactive: true);

    /// <summary>A new copy. Its created hooks have run when it comes back.</summary>
    public SceneObject Make(SceneObject? parent = null, string? name = null)
    {
        var made = Build(parent)[0];
        if (name is not null) made.Name = name;
        made.Awaken();
        return made;
    }

    /// <summary>Reads the file now, which otherwise happens with the first copy.</summary>
    public void Prepare() => plan ??= Compile();

    /// <summary>All objects of a scene file, not yet alive.</summary>
    internal List<SceneObject> BuildScene()
    {
        var made = Build(null);
        return [.. made.Where(static thing => thing.Parent is null)];
    }

    private ObjectPlan[] Compile()
    {
        var faults = new Faults();
        var reader = new TemplateReader(library, faults);
        var root = library.Document(Path, faults) is { } document
            ? reader.ReadFile(Path, document)
            : TemplateReader.Broken(new XElement("Rect", new XAttribute("name", Name)), new Scope(Path, []));
        var compiled = new TemplateCompiler(library, faults).Compile(root);
        Faults = faults.Texts;
        foreach (var fault in Faults) library.Log.Error(fault);
        return compiled;
    }

    private SceneObject[] Build(SceneObject? parent)
    {
        var objects = plan ??= Compile();
        var made = new SceneObject[objects.Length];
        for (var i = 0; i < objects.Length; i++)
        {
            var part = objects[i];
            var thing = new SceneObject(library.Stage, part.Name, part.Parent < 0 ? parent : made[part.Parent], part.IsRect, assembling: true)
            {
                Tag = part.Tag,
                Layer = part.Layer,
                ActiveSelf = part.IsActive,
                KeepAcrossScenes = part.KeepAcrossScenes,
            };
            part.Place.Apply(thing.Transform);
            foreach (var component in part.Components) thing.Add((Component)component.Type.Create());
            made[i] = thing;
        }

        // Fields may refer to any object of the template, so all stand before the first is set.
        for (var i = 0; i < objects.Length; i++)
        {
            var components = objects[i].Components;
            for (var j = 0; j < components.Length; j++)
            {
                var component = made[i].Components[j];
                try
                {
                    foreach (var (field, value) in components[j].Fields) field.Set(component, value.Make(made));
                }
                catch (Exception error)
                {
                    library.Stage.Failed(component, error);
                }
            }
        }

        return made;
    }
}
