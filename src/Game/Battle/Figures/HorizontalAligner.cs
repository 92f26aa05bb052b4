/*
 * Sets the local X of listed objects so that they stand side by side in list order. Changes to the
 * list only mark the layout as dirty, and the next late update does one pass for them all.
 * Resizing a collider marks nothing, so DoLayout must then be called. Listing an object does not
 * change its parent.
 */
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Battle.Figures;

public enum Alignment
{
    Left,
    Center,
    Right,
}

/// <summary>Lines objects of the world up in a row by the widths of their colliders.</summary>
public sealed class HorizontalAligner : Component
{
    private readonly List<SceneObject> children = [];
    private bool dirtyLayout;

    public float HorizontalGap { get; set; }

    public float VerticalGap { get; set; }

    public Alignment Align { get; set; }

    public void InitFromTransform(Transform transform)
    {
        Clear();
        foreach (var child in transform.Object.Children) AddChildren(child);
    }

    public void Clear()
    {
        children.Clear();
        dirtyLayout = true;
    }

    public void AddChildren(SceneObject child)
    {
        if (!children.Contains(child)) children.Add(child);
        dirtyLayout = true;
    }

    public SceneObject RemoveChildren(SceneObject child)
    {
        children.Remove(child);
        dirtyLayout = true;
        return child;
    }

    public Vector2 TotalSize()
    {
        var total = new Vector2(HorizontalGap, VerticalGap) * (children.Count - 1);
        foreach (var child in children) total += child.Get<BoxCollider>()?.Size ?? Vector2.Zero;
        return total;
    }

    public void DoLayout()
    {
        // Three objects 2 wide with gaps of 0.5 total 7, so Center starts at -3.5 and puts them at
        // -2.5, 0 and 2.5.
        var x = Align switch
        {
            Alignment.Center => -TotalSize().X / 2,
            Alignment.Right => -TotalSize().X,
            _ => 0,
        };
        foreach (var child in children)
        {
            // An object without a box collider has no width but still takes a gap.
            var width = child.Get<BoxCollider>()?.Size.X ?? 0;
            child.Transform.LocalPosition = child.Transform.LocalPosition with { X = x + width / 2 };
            x += width + HorizontalGap;
        }
    }

    protected override void OnLateUpdate()
    {
        if (!dirtyLayout) return;
        dirtyLayout = false;
        // Destroyed objects must go first, since DoLayout reads the collider and transform of
        // each.
        children.RemoveAll(static child => !child.Alive());
        DoLayout();
    }
}
