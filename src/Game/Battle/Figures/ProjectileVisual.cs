using Ostrel.Game.Battle.Figures.Addons;
using Ostrel.Game.Battle.Figures.Reactors;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Figures;

/// <summary>
/// Something that is shot or thrown. The battle moves it along the lane from the shooter's place; it is seen from the
/// weapon on, flying in an arc, straight, or as a beam.
/// </summary>
public sealed class ProjectileVisual : Visual
{
    private const float MaxHeight = 2;

    /// <summary>Flies no longer than this by itself.</summary>
    private const float LongestFlight = 3;

    /// <summary>Units of the lane a second, when the battle has not told yet how fast it flies.</summary>
    private const float Slowest = 4;

    /// <summary>Where it is seen to begin and to land, and the same on the lane.</summary>
    private Vector2 start;
    private Vector2 end;
    private (float Start, float End) lane;

    private Vector2 last;
    private float weaponX;
    private float height;
    private float flown;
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

    private bool HasArrived => Share(ShownPosition, lane.Start, lane.End) >= 1 || flownAlone >= LongestFlight;

    /// <param name="weapon">Where it leaves the weapon.</param>
    /// <param name="landing">Where it lands.</param>
    /// <param name="direction">Where the weapon points.</param>
    /// <param name="owner">Who shoots.</param>
    /// <param name="target">At whom.</param>
    public void Init(Vector2 weapon, Vector2 landing, Vector2 direction, Visual owner, Visual target)
    {
        (Owner, Target, end, weaponX, lane) = (owner, target, landing, weapon.X, (owner.Position, target.Position));
        start = last = PerfectShootPoint ? weapon : weapon with { X = owner.Transform.Position.X };
        height = Trajectory == TrajectoryType.Balistic ? HeightOfArc(direction) : 0;
        Transform.Position = new Vector3(start, Transform.Position.Z);
        if (Trajectory == TrajectoryType.Beam)
        {
            foreach (var child in Object.Children) child.Get<Beam>()?.Init(owner.Poi(Defs.Poi.Attack), target, landing.X);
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
        (isAlone, flown, flownAlone, Owner, Target) = (false, 0, 0, null, null);
        base.Reset();
    }

    /// <summary>Shots upwards fly higher: a level one as high as the direction is long, one at 45 degrees twice that.</summary>
    public static float HeightOfArc(Vector2 direction)
    {
        if (direction.Length() < 1e-6f) return 0;
        var angle = float.RadiansToDegrees(MathF.Atan2(direction.Y, MathF.Abs(direction.X)));
        return angle < -45 ? 0 : direction.Length() * MaxHeight * (angle + 45) / 90;
    }

    protected override float ModifyPositionX(float x) => start.X + Share(x, lane.Start, lane.End) * (end.X - start.X);

    protected override float ModifyPositionY(float x)
    {
        if (Trajectory == TrajectoryType.Beam) return PositionY;
        if (Trajectory == TrajectoryType.Straight) return start.Y + Context!.BattleEnv.HillAt(x) - Context.BattleEnv.HillAt(start.X);
        var way = Share(x, start.X, end.X);
        return start.Y + way * (end.Y - start.Y) + height * MathF.Sin(Math.Clamp(way, 0, 1) * MathF.PI);
    }

    protected override void OnUpdate()
    {
        flown += Clock.Delta * BattleSpeed;
        if (isAlone) FlyOn();
        base.OnUpdate();
        if (isAlone && HasArrived)
        {
            Land();
            return;
        }

        if (Trajectory == TrajectoryType.Beam) return;
        var place = Transform.World.Translation;
        if (!PerfectShootPoint) SetVisible(Side == CombatSide.Player ? place.X > weaponX : place.X < weaponX);
        var step = place - last;
        if (step.LengthSquared() > 0.0001f) Turn(step);
        last = place;
    }

    /// <summary>How much of the way from one place to the other is done, 0 to 1; all of it when there is none.</summary>
    private static float Share(float x, float from, float to) => MathF.Abs(to - from) < 1e-6f ? 1 : (x - from) / (to - from);

    private void FlyOn()
    {
        var time = Clock.Delta * BattleSpeed;
        var speed = MathF.Max(Slowest, MathF.Abs(Position - lane.Start) / MathF.Max(flown - flownAlone, 0.01f));
        flownAlone += time;
        Position += MathF.CopySign(speed * time, lane.End - lane.Start);
    }

    /// <summary>Pictures look right and keep their upper side up.</summary>
    private void Turn(Vector2 along)
    {
        var isLeft = along.X < 0;
        Transform.LocalScale = Transform.LocalScale with { X = isLeft ? -1 : 1 };
        Transform.LocalRotation = float.RadiansToDegrees(MathF.Atan2(along.Y, MathF.Abs(along.X))) * (isLeft ? -1 : 1);
    }

    private void SetVisible(bool visible)
    {
        foreach (var child in Object.Children) child.ActiveSelf = visible;
    }
}
