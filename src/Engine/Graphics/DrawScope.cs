using Ostrel.Engine.Scenes;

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
    }
}

/// <summary>Moves everything below it forward (or back) in the sorting order, without touching the orders themselves.</summary>
public sealed class SortingOffset : DrawScope
{
    public int Offset { get; set; }

    internal override void Apply(ref Drawn state)
    {
        if (Enabled) state.Offset += Offset;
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
