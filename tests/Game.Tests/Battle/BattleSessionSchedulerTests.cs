/*
 * Checks that a battle scheduler runs its actions when they fall due as Update moves it on: delays
 * are given in seconds, while each Update adds milliseconds to the time so far.
 */
using Ostrel.Game.Battle;

namespace Ostrel.Game.Tests.Battle;

public class BattleSessionSchedulerTests
{
    private readonly BattleSessionScheduler scheduler = new();
    private readonly List<string> log = [];

    [Fact]
    public void Actions_run_at_their_battle_time_the_earlier_first()
    {
        scheduler.Schedule(() => log.Add("late"), 0.2f);
        scheduler.Schedule(() => log.Add("early"), 0.1f);
        scheduler.Schedule(() => log.Add("now"), 0.0005f);
        scheduler.Update(0);
        Assert.Equal(["now"], log);
        scheduler.Update(99);
        Assert.Equal(["now"], log);
        // 0 + 99 + 101 makes 200 ms, so both delays run out within this one step.
        scheduler.Update(101);
        Assert.Equal(["now", "early", "late"], log);
    }

    [Fact]
    public void A_repeating_action_runs_once_a_tick_and_catches_up()
    {
        List<int> times = [];
        scheduler.Schedule(() => log.Add("beat"), 0.1f, repeat: true);
        scheduler.ElapsedTimeChanged += times.Add;
        // Beats are due at 100, 200 and 300 ms. This call runs one, the next two empty updates run
        // one each, and the third finds none due.
        scheduler.Update(350);
        Assert.Single(log);
        scheduler.Update(0);
        scheduler.Update(0);
        scheduler.Update(0);
        Assert.Equal(3, log.Count);
        scheduler.Update(50);
        Assert.Equal(4, log.Count);
        // The three updates of 0 ms did not raise the event.
        Assert.Equal([350, 400], times);
    }

    [Fact]
    public void An_action_may_set_off_the_next()
    {
        scheduler.Schedule(() => scheduler.Schedule(() => log.Add("second"), 0), 0);
        scheduler.Update(0);
        Assert.Empty(log);
        scheduler.Update(0);
        Assert.Equal(["second"], log);
    }
}
