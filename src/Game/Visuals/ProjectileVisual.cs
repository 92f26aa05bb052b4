using System.Numerics;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Game.Visuals.Addons;
using Ostrel.Game.Visuals.Reactors;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Visuals;

/// <summary>
/// Something that is shot or thrown. The battle moves it along the lane from the shooter's place; it is seen from the
/// weapon on, flying in an arc, straight, or as a beam.
/// </summary>
public sealed class ProjectileVisual : Visual
{
    private const float MaxHeight = 2;

    /// <summary>Flies no longer than this by itself.</summary>
    private const float LongestFlight = 3;

    private Vector2 start;
    private Vector2 end;
    private Vector2 last;
    private float attackX;
    private float height;
    private float speedX;
    private float flownAlone;
    private bool isAlone;

    public enum TrajectoryType
    {
        Balistic = 0,
        Straight = 1,
        Beam = 2,
    }

    public TrajectoryType Trajectory { get; set; }

    /// <summary>The point of the target where it lands; empty: its feet.</summary>
    public string ImpactPoi { get; set; } = "";

    /// <summary>Leaves exactly from the weapon, instead of appearing on its way past it.</summary>
    public bool PerfectShootPoint { get; set; }

    public Visual? Owner { get; private set; }

    public Visual? Target { get; private set; }

    /// <param name="from">Where the shooter stands on the lane, at the height of its weapon.</param>
    /// <param name="to">Where it lands.</param>
    /// <param name="attackPos">The weapon.</param>
    /// <param name="direction">Where the weapon points.</param>
    public void Init(Vector2 from, Vector2 to, Vector2 attackPos, Vector2 direction, Visual? owner = null, Visual? target = null)
    {
        (Owner, Target, start, end, attackX) = (owner, target, from, to, attackPos.X);
        height = Trajectory == TrajectoryType.Balistic ? HeightOfArc(direction) : 0;
        last = PerfectShootPoint ? attackPos : from;
        Transform.Position = new Vector3(last, Transform.Position.Z);
        if (Trajectory == TrajectoryType.Beam)
        {
            foreach (var child in Object.Children) child.Get<Beam>()?.Init(owner?.Poi(Defs.Poi.Attack), target, to.X);
            return;
        }

        SetVisible(PerfectShootPoint);
        ProjectileTrail.Add(this);
    }

    /// <summary>The battle is over; it finishes its way without it.</summary>
    public void SwitchToManualMode() => isAlone = true;

    /// <summary>It has arrived, is heard, and gone.</summary>
    public void Land()
    {
        if (Context is not { BattleVis: var battle }) return;
        battle.SoundHandler.OnImpact(this);
        battle.Manager.Remove(this);
    }

    public override void Reset()
    {
        GetAddon<ProjectileTrail>()?.Object.DestroyNow();
        RemoveAddon<ProjectileTrail>();
        foreach (var child in Object.Children) child.Get<Beam>()?.Reset();
        (isAlone, flownAlone, Owner, Target) = (false, 0, null, null);
        base.Reset();
    }

    /// <summary>Shots upwards fly higher: a level one as high as the direction is long, one at 45 degrees twice that.</summary>
    public static float HeightOfArc(Vector2 direction)
    {
        if (direction.Length() < 1e-6f) return 0;
        var angle = MathF.Atan2(direction.Y, MathF.Abs(direction.X)) * 180 / MathF.PI;
        return angle < -45 ? 0 : direction.Length() * MaxHeight * (angle + 45) / 90;
    }

    protected override float ModifyPositionX(float x) => PerfectShootPoint ? attackX + MathF.Abs(Way(x)) * (end.X - attackX) : x;

    protected override float ModifyPositionY(float x)
    {
        if (Trajectory != TrajectoryType.Balistic) return PositionY;
        var way = PerfectShootPoint ? (x - attackX) / NotZero(end.X - attackX) : Way(x);
        return start.Y + way * (end.Y - start.Y) + height * MathF.Sin(Math.Clamp(way, 0, 1) * MathF.PI);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (isAlone && FlyAlone()) return;
        if (Trajectory == TrajectoryType.Beam) return;
        var place = Transform.World.Translation;
        if (!PerfectShootPoint) SetVisible(Side == CombatSide.Player ? place.X > attackX : place.X < attackX);
        var step = place - last;
        if (step.LengthSquared() > 0.0001f) Turn(step);
        if (Clock.Delta > 0 && !isAlone) speedX = step.X / Clock.Delta;
        last = place;
    }

    private static float NotZero(float span) => MathF.Abs(span) < 1e-6f ? 1 : span;

    /// <summary>How much of its way the battle has moved it, 0 to 1; all of it when there is none.</summary>
    private float Way(float x) => MathF.Abs(end.X - start.X) < 1e-6f ? 1 : (x - start.X) / (end.X - start.X);

    /// <summary>True when it has arrived.</summary>
    private bool FlyAlone()
    {
        flownAlone += Clock.Delta;
        var x = Transform.Position.X + speedX * Clock.Delta;
        Transform.SetPositionX(x);
        var hasArrived = speedX >= 0 ? x >= end.X : x <= end.X;
        if (!hasArrived && flownAlone < LongestFlight) return false;
        Land();
        return true;
    }

    /// <summary>Pictures look right and keep their upper side up.</summary>
    private void Turn(Vector2 along)
    {
        var isLeft = along.X < 0;
        Transform.LocalScale = Transform.LocalScale with { X = isLeft ? -1 : 1 };
        Transform.LocalRotation = MathF.Atan2(along.Y, MathF.Abs(along.X)) * 180 / MathF.PI * (isLeft ? -1 : 1);
    }

    private void SetVisible(bool visible)
    {
        foreach (var child in Object.Children) child.ActiveSelf = visible;
    }
}
