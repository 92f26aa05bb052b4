using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// A long list with few rows of one height: a row that leaves at one end comes back at the other, and its owner fills it
/// anew. The owner adds as many as the area shows and some more, filled for the first places.
/// </summary>
public sealed class VerticalScrollArea : BehaviourBase
{
    /// <summary>From the uppermost down.</summary>
    private readonly List<RectTransform> items = [];
    private int startIndex;
    private int lastIndex = -1;
    private int itemsCount;

    /// <summary>The row now stands for the entry of that number.</summary>
    public event Action<RectTransform, int>? OnItemRefresh;

    /// <summary>So many rows stand ready above what is seen.</summary>
    public int ItemsCountOvervisibility { get; set; } = 2;

    public float ItemHeight { get; set; } = 50;

    public ScrollComponent ScrollArea = null!;

    public RectTransform ItemsContainer = null!;

    public void Init(int count)
    {
        itemsCount = count;
        ItemsContainer.Size = ItemsContainer.Size with { Y = ItemHeight * count };
        Reset();
    }

    /// <summary>Back to the top; the rows are to be added anew.</summary>
    public void Reset()
    {
        items.Clear();
        (startIndex, lastIndex) = (0, -1);
        SetScrollOffset(1);
    }

    public void AddItem(RectTransform item) => ResetItem(item);

    /// <summary>Puts a row at the end of those shown.</summary>
    public void ResetItem(RectTransform item)
    {
        items.Remove(item);
        items.Add(item);
        item.Object.SetParent(ItemsContainer.Object, keepWorldPlace: false);
        item.LocalScale = Vector3.One;
        Place(item, ++lastIndex);
    }

    /// <summary>1 is the top; the rows follow at once.</summary>
    public void SetScrollOffset(float verticalPosition)
    {
        ScrollArea.VerticalPosition = verticalPosition;
        Follow();
    }

    protected override void OnLateUpdate() => Follow();

    private void Follow()
    {
        var scrolled = (1 - ScrollArea.VerticalPosition) * MathF.Max(0, ItemsContainer.Size.Y - ScrollArea.Rect.Size.Y);
        var wanted = Math.Clamp((int)(scrolled / ItemHeight) - ItemsCountOvervisibility, 0, Math.Max(0, itemsCount - items.Count));
        for (; startIndex < wanted; startIndex++) Move(0, items.Count - 1, ++lastIndex);
        for (; startIndex > wanted; lastIndex--) Move(items.Count - 1, 0, --startIndex);
    }

    /// <summary>Takes a row from one end to the other, where it stands for another entry.</summary>
    private void Move(int from, int to, int index)
    {
        var item = items[from];
        items.RemoveAt(from);
        items.Insert(to, item);
        Place(item, index);
        OnItemRefresh?.Invoke(item, index);
    }

    private void Place(RectTransform item, int index)
    {
        item.AnchorMin = item.AnchorMin with { Y = 1 };
        item.AnchorMax = item.AnchorMax with { Y = 1 };
        item.Pivot = item.Pivot with { Y = 1 };
        item.AnchoredPosition = item.AnchoredPosition with { Y = -index * ItemHeight };
    }
}
