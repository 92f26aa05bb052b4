/*
 * Drives a Scheduler frame by frame with made-up clock values and checks which jobs ran and when.
 * Add registers a job that writes its name and the time to runs before its action, Run calls
 * Update once for each time given, and the tests compare the list in order. xUnit builds a new
 * instance for each test, so both fields start fresh.
 */
using Ostrel.Logic.Core;

namespace Ostrel.Logic.Tests.Core;

public sealed class SchedulerTests
{
    private readonly Scheduler scheduler = new();
    private readonly List<string> runs = [];

    [Fact]
    public void A_job_runs_after_its_time_not_at_it()
    {
        Add("timed").At(1000);
        Run(1000, 1001, 1002);
        Assert.Equal(["timed 1001", "timed 1002"], runs);
    }

    [Fact]
    public void A_late_repeating_job_catches_up_one_run_per_frame()
    {
        // Fifteen frames at 130 give ten runs, for the due times 100, 103 and so on to 127, as 130
        // is not yet past. The run due at 130 comes at 131, the one due at 133 at 134.
        Add("job").At(100).Repeat(3);
        for (var frame = 0; frame < 15; frame++) Run(130);
        Assert.Equal(10, runs.Count);
        Run(131, 132, 133, 134);
        Assert.Equal(["job 131", "job 134"], runs[10..]);
    }

    [Fact]
    public void A_once_only_job_runs_once()
    {
        Add("once").Once();
        Add("later").Once().At(5);
        Run(5, 6, 7);
        Assert.Equal(["once 5", "later 6"], runs);
    }

    [Fact]
    public void Jobs_may_remove_themselves_and_others_and_add_new_ones()
    {
        IScheduledAction first = null!, second = null!, fourth = null!;
        first = Add("first");
        // Changes made during a frame count at once: "fourth" no longer runs in it, while "new"
        // does, after the jobs already there.
        second = Add("second", () =>
        {
            scheduler.Remove(first);
            scheduler.Remove(second);
            scheduler.Remove(fourth);
            scheduler.Remove(fourth);
            Add("new");
        });
        Add("third");
        fourth = Add("fourth");
        Run(1, 2);
        Assert.Equal(["first 1", "second 1", "third 1", "new 1", "third 2", "new 2"], runs);
    }

    [Fact]
    public void A_job_that_fails_is_tried_again_and_does_not_hold_up_the_others()
    {
        Add("bad", () => throw new InvalidOperationException()).Once();
        Add("good");
        Run(1, 2);
        Assert.Equal(["bad 1", "good 1", "bad 2", "good 2"], runs);
    }

    private IScheduledAction Add(string name, Action? action = null) => scheduler.Add(now =>
    {
        runs.Add($"{name} {now}");
        action?.Invoke();
    });

    private void Run(params long[] times)
    {
        foreach (var now in times) scheduler.Update(now);
    }
}
