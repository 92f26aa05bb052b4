/*
 * Plays clips from small JSON controllers on SVG rigs and plain scene objects, with a Stage
 * stepped by hand so that time moves just as far as a test says. xUnit makes a new instance for
 * each test case, so content, log, stage and events start fresh. The constructor must hand the
 * content folder to the painter before anything is loaded. MakeFighter then builds a figure whose
 * event names go into the events list, and Run or stage.Step moves time on. Tests read the outcome
 * from that list, the log, the state name or the places of points.
 */
using System.Numerics;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Animation;

public sealed class AnimatorTests : IDisposable
{
    /// <summary>
    /// Attack goes back to Idle by its "next", while Death has none and is entered by the trigger
    /// "Die". The arm's x runs evenly from 0 to 10 in one second, so its offset tells how far the
    /// attack clip has come. In giant.svg the hat stands before the arm, which gives the arm
    /// another place among the parts than in puppet.svg.
    /// </summary>
    private readonly TempContent content = new(
        ("Animations/Fighter.json", """
            { "states": { "Idle": { "clip": "idle" }, "Attack": { "clip": "attack", "next": "Idle" }, "Death": { "clip": "death", "trigger": "Die" } },
              "clips": {
                "idle": { "length": 1, "loop": true, "events": [[0, "breath"]], "parts": { "arm": { "rot": [[0, 0], [1, 10, "lin"]] } } },
                "attack": { "length": 1, "hitAt": "AttackTiming", "end": "AttackDone", "events": [[0.2, "OnAttackEvent"], [0.4, "OnImpactEvent"]], "parts": { "arm": { "x": [[0, 0], [1, 10, "lin"]] } } },
                "attack-hook": { "like": "attack", "parts": { "arm": {} } },
                "death": { "length": 0.5 } } }
            """),
        ("Animations/Panel.json", """
            { "clips": { "Open": { "length": 0.2, "end": "OpenFinished", "parts": { "inner": { "y": [[0, -16], [0.2, 0]], "a": [[0, 0], [0.1, 1]], "SpriteRenderer.SortingOrder": [[0, 0], [0.2, 4, "lin"]] } } } } }
            """),
        ("Rigs/puppet.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 100"><g id="root" data-pivot="50 100" data-points="pivot 50 100"><rect width="10" height="10"/>
            <g id="arm" data-pivot="50 50" data-points="attack 150 50"><rect width="10" height="10"/></g></g></svg>
            """),
        ("Rigs/giant.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 100"><g id="root" data-pivot="50 100" data-points="pivot 50 100"><rect width="10" height="10"/>
            <g id="hat" data-pivot="50 10"><rect width="10" height="10"/></g><g id="arm" data-pivot="50 50" data-points="attack 150 50"><rect width="10" height="10"/></g></g></svg>
            """));

    private readonly ListLog log = new();
    private readonly Stage stage;
    private readonly List<string> events = [];

    public AnimatorTests()
    {
        stage = new Stage(log);
        stage.Painter.UseContent(content.Folder);
    }

    public void Dispose() => content.Dispose();

    /// <summary>
    /// The clip has OnImpactEvent at 0.4 and names AttackTiming as its "hitAt". With 0.8 the impact
    /// comes at 0.8, and with 0 the clip's own 0.4 holds.
    /// </summary>
    [Theory]
    [InlineData(0.8f, 0.8f)]
    [InlineData(0.1f, 0.1f)]
    [InlineData(0, 0.4f)]
    public void An_attack_lands_its_hit_at_the_time_it_is_given(float timing, float expected)
    {
        var animator = MakeFighter();
        animator.SetFloat("AttackTiming", timing);
        animator.SetTrigger("Attack");
        var hit = 0f;
        // Up to three seconds in steps of 0.01. If the impact never comes, hit stays 0 and the
        // comparison below fails. The tolerance of 0.02 is two steps.
        for (var i = 1; i <= 300 && hit == 0; i++)
        {
            stage.Step(0.01f);
            if (events.Contains("OnImpactEvent")) hit = i * 0.01f;
        }

        Assert.Equal(expected, hit, 0.02f);
        // Both events come once and in order, even at 0.1, which is earlier than the 0.2 written
        // for OnAttackEvent. Idle's "breath" is missing because the trigger was set before the
        // first step.
        Assert.Equal(["OnAttackEvent", "OnImpactEvent"], events);
    }

    [Fact]
    public void Every_way_out_of_a_state_delivers_its_end_event_once()
    {
        // Running for 1.2 seconds outlasts the clip's length of 1. The other ways leave it after
        // about 0.1 seconds, long before its end.
        var ways = new (string Name, Action<Animator> Leave)[]
        {
            ("played out", _ => Run(1.2f)),
            ("another trigger", animator => { animator.SetTrigger("Die"); Run(0.1f); }),
            ("skipped", static animator => animator.Skip()),
            ("hidden", static animator => animator.Object.ActiveSelf = false),
            ("destroyed", static animator => animator.Object.DestroyNow()),
        };
        foreach (var (name, leave) in ways)
        {
            // Fighters of earlier rounds stay on the same stage and share the list, so it is
            // emptied before each new one.
            events.Clear();
            var animator = MakeFighter();
            animator.SetTrigger("Attack");
            Run(0.1f);
            leave(animator);
            // Stepping on after the state was left would bring out a second AttackDone. The name
            // of the way is the message if the count is wrong.
            Run(0.1f);
            Assert.True(events.Count(static happening => happening == "AttackDone") == 1, name);
        }
    }

    [Fact]
    public void What_is_started_in_answer_to_an_end_and_cut_off_at_once_ends_too()
    {
        var animator = MakeFighter();
        animator.SetTrigger("Attack");
        // This stops before OnAttackEvent at 0.2, so the list is still empty and the count of 1
        // below can only mean the first AttackDone.
        Run(0.1f);
        // This handler stands between the recording one from MakeFighter and the one that answers.
        // Its exception must end up in the log and must not keep the next handler from running.
        animator.Happened += (_, _) => throw new InvalidOperationException("deaf");
        animator.Happened += (_, _) =>
        {
            // Leaving Attack for Death brings AttackDone, and this starts Attack again in the
            // middle of that change. Death still wins, so the second Attack is cut off and owes an
            // AttackDone of its own. By then the count is 2, which ends the chain.
            if (events.Count == 1) animator.Play("Attack");
        };
        animator.Play("Death");
        Assert.Equal("Death", animator.State);
        Assert.All(log.Lines, static line => Assert.Equal("Animator of fighter: deaf", line));
        Assert.Equal(["AttackDone", "AttackDone"], events);
    }

    [Fact]
    public void States_follow_triggers_and_their_own_ends()
    {
        var animator = MakeFighter();
        var visited = new List<string>();
        animator.StateEntered += visited.Add;
        // Both triggers are set before a step, and only Attack is entered; Death does not show up
        // among the visited states until Play asks for it.
        animator.SetTrigger("Die");
        animator.SetTrigger("Attack");
        Run(0.1f);
        Assert.Equal("Attack", animator.State);
        Run(1.2f);
        Assert.Equal("Idle", animator.State);
        // Death lasts 0.5 seconds and leads nowhere, so after this run the animator still names it
        // as its state but no longer plays.
        animator.Play("Death", 1);
        Run(1);
        Assert.Equal(("Death", false), (animator.State, animator.IsPlaying));
        Assert.Equal(["Attack", "Idle", "Death"], visited);

        // Switching the component off and on keeps the state, whereas switching the whole object
        // off and on starts again at Idle.
        animator.Enabled = false;
        animator.Enabled = true;
        Assert.Equal("Death", animator.State);
        animator.Object.ActiveSelf = false;
        animator.Object.ActiveSelf = true;
        Assert.Equal("Idle", animator.State);
    }

    [Fact]
    public void Points_of_a_figure_move_with_their_part()
    {
        var animator = MakeFighter();
        var rig = animator.Get<RigRenderer>()!;
        var held = rig.Attach("attack").Transform;
        // A hundred drawing units make one unit of the scene, counted from the root's pivot with y
        // upwards: (150 - 50, 100 - 50) becomes (1, 0.5).
        Assert.Equal(new Vector2(1, 0.5f), rig.PointAt("attack"));
        // At second 1 the arm has moved by 10 drawing units, which is 0.1. The object attached to
        // the point moves along without a step of the stage.
        animator.Pose("attack", 1);
        Assert.Equal(1.1f, rig.PointAt("attack").X, 0.001f);
        Assert.Equal(1.1f, held.Position.X, 0.001f);
        // The one bone leads from the root's pivot to the arm's, which rests at (0, 0.5) and is
        // pushed to (0.1, 0.5) by the pose.
        var (shoulder, arm) = Assert.Single(rig.Bones);
        Assert.Equal((Vector2.Zero, 0.1f, 0.5f), (shoulder, MathF.Round(arm.X, 3), MathF.Round(arm.Y, 3)));
        // A negative scale mirrors the figure, and the held object goes with it: 1.1 times -2 is
        // -2.2.
        animator.Object.Transform.LocalScale = new Vector3(-2, 2, 1);
        Assert.Equal(-2.2f, held.Position.X, 0.001f);
    }

    [Fact]
    public void Clips_move_objects_relative_to_where_they_stand()
    {
        var panel = new SceneObject(stage, "panel");
        var inner = new SceneObject(stage, "inner", panel);
        inner.Transform.LocalPosition = new Vector3(5, 5, 0);
        var picture = inner.Add<SpriteRenderer>();
        var animator = panel.Add<Animator>();
        animator.Happened += (happening, _) => events.Add(happening.Name);
        animator.Controller = stage.Painter.Animations.LoadController("Animations/Panel");
        animator.SetTrigger("Open");
        // A tiny step shows the clip near its start: y is 5 - 16 = -11. The test adds no Fade
        // itself; the clip's "a" track brings it.
        stage.Step(0.001f);
        Assert.Equal(-11, inner.Transform.LocalPosition.Y, 0.1f);
        Assert.Equal(0, inner.Get<Fade>()!.Alpha, 0.01f);
        // Moving the object while the clip plays must not be undone. The clip ends with an offset
        // of 0, so 5 + 100 remains.
        inner.Transform.LocalPosition += new Vector3(0, 100, 0);
        Run(0.3f);
        Assert.Equal(105, inner.Transform.LocalPosition.Y, 0.001f);
        Assert.Equal((1, 4), (inner.Get<Fade>()!.Alpha, picture.SortingOrder));
        Assert.Equal(["OpenFinished"], events);
    }

    [Fact]
    public void A_clip_goes_on_with_the_parts_of_another_drawing()
    {
        var animator = MakeFighter();
        animator.SetTrigger("Attack");
        Run(0.5f);
        var figure = animator.Get<RigRenderer>()!;
        figure.Rig = stage.Painter.Animations.LoadRig("Rigs/giant");
        stage.Step(0.1f);
        Assert.Empty(log.Lines);
        // About 0.6 seconds into the clip the arm is 6 drawing units along, which puts the point
        // near 1.06. An arm that no longer moved would stand at 1, and a clip begun anew would be
        // near 1.01.
        Assert.InRange(figure.PointAt("attack").X, 1.05f, 1.1f);
    }

    [Fact]
    public void Broken_files_are_named_in_the_log_and_the_game_goes_on()
    {
        using var broken = new TempContent(
            ("Animations/Bad.json", """{ "clips": { "jump": { "length": 1, "parts": { "leg": { "y": [[0, 1, "boing"]] } } } } }"""),
            ("Animations/Short.json", """{ "clips": { "jump": { "length": 1, "parts": { "leg": { "y": [[0]] } } } } }"""),
            ("Animations/Empty.json", """{ "clips": { "jump": { "length": 1 } }, "states": { "Jump": { "clip": null } } }"""),
            ("Rigs/bad.svg", "<svg viewBox=\"0 0 10 10\"><g></svg>"));
        stage.Painter.UseContent(broken.Folder);
        // The log is read by index below, so these loads have to keep their order. A controller
        // that cannot be read gives null, but an unreadable drawing still gives a rig.
        Assert.Null(stage.Painter.Animations.LoadController("Animations/Bad"));
        Assert.Null(stage.Painter.Animations.LoadController("Animations/Short"));
        Assert.Null(stage.Painter.Animations.LoadController("Animations/Empty"));
        Assert.NotNull(stage.Painter.Animations.LoadRig("Rigs/bad"));
        Assert.Contains("Animations/Bad.json: clip jump: \"boing\" is none of", log.Lines[0]);
        Assert.StartsWith("Animations/Short.json: clip jump: ", log.Lines[1]);
        Assert.StartsWith("Animations/Empty.json: ", log.Lines[2]);
        Assert.StartsWith("Rigs/bad.svg: ", log.Lines[3]);
        // Here the file does not exist, and then there is no rig either.
        Assert.Null(stage.Painter.Animations.LoadRig("Rigs/none"));
    }

    [Fact]
    public void A_sketched_arm_bends_and_holds_its_weapon_by_the_handle()
    {
        // As it stands, the sketch names the tone "far lime", which the palette does not know. The
        // good and worse drawings turn it into "lime far".
        const string sketch = """
            <svg viewBox="0 0 300 300"><g id="root" data-pivot="150 300" data-points="pivot 150 300">
             <arm id="arm-front" at="100 200" elbow="125 250" hand="150 250" fill="lime" palm="far lime"><weapon at="150 250" turn="90" tip="0 -50"><piece name="stick" colour="gold"/></weapon></arm>
            </g></svg>
            """;
        using var drawings = new TempContent(
            ("Sprites/Ui/palette.txt", "tone lime #A4D94A #55A84A\ntone gold #FFD452 #E88A2C"),
            ("Rigs/Kit/stick.svg", """<svg colour="lime"><limb d="M0 10V-50" width="4" fill="{colour}"/></svg>"""),
            ("Rigs/Kit/endless.svg", "<svg><piece name=\"endless\"/></svg>"),
            ("Rigs/worse.svg", sketch.Replace("stick", "endless", StringComparison.Ordinal).Replace("far lime", "lime far", StringComparison.Ordinal)),
            ("Rigs/good.svg", sketch.Replace("far lime", "lime far", StringComparison.Ordinal)),
            ("Rigs/bad.svg", sketch));
        stage.Painter.UseContent(drawings.Folder);
        var rig = new SceneObject(stage, "sketch").Add<RigRenderer>();
        rig.Rig = stage.Painter.Animations.LoadRig("Rigs/good");
        // The attack point is the weapon's tip: (0, -50) turned by 90 degrees is (50, 0), and from
        // the hand at (150, 250) that leads to (200, 250). Measured from the pivot at (150, 300),
        // this is (0.5, 0.5).
        Assert.Equal(new Vector2(0.5f, 0.5f), rig.PointAt("attack"));
        // The forearm begins at the elbow, (125, 250), which is a quarter left of the pivot and
        // half a unit above it.
        Assert.Equal(new Vector2(-0.25f, 0.5f), rig.PointAt("forearm-front"));
        Assert.Empty(log.Lines);
        Assert.NotNull(stage.Painter.Animations.LoadRig("Rigs/bad"));
        Assert.StartsWith("Rigs/bad.svg: there is no tone \"far lime\"", Assert.Single(log.Lines));
        Assert.NotNull(stage.Painter.Animations.LoadRig("Rigs/worse"));
        Assert.StartsWith("Rigs/worse.svg: the piece \"endless\" contains itself", log.Lines[1]);
    }

    [Fact]
    public void Whoever_idles_out_of_sight_need_not_move_for_it()
    {
        var animator = MakeFighter();
        var figure = animator.Object.Get<RigRenderer>()!;
        // One step brings the figure into its idle clip, so that both comparisons start from a
        // running one.
        stage.Step(0.2f);
        Assert.Equal((false, true), (Moves(isSeen: false), Moves(isSeen: true)));
        // An attack moves its parts even when nobody sees the figure; only idling may be spared.
        animator.SetTrigger("Attack");
        Assert.True(Moves(isSeen: false));

        bool Moves(bool isSeen)
        {
            // The point lies away from the arm's pivot, so Idle's turning of the arm moves it as
            // well as Attack's shift does.
            var before = figure.PointAt("attack");
            figure.IsVisible = isSeen;
            stage.Step(0.2f);
            return figure.PointAt("attack") != before;
        }
    }

    private Animator MakeFighter()
    {
        var thing = new SceneObject(stage, "fighter");
        thing.Add<RigRenderer>().Rig = stage.Painter.Animations.LoadRig("Rigs/puppet");
        var animator = thing.Add<Animator>();
        // Listening begins before the controller is set, so nothing it causes is missed. No step
        // is taken here, which lets a test set a trigger before Idle has run.
        animator.Happened += (happening, _) => events.Add(happening.Name);
        animator.Controller = stage.Painter.Animations.LoadController("Animations/Fighter");
        return animator;
    }

    private void Run(float seconds)
    {
        // Takes sixty steps of the stage's default length for each second, a broken one rounded
        // up: 0.1 gives six.
        for (var i = 0; i < seconds * 60; i++) stage.Step();
    }
}
