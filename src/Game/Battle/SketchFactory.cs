/*
 * Builds the figures of a battle as scene objects under one parent and hands them out as
 * IVisualUnit. Units and leaders go through Make, which puts a SideRing, a RigRenderer, an
 * Animator and a SketchUnit on one object; a projectile gets only a Dot and a SketchUnit. The
 * SketchUnit holds the shared state: side and health set on it are read by the SideRing at each
 * draw. CreateProjectile casts its attacker to SketchUnit, so attackers must come from this
 * factory.
 */
using System.Numerics;
using Ostrel.Engine;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>Shows a battle with the figures that there are, until each unit has its own.</summary>
public sealed class SketchFactory(SceneObject parent) : IBattleFactory
{
    public IVisualUnit CreateUnit(UnitStats stats, int unitId, CombatSide team)
    {
        // The order of the cases matters: a ranged tank is drawn as a pirate or an archer, never
        // as a knight or an orc. "irate" matches "Pirate" as well as "pirate", though the
        // comparison minds the case. Whatever is left alternates by id: 4 is a dwarf, 5 a
        // villager.
        var rig = stats switch
        {
            { Ranged: true } => stats.Id.Contains("irate", StringComparison.Ordinal) ? "pirate" : "archer",
            { UnitType: UnitTypes.Tank } => stats.Id.StartsWith("Knight", StringComparison.Ordinal) ? "knight" : "orc",
            { UnitType: UnitTypes.Wildcard } => "robot",
            _ => unitId % 2 == 0 ? "dwarf" : "villager",
        };
        // Units stand at random heights between -1.55 and -1.90, so that those at the same x do
        // not cover each other exactly.
        var unit = Make(rig, stats.Id, unitId, 0.40f, -1.55f - Random.Shared.NextSingle() * 0.35f);
        unit.Get<Animator>()!.SetFloat("AttackTiming", stats.AttackTiming / 1000f);
        return unit;
    }

    public IVisualUnit CreateProjectile(IVisualUnit attacker, IVisualUnit target, int projectileId)
    {
        var thing = new SceneObject(parent.Stage, "Projectile", parent);
        // In front of all figures: the lowest unit, near -1.90, comes to about 19000.
        thing.Add(new Dot { SortingOrder = 24000 });
        thing.Transform.LocalPosition = new Vector3(0, ((SketchUnit)attacker).Transform.Position.Y + 0.4f, 0);
        return (SketchUnit)thing.Add(new SketchUnit { Id = projectileId });
    }

    public IVisualUnit CreateCharacter(CharacterStats stats, int charId)
    {
        var unit = Make("commander", stats.Id, charId, 0.62f, -1.3f);
        unit.IsCharacter = true;
        return unit;
    }

    private SketchUnit Make(string rig, string name, int id, float scale, float y)
    {
        var thing = new SceneObject(parent.Stage, name, parent);
        thing.Transform.LocalPosition = new Vector3(0, y, 0);
        thing.Transform.LocalScale = new Vector3(scale, scale, 1);
        // Whoever stands lower is drawn later and so looks nearer: -1.3 gives about 13000, -1.9
        // about 19000. The rig takes the next number, which keeps the ring beneath its own figure.
        var order = (int)(-y * 10000);
        thing.Add(new SideRing { SortingOrder = order });
        thing.Add(new RigRenderer { Rig = parent.Stage.Painter.Animations.LoadRig($"Rigs/{rig}"), SortingOrder = order + 1 });
        thing.Add(new Animator { StartsAnywhere = true, Controller = parent.Stage.Painter.Animations.LoadController("Animations/Units") });
        return (SketchUnit)thing.Add(new SketchUnit { Id = id });
    }
}

public sealed class SketchUnit : Component, IVisualUnit
{
    private CombatSide side;

    public int Id { get; set; }

    public bool IsCharacter { get; set; }

    public float Position
    {
        get => Transform.Position.X;
        // Only x moves; y keeps the height from creation, on which the sorting order was based.
        set => Transform.Position = Transform.Position with { X = value };
    }

    public int Health { get; set; }

    public int MaxHealth { get; set; }

    public int Level { get; set; }

    public CombatSide Side => side;

    public void SetTeam(CombatSide side)
    {
        this.side = side;
        var scale = Transform.LocalScale;
        // A negative x scale mirrors the figure. Taking the absolute value first makes repeated
        // calls harmless: 0.4 becomes -0.4 for the enemy and stays so when set again.
        Transform.LocalScale = scale with { X = side == CombatSide.Enemy ? -MathF.Abs(scale.X) : MathF.Abs(scale.X) };
    }

    public void SetAnimationState(AnimationStates state)
    {
        var trigger = state switch
        {
            AnimationStates.ToIdle => "Idle",
            AnimationStates.ToRunning => "Move",
            AnimationStates.ToStunned => "Daze",
            AnimationStates.ToDying => "Die",
            AnimationStates.ToAttacking => "Attack",
            AnimationStates.CharacterCast => "Cast",
            AnimationStates.CharacterSummon => "Summon",
            _ => null,
        };
        // States without a trigger change nothing, and neither does a projectile, which has no
        // Animator.
        if (trigger is not null) Get<Animator>()?.SetTrigger(trigger);
    }

    public T? GetAddon<T>() where T : class => null;
}

/// <summary>A ring on the ground in the colour of the side, and the health above the head.</summary>
internal sealed class SideRing : Renderer
{
    /// <summary>
    /// Holds all that Draw paints: the ring reaches 0.95 to each side, the health bar up to 3.02.
    /// </summary>
    public override Box Area => new(new Vector2(-1.4f, -0.5f), new Vector2(2.8f, 4));

    protected override void Draw(Batcher batch)
    {
        // Looked up while drawing, since Make adds the SketchUnit after the ring.
        var unit = Get<SketchUnit>()!;
        var isOwn = unit.Side == CombatSide.Player;
        var (light, dark) = isOwn ? (Color.Parse("#35A8F7"), Color.Parse("#24489C")) : (Color.Parse("#F8575C"), Color.Parse("#8A1F56"));
        var toPixels = Transform.World * batch.View;
        Ellipse(batch, toPixels, 0.95f, dark);
        Ellipse(batch, toPixels, 0.82f, light);
        // Without health only the ring remains. This also keeps a maximum of zero out of the
        // division below.
        if (unit.MaxHealth <= 0 || unit.Health <= 0) return;
        batch.DrawArea(new Box(new Vector2(-0.62f, 2.72f), new Vector2(1.24f, 0.30f)), toPixels, Color.Parse("#2E1A52"));
        var part = Math.Clamp((float)unit.Health / unit.MaxHealth, 0, 1);
        // SetTeam mirrors an enemy's object and this bar with it, so its filling is anchored at
        // the other end. At half health an enemy's runs from 0 to 0.55 here and appears from -0.55
        // to 0, just like the player's.
        batch.DrawArea(new Box(new Vector2(isOwn ? -0.55f : 0.55f - 1.1f * part, 2.79f), new Vector2(1.1f * part, 0.16f)), toPixels, light);
    }

    private static void Ellipse(Batcher batch, in Matrix3x2 toPixels, float width, Color color)
    {
        const int corners = 24;
        Span<(Vector2, Color)> triangles = stackalloc (Vector2, Color)[corners * 3];
        // A fan of 24 triangles around the centre, three points each. The last one ends at corner
        // 24, a full turn, which closes the ellipse at corner 0.
        for (var i = 0; i < corners; i++)
        {
            triangles[i * 3] = (Vector2.Zero, color);
            triangles[i * 3 + 1] = (At(i), color);
            triangles[i * 3 + 2] = (At(i + 1), color);
        }

        batch.DrawTriangles(triangles, toPixels);

        Vector2 At(int corner)
        {
            var (sin, cos) = MathF.SinCos(corner * MathF.Tau / corners);
            return new Vector2(cos, sin * 0.28f) * width;
        }
    }
}

internal sealed class Dot : Renderer
{
    public override Box Area => new(new Vector2(-0.2f), new Vector2(0.4f));

    protected override void Draw(Batcher batch)
    {
        var toPixels = Transform.World * batch.View;
        // The dark bar goes first, so that it remains as a rim around the smaller yellow one.
        batch.DrawArea(new Box(new Vector2(-0.16f, -0.05f), new Vector2(0.32f, 0.1f)), toPixels, Color.Parse("#2E1A52"));
        batch.DrawArea(new Box(new Vector2(-0.12f, -0.02f), new Vector2(0.24f, 0.04f)), toPixels, Color.Parse("#FFC935"));
    }
}
