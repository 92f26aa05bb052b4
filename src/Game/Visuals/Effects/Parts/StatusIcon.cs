using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;

namespace Ostrel.Game.Visuals.Effects.Parts;

/// <summary>A small mark over the figure's head, in a row with those of its other effects.</summary>
public sealed class StatusIcon : EffectPart
{
    private const float Width = 0.3f;

    private SceneObject? shown;

    public Sprite Icon { get; set; } = null!;

    public override void Run()
    {
        if (Visual?.Poi(Defs.Poi.StatusIcon) is not { } row) return;
        shown = new SceneObject(Stage, Icon.Name, row.Object);
        shown.Add(new SpriteRenderer { Sprite = Icon, SortingLayer = DrawLayer.AboveUnits, SortingOrder = 10 });
        Arrange(row);
    }

    public override void Stop()
    {
        if (!shown.Alive()) return;
        var row = shown.Transform.Parent!;
        shown.DestroyNow();
        Arrange(row);
    }

    /// <summary>Side by side over the middle, as large on every figure and never mirrored.</summary>
    private static void Arrange(Transform row)
    {
        var around = row.WorldScale;
        var icons = row.Object.Children;
        for (var i = 0; i < icons.Count; i++)
        {
            icons[i].Transform.LocalPosition = new Vector3(Width * (i + 0.5f - icons.Count / 2f) / MathF.Abs(around.X), 0, 0);
            icons[i].Transform.LocalScale = new Vector3(1 / around.X, 1 / around.Y, 1);
        }
    }
}
