using Ostrel.Engine.Graphics.Scenery;
using Ostrel.Game.Battle.Cameras;

namespace Ostrel.Game.Battle.Field.Scenery;

/// <summary>
/// Scenery in front of or behind the lane, all below the child "Root". It follows the camera by its speed and zooms by its
/// own measure, as if a camera of its own saw it.
/// </summary>
public sealed class ParallaxLayer : BehaviourBase, IBlurable
{
    private SceneObject container = null!;
    private Vector3 place;
    private float zoomedBy;

    public enum Alignment
    {
        None = 0,
        Top = 1,
        Bottom = 2,
    }

    /// <summary>From the far background to the near foreground; the lane is 0.</summary>
    public enum OrderType
    {
        Bg5 = -6,
        Bg4 = -5,
        Bg3 = -4,
        Bg2 = -3,
        Bg1 = -2,
        Bg0 = -1,
        Fg0 = 1,
        Fg1 = 2,
    }

    /// <summary>Keeps the layer at the upper or lower edge of the view.</summary>
    public Alignment Align { get; set; }

    public OrderType Order { get; set; } = OrderType.Bg0;

    /// <summary>1 stays with the lane, 0 stays on the screen.</summary>
    public float Speed { get; set; }

    /// <summary>How much of the camera's zoom the layer takes part in; below 0 as much as its speed says.</summary>
    public float ZoomSpeed { get; set; } = -1;

    public float BlurSize
    {
        get => Object.Get<DrawGroup>()?.Blur ?? 0;
        set => Object.GetOrAdd<DrawGroup>().Blur = value;
    }

    /// <summary>Things in the layer that shift by themselves.</summary>
    public List<EnvObject> MicroParalaxObjects { get; private set; } = [];

    public Transform Container => container.Transform;

    /// <summary>Where the content stands in the world, seen by the layer's own measure.</summary>
    public Vector3 Position
    {
        get => new(Transform.ToWorld(new Vector2(place.X, place.Y)), place.Z);
        set => place = new Vector3(Transform.ToLocal(new Vector2(value.X, value.Y)), value.Z);
    }

    public void ApplyOrder(OrderType order)
    {
        Order = order;
        var offset = Object.GetOrAdd<SortingOffset>();

        // Strips of the landscape are ten apart; each background lies in front of one of them.
        offset.Offset = order > 0 ? Landscape.FrontOrder + 10 * (int)order - 5 : Landscape.BackOrder + 10 * (int)order + 75;
    }

    public void Collect() => MicroParalaxObjects = Object.AllInChildren<EnvObject>(includeInactive: true);

    /// <summary>The camera has moved sideways.</summary>
    public void Shift(float distance)
    {
        Position += new Vector3((1 - Speed) * distance, 0, 0);
        foreach (var thing in MicroParalaxObjects) thing.Shift(distance);
    }

    /// <summary>The camera's half height has changed.</summary>
    public void ZoomBy(float delta) => zoomedBy += delta * (1 - (Order == OrderType.Fg0 ? 1 : ZoomSpeed < 0 ? Speed : ZoomSpeed));

    /// <summary>Takes the place at the camera's edge, and the size that the layer's own zoom gives it.</summary>
    public void Follow(ICamera camera)
    {
        if (Align != Alignment.None) Position = Position with { Y = camera.ViewPortToWorldPoint(new Vector3(0, Align == Alignment.Top ? 1 : 0, 0)).Y };
        var size = camera.Zoom / MathF.Max(0.1f, camera.Zoom - zoomedBy);
        Container.LocalScale = new Vector3(size, size, 1);
        Container.Position = camera.Position with { Z = place.Z } + (Position - camera.Position with { Z = place.Z }) * size;
    }

    protected override void OnCreated()
    {
        container = Object.Child("Root") ?? new SceneObject(Stage, "Root", Object);
        place = Container.LocalPosition;
        ApplyOrder(Order);
    }
}
