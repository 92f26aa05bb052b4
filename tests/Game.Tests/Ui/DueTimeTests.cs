/*
 * Checks how the game asks the server for news when an awaited time comes, first with DueTimes
 * alone and then through a countdown on a label. DueTimes gets its clock and its way of asking
 * from the test, which moves the time by hand, ticks once a second and completes the collected
 * requests itself. Callbacks run only after a request has ended, however it ended.
 */
namespace Ostrel.Game.Tests.Ui;

/// <summary>When a time has come, the server is asked for news: once, whatever it answers.</summary>
public sealed class DueTimeTests
{
    private readonly List<SentRequest> asked = [];
    private long now = 1000;

    [Theory]
    [InlineData(RequestEnd.Answered)]
    [InlineData(RequestEnd.Refused)]
    [InlineData(RequestEnd.Failed)]
    [InlineData(null)]
    public void The_server_is_asked_once_for_each_time(RequestEnd? end)
    {
        var times = Create();
        var told = new List<string>();
        times.Await(3000, () => told.Add("chest"));
        times.Await(3000, () => told.Add("offer"));
        times.Await(9000, () => told.Add("later"));
        // This callback was never registered, so nothing is removed, and "later" must still be
        // asked for at 9000.
        times.Forget(9000, () => { });
        // The clock goes from 1000 to 3000. Two callbacks wait for that time, but one request
        // serves both.
        Pass(times, 2);
        Assert.Single(asked);
        Assert.Empty(told);
        Pass(times, 3);
        if (end is { } how) asked[0].Complete(how);
        Pass(times, 2);
        Assert.Single(asked);
        Assert.Equal(end is null ? [] : ["chest", "offer"], told);
        // Now it is 9000, and the second request goes out even if the first never ended.
        Pass(times, 1);
        Assert.Equal(2, asked.Count);
    }

    /// <summary>Its clock may be a little behind: a screen that finds the old time again must not ask every second.</summary>
    [Fact]
    public void A_time_that_the_server_still_names_is_asked_for_again_after_growing_pauses()
    {
        var times = Create();
        Wait();
        var seconds = new List<int>();
        for (var second = 0; second < 200; second++)
        {
            var before = asked.Count;
            Pass(times, 1);
            if (asked.Count == before) continue;
            seconds.Add(second);
            asked[^1].Complete(RequestEnd.Answered);
        }

        // The callback awaits the same past time again after each answer. The pauses are 15, 30
        // and 60 seconds, each twice the last, and no further request falls within the 200
        // seconds.
        Assert.Equal([0, 15, 45, 105], seconds);

        void Wait() => times.Await(2000, Wait);
    }

    private DueTimes Create() => new(Ask, () => now);

    private SentRequest Ask()
    {
        asked.Add(new SentRequest());
        return asked[^1];
    }

    private void Pass(DueTimes times, int seconds)
    {
        for (var i = 0; i < seconds; i++)
        {
            // The lambda in Create reads this field at each call, so the tick already sees the new
            // second.
            now += 1000;
            times.Tick();
        }
    }
}

/// <summary>
/// Uses the real stage, since Countdown lives on a label and must stop with it.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class CountdownTests
{
    [Fact]
    public void A_label_counts_down_and_reads_the_news_once()
    {
        using var game = new TestUi();
        var line = new SilentLine();
        game.Manager.OnBootFinished(TestPlayer.Create(new NetActions(line, null!), ("Knight1", 1, 0)));
        var label = new SceneObject(game.Stage, "time", game.Manager.Env.SceneCanvas.TopPanel.Object, isRect: true).Add<Label>();
        var gone = new SceneObject(game.Stage, "gone", game.Manager.Env.SceneCanvas.TopPanel.Object, isRect: true).Add<Label>();
        var read = 0;
        var due = game.Time.GetUtcNow().AddSeconds(62).ToUnixTimeMilliseconds();
        // It adds 100, so a callback that outlived its label would show in the sum.
        Countdown.On(gone).Run(due, () => read += 100);
        Countdown.On(label).Run(due, () => read++, "in {0}");
        Assert.Equal("in 1m 2s", label.Text);
        gone.Object.Destroy();
        game.Time.Advance(TimeSpan.FromSeconds(61));
        game.Driver.Wait(1.1f);
        Assert.Equal("in 1s", label.Text);
        Assert.True(line.IsEmpty);
        game.Time.Advance(TimeSpan.FromSeconds(1));
        game.Driver.Wait(5);
        // At zero the label stays at "in 0s", and the callback waits for the answer to the
        // refresh.
        Assert.Equal(("in 0s", 0), (label.Text, read));
        Assert.IsType<RefreshRequest>(line.Take(RequestEnd.Answered));
        game.Driver.Wait(5);
        Assert.Equal((1, true), (read, line.IsEmpty));
    }
}
