/*
 * Repeats one template on a halted battlefield, in rounds of Every seconds. Open loads the battle
 * and hands GetReady to the session; Show may be called before that has run, as it only remembers
 * the template and GetReady then shows it. Show places two figures and calls Begin, and from then
 * on OnUpdate ends and begins each round. Begin, Shoot, Act and Fly rely on the figures that Show
 * has placed: the first on the left, the second on the right.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Effects;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Prototypes;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Tools.Gallery;

/// <summary>
/// A battlefield on which nothing happens but the one thing that is looked at, again and again: a unit does all it can, a
/// shot flies, a spell strikes, an effect is shown on units of both sides.
/// </summary>
public sealed class BattleStand : Component
{
    private const string Id = "shown";
    private const float ShotSpeed = 6;
    private const float Away = 1.6f;

    /// <summary>
    /// Act takes one for each round, by round modulo 6: round 0 is idle, round 5 dies, round 6 is
    /// idle again.
    /// </summary>
    private static readonly AnimationStates[] Doings =
        [AnimationStates.ToIdle, AnimationStates.ToRunning, AnimationStates.ToAttacking, AnimationStates.CharacterCast, AnimationStates.ToStunned, AnimationStates.ToDying];

    private readonly List<Visual> figures = [];
    private BattleSession session = null!;
    private ProjectileVisual? shot;
    private Template? shown;
    private float since;
    private int round;

    /// <summary>Seconds until it begins anew.</summary>
    public float Every { get; set; } = 2.4f;

    /// <summary>The battlefield is there, and on it what is shown.</summary>
    public bool IsReady { get; private set; }

    private BattleVisual Battle => session.BattleVisual;

    private IEffectManager Effects => Battle.Effects;

    /// <summary>Whether something of that path is seen at its best on a battlefield.</summary>
    public static bool Suits(Template template) =>
        template.Path.StartsWith("Prefabs/Battle/", StringComparison.Ordinal) && (template.Get<Visual>() is not null || template.Get<BaseEffect>() is not null || template.Get<DropItem>() is not null);

    /// <summary>Loads a battle and stops it before it begins.</summary>
    public static BattleStand Open(Data data)
    {
        // The session must be assigned before GetReady runs, since that pauses it and reaches the
        // battlefield through it.
        var session = BattleTrial.Load(data, "l01_t01_pve01", level: 5);
        var stand = session.Object.Add<BattleStand>();
        stand.session = session;
        session.LoadFinishAction = stand.GetReady;
        return stand;
    }

    /// <summary>At once, or as soon as the battlefield is there.</summary>
    public void Show(Template template)
    {
        shown = template;
        if (!IsReady) return;
        Clear();
        (since, round) = (0, 0);
        // Projectiles are asked for first, because one that is also a Visual must not be placed as
        // a figure: it needs a shooter and a target, as do effects that are shown on units.
        if (template.Get<ProjectileVisual>() is null && template.Get<Visual>() is not null)
        {
            var isLeader = template.Path.Contains("/Characters/", StringComparison.Ordinal);
            Place(template.Name, -Away, CombatSide.Player, isLeader);
            Place(template.Name, Away, CombatSide.Enemy, isLeader);
        }
        else
        {
            Place("Knight1", -Away, CombatSide.Player);
            Place("Orc1", Away, CombatSide.Enemy);
        }

        Begin();
    }

    /// <summary>Nothing is left of what was shown.</summary>
    public void Clear()
    {
        // Effects and shot go first, while the figures they were started on are still there.
        End();
        foreach (var figure in figures) Battle.Manager.Remove(figure);
        figures.Clear();
    }

    protected override void OnUpdate()
    {
        if (shown is null || !IsReady) return;
        since += Clock.Delta;
        // The shot moves in each frame, not once a round. If it is still flying when the round is
        // over, End removes it without an impact.
        if (shot is not null) Fly();
        if (since < Every) return;
        since = 0;
        round++;
        End();
        Begin();
    }

    private void GetReady()
    {
        session.Pause(nameof(BattleStand), logicOnly: true);
        var camera = Battle.Context.BattleEnv.BattleCamera;
        // The figures stand at -1.6 and 1.6, so the middle between them is 0.
        camera.SetPosition(camera.Position with { X = 0 }, useLimits: true);
        // Must be set before Show is called, which otherwise returns without placing anything.
        IsReady = true;
        if (shown is not null) Show(shown);
    }

    private void Place(string id, float x, CombatSide side, bool isLeader = false)
    {
        // figures.Count serves as a running number, 0 for the first figure and 1 for the second,
        // as the list grows only at the end of this method.
        var made = isLeader
            ? Battle.Factory.CreateCharacter(new CharacterStats { Id = id }, figures.Count)
            : Battle.Factory.CreateUnit(new UnitStats { Id = id, Level = 5, Stars = 1, AttackTiming = 400 }, figures.Count, side);
        var figure = (Visual)made;
        figure.SetTeam(side);
        (figure.MaxHealth, figure.Health) = (100, 100);
        figure.Position = x;
        figure.PositionY = Battle.Context.BattleEnv.Offset01ToPosY(0.5f);
        Battle.Manager.Add(figure);
        figures.Add(figure);
    }

    private void Begin()
    {
        // The order of the cases matters. A projectile also carries a Prototype, as Shoot needs
        // it, and would be started as a cast effect if that were asked first. What matches none of
        // them is started in the middle of the field.
        var template = shown!;
        if (template.Get<ProjectileVisual>() is not null) Shoot(template);
        else if (template.Get<Visual>() is not null) Act();
        else if (template.Get<DropItem>() is not null) Battle.Factory.CreateDropItem(figures[0]);
        else if (template.Get<Prototype>() is not null) Effects.StartCastEffect(null, null, new EffectStats { Type = template.Name, Range = 1.6f }, Vector3.Zero);
        else if (template.Path.Contains("/StatusFX/", StringComparison.Ordinal))
        {
            foreach (var figure in figures) Effects.StartOn(figure, template, Id);
        }
        else
        {
            Effects.StartAt(template, new Vector2(0, Battle.Context.BattleEnv.Offset01ToPosY(0.5f)), id: Id);
        }
    }

    /// <summary>
    /// Cancels until no effect with this Id is found, because a status effect is started once on
    /// each figure under the same Id. The loop ends only if a cancelled effect can no longer be
    /// found.
    /// </summary>
    private void End()
    {
        while (Effects.GetEffect(Id) is { } effect) Effects.Cancel(effect);
        if (shot is null) return;
        Battle.Manager.Remove(shot);
        shot = null;
    }

    /// <summary>The next thing that it can do; whoever has died stands up again.</summary>
    private void Act()
    {
        foreach (var figure in figures)
        {
            // Undoes what dying has done to it, before the next state is set.
            figure.Presence = 1;
            figure.SetAnimationState(Doings[round % Doings.Length]);
        }
    }

    private void Shoot(Template template)
    {
        var (shooter, target) = (figures[0], figures[1]);
        shot = Battle.BattleCache.Make<ProjectileVisual>(template.Get<Prototype>()!, 1, template.Name);
        Battle.Factory.Aim(shot, shooter, target);
        // Set after Aim, so that the flight begins at the shooter whatever Aim has done to the
        // position.
        shot.Position = shooter.Position;
        Battle.Manager.Add(shot);
        shooter.SetAnimationState(AnimationStates.ToAttacking);
    }

    private void Fly()
    {
        // Flies to the right only. From -1.6 to 1.6 at a speed of 6 it takes about 0.53 seconds,
        // well within a round of 2.4.
        if (shot!.Position < figures[1].Position)
        {
            shot.Position += ShotSpeed * Clock.Delta;
            return;
        }

        // A beam that has arrived stays until half the round is over, 1.2 seconds by default,
        // before it strikes and vanishes.
        if (shot.Trajectory == ProjectileVisual.TrajectoryType.Beam && since < Every / 2) return;
        Effects.StartImpactEffect(shot, figures[1]);
        Battle.Manager.Remove(shot);
        shot = null;
    }
}
