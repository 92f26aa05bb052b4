using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>Where things are seen on the screen.</summary>
public static class Sight
{
    /// <summary>Half the size of what has none.</summary>
    private static readonly Vector2 Spot = new(60);

    /// <summary>The pixels that a figure of a battle takes.</summary>
    public static Box? Of(Visual figure) => figure.Stage.Pointers.CameraOf(figure.Object) is { } camera && figure.Box() is var box
        ? Box.Between(camera.ToScreen(box.Min), camera.ToScreen(box.Max))
        : null;

    /// <summary>The pixels that a text takes.</summary>
    public static Box? Of(Label text) => text.Stage.Pointers.CameraOf(text.Object) is { } camera && text.TextArea is var area
        ? Box.Between(camera.ToScreen(text.Transform.ToWorld(area.Min)), camera.ToScreen(text.Transform.ToWorld(area.Max)))
        : null;

    /// <summary>The pixels that a thing takes; null when no camera shows it.</summary>
    public static Box? Of(SceneObject thing)
    {
        if (thing.Stage.Pointers.CameraOf(thing) is not { } camera) return null;
        if (thing.Get<BoxCollider>() is { } box) return Box.Between(camera.ToScreen(box.Bounds.Min), camera.ToScreen(box.Bounds.Max));
        if (thing.Transform is RectTransform rect)
        {
            // What is mirrored has its corners the other way round.
            var (one, other) = (camera.ToScreen(rect.ToWorld(rect.Rect.Min)), camera.ToScreen(rect.ToWorld(rect.Rect.Max)));
            return Box.Between(Vector2.Min(one, other), Vector2.Max(one, other));
        }

        var middle = camera.ToScreen(new Vector2(thing.Transform.Position.X, thing.Transform.Position.Y));
        return Box.Between(middle - Spot, middle + Spot);
    }
}
