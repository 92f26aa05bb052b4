/*
 * Puts units, shots and effects into a real battle view and checks what can be seen of them after
 * some time. The constructor opens a BattleStand and steps the stage until it is ready, then takes
 * the session from it. Place and Shoot create visuals through the factory and hand them to the
 * manager, Hurt lowers health and reports it, and Run lets frames pass. The tests set values such
 * as Position and Health themselves, in place of the battle logic. Within a test the stage, the
 * session and the id counter are shared.
 */
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics.Scenery;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Effects;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Addons;
using Ostrel.Game.Battle.Figures.Prototypes;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Tools.Gallery;

namespace Ostrel.Game.Tests.Battle;

/// <summary>Figures and effects on a battlefield where nothing else happens.</summary>
[Collection(TestGame.Collection)]
public sealed class VisualTests : IDisposable
{
    /// <summary>
    /// Static, so the content is read once and not again for the next test, for which xUnit makes a
    /// new instance.
    /// </summary>
    private static readonly Data Data = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);

    private readonly TestUi ui = new();
    private readonly BattleSession session;
    /// <summary>
    /// Units and shots take their ids from one counter, so none of them share an id within a test.
    /// </summary>
    private int lastId = 100;

    public VisualTests()
    {
        // The stand gets ready over several frames, and the session is taken only after that.
        var stand = BattleStand.Open(Data);
        while (!stand.IsReady) Stage.Step();
        session = stand.Get<BattleSession>()!;
    }

    private Stage Stage => ui.Stage;

    private BattleVisual Battle => session.BattleVisual;

    private IEffectManager Effects => Battle.Effects;

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// Shares are rounded down, so 99.9 percent is 99, but 0.3 percent counts as 1 because the unit
    /// lives. A most of 0 gives 0 instead of a division by zero.
    /// </summary>
    [Theory]
    [InlineData(3, 1000, 1)]
    [InlineData(999, 1000, 99)]
    [InlineData(0, 1000, 0)]
    [InlineData(5, 0, 0)]
    public void Whoever_lives_has_at_least_one_percent(int health, int most, int percent)
    {
        var unit = Place("Knight1");
        (unit.Health, unit.MaxHealth) = (health, most);
        Assert.Equal(percent, unit.HealthInPercentage());
    }

    [Fact]
    public void The_bar_catches_up_with_the_health_and_is_gone_with_the_unit()
    {
        var unit = Place("Knight1", health: 120);
        var bar = unit.GetAddon<Bar>()!;
        Run(1.2f);
        Assert.True(bar.IsShown);
        Hurt(unit, 60);
        Run(0.6f);
        Hurt(unit, 30);
        // Red shows the 30 of 120 that are left at once. Yellow has caught up with the first hit,
        // 60 of 120, and only now starts on the second.
        Assert.Equal((0.25f, 0.5f), (Width(bar.FillRed), Width(bar.FillYellow)));
        Run(0.125f);
        // Halfway from 0.5 to 0.25 after an eighth of a second.
        Assert.Equal(0.375f, Width(bar.FillYellow), 0.03f);

        // Healing works the other way round: yellow leaps to 90 / 120 = 0.75 and red follows.
        // Health has to be set first, as OnHealed is not given the new value.
        unit.Health = 90;
        unit.OnHealed();
        Assert.Equal(0.75f, Width(bar.FillYellow));
        Run(0.6f);
        Assert.Equal(0.75f, Width(bar.FillRed), 0.01f);

        Hurt(unit, 0);
        Run(1);
        Assert.False(bar.IsShown);

        static float Width(SceneObject fill) => fill.Transform.LocalScale.X;
    }

    [Fact]
    public void Bars_of_units_that_stand_together_are_seen_one_above_the_other()
    {
        // Five knights stand on the same spot, so their bars would cover each other; the sixth, 5
        // away, has no neighbour to make room for.
        Bar[] bars = [.. Enumerable.Range(0, 5).Select(_ => Place("Knight1").GetAddon<Bar>()!)];
        var alone = Place("Knight1", x: 5).GetAddon<Bar>()!;
        Run(3);
        // Sorted, because it does not matter which unit gets which height, only that neighbouring
        // bars are 0.15 to 1 apart.
        var heights = bars.Select(static bar => bar.RestingHeight + bar.Rise).Order().ToArray();
        Assert.All(heights.Zip(heights.Skip(1)), static pair => Assert.InRange(pair.Second - pair.First, 0.15f, 1));
        Assert.Equal(0, alone.Rise);
    }

    [Fact]
    public void Whoever_is_turned_away_twice_must_be_turned_back_twice()
    {
        var unit = Place("Knight1");
        unit.OnFearApplied();
        unit.OnFearApplied();
        unit.OnFearRemoved();
        // One of two fears is left, so the unit still looks the other way, though the side it
        // fights for has not changed.
        Assert.Equal((CombatSide.Enemy, CombatSide.Player, true), (unit.VisualSide, unit.FightsFor, unit.Transform.LocalScale.X < 0));
        unit.OnFearRemoved();
        // One removal too many must not be remembered, or the next fear would only make up for it
        // and not turn the unit.
        unit.OnFearRemoved();
        Assert.Equal((CombatSide.Player, true), (unit.VisualSide, unit.Transform.LocalScale.X > 0));
        unit.OnFearApplied();
        Assert.Equal(CombatSide.Enemy, unit.VisualSide);
    }

    [Fact]
    public void A_figure_that_is_used_again_is_as_good_as_new()
    {
        var unit = Place("Knight1");
        // These change what a used figure might keep: colour, side, direction, shape,
        // transparency, perk and speed of animation.
        Effects.StartStatusEffect(unit, "Poison", "poison");
        Effects.StartStatusEffect(unit, "MindControl", "charm");
        Effects.StartStatusEffect(unit, "FlipEffect", "flip");
        Effects.StartStatusEffect(unit, "Polymorph", "chicken");
        Effects.StartFlashEffect(unit, new(1, 0, 0), 5);
        Effects.StartTransparencyEffect(unit, 1, 0.5f, 0.1f);
        unit.ActivateManualPerk();
        unit.SetAnimatorSpeed(0.3f);
        Run(0.5f);
        unit.KillAfterLostBattle();
        Battle.Manager.Remove(unit);
        Run(0.5f);

        var again = Place("Knight1");
        Run(0.1f);
        // Proves that the removed unit was handed out again; with a new one the checks below would
        // say nothing about the reset.
        Assert.Same(unit, again);
        var figure = again.Get<RigRenderer>()!;
        Assert.Equal((1, 1, true, null), (again.Alpha, again.Get<Animator>()!.Speed, again.IsFigureShown, figure.Material));
        Assert.Equal((Color.White, CombatSide.Player, false), (figure.Color, again.FightsFor, again.HasManualPerkActive));
        // Inactive children are included so that an effect which is merely hidden counts as left
        // behind too.
        Assert.Empty(again.Object.AllInChildren<BaseEffect>(includeInactive: true));
        again.SetAnimationState(AnimationStates.ToRunning);
        Run(0.1f);
        Assert.Equal("Move", again.Get<Animator>()!.State);
    }

    [Fact]
    public void Figures_glide_between_the_steps_of_the_battle_but_leap_when_they_are_moved_far()
    {
        var unit = Place("Knight1");
        var before = unit.Transform.Position.X;
        unit.Position = 0.4f;
        Stage.Step(0.0165f);
        // After 0.0165 s the figure has gone 0.2 of 0.4, half the way.
        Assert.Equal(0.2f, unit.Transform.Position.X - before, 0.02f);
        unit.Position = 6;
        // No step lies between the change and the check, so a leap has to happen in the setter
        // itself.
        Assert.Equal(6, unit.Transform.Position.X - before, 0.02f);
    }

    /// <summary>
    /// A level shot over 2 rises by 2. One aimed steeply down does not rise at all, and never gets
    /// a negative height here. One aimed up by as much as forward rises by 2.828, twice its
    /// distance of 1.414.
    /// </summary>
    [Theory]
    [InlineData(2, 0, 2)]
    [InlineData(1, -2, 0)]
    [InlineData(1, 1, 2.828f)]
    public void Shots_that_aim_higher_fly_higher(float x, float y, float height) =>
        Assert.Equal(height, ProjectileVisual.HeightOfArc(new Vector2(x, y)), 0.01f);

    [Fact]
    public void Shots_fly_from_the_weapon_to_where_the_target_is_seen()
    {
        var (shooter, target) = (Place("Archer1"), Place("Orc1", x: 3, side: CombatSide.Enemy));
        var arrow = Shoot(shooter, target);
        // Shoot gives the arrow the shooter's position, but it is drawn from the attack point of
        // the figure.
        Assert.Equal(shooter.Poi(Defs.Poi.Attack)!.World.Translation.X, arrow.Transform.Position.X, 0.01f);
        arrow.Position = 3;
        Assert.Equal(target.Transform.Position.X, arrow.Transform.Position.X, 0.3f);
    }

    /// <summary>
    /// Both directions are tried because the shooter may stand on either side of its target.
    /// </summary>
    [Theory]
    [InlineData(CombatSide.Player, 0, 3)]
    [InlineData(CombatSide.Enemy, 3, 0)]
    public void A_beam_reaches_from_the_weapon_to_its_target(CombatSide side, float from, float to)
    {
        var shooter = Place("Knight1", x: from, side: side);
        var target = Place("Goblin1", x: to, side: side == CombatSide.Player ? CombatSide.Enemy : CombatSide.Player);
        var beam = Battle.BattleCache.Make<ProjectileVisual>(Root.Instance.Res.LoadTemplate("Prefabs/Battle/Projectiles/Prototypes/Lightning")!.Get<Prototype>()!, 1, "beam");
        Battle.Factory.Aim(beam, shooter, target);
        Run(0.1f);
        var line = beam.Object.FindDeep("BeamLine")!.Transform;
        Assert.Equal(shooter.Poi(Defs.Poi.Attack)!.World.Translation.X, line.World.Translation.X, 0.1f);
        // The line is one unit long in its own space, so transforming (1, 0) by its world matrix
        // gives the far end, with stretch and turn included.
        var end = Vector2.Transform(Vector2.UnitX, line.World);
        Assert.Equal(target.Transform.Position.X, end.X, 0.1f);
        Assert.Equal(target.Center().Position.Y, end.Y, 0.1f);
    }

    [Fact]
    public void Whoever_dies_while_he_appears_is_seen_to_die()
    {
        var (leader, unit) = (Place("Knight1"), Place("Knight1"));
        Effects.StartSummonEffect(unit, leader);
        Run(0.1f);
        Assert.Equal(0, unit.Alpha);
        Hurt(unit, 0);
        // The summoning still hid the unit a moment ago. Death has to show it again at once,
        // without a step, or there would be nothing to fade.
        Assert.Equal(1, unit.Alpha);
        Effects.StartDyingEffect(unit);
        Run(0.75f);
        // Half gone after 0.75 s, and wholly gone after 1.55 s.
        Assert.Equal(0.5f, unit.Alpha, 0.03f);
        Run(0.8f);
        Assert.Equal(0, unit.Alpha);
    }

    [Fact]
    public void Spells_strike_before_the_units_that_they_hit_and_their_signs_lie_behind()
    {
        Effects.StartCastEffect(null, null, new EffectStats { Type = "FirePillar", Range = 1 }, Vector3.Zero);
        Run(0.2f);
        // What counts on the screen is the order of the effect plus the sprite's own, so both are
        // added before comparing.
        var orders = Effects.Effects.OfType<BaseEffect>().SelectMany(static effect => effect.Object.AllInChildren<SpriteRenderer>().Select(sprite => (sprite.Sprite!.Name, Order: effect.SortingOrder + sprite.SortingOrder))).ToList();
        Assert.True(orders.Find(static sprite => sprite.Name == "pillar").Order > BattleFactory.MAX_SORTING_ORDER);
        // If no sprite had this name, Find would return an order of 0 and the check would fail.
        Assert.True(orders.Find(static sprite => sprite.Name == "disc").Order < 0);
    }

    [Fact]
    public void A_shot_that_outlives_the_battle_finishes_its_way()
    {
        var (shooter, target) = (Place("Archer1"), Place("Orc1", x: 3, side: CombatSide.Enemy));
        var arrow = Shoot(shooter, target);
        // Moves the arrow by hand as the battle would, in four steps from 0 to 0.9, so it is well
        // short of the target at 3 when the battle lets go of it.
        for (var x = 0f; x < 1; x += 0.3f)
        {
            arrow.Position = x;
            Run(0.033f);
        }

        arrow.SwitchToManualMode();
        Run(0.1f);
        var place = arrow.Transform.Position;
        while (Battle.Manager.VisualEntities.Contains(arrow))
        {
            // Noted before the step, so that after the loop it holds the last place where the
            // arrow was still listed.
            place = arrow.Transform.Position;
            Run(1 / 60f);
        }

        Assert.Equal(target.Center().World.Translation.Y, place.Y, 0.4f);
    }

    [Fact]
    public void Effects_stand_still_while_the_battle_is_paused_and_end_afterwards()
    {
        var unit = Place("Knight1");
        Effects.StartStatusEffect(unit, "CastHeal", "heal");
        var called = 0;
        Effects.After(0.5f, () => called++);
        session.Pause("menu");
        // Three seconds are longer than the delayed call of 0.5 s needs, and the two seconds after
        // Resume are enough for the heal as well, so only the pause can have held them back.
        Run(3);
        Assert.Equal((true, 0), (Effects.GetEffect("heal") is not null, called));
        session.Resume("menu");
        Run(2);
        Assert.Equal((false, 1), (Effects.GetEffect("heal") is not null, called));
        Assert.Empty(Effects.Effects);
    }

    [Fact]
    public void Some_effects_end_with_the_life_of_a_unit_and_others_finish_where_it_was()
    {
        var unit = Place("Knight1");
        Effects.StartStatusEffect(unit, "Poison", "ends");
        // With stopOnVisualDamage off the effect outlives the unit, while the poison above ends as
        // soon as health is gone.
        Effects.StartStatusEffect(unit, "CastHeal", "stays", stopOnVisualDamage: false);
        Hurt(unit, 0);
        Assert.Equal((null, true), (Effects.GetEffect("ends"), Effects.GetEffect("stays") is not null));
        Battle.Manager.Remove(unit);
        Run(0.1f);
        // The effect must have left the unit before that was removed; otherwise it would have gone
        // from view together with its parent.
        Assert.True(((BaseEffect)Effects.GetEffect("stays")!).Object is { IsActive: true, Parent: null });
    }

    [Fact]
    public void Colours_of_several_effects_add_up_and_go_with_their_own()
    {
        var unit = Place("Knight1");
        var figure = unit.Get<RigRenderer>()!;
        Effects.StartStatusEffect(unit, "Poison", "poison");
        // Gives the poison's tint time to settle, so that the values read next can be compared
        // exactly later.
        Run(0.5f);
        var (red, green) = (figure.Material!["_RMod"], figure.Material["_GMod"]);
        Effects.StartStatusEffect(unit, "Slowed", "slow");
        Run(0.1f);
        // Cancelling the second effect has to take away its own share and leave the poison's as it
        // was.
        Effects.Cancel("slow");
        Run(0.5f);
        Assert.Equal((red, green), (figure.Material["_RMod"], figure.Material["_GMod"]));
        Effects.Cancel("poison");
        Run(0.5f);
        // With the last tint gone the figure has no material of its own any more.
        Assert.Null(figure.Material);
    }

    [Fact]
    public void What_is_lost_or_won_at_once_is_one_number()
    {
        var unit = Place("Knight1");
        Effects.StartHPEffect(unit, 20);
        Effects.StartHPEffect(unit, 5);
        Effects.StartHPEffect(unit, -7);
        Run(0.3f);
        Effects.StartHPEffect(unit, 3);
        // The losses of 20 and 5 come in the same moment and make 25, the gain of 7 stays apart
        // and gets a plus, and the 3 comes too late to be added. A loss is a positive amount, a
        // gain a negative one.
        Assert.Equal(["25", "+7", "3"], Effects.Effects.Select(static effect => effect.Go!.InChildren<Label>()!.Text));
    }

    [Fact]
    public void Machines_lose_pieces_and_smoke_as_their_health_falls()
    {
        var machine = Place("Rust1");
        var smoke = machine.Object.FindDeep("Smoke")!;
        Hurt(machine, 70);
        // A fall from 100 to 70 costs nothing yet; at 20 one piece has come off and the smoke is
        // on.
        Assert.Equal((0, false), (CountPieces(), smoke.ActiveSelf));
        Hurt(machine, 20);
        Assert.Equal((1, true), (CountPieces(), smoke.ActiveSelf));
        machine.Health = 90;
        machine.OnHealed();
        Assert.False(smoke.ActiveSelf);

        int CountPieces() => Effects.Effects.Count(static effect => effect.Name == "Pieces");
    }

    [Fact]
    public void What_lies_on_the_field_is_collected_with_a_tap()
    {
        Effects.StartCollectibleEffect(120, new Vector3(1, -1.6f, 0));
        var thing = (BaseEffect)Effects.Effects[^1];
        // Misses by 2, so the thing has to lie there still after three seconds.
        Tap(new Vector2(3, -1.6f));
        Run(3);
        Assert.Contains(thing, Effects.Effects);
        Tap(thing.Object.InChildren<SpriteRenderer>()!.Bounds.Center);
        Assert.Equal("120", thing.Object.InChildren<Label>()!.Text);
        Run(3);
        Assert.DoesNotContain(thing, Effects.Effects);

        void Tap(Vector2 place)
        {
            // The driver wants a place on the screen, so the point on the field goes through the
            // battle camera first. Down and up last 0.1 s each, so that frames see both.
            ui.Driver.Pointer = Battle.Context.BattleEnv.BattleCamera.Main.ToScreen(place);
            ui.Driver.IsPointerDown = true;
            Run(0.1f);
            ui.Driver.IsPointerDown = false;
            Run(0.1f);
        }
    }

    [Fact]
    public void Hits_shout_only_now_and_then_and_only_over_units()
    {
        // The shouts are tried with this experiment switched on.
        Root.Instance.Experimentation.Data = new() { ["visual_hit_effects"] = true };
        var (unit, limiter) = (Place("Knight1"), Effects.Limiter);
        Run(6);
        Assert.True(limiter.CanStart(unit));
        Assert.False(limiter.CanStart(Battle.Manager.VisualEntities.Find(static visual => visual.Type == Visual.VisType.Character)));
        limiter.MarkStartedEffect();
        // After a shout the next one is refused at 4.9 s and allowed at 5.1 s.
        Run(4.9f);
        Assert.False(limiter.CanStart(unit));
        Run(0.2f);
        Assert.True(limiter.CanStart(unit));
    }

    [Fact]
    public void A_figure_takes_a_colour_by_its_name_and_carries_an_upright_picture()
    {
        var unit = Place("Knight1");
        var filter = ColorFilterAddon.Of(unit)!;
        // An unknown name leaves the figure without a material instead of failing.
        filter.Recolor(this, "no such colour");
        Assert.Null(unit.CommonReset.Sprites[0].Material);
        filter.Recolor(this, "gold");
        Assert.Equal(1.3f, unit.CommonReset.Sprites[0].Material!["_RMod"]);

        // The unit needs a point for the icon before a picture can be set there.
        _ = new SceneObject(Stage, Defs.Poi.Icon, unit.Object);
        var picture = new SceneObject(Stage, "picture");
        Icon.Of(unit)!.Set(picture);
        foreach (var (turn, scale) in ((float, float)[])[(30, 1), (30, -1)])
        {
            (unit.Transform.LocalRotation, unit.Transform.LocalScale) = (turn, new Vector3(scale, 1, 1));
            Stage.Step();
            // A picture that turned with the unit would show the cosine of 30 degrees here, about
            // 0.866; 1 means it stands upright, also when the unit is mirrored.
            Assert.Equal(1, picture.Transform.World.M22, 0.001f);
        }

        unit.Reset();
        Stage.Step();
        // The picture now belongs to the unit and goes with its reset, one step later.
        Assert.True(picture.IsDestroyed);
    }

    [Fact]
    public void A_shake_moves_the_view_and_leaves_it_where_it_was()
    {
        var camera = Battle.Context.BattleEnv.BattleCamera;
        Effects.Shake.Start(0.2f, 0.9f, Vector2.UnitY);
        Run(0.05f);
        // The shake is given the vertical direction only, so nothing may move sideways.
        Assert.True(camera.Displacement is { X: 0, Y: not 0 });
        Run(1);
        // Compared exactly, because any remainder would leave the view a little off after a shake.
        Assert.Equal(Vector2.Zero, camera.Displacement);
    }

    [Fact]
    public void After_a_cut_scene_player_and_unit_have_everything_back()
    {
        var env = Battle.Context.BattleEnv;
        var unit = Place("Ilvane1");
        // Collected beforehand, so the layers before and after are read from the same renderers.
        var parts = unit.Object.AllInChildren<Renderer>();
        Run(1.5f);
        var (before, zoom) = (Look(), env.BattleCamera.Zoom);
        env.CutScenes.IntroduceUnit(unit, "Ilvane");
        // The second call comes while the first scene is on. It must not take the scene's own
        // layers and camera for the state to go back to.
        env.CutScenes.IntroduceUnit(unit, "Ilvane");
        Run(2);
        Assert.Equal((true, false, DrawLayer.CutSceneFg), (env.CutScenes.IsPlaying, env.TouchManager.Enabled, unit.Get<RigRenderer>()!.SortingLayer));
        Assert.NotEqual(zoom, env.BattleCamera.Zoom);
        Assert.True(env.Object.InChildren<IBlurable>()!.BlurSize > 0);
        Run(6);
        Assert.False(env.CutScenes.IsPlaying);
        Assert.Equal(before, Look());

        // Puts everything the scene touches into one text, so a single comparison covers layers,
        // camera, touch, bar and blur.
        string Look() => string.Join(' ', parts.Select(static part => part.SortingLayer)) +
            (env.BattleCamera.Position, env.BattleCamera.Zoom, env.BattleCamera.Rotation, env.TouchManager.Enabled, unit.GetAddon<Bar>()!.IsShown, env.Object.InChildren<IBlurable>()!.BlurSize);
    }

    private ProjectileVisual Shoot(Visual shooter, Visual target)
    {
        var shot = (ProjectileVisual)Battle.Factory.CreateProjectile(shooter, target, ++lastId);
        shot.Position = shooter.Position;
        Battle.Manager.Add(shot);
        return shot;
    }

    private static void Hurt(Visual unit, int left)
    {
        // Worked out before Health is overwritten, since OnDamage wants the amount lost and not
        // what is left.
        var amount = unit.Health - left;
        unit.Health = left;
        unit.OnDamage(amount);
    }

    private Visual Place(string card, int health = 100, float x = 0, CombatSide side = CombatSide.Player)
    {
        // Without x a unit stands at 0, so units placed by default share one spot. Position and
        // health are set before the manager gets it.
        var unit = (Visual)Battle.Factory.CreateUnit(new UnitStats { Id = card, Level = 5, Stars = 1 }, ++lastId, side);
        unit.SetTeam(side);
        unit.Position = x;
        (unit.Health, unit.MaxHealth) = (health, health);
        Battle.Manager.Add(unit);
        return unit;
    }

    private void Run(float seconds)
    {
        // Counts a step as 1/60 s, with a small margin so that rounding adds no extra frame; 0.033
        // s becomes two steps.
        for (var time = 0f; time < seconds - 0.001f; time += 1 / 60f) Stage.Step();
    }
}
