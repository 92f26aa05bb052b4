/*
 * Pins down when the hooks, tasks, waits and delayed calls of scene objects run, and in what
 * order. Small components at the end of the class write a line to the shared list Calls from their
 * hooks; a test builds objects, steps the stage and compares the list with the expected one. Many
 * tests clear the list after building, so that only later calls count. The last two tests check
 * positions and rectangles instead.
 */
using System.Numerics;
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Scenes;

public class LifeCycleTests
{
    /// <summary>
    /// Static so that the nested components can reach it without a reference to the test. The
    /// constructor empties it, and tests of one class do not run side by side.
    /// </summary>
    private static readonly List<string> Calls = [];
    private readonly ListLog log = new();
    private readonly Stage stage;

    public LifeCycleTests()
    {
        Calls.Clear();
        stage = new Stage(log);
    }

    [Fact]
    public void A_tree_comes_alive_in_one_piece_parents_first_and_hidden_parts_too()
    {
        var top = new SceneObject(stage, "top", assembling: true);
        var hidden = new SceneObject(stage, "hidden", top, assembling: true) { ActiveSelf = false };
        var last = new SceneObject(stage, "last", top, assembling: true);
        // Added in the reverse order, to show that the calls follow the tree and not the order of
        // adding.
        foreach (var thing in new[] { last, hidden, top }) thing.Add<Witness>();
        Assert.Empty(Calls);

        top.Awaken();
        // The whole tree is created before any part is enabled. The hidden part is created too,
        // but not enabled.
        Assert.Equal(["created top", "created hidden", "created last", "enabled top", "enabled last"], Calls);

        Calls.Clear();
        stage.Step();
        Assert.Equal(["start top", "start last", "update top", "update last"], Calls);

        Calls.Clear();
        hidden.ActiveSelf = true;
        stage.Step();
        // The part shown later starts right before its first update and takes its place in the
        // tree, between top and last.
        Assert.Equal(["enabled hidden", "start hidden", "update top", "update hidden", "update last"], Calls);
    }

    [Fact]
    public void What_is_made_within_a_frame_is_posed_and_laid_out_before_it_is_seen()
    {
        new SceneObject(stage, "maker").Add<Starter>().Steps = Make();
        Calls.Clear();
        stage.Step();
        // The new object appears during the update of its maker, too late for an update of its
        // own, but the later steps of the same frame still reach it.
        Assert.Equal(["animate", "late update", "layout"], Calls);

        IEnumerator<Wait> Make()
        {
            new SceneObject(stage, "made").Add<EveryStep>();
            yield break;
        }
    }

    [Fact]
    public void A_component_added_on_the_stage_is_created_inside_the_call()
    {
        var thing = new SceneObject(stage, "thing");
        thing.Add<Witness>();
        Assert.Equal(["created thing", "enabled thing"], Calls);
    }

    [Fact]
    public void Destroyed_reads_as_gone_at_once_and_leaves_at_the_end_of_the_frame()
    {
        var parent = new SceneObject(stage, "parent");
        var child = new SceneObject(stage, "child", parent);
        var witness = child.Add<Witness>();
        var grandchild = new SceneObject(stage, "grandchild", child);
        Calls.Clear();

        child.Destroy();
        Assert.False(child.Alive());
        Assert.False(grandchild.Alive());
        Assert.False(witness.Alive());
        Assert.Null(parent.FindDeep("grandchild"));
        Assert.Null(parent.InChildren<Witness>());
        // The child stays in the list of its parent until the frame ends, although every search
        // already passes it over. Its hooks wait as long.
        Assert.Single(parent.Children);
        Assert.Empty(Calls);

        stage.Step();
        Assert.Empty(parent.Children);
        Assert.Equal(["disabled child", "destroyed child"], Calls);
    }

    [Fact]
    public void Replacing_the_scene_keeps_what_survives_with_everything_below_it()
    {
        var kept = new SceneObject(stage, "kept") { KeepAcrossScenes = true };
        var below = new SceneObject(stage, "below", kept);
        var gone = new SceneObject(stage, "gone");
        // The callback builds the new scene. By then the name has changed and the old objects are
        // gone, except those that are kept.
        stage.ReplaceScene("next", () =>
        {
            Assert.Equal("next", stage.SceneName);
            Assert.False(gone.Alive());
            _ = new SceneObject(stage, "new");
        });
        Assert.True(below.Alive());
        Assert.Equal(["kept", "new"], stage.Top.Select(top => top.Name));
    }

    [Fact]
    public void A_failing_hook_is_logged_with_its_object_and_ends_alone()
    {
        var thing = new SceneObject(stage, "thing");
        thing.Add<Failing>();
        thing.Add<Witness>();
        stage.Step();
        Assert.Contains("update thing", Calls);
        // The stage names the component and its object; ListLog adds the colon and the message of
        // the exception. The witness on the same object still gets its update.
        Assert.Equal("Failing of thing: broken", Assert.Single(log.Lines));
    }

    [Fact]
    public void Tasks_run_to_their_first_wait_stand_still_while_inactive_and_clean_up_when_their_object_goes()
    {
        var thing = new SceneObject(stage, "thing");
        var owner = thing.Add<Witness>();
        Calls.Clear();
        owner.StartTask(Steps());
        // The task runs inside StartTask up to its first wait, without a step of the stage.
        Assert.Equal(["one"], Calls);

        thing.ActiveSelf = false;
        stage.Step();
        thing.ActiveSelf = true;
        stage.Step();
        // The step taken while inactive adds nothing. The task goes on in the next one, after the
        // update.
        Assert.Equal(["disabled thing", "enabled thing", "start thing", "update thing", "two"], Calls[1..]);

        Calls.Clear();
        thing.Destroy();
        // The task is ended inside Destroy, while the hooks for disabling and destroying wait for
        // the end of the frame.
        Assert.Equal(["cleaned up"], Calls);

        static IEnumerator<Wait> Steps()
        {
            try
            {
                Calls.Add("one");
                yield return Wait.NextFrame;
                Calls.Add("two");
                // Far longer than the test runs, so the task is still waiting here when its object
                // goes. Its finally block can then run only because the task is disposed of.
                yield return Wait.Seconds(1000);
                Calls.Add("never");
            }
            finally
            {
                Calls.Add("cleaned up");
            }
        }
    }

    [Fact]
    public void Waits_count_their_own_clock_and_nested_tasks_lose_no_frame()
    {
        var owner = new SceneObject(stage, "thing").Add<Witness>();
        // Stops the game's clock but not the real one, which is what sets the two waits below
        // apart.
        stage.Clock.Scale = 0;
        var game = owner.StartTask(For(Wait.Seconds(0.05f)));
        var real = owner.StartTask(For(Wait.RealSeconds(0.05f)));
        var ended = owner.StartTask(For(Wait.For(owner.StartTask(Nothing()))));
        // The inner task ends within its own start, so waiting for it must not cost the outer one
        // a frame.
        Assert.True(ended.HasEnded);
        for (var i = 0; i < 5; i++) stage.Step();
        Assert.False(game.HasEnded);
        Assert.True(real.HasEnded);

        static IEnumerator<Wait> For(Wait wait)
        {
            yield return wait;
        }

        static IEnumerator<Wait> Nothing()
        {
            yield break;
        }
    }

    [Fact]
    public void A_frame_goes_through_its_steps_in_one_order()
    {
        // Registered in the wrong order on purpose: the phase decides, not the order of the calls.
        stage.On(FramePhase.Draw, () => Calls.Add("draw"));
        stage.On(FramePhase.Input, () => Calls.Add("input"));
        var all = new SceneObject(stage, "all").Add<EveryStep>();
        new SceneObject(stage, "first").Add<Foremost>();
        all.StartTask(Steps());
        stage.Step();
        // A task goes on after the updates, and what waits for the end of the frame comes after
        // drawing.
        Assert.Equal(["input", "foremost", "update", "task", "animate", "late update", "layout", "draw", "end of frame"], Calls);

        static IEnumerator<Wait> Steps()
        {
            yield return Wait.NextFrame;
            Calls.Add("task");
            yield return Wait.EndOfFrame;
            Calls.Add("end of frame");
        }
    }

    [Fact]
    public void A_task_started_in_an_update_waits_for_the_next_frame()
    {
        var frames = new List<long>();
        var starter = new SceneObject(stage, "thing").Add<Starter>();
        starter.Steps = Steps();
        for (var i = 0; i < 3; i++) stage.Step();
        // The first two entries fall into the frame of the update that started the task, as its
        // end still belongs to it. The next frame is 2, and even a wait of 0 seconds takes one
        // more, which gives 3.
        Assert.Equal([1, 1, 2, 3], frames);

        IEnumerator<Wait> Steps()
        {
            frames.Add(stage.Clock.Frame);
            yield return Wait.EndOfFrame;
            frames.Add(stage.Clock.Frame);
            yield return Wait.NextFrame;
            frames.Add(stage.Clock.Frame);
            yield return Wait.Seconds(0);
            frames.Add(stage.Clock.Frame);
        }
    }

    [Fact]
    public async Task Awaited_calls_go_on_in_a_frame()
    {
        var call = new TaskCompletionSource();
        var before = SynchronizationContext.Current;
        // From here on an await on this thread hands its continuation to the stage. Work must
        // therefore start before the former context is put back for the test's own await.
        stage.TakeThread();
        var work = Work();
        SynchronizationContext.SetSynchronizationContext(before);
        call.SetResult();
        // The result is there, but the rest of Work is only queued until the stage steps.
        Assert.False(work.IsCompleted);
        stage.Step();
        Assert.Equal(1, await work);

        async Task<long> Work()
        {
            await call.Task;
            return stage.Clock.Frame;
        }
    }

    [Fact]
    public void Delayed_calls_go_on_while_inactive_and_end_with_the_object()
    {
        var kept = new SceneObject(stage, "kept");
        var gone = new SceneObject(stage, "gone");
        kept.Add<Witness>().After(0.02f, () => Calls.Add("kept called"));
        gone.Add<Witness>().After(0.02f, () => Calls.Add("gone called"));
        // Unlike a task, a delayed call goes on counting while its object is inactive.
        kept.ActiveSelf = false;
        gone.Destroy();
        for (var i = 0; i < 3; i++) stage.Step();
        Assert.Contains("kept called", Calls);
        Assert.DoesNotContain("gone called", Calls);
    }

    [Fact]
    public void Reparenting_keeps_the_place_in_the_world_when_asked()
    {
        var mirrored = new SceneObject(stage, "mirrored");
        mirrored.Transform.LocalPosition = new(10, 0, 0);
        mirrored.Transform.LocalScale = new(-2, 2, 1);
        var thing = new SceneObject(stage, "thing");
        thing.Transform.LocalPosition = new(4, 6, 0);
        thing.SetParent(mirrored);
        Assert.Equal(new Vector3(4, 6, 0), thing.Transform.Position);
        // The world place is divided by the mirrored scale: (4 - 10) / -2 = 3 and 6 / 2 = 3. The
        // world scale stays 1 because the local one takes up the mirroring.
        Assert.Equal(new Vector3(3, 3, 0), thing.Transform.LocalPosition);
        Assert.Equal(new Vector2(1, 1), thing.Transform.WorldScale);
    }

    [Fact]
    public void Rectangles_follow_their_anchors()
    {
        var outer = new SceneObject(stage, "outer", isRect: true);
        outer.Rect.SizeDelta = new(200, 100);
        var inner = new SceneObject(stage, "inner", outer, isRect: true);
        inner.Rect.Stretch();
        inner.Rect.OffsetMin = new(10, 20);
        // The offset takes 10 from the left and 20 from the bottom: 200 - 10 = 190 and 100 - 20 =
        // 80.
        Assert.Equal(new Vector2(190, 80), inner.Rect.Size);
        outer.Rect.SizeDelta = new(400, 100);
        Assert.Equal(new Vector2(390, 80), inner.Rect.Size);
        // The outer rectangle lies around the origin, so its lower left corner is (-200, -50);
        // with the offset that makes (-190, -30).
        Assert.Equal(new Vector2(-190, -30), inner.Rect.ToWorld(inner.Rect.Rect.Min));
    }

    private sealed class Witness : Component
    {
        protected override void OnCreated() => Calls.Add($"created {Object.Name}");

        protected override void OnStart() => Calls.Add($"start {Object.Name}");

        protected override void OnEnabled() => Calls.Add($"enabled {Object.Name}");

        protected override void OnDisabled() => Calls.Add($"disabled {Object.Name}");

        protected override void OnUpdate() => Calls.Add($"update {Object.Name}");

        protected override void OnDestroyed() => Calls.Add($"destroyed {Object.Name}");
    }

    private sealed class EveryStep : Component
    {
        protected override void OnUpdate() => Calls.Add("update");

        protected override void OnAnimate() => Calls.Add("animate");

        protected override void OnLateUpdate() => Calls.Add("late update");

        protected override void OnLayout() => Calls.Add("layout");
    }

    private sealed class Foremost : Component
    {
        /// <summary>
        /// Lower than that of the other components, so this one updates first although its object
        /// is made last.
        /// </summary>
        protected override int UpdateOrder => -1;

        protected override void OnUpdate() => Calls.Add("foremost");
    }

    /// <summary>
    /// Starts the given task from within an update, once: clearing Steps keeps later frames from
    /// starting it again.
    /// </summary>
    private sealed class Starter : Component
    {
        public IEnumerator<Wait>? Steps { get; set; }

        protected override void OnUpdate()
        {
            if (Steps is { } steps) StartTask(steps);
            Steps = null;
        }
    }

    private sealed class Failing : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("broken");
    }
}
