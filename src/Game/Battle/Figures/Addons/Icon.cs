namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>A place beside a figure for a picture that stays upright, however the figure turns.</summary>
public sealed class Icon : Addon
{
    private Transform place = null!;
    private SceneObject? icon;

    /// <summary>That of the figure, which gets one now if it has none. Null: it has no point for it.</summary>
    public static Icon? Of(Visual visual)
    {
        if (visual.GetAddon<Icon>() is { } known) return known;
        if (visual.Poi(Defs.Poi.Icon) is not { } place) return null;
        var added = visual.Object.Add<Icon>();
        (added.Visual, added.place) = (visual, place);
        visual.InsertAddon(added);
        return added;
    }

    /// <summary>Shows it in place of what was there.</summary>
    public void Set(SceneObject thing)
    {
        Remove();
        icon = thing;
        icon.SetParent(place.Object, keepWorldPlace: false);
        (icon.Transform.LocalPosition, icon.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
    }

    public void Remove()
    {
        if (icon.Alive()) icon.Destroy();
        icon = null;
    }

    protected override void OnLateUpdate()
    {
        if (!icon.Alive()) return;
        var around = place.World;
        icon.Transform.LocalRotation = float.RadiansToDegrees(MathF.Atan2(around.M21, around.M22)) * MathF.Sign(around.GetDeterminant());
    }
}
