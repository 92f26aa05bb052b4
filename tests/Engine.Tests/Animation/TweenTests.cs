/*
 * Runs tweens on a Stage in frames of 0.1 seconds and compares the values they hand to their
 * callback, which the tests collect in a list.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Animation;

public class TweenTests
{
    private readonly Stage stage = new(new ListLog());
    private readonly SceneObject thing;
    private readonly List<float> values = [];

    public TweenTests() => thing = new SceneObject(stage, "thing");

    [Fact]
    public void Runs_after_its_delay_and_tells_once_when_it_has_arrived()
    {
        var arrivals = 0;
        thing.Tween(10, 20, 0.4f, values.Add).Ease(Eases.Linear).Delay(0.1f).Then(() => arrivals++);
        // The delay takes the first frame, which reports 10, and four more lead to 20. The last
        // two frames must add neither a value nor an arrival.
        Step(7);
        Assert.Equal([10f, 12.5f, 15f, 17.5f, 20f], values, Near);
        Assert.Equal(1, arrivals);
    }

    [Fact]
    public void Ping_pong_ends_where_its_last_round_leads()
    {
        // Each round takes two frames, and the second runs backwards, so the end is 0.
        thing.Tween(0, 1, 0.2f, values.Add).Ease(Eases.Linear).Loop(2, LoopKind.PingPong);
        Step(6);
        Assert.Equal([0.5f, 1, 0.5f, 0], values, Near);
    }

    [Fact]
    public void Cancelled_stops_where_it_is_and_finished_arrives_at_once()
    {
        var arrived = false;
        var finished = thing.Tween(0, 1, 9, values.Add).Then(() => arrived = true);
        thing.Tween(0, 1, 9, _ => Assert.Fail("was cancelled"));
        // Cancelling takes both tweens of the object without calling Then, and Finish has no
        // effect afterwards.
        stage.Tweens.Cancel(thing);
        finished.Finish();
        Assert.False(arrived);

        thing.Tween(0, 1, 9, values.Add).Then(() => arrived = true).Finish();
        Assert.True(arrived);
        Assert.Equal([1f], values);
    }

    [Fact]
    public void Ends_with_its_owner()
    {
        thing.Tween(0, 1, 1, values.Add);
        // Destroyed before its first frame, the owner leaves no value behind.
        thing.Destroy();
        Step(3);
        Assert.Empty(values);
    }

    private static bool Near(float expected, float actual) => MathF.Abs(expected - actual) < 0.001f;

    private void Step(int frames)
    {
        for (var i = 0; i < frames; i++) stage.Step(0.1f);
    }
}
