/*
 * Checks in which order and at what times ProcessorScheduler runs its processors. Add registers a
 * Probe with a step, where 0 means a run in every pass, and the Probe writes name, total time and
 * frame time to the shared runs list. The tests advance the scheduler with Run and compare the
 * whole list, so the order of registration matters as much as the times.
 */
using Ostrel.Logic.Battle.Engine.Ecs;
using static Ostrel.Logic.Battle.Engine.Ecs.ProcessorGroupTag;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class ProcessorSchedulerTests
{
    private readonly ProcessorScheduler scheduler = new(new EntityManager(1));
    private readonly List<string> runs = [];

    [Fact]
    public void Steps_of_their_own_split_the_advanced_time()
    {
        Add("every", 0);
        Add("tick", 50);

        // The advances are cut where "tick" falls due, at 0, 50 and 100. The second one, from 33
        // to 66, becomes a pass of 17 up to 50 and one of 16 up to 66.
        for (var i = 0; i < 4; i++)
            scheduler.Run(33);

        Assert.Equal(
        [
            "every@0+0", "tick@0+50", "every@33+33",
            "every@50+17", "tick@50+50", "every@66+16",
            "every@99+33",
            "every@100+1", "tick@100+50", "every@132+32",
        ], runs);
    }

    [Fact]
    public void Long_advance_catches_up_step_by_step()
    {
        Add("tick", 40);
        Add("every", 0);

        scheduler.Run(80);

        // The step that ends exactly with the advance runs in its last pass.
        Assert.Equal(["tick@0+40", "every@0+0", "tick@40+40", "every@40+40", "tick@80+40", "every@80+40"], runs);
    }

    [Fact]
    public void Without_steps_an_advance_is_one_pass()
    {
        Add("every", 0);

        scheduler.Run(33);
        // An advance of zero still makes a pass, with a frame time of 0.
        scheduler.Run(0);

        Assert.Equal(int.MaxValue, scheduler.GetNextFixedUpdate());
        Assert.Equal(["every@33+33", "every@33+0"], runs);
    }

    [Fact]
    public void Group_removed_in_the_middle_of_a_pass_stops_at_once()
    {
        Add("first", 0);
        Add("removed", 0, RemoveAtEnd);
        // Taking out index 1 while the pass is at index 2 shifts "moved up" from 3 to 2 and "last"
        // from 4 to 3, where the pass goes on. Frame time counts from a processor's own last run,
        // hence "moved up@20+20".
        Add("ends the game", 0, Default, () => scheduler.RemoveByTag(RemoveAtEnd));
        Add("moved up", 0);
        Add("last", 0);

        scheduler.Run(10);
        scheduler.Run(10);

        // "moved up" takes the place that the pass is at, so it waits for the next one.
        Assert.Equal(
        [
            "first@10+10", "removed@10+10", "ends the game@10+10", "last@10+10",
            "first@20+10", "ends the game@20+10", "moved up@20+20", "last@20+10",
        ], runs);
    }

    private void Add(string name, int step, ProcessorGroupTag tag = Default, Action? then = null) =>
        scheduler.AddProcessor(new Probe(runs, name, then), step, tag);

    private sealed class Probe(List<string> runs, string name, Action? then) : BaseProcessor(default)
    {
        protected override void Run(IRunContext context)
        {
            runs.Add($"{name}@{context.TotalTime}+{context.FrameTime}");
            then?.Invoke();
        }
    }
}
