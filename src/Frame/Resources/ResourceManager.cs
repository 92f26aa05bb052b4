/*
 * Loads templates, files and texts, and makes and removes scene objects. OnCreated sets up the
 * template cache, the object pool and the loader of outside pictures, so it has to run before
 * anything uses them. The Instantiate overloads end in one that asks the pool first and makes a
 * new object when the pool gives none. LoadTemplate and LoadAsync look into TemplateCache but add
 * nothing to it; filling it is left to those who call ResourceCache.
 */
using Ostrel.Engine.Templates;

namespace Ostrel.Frame.Resources;

public sealed class ResourceManager(TemplateLibrary templates, ContentFolder content, string dataFolder) : BehaviourBase, IResourceManager
{
    public ObjectPool ObjectPool { get; private set; } = null!;

    public ResourceCache TemplateCache { get; private set; } = null!;

    public ExternTextureManager ExTextureLoader { get; private set; } = null!;

    protected override void OnCreated()
    {
        TemplateCache = new ResourceCache(this, this);
        ObjectPool = Object.Add<ObjectPool>();
        ObjectPool.Init(this);
        ExTextureLoader = new ExternTextureManager(dataFolder, Stage.Painter.Sprites);
    }

    public SceneObject Instantiate(string path) => Instantiate(
        LoadTemplate(path) ?? throw new FileNotFoundException($"There is no template \"{path}\"."), useObjectPool: true);

    public T Instantiate<T>(string path) where T : class => Instantiate(path).Get<T>()
        ?? throw new InvalidOperationException($"The template \"{path}\" has no {typeof(T).Name}.");

    /// <summary>
    /// The pool gives null when the template has no pool or its pool is full; the object made then
    /// belongs to no pool. MicroPool passes false when it grows, since asking the pool again from
    /// there would go round in a circle.
    /// </summary>
    public SceneObject Instantiate(Template template, bool useObjectPool, string? objectPoolHint = null) =>
        (useObjectPool ? ObjectPool.GetMicroPool(template)?.GetObject(objectPoolHint) : null) ?? template.Make();

    public Template? LoadTemplate(string path)
    {
        path = path.Replace("assets/resources/", "", StringComparison.Ordinal);
        return TemplateCache.Get(path) ?? templates.Load(path);
    }

    public IEnumerator<Wait> LoadTemplate(string path, Action<Template?> onFinished, bool localAsync)
    {
        // With localAsync false, or with a cached template, onFinished runs in the first step
        // without a frame between.
        if (localAsync && TemplateCache.Get(path.Replace("assets/resources/", "", StringComparison.Ordinal)) is null) yield return Wait.NextFrame;
        onFinished(LoadTemplate(path));
    }

    public IEnumerator<Wait> LoadFromPackagedDataPath(string path, Action<byte[]>? onFinished, Action<string>? err)
    {
        // The file is read on another thread, the callbacks run after the wait. A failed task
        // wraps its error, hence the inner exception below.
        var reading = Task.Run(() => File.ReadAllBytes(Extensions.Combine(content.Root, path)));
        yield return Wait.For(reading);
        if (reading.IsCompletedSuccessfully) onFinished?.Invoke(reading.Result);
        else err?.Invoke(reading.Exception!.InnerException!.Message);
    }

    public string? ReadText(string path) => content.ReadText(path);

    public T? Load<T>(string path) where T : class => templates.Load<T>(path);

    public IEnumerator<Wait> LoadAsync<T>(string path, Action<T?> onFinished) where T : class
    {
        // Checked outside the iterator, whose body would not run before its first step: the caller
        // that passed null gets the exception at once.
        ArgumentNullException.ThrowIfNull(path);
        return Load();

        IEnumerator<Wait> Load()
        {
            path = path.Replace("Assets/Resources/", "", StringComparison.Ordinal);
            // "Assets/Resources/Ui/Shop.prefab" has become "Ui/Shop" after this line.
            if (path.LastIndexOf('.') is >= 0 and var extension) path = path[..extension];
            if (typeof(T) == typeof(Template) && TemplateCache.Get(path) is { } cached)
            {
                onFinished((T)(object)cached);
                yield break;
            }

            yield return Wait.NextFrame;
            onFinished(templates.Load<T>(path));
        }
    }

    public void DestroySceneObject(SceneObject thing)
    {
        // MicroPool sets UsingPoolSystem on whatever it takes in; such an object decides through
        // its IPoolable what destroying means.
        if (thing.Get<IPoolable>() is { UsingPoolSystem: true } poolable) poolable.Destroy();
        else thing.Destroy();
    }
}
