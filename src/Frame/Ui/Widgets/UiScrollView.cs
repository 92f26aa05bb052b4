using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Something heavy in a list item that is there only while the item is seen.</summary>
public interface IDynamicContent
{
    void Release();

    void Load(object? data);
}

/// <summary>Builds its children when it is loaded and throws them away when it is released.</summary>
public abstract class PanelDynamicContent : BehaviourBase, IDynamicContent
{
    public virtual void Release()
    {
        StopTasks();
        Transform.Clear();
        OnRelease();
    }

    public virtual void Load(object? data) => StartTask(LoadTask(data));

    protected abstract IEnumerator<Wait> LoadTask(object? data);

    protected virtual void OnRelease()
    {
    }
}

/// <summary>A list item that hands its data to its content while it is seen.</summary>
public class PanelItem : Controller
{
    private IDynamicContent? dynamicContent;

    protected object? Data { get; set; }

    public void Load() => dynamicContent?.Load(Data);

    public void Release() => dynamicContent?.Release();

    protected override void OnCreated() => dynamicContent = Object.InChildren<IDynamicContent>(includeInactive: true);
}

/// <summary>On the content of a scroll area: loads its <see cref="PanelItem"/>s when they come into sight, releases them when they leave.</summary>
public sealed class UiScrollView : BehaviourBase
{
    private readonly HashSet<PanelItem> loaded = [];
    private ScrollComponent scrollArea = null!;

    public void AddItem(SceneObject item, bool asFirst = false)
    {
        item.SetParent(Object, keepWorldPlace: false);
        item.Transform.LocalScale = System.Numerics.Vector3.One;
        if (asFirst) item.SiblingIndex = 0;
    }

    public void RemoveItem(SceneObject item)
    {
        item.Destroy();
        Refresh();
    }

    /// <summary>Back to the start.</summary>
    public override void Init() => (scrollArea.HorizontalPosition, scrollArea.VerticalPosition) = (0, 1);

    /// <summary>Everything is loaded anew, from the start.</summary>
    public void Refresh()
    {
        ReleaseAll();
        Init();
    }

    public void ReleaseAll()
    {
        foreach (var item in loaded)
        {
            if (item.Alive()) item.Release();
        }

        loaded.Clear();
    }

    protected override void OnCreated() => scrollArea = Object.InParents<ScrollComponent>()!;

    protected override void OnLateUpdate()
    {
        foreach (var child in Object.Children)
        {
            if (child.IsDestroyed || child.Get<PanelItem>() is not { } item) continue;
            var isSeen = child.IsActive && IsRectVisibleInRect(child.Rect, scrollArea.Rect);
            if (isSeen && loaded.Add(item)) item.Load();
            else if (!isSeen && loaded.Remove(item)) item.Release();
        }
    }

    /// <summary>Whether the two overlap or touch, wherever in the user interface they hang.</summary>
    private static bool IsRectVisibleInRect(RectTransform item, RectTransform container)
    {
        Span<Vector2> one = stackalloc Vector2[4];
        Span<Vector2> other = stackalloc Vector2[4];
        item.GetWorldCorners(one);
        container.GetWorldCorners(other);
        return one[2].X >= other[0].X && one[0].X <= other[2].X && one[0].Y <= other[2].Y && one[2].Y >= other[0].Y;
    }
}
