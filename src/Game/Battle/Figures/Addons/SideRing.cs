using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>Tells for whom a unit fights as long as it lives: a mark on the ground, behind every figure of the lane.</summary>
public sealed class SideRing : Renderer
{
    private Visual? visual;

    public Sprite Own { get; set; } = null!;

    public Sprite Other { get; set; } = null!;

    private Sprite Shown => (visual ??= Object.InParents<Visual>())?.FightsFor == CombatSide.Enemy ? Other : Own;

    public override Box Area
    {
        get
        {
            var size = Shown.Size / Sprite.PixelsPerUnit;
            return new Box(-size / 2, size);
        }
    }

    protected override void Draw(Batcher batch)
    {
        if (visual is not { IsInBattle: true, AnimatorTrigger: not Defs.Triggers.Die }) return;
        var ground = Transform.World;
        ground.M12 += visual.Slope * ground.M11;
        batch.Draw(Shown, Matrix3x2.CreateScale(1 / Sprite.PixelsPerUnit) * ground * batch.View, Color, Material);
    }
}
