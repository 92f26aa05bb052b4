using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;

namespace Ostrel.Game.Visuals;

/// <summary>Leaves renderers out of sorting by their present order: what is at or beyond a bound does not count.</summary>
public sealed record OrderFilter
{
    public int? BottomFilterValue { get; init; }

    public int? TopFilterValue { get; init; }

    public bool IsFilteredOut(int order) => order <= BottomFilterValue || order >= TopFilterValue;
}

/// <summary>What scenes, effects and screens share: drawing order and looks of whole trees, a few tests and a fade.</summary>
public static partial class Utils
{
    /// <summary>What stands here stays here, whatever happens to the objects above.</summary>
    private const DrawLayer IgnoredLayer = DrawLayer.AboveUnits;

    /// <summary>At least twice as wide as high.</summary>
    public static bool UltraWide(Stage stage) => stage.ScreenSize.X >= 2 * stage.ScreenSize.Y;

    public static void SetSortingLayer(SceneObject thing, DrawLayer layer)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>(includeInactive: true))
        {
            if (renderer.SortingLayer != IgnoredLayer) renderer.SortingLayer = layer;
        }
    }

    /// <summary>Puts the tree on the object layer of that name; without one nothing changes.</summary>
    public static void SetLayer(SceneObject thing, string layerName)
    {
        if (ObjectLayers.Find(layerName) is >= 0 and var layer) Layers.SetLayer(thing, layer);
    }

    public static void AddSortingLayer(SceneObject thing, DrawLayer layer) =>
        thing.GetOrAdd<SortingLayer>().ApplySortingLayer(layer);

    /// <summary>The lowest and highest order that is drawn under the object.</summary>
    public static (int Lowest, int Highest) SortingOrderOffsetLimits(SceneObject thing, OrderFilter? filter = null)
    {
        var (lowest, highest) = (int.MaxValue, int.MinValue);
        foreach (var renderer in thing.AllInChildren<Renderer>())
        {
            if (filter?.IsFilteredOut(renderer.SortingOrder) == true) continue;
            (lowest, highest) = (Math.Min(lowest, renderer.SortingOrder), Math.Max(highest, renderer.SortingOrder));
        }

        return (lowest, highest);
    }

    public static void SetSortingOrderOffset(int offset, SceneObject thing, OrderFilter? filter = null)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>(includeInactive: true))
        {
            if (filter?.IsFilteredOut(renderer.SortingOrder) != true) renderer.SortingOrder += offset;
        }
    }

    /// <summary>Gives everything that is drawn now the same order.</summary>
    public static void SetSortingOrder(int order, SceneObject thing)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>()) renderer.SortingOrder = order;
    }

    /// <summary>Shifts the target so that all of it is drawn over the other object.</summary>
    public static void SetSortingOrderOffsetAbove(SceneObject aboveWhat, SceneObject target, OrderFilter? filter = null) => SetSortingOrderOffset(
        SortingOrderOffsetLimits(aboveWhat, filter).Highest + Math.Abs(SortingOrderOffsetLimits(target, filter).Lowest) + 1, target, filter);

    /// <summary>The same, for a target whose orders begin at 0 or above.</summary>
    public static void SetSortingOrderOffsetAboveIgnoreNegative(SceneObject aboveWhat, SceneObject target, OrderFilter? filter = null) =>
        SetSortingOrderOffset(SortingOrderOffsetLimits(aboveWhat, filter).Highest + 1, target, filter);

    public static void SetSortingOrderOffsetBehind(SceneObject behindWhat, SceneObject target, OrderFilter? filter = null)
    {
        var (lowest, highest) = SortingOrderOffsetLimits(target, filter);
        SetSortingOrderOffset(SortingOrderOffsetLimits(behindWhat, filter).Lowest + Math.Abs(lowest) - Math.Abs(highest) - 1, target, filter);
    }

    /// <summary>Colours the sprites of a tree, or the pictures of a user interface.</summary>
    public static void SetColor(SceneObject thing, Color color, bool excludeAlpha = false, bool isUI = false)
    {
        var renderers = isUI
            ? thing.AllInChildren<Image>(includeInactive: true).Cast<Renderer>()
            : thing.AllInChildren<SpriteRenderer>(includeInactive: true);
        foreach (var renderer in renderers) renderer.Color = excludeAlpha ? color.WithAlpha(renderer.Color.A) : color;
    }

    /// <summary>Sets three parameters of the material that the sprite shares with others.</summary>
    public static void SetMaterialVector3(SpriteRenderer renderer, string name1, float value1, string name2, float value2, string name3, float value3)
    {
        if (renderer.Material is not { } material) return;
        (material[name1], material[name2], material[name3]) = (value1, value2, value3);
    }

    /// <summary>Each sprite that the tree shows or could swap to, once.</summary>
    public static List<Sprite> GetSpritesIn(SceneObject thing) =>
    [
        .. thing.AllInChildren<SpriteRenderer>(includeInactive: true).Select(static renderer => renderer.Sprite)
            .Concat(thing.AllInChildren<SpriteSwapper>(includeInactive: true).SelectMany(static swapper => swapper.Sprites))
            .OfType<Sprite>()
            .Distinct(),
    ];

    /// <summary>Particles of a mirrored object fly mirrored, too.</summary>
    public static void FlipParticlesInSceneObject(SceneObject thing)
    {
        if (thing.Transform.WorldScale.X >= 0) return;
        foreach (var particles in thing.AllInChildren<ParticleSystem>(includeInactive: true)) particles.Transform.LocalRotation = 180;
    }

    public static void EnableParticleRenderers(SceneObject thing, bool enabled)
    {
        foreach (var particles in thing.AllInChildren<ParticleSystem>(includeInactive: true)) particles.Object.ActiveSelf = enabled;
    }

    /// <summary>Shows or hides a part of the user interface without switching its objects off.</summary>
    public static void ToggleSceneObjectCanvas(bool on, SceneObject thing) => thing.GetOrAdd<Canvas>().Enabled = on;

    /// <summary>Sorts a part of the user interface among the things of the world, or no longer.</summary>
    public static void ShowInWorldSpace(SceneObject thing, bool show, int soOffset = 0)
    {
        if (show)
        {
            var canvas = thing.GetOrAdd<Canvas>();
            (canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder) = (true, DrawLayer.Default, soOffset);
        }
        else
        {
            thing.Get<Canvas>()?.Destroy();
        }
    }

    /// <summary>Whether the pointer is over the user interface, or over one of its objects with such a name.</summary>
    public static bool IsPointerOverUIObject(Stage stage, params IReadOnlyCollection<string> objectNames)
    {
        foreach (var hit in stage.Pointers.HitsAt(stage.Controls.Pointer))
        {
            if (hit.Object.Transform is RectTransform && (objectNames.Count == 0 || objectNames.Contains(hit.Object.Name))) return true;
        }

        return false;
    }

    /// <summary>Touching edges overlap.</summary>
    public static bool IsOverlap(Vector2 centreA, Vector2 sizeA, Vector2 centreB, Vector2 sizeB) =>
        new Rectangle2(centreA, sizeA).IsOverlap(new Rectangle2(centreB, sizeB));

    /// <summary>Points on an edge are outside.</summary>
    public static bool IsPointInsideBox(Vector2 boxCentre, Vector2 boxSize, Vector2 point)
    {
        var away = Vector2.Abs(point - boxCentre);
        return away.X < boxSize.X / 2 && away.Y < boxSize.Y / 2;
    }

    /// <summary>Runs a value from start to end in so many seconds of game time; a duration of 0 ends in the first step.</summary>
    public static IEnumerator<Wait> LerpWithEase(Clock clock, float startValue, float endValue, float duration, Action<float> onUpdate, Func<float, float>? easing = null, Action? onFinish = null)
    {
        for (var start = clock.Time; ;)
        {
            var t = duration <= 0 ? 1 : MathF.Min((float)(clock.Time - start) / duration, 1);
            onUpdate(startValue + (endValue - startValue) * Math.Clamp(easing?.Invoke(t) ?? t, 0, 1));
            if (t >= 1) break;
            yield return Wait.NextFrame;
        }

        onFinish?.Invoke();
    }

    /// <summary>Lets a figure appear as a whole, without its parts showing through each other.</summary>
    public static IEnumerator<Wait> FadeId(SceneObject thing)
    {
        const float appearing = 8 / 60f;
        var group = thing.Add<DrawGroup>();
        try
        {
            for (var start = thing.Stage.Clock.Time; thing.Stage.Clock.Time - start < appearing;)
            {
                group.Alpha = (float)(thing.Stage.Clock.Time - start) / appearing;
                yield return Wait.NextFrame;
            }
        }
        finally
        {
            group.Destroy();
        }
    }
}
