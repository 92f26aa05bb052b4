using Ostrel.Engine.Ui;

namespace Ostrel.Engine.Graphics;

/// <summary>Changes how everything at and below its object is drawn.</summary>
public abstract class DrawScope : Component
{
    internal DrawScope? Outer { get; set; }

    internal Drawn State { get; private set; }

    internal void Resolve()
    {
        var state = Outer?.State ?? new Drawn { Alpha = 1 };
        if (!IsDestroyed) Apply(ref state);
        State = state;
    }

    internal abstract void Apply(ref Drawn state);

    /// <summary>What the scopes round a renderer add up to.</summary>
    internal struct Drawn
    {
        public bool IsHidden;
        public bool IsInCanvas;
        public DrawLayer Layer;
        public int Order;
        public int Offset;
        public float Alpha;

        /// <summary>The part of the world that is seen; null for all.</summary>
        public Box? Cut;

        /// <summary>The outermost one that draws its part as one picture.</summary>
        public DrawGroup? Group;
    }
}

/// <summary>Moves everything below it forward (or back) in the sorting order, without touching the orders themselves.</summary>
public sealed class SortingOffset : DrawScope
{
    public int Offset { get; set; }

    /// <summary>Forgets the offsets of the objects above: things that hang on many figures are drawn together.</summary>
    public bool StartsAnew { get; set; }

    internal override void Apply(ref Drawn state)
    {
        if (Enabled) state.Offset = StartsAnew ? Offset : state.Offset + Offset;
    }
}

/// <summary>Fades each thing below it.</summary>
public sealed class Fade : DrawScope
{
    public float Alpha { get; set; } = 1;

    internal override void Apply(ref Drawn state)
    {
        if (Enabled) state.Alpha *= Alpha;
    }
}

/// <summary>Shows and lets touch what is below it only inside its rectangle.</summary>
public sealed class Clip : DrawScope, IPointerFilter
{
    public bool LetsThrough(Vector2 worldPoint) => Rect.Contains(worldPoint);

    internal override void Apply(ref Drawn state)
    {
        if (!Enabled) return;
        Span<Vector2> corners = stackalloc Vector2[4];
        Rect.GetWorldCorners(corners);
        var (low, high) = (Vector2.Min(corners[0], corners[2]), Vector2.Max(corners[0], corners[2]));
        if (state.Cut is { } outer) (low, high) = (Vector2.Max(low, outer.Min), Vector2.Min(high, outer.Max));
        state.Cut = Box.Between(low, Vector2.Max(low, high));
    }
}
