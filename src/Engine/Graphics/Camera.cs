namespace Ostrel.Engine.Graphics;

/// <summary>Shows a part of the world on the screen. Screen points are pixels from the lower left corner.</summary>
public sealed class Camera : Component
{
    /// <summary>World units from the middle to the upper edge.</summary>
    public float HalfHeight { get; set; } = 3.6f;

    /// <summary>Degrees from the lower to the upper edge. What is nearer than the depth 0 is then seen larger, what is farther smaller; at 0 degrees all is flat.</summary>
    public float FieldOfView { get; set; }

    /// <summary>Higher ones draw over lower ones.</summary>
    public float Depth { get; set; }

    /// <summary>One bit for each object layer that it shows.</summary>
    public LayerMask Layers { get; set; } = LayerMask.All;

    /// <summary>Fills the screen with it first; clear leaves what cameras before it drew.</summary>
    public Color Background { get; set; }

    /// <summary>Draws into this instead of the screen; its sprite shows the result in the same frame.</summary>
    public RenderTexture? Target { get; set; }

    public float Aspect => TargetSize.X / TargetSize.Y;

    /// <summary>The size of what is seen, in world units.</summary>
    public Vector2 ViewSize => new(HalfHeight * 2 * Aspect, HalfHeight * 2);

    public bool Shows(SceneObject thing) => Layers.Has(thing.Layer);

    public Vector2 ToWorld(Vector2 screenPoint) =>
        Transform.ToWorld((screenPoint / TargetSize - new Vector2(0.5f)) * ViewSize);

    public Vector2 ToScreen(Vector2 worldPoint) =>
        (Transform.ToLocal(worldPoint) / ViewSize + new Vector2(0.5f)) * TargetSize;

    /// <summary>In pixels.</summary>
    internal Vector2 TargetSize => Target?.Size ?? Stage.ScreenSize;

    /// <summary>From the world to the pixels of what it draws into.</summary>
    internal Matrix3x2 ViewOnTarget
    {
        get
        {
            Matrix3x2.Invert(Transform.World, out var view);
            return view * Matrix3x2.CreateScale(TargetSize / ViewSize) * Matrix3x2.CreateTranslation(TargetSize / 2);
        }
    }

    /// <summary>The same for things of that depth; what lies behind the screen has more than 0.</summary>
    internal Matrix3x2 ViewAt(float z)
    {
        var eye = HalfHeight / MathF.Tan(float.DegreesToRadians(FieldOfView) / 2);
        return ViewOnTarget * Matrix3x2.CreateScale(eye / MathF.Max(eye + z, eye / 100), TargetSize / 2);
    }

    /// <summary>Draws what it shows now, into its target; without a window nothing happens.</summary>
    public void Render() => Stage.Painter.DrawNow(this);
}
