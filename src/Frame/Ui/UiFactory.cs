using Ostrel.Engine.Templates;

namespace Ostrel.Frame.Ui;

public interface IUIFactory
{
    /// <summary>The component on a new copy of its template, which bears the template's name; null when there is no such template.</summary>
    T? Create<T>(string uiComponent) where T : class;

    IEnumerator<Wait> CreateAsync<T>(Action<T?> onFinished, string uiComponent) where T : class;
}

/// <summary>Makes pieces of the user interface by the type of their component and the name of their template.</summary>
/// <param name="context">Has the resources.</param>
/// <param name="compFactories">Where the templates of each type lie.</param>
public sealed class UiFactory(UiContext context, IReadOnlyDictionary<Type, UiFactory.CompFactory> compFactories) : IUIFactory
{
    public T? Create<T>(string uiComponent) where T : class =>
        PathOf<T>(uiComponent) is { } path ? Create<T>(context.ResourceManager.LoadTemplate(path)) : null;

    public IEnumerator<Wait> CreateAsync<T>(Action<T?> onFinished, string uiComponent) where T : class
    {
        Template? template = null;
        if (PathOf<T>(uiComponent) is { } path)
        {
            var loading = context.ResourceManager.LoadAsync<Template>(path, loaded => template = loaded);
            while (loading.MoveNext()) yield return loading.Current;
        }

        onFinished(Create<T>(template));
    }

    private T? Create<T>(Template? template) where T : class
    {
        if (template is null) return null;
        var made = context.ResourceManager.Instantiate(template, useObjectPool: true);
        made.Name = template.Name;
        if (made.Get<T>() is { } component) return component;
        context.Log.Error($"The template \"{template.Path}\" has no {typeof(T).Name}.");
        made.Destroy();
        return null;
    }

    private string? PathOf<T>(string name) =>
        compFactories.TryGetValue(typeof(T), out var entry) ? entry.TemplatePath + (entry.TemplateName ?? name) : null;

    /// <summary>The folder of a type's templates, ending in "/"; the name is fixed where there is only one.</summary>
    public sealed record CompFactory(string TemplatePath, string? TemplateName = null);
}
