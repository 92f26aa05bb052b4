using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Templates;

/// <summary>
/// All templates of a stage by resource path ("Prefabs/Ui/Windows/CardInfoWindow"). <paramref name="open"/> gives a
/// file's text by its path with extension, or null; components are found by class name in <paramref name="code"/>.
/// </summary>
public sealed class TemplateLibrary(Stage stage, Func<string, Stream?> open, params Assembly[] code)
{
    private readonly Dictionary<string, Template?> templates = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, XElement?> documents = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<Type, Func<string, object?>> resources = [];
    private readonly Dictionary<string, List<SceneObject>> scenesBeside = new(StringComparer.OrdinalIgnoreCase);
    private readonly Lazy<Dictionary<string, Type>> components = new(() => FindComponents(code));

    public Stage Stage => stage;

    internal IEngineLog Log => stage.Log;

    /// <summary>Looks for the components on another thread; there are many.</summary>
    public void WarmUp() => Task.Run(() => components.Value);

    /// <summary>Fields of type <typeparamref name="T"/> hold resources written by path or name; null means there is none.</summary>
    public void Read<T>(Func<string, T?> load) where T : class => resources[typeof(T)] = load;

    /// <summary>The template of that path, or null when there is no such file.</summary>
    public Template? Load(string path)
    {
        if (templates.TryGetValue(path, out var known)) return known;
        var template = Exists(path) ? new Template(this, path) : null;
        templates[path] = template;
        return template;
    }

    /// <summary>Makes a copy of the template of that path; null when there is none.</summary>
    public SceneObject? Make(string path, SceneObject? parent = null, string? name = null) => Load(path)?.Make(parent, name);

    /// <summary>Puts a scene file's objects on the stage, in place of the loaded scene or beside it. False when there is no such file.</summary>
    public bool LoadScene(string path, bool beside = false)
    {
        if (Load(path) is not { } scene) return false;
        var objects = scene.BuildScene();
        if (beside)
        {
            UnloadScene(path);
            scenesBeside[path] = objects;
            SceneObject.Awaken(objects);
        }
        else
        {
            scenesBeside.Clear();
            stage.ReplaceScene(scene.Name, () => SceneObject.Awaken(objects));
        }

        return true;
    }

    /// <summary>Takes away what a scene beside the loaded one has brought. False when none of that path is there.</summary>
    public bool UnloadScene(string path)
    {
        if (!scenesBeside.Remove(path, out var objects)) return false;
        foreach (var thing in objects.Where(static thing => thing.Alive())) thing.DestroyNow();
        return true;
    }

    /// <summary>A template or any other resource that templates can name; null when there is none of that path.</summary>
    public T? Load<T>(string path) where T : class => (T?)LoaderOf(typeof(T))?.Invoke(path);

    /// <summary>How resources of the type are loaded; null when it is none.</summary>
    internal Func<string, object?>? LoaderOf(Type type) =>
        type == typeof(Template) ? Load
        : type == typeof(Sprite) ? LoadSprite
        : type == typeof(Rig) ? stage.Painter.Animations.LoadRig
        : type == typeof(AnimatorController) ? stage.Painter.Animations.LoadController
        : resources.GetValueOrDefault(type);

    internal AuthoredType? FindComponent(string name) =>
        components.Value.TryGetValue(name, out var type) ? AuthoredType.Of(type) : null;

    /// <summary>The root element of a file; null when it is missing or no XML.</summary>
    internal XElement? Document(string path, Faults faults)
    {
        if (documents.TryGetValue(path, out var known)) return known;
        try
        {
            using var file = open(path + ".xml");
            return documents[path] = file is null ? null : XDocument.Load(file, LoadOptions.SetLineInfo).Root;
        }
        catch (XmlException error)
        {
            faults.Texts.Add($"{path}.xml({error.LineNumber}): {error.Message}");
            return null;
        }
    }

    private static Dictionary<string, Type> FindComponents(Assembly[] code)
    {
        var found = new Dictionary<string, Type>();
        foreach (var type in code.Prepend(typeof(TemplateLibrary).Assembly).Distinct().SelectMany(static assembly => assembly.GetTypes()))
        {
            if (type is { IsAbstract: false, IsGenericType: false } && type.IsSubclassOf(typeof(Component))) found.TryAdd(type.Name, type);
        }

        return found;
    }

    /// <summary>Pictures of the user interface go by their bare names.</summary>
    private Sprite? LoadSprite(string path) => stage.Painter.Sprites.Load(path.Contains('/') ? path : $"Sprites/Ui/{path}");

    private bool Exists(string path)
    {
        using var file = open(path + ".xml");
        return file is not null;
    }
}
