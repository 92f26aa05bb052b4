namespace Ostrel.Engine.Scenes;

/// <summary>
/// Place, turn and size of an object relative to its parent. The world has y up; z is kept as a depth
/// that callers read and write, drawing order comes from sorting layers instead.
/// </summary>
public class Transform
{
    private Vector3 localPosition;
    private Vector3 localScale = Vector3.One;
    private float localRotation;
    private Matrix3x2 world;
    private bool worldIsStale = true;

    internal Transform(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }

    public Transform? Parent => Object.Parent?.Transform;

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            Moved();
        }
    }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            Moved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            Moved();
        }
    }

    /// <summary>How it lies in its parent, whichever that is.</summary>
    public virtual Placement Placement
    {
        get => new(LocalPosition, LocalRotation, LocalScale);
        set => (LocalPosition, LocalRotation, LocalScale) = (value.Position, value.Rotation, value.Scale);
    }

    /// <summary>From the object's own space to the world.</summary>
    public Matrix3x2 World
    {
        get
        {
            if (worldIsStale)
            {
                var place = LocalPosition;
                world = Matrix3x2.CreateScale(localScale.X, localScale.Y)
                    * Matrix3x2.CreateRotation(float.DegreesToRadians(localRotation))
                    * Matrix3x2.CreateTranslation(place.X, place.Y);
                if (Parent is { } parent) world *= parent.World;
                worldIsStale = false;
            }

            return world;
        }
    }

    public Vector3 Position
    {
        get => new(World.Translation, LocalPosition.Z + (Parent?.Position.Z ?? 0));
        set => LocalPosition = Parent is { } parent
            ? new Vector3(parent.ToLocal(new Vector2(value.X, value.Y)), value.Z - parent.Position.Z)
            : value;
    }

    /// <summary>Degrees in the world; a mirrored ancestor turns it round.</summary>
    public float Rotation
    {
        get => float.RadiansToDegrees(MathF.Atan2(World.M12, World.M11));
        set => LocalRotation = Parent is { } parent ? value - parent.Rotation : value;
    }

    /// <summary>The scale in the world with its signs, as long as nothing above is turned askew.</summary>
    public Vector2 WorldScale
    {
        get
        {
            var own = new Vector2(localScale.X, localScale.Y);
            return Parent is { } parent ? own * parent.WorldScale : own;
        }
    }

    public Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, World);

    public Vector2 ToLocal(Vector2 point) =>
        Matrix3x2.Invert(World, out var inverse) ? Vector2.Transform(point, inverse) : Vector2.Zero;

    /// <summary>Called when this or anything above it moved: what hangs on the place is worked out anew when asked for.</summary>
    internal virtual void Moved()
    {
        if (worldIsStale) return;
        worldIsStale = true;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++) children[i].Transform.Moved();
    }
}

/// <summary>Everything that can be moved about an object; rectangles have the last four, and their position is that from the anchors.</summary>
public readonly record struct Placement(
    Vector3 Position, float Rotation, Vector3 Scale, Vector2 AnchorMin = default, Vector2 AnchorMax = default, Vector2 Pivot = default, Vector2 SizeDelta = default);
