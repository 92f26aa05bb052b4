namespace Ostrel.Frame.Core;

/// <summary>The base of the game's own components: whoever makes one can hand it what it needs with <c>Init</c>.</summary>
public abstract class BehaviourBase : Component
{
    public virtual void Init()
    {
    }

    public virtual void Init(object? param)
    {
    }

    /// <summary>The component's own object if it has that name.</summary>
    public SceneObject? FindChild(string name) => Object.Name == name ? Object : null;

    /// <summary>The nearest object above of that name.</summary>
    public SceneObject? FindParent(string name)
    {
        var above = Object.Parent;
        while (above is not null && above.Name != name) above = above.Parent;
        return above;
    }

    /// <summary>Colours every active sprite at and below the own object.</summary>
    public void SetColor(Color color)
    {
        foreach (var renderer in Object.AllInChildren<SpriteRenderer>()) renderer.Color = color;
    }

    /// <summary>The nearest component of the type above; the own object is left out.</summary>
    public T? FindParent<T>() where T : class => Object.Parent?.InParents<T>();
}
