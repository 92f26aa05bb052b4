using Ostrel.Engine.Templates;

namespace Ostrel.Frame.Resources;

/// <summary>
/// Loads what the game is made of by resource path, makes scene objects of templates and takes them back. What is asked
/// for and does not exist is null; the callbacks of the tasks are called once.
/// </summary>
public interface IResourceManager
{
    ObjectPool ObjectPool { get; }

    /// <summary>Templates that someone wants to keep at hand under a name.</summary>
    ResourceCache TemplateCache { get; }

    /// <summary>Pictures that came from the server.</summary>
    ExternTextureManager ExTextureLoader { get; }

    /// <summary>A new object of the template of that path, which must exist.</summary>
    SceneObject Instantiate(string path);

    /// <summary>The component of a new object of the template of that path.</summary>
    T Instantiate<T>(string path) where T : class;

    /// <summary>A free object of the template's pool, by preference the one of that name; a plain copy when there is none.</summary>
    SceneObject Instantiate(Template template, bool useObjectPool, string? objectPoolHint = null);

    IEnumerator<Wait> LoadTemplate(string path, Action<Template?> onFinished, bool localAsync);

    Template? LoadTemplate(string path);

    /// <summary>A file that came with the game, as it is.</summary>
    IEnumerator<Wait> LoadFromPackagedDataPath(string path, Action<byte[]>? onFinished, Action<string>? err);

    /// <summary>A text file of the content; null when there is none.</summary>
    string? ReadText(string path);

    /// <summary>A sprite, sound, template or any other resource that templates can name.</summary>
    T? Load<T>(string path) where T : class;

    IEnumerator<Wait> LoadAsync<T>(string path, Action<T?> onFinished) where T : class;

    /// <summary>Gives a pooled object back to its pool and destroys any other.</summary>
    void DestroySceneObject(SceneObject thing);
}
