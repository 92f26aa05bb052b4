using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics.Effects;

namespace Ostrel.Game.Battle.Figures;

/// <summary>What scenes, effects and screens share: looks of whole trees, a few tests and a fade.</summary>
public static partial class Utils
{
    /// <summary>At least twice as wide as high.</summary>
    public static bool UltraWide(Stage stage) => stage.ScreenSize.X >= 2 * stage.ScreenSize.Y;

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

    /// <summary>Lets a figure appear as a whole, without its parts showing through each other, once its pictures have been made.</summary>
    /// <param name="thing">The figure.</param>
    /// <param name="appeared">Takes away what stood in its place: that is never empty.</param>
    public static IEnumerator<Wait> FadeId(SceneObject thing, Action appeared)
    {
        const float appearing = 8 / 60f;
        const float patience = 3;

        // Nobody sees so little, but pictures are made only for what is shown.
        const float unseen = 1 / 1024f;
        var (clock, group) = (thing.Stage.Clock, thing.Add<DrawGroup>());
        try
        {
            group.Alpha = unseen;
            for (var start = clock.Time; clock.Time - start < patience && thing.AllInChildren<RigRenderer>().Exists(static drawing => !drawing.IsWhole);) yield return Wait.NextFrame;
            for (var start = clock.Time; clock.Time - start < appearing;)
            {
                group.Alpha = Math.Max(unseen, (float)(clock.Time - start) / appearing);
                yield return Wait.NextFrame;
            }

            appeared();
        }
        finally
        {
            group.Destroy();
        }
    }
}
