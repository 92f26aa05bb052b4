namespace Ostrel.Engine.Graphics;

/// <summary>Everything on a later layer is drawn over everything on an earlier one.</summary>
public enum DrawLayer
{
    Default,
    AboveUnits,
    CutSceneFg,
    UI,
    UI2,
    UI_fg,
}

/// <summary>
/// Draws the user interface below it together, at its own layer and order when it overrides those of the canvas around
/// it. Disabled, it hides and stills its part without deactivating objects.
/// </summary>
public sealed class Canvas : DrawScope
{
    /// <summary>Off: drawn with the canvas around it, in document order.</summary>
    public bool OverrideSorting { get; set; }

    public DrawLayer SortingLayer { get; set; } = DrawLayer.UI;

    public int SortingOrder { get; set; }

    /// <summary>Off: pointers pass through its whole part.</summary>
    public bool TakesPointers { get; set; } = true;

    /// <summary>Pointers meet higher priorities first, whatever is drawn on top.</summary>
    public int PointerPriority { get; set; }

    internal override void Apply(ref Drawn state)
    {
        if (!Enabled) state.IsHidden = true;
        if (state.IsInCanvas && !OverrideSorting) return;
        (state.IsInCanvas, state.Layer, state.Order) = (true, SortingLayer, SortingOrder);
    }
}
