using Ostrel.Engine.Ui;

namespace Ostrel.Tools.Magnets;

/// <summary>A toy: magnets that are pushed about on a map at the left sit in the same places on a globe at the right.</summary>
public static class MagnetToy
{
    private const float Radius = 2;

    private static readonly string[] Pictures = ["i-star-gold", "i-crown", "i-heart", "i-gem", "i-boot", "i-flag"];

    public static int Run(ContentFolder content)
    {
        var stage = new Stage(new GameLog());
        if (content != stage.Painter.Content) stage.Painter.UseContent(content);
        using var window = new NativeWindow(stage, "Ostrel: magnets");
        new SceneObject(stage, "camera").Add(new Camera { Background = Color.Parse("#6B54C0", null) });
        Fill(stage);
        window.Run();
        return 0;
    }

    /// <summary>Puts the map, its magnets and the globe on the stage.</summary>
    public static CircleMagnetPlus Fill(Stage stage)
    {
        var plane = new SceneObject(stage, "plane");
        plane.Transform.LocalPosition = new Vector3(-3.2f, 0, 0);
        plane.Transform.LocalScale = new Vector3(3, 3, 1);
        plane.Add(new MagnetPlane { MaxX = MathF.PI / 4, MaxZ = 0.6f });
        Show(plane, "panel-dark", new Vector2(1.9f, 1.5f), -1);
        for (var i = 0; i < Pictures.Length; i++)
        {
            var magnet = new SceneObject(stage, Pictures[i], plane);
            magnet.Transform.LocalPosition = new Vector3(-0.7f + i * 0.12f, MathF.Sin(i * 2) * 0.4f, 0);
            magnet.Transform.LocalScale = new Vector3(0.26f, 0.26f, 1);
            magnet.Add(new SpriteRenderer { Sprite = stage.Painter.Sprites.Load($"Sprites/Ui/{Pictures[i]}"), SortingOrder = 1 });
            magnet.Add(new BoxCollider { Size = new Vector2(1.2f) });
            magnet.Add<SpriteMagnetMinus>();
        }

        var globe = new SceneObject(stage, "globe");
        globe.Transform.LocalPosition = new Vector3(3.2f, 0, 0);
        Show(globe, "round", new Vector2(Radius * 2.1f), 0);
        return (CircleMagnetPlus)globe.Add(new CircleMagnetPlus { Plane = plane.Get<MagnetPlane>(), Radius = Radius });
    }

    private static void Show(SceneObject under, string sprite, Vector2 size, int order)
    {
        var ground = new SceneObject(under.Stage, "ground", under);
        var picture = under.Stage.Painter.Sprites.Load($"Sprites/Ui/{sprite}")!;
        ground.Transform.LocalScale = new Vector3(size * Sprite.PixelsPerUnit / picture.Size, 1);
        ground.Add(new SpriteRenderer { Sprite = picture, SortingOrder = order });
    }
}

/// <summary>A map on which magnets lie.</summary>
public sealed class MagnetPlane : Component
{
    /// <summary>How far from its middle they may be.</summary>
    public float MaxX { get; set; }

    public float MaxZ { get; set; }
}

/// <summary>A magnet that can be pushed about, but not off its plane.</summary>
public sealed class SpriteMagnetMinus : Component, IPointerDrag
{
    private MagnetPlane? magnet;

    public void OnDragStart(PointerEvent pointer) => OnDrag(pointer);

    public void OnDrag(PointerEvent pointer) =>
        Transform.LocalPosition = new Vector3(Object.Parent!.Transform.ToLocal(pointer.World), Transform.LocalPosition.Z);

    public void OnDragEnd(PointerEvent pointer)
    {
    }

    protected override void OnLateUpdate()
    {
        for (var at = Object.Parent; magnet is null && at is not null; at = at.Parent) magnet = at.Get<MagnetPlane>();
        if (magnet is null) return;
        var place = Transform.LocalPosition;
        Transform.LocalPosition = place with { X = Math.Clamp(place.X, -magnet.MaxX, magnet.MaxX), Y = Math.Clamp(place.Y, -magnet.MaxZ, magnet.MaxZ) };
    }
}

/// <summary>A globe with a copy of every magnet of a plane. What lies behind it is not seen.</summary>
public sealed class CircleMagnetPlus : Component
{
    private readonly Dictionary<string, SceneObject> copies = [];

    public MagnetPlane? Plane { get; set; }

    public float Radius { get; set; }

    /// <summary>The place on the globe of a point of the plane: its middle lies on the equator.</summary>
    public static Vector3 ToSphere(float x, float y, float radius)
    {
        var (longitude, latitude) = (4 * x, 2 * MathF.Atan(MathF.Exp(4 * y)) - MathF.PI / 2);
        return radius * new Vector3(MathF.Cos(latitude) * MathF.Cos(longitude), MathF.Sin(latitude), MathF.Cos(latitude) * MathF.Sin(longitude));
    }

    /// <summary>Copies come, go and move with their magnets, which they know by name.</summary>
    public void SyncWithPlane()
    {
        var magnets = Plane!.Object.AllInChildren<SpriteMagnetMinus>().DistinctBy(static magnet => magnet.Object.Name).ToDictionary(static magnet => magnet.Object.Name);
        foreach (var name in copies.Keys.Except(magnets.Keys).ToList())
        {
            copies[name].DestroyNow();
            copies.Remove(name);
        }

        foreach (var (name, magnet) in magnets)
        {
            if (!copies.TryGetValue(name, out var copy))
            {
                copies[name] = copy = new SceneObject(Stage, name, Object);
                copy.Add(new SpriteRenderer { Sprite = magnet.Get<SpriteRenderer>()?.Sprite });
            }

            Place(copy, magnet.Transform);
        }
    }

    protected override void OnLateUpdate()
    {
        if (Plane is not null) SyncWithPlane();
    }

    /// <summary>Its head points away from the middle.</summary>
    private void Place(SceneObject copy, Transform magnet)
    {
        var place = ToSphere(magnet.LocalPosition.X, magnet.LocalPosition.Y, Radius);
        copy.Transform.LocalPosition = place;
        copy.Transform.LocalScale = magnet.LocalScale * new Vector3(2, 2, 1);
        copy.Transform.LocalRotation = float.RadiansToDegrees(MathF.Atan2(-place.X, MathF.Abs(place.Y))) * (place.Y < 0 ? -1 : 1);
        copy.Get<SpriteRenderer>()!.SortingOrder = place.Z <= 0 ? 2 : -2;
    }
}
