using Ostrel.Game.Battle.Figures.Addons;

namespace Ostrel.Game.Battle.Figures;

/// <summary>Finds the points of a figure on which things hang. Those that its drawing lacks are made where they belong on any figure.</summary>
internal sealed class FigurePoints(Visual visual)
{
    /// <summary>In world units.</summary>
    private const float MarksAboveBar = 0.32f;

    /// <summary>A look of the figure may have a point of its own.</summary>
    public Transform? Find(string name)
    {
        if (visual.Prototype is { VisualPreset: { Length: > 0 } look } && FindExactly($"{name}_{look}") is { } own) return own;
        return FindExactly(name);
    }

    /// <inheritdoc cref="Visual.PoiPair"/>
    public (Vector2 Start, Vector2 Way)? FindPair(string name)
    {
        var count = 0;
        while (FindExactly($"{name}[{count}]") is not null) count++;
        var number = count == 0 ? "" : $"[{Random.Shared.Next(count)}]";
        if (Find(name + number) is not { } from || Find($"{name}End{number}") is not { } to) return null;
        return (from.World.Translation, to.World.Translation - from.World.Translation);
    }

    private Transform? FindExactly(string name)
    {
        if (visual.Object.Child(name) is { } own) return own.Transform;
        if (visual.Rig is { } rig && rig.HasPoint(name)) return rig.Attach(name).Transform;
        return name switch
        {
            Defs.Poi.StatusIcon => visual.GetAddon<Bar>()?.StatusRow.Transform ?? PointAbove(Find(Defs.Poi.Bar) ?? visual.Center(), name, MarksAboveBar),
            Defs.Poi.TopCenter => PointAbove(visual.Center(), name, 0.5f * visual.BoxDef.Y),
            Defs.Poi.BottomCenter => PointAbove(visual.Center(), name, -0.5f * visual.BoxDef.Y),
            Defs.Poi.SfxVisual => PointAbove(visual.Center(), name, visual.BoxDef.Y),
            _ => null,
        };
    }

    private static Transform PointAbove(Transform other, string name, float height)
    {
        if (other.Object.Child(name) is { } known) return known.Transform;
        var point = new SceneObject(other.Object.Stage, name, other.Object);
        point.Transform.LocalPosition = new Vector3(0, height, 0);
        return point.Transform;
    }
}
