using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Placement;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>A small mark beside the figure's bar, in a row with those of its other effects.</summary>
public sealed class StatusIcon : EffectPart
{
    private const float Size = 0.7f;

    private SceneObject? shown;

    public Sprite Icon { get; set; } = null!;

    public override void Run()
    {
        if (Visual?.Poi(Defs.Poi.StatusIcon) is not { } row) return;
        row.Object.GetOrAdd<LayoutList>();
        shown = new SceneObject(Stage, Icon.Name, row.Object);
        shown.Add(new SpriteRenderer { Sprite = Icon, SortingLayer = DrawLayer.AboveUnits, SortingOrder = 10 });

        // As large on every figure and never mirrored.
        var around = row.WorldScale;
        shown.Transform.LocalScale = new Vector3(Size / around.X, Size / around.Y, 1);
    }

    public override void Stop()
    {
        if (shown.Alive()) shown.DestroyNow();
    }
}
