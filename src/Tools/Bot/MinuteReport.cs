/*
 * Measures the time between draws and, once a minute has passed on the stage's clock, tells
 * memory, object count and frame times, then starts a new list.
 */
namespace Ostrel.Tools.Bot;

/// <summary>Tells once a minute what the game needs: whatever grows over an hour shows here.</summary>
public sealed class MinuteReport
{
    private const double Minute = 60;

    private readonly Stage stage;
    private readonly Action<string> tell;
    private readonly List<double> frames = [];
    private double last;
    private double next = Minute;

    private MinuteReport(Stage stage, Action<string> tell) => (this.stage, this.tell) = (stage, tell);

    public static void Begin(Stage stage, Action<string> tell) => stage.On(FramePhase.Draw, new MinuteReport(stage, tell).Count);

    private void Count()
    {
        var now = stage.Clock.RealTime;
        frames.Add((now - last) * 1000);
        last = now;
        if (now < next) return;
        frames.Sort();
        // The list is sorted, so places stand for shares: of 3600 frames, number 1800 is the
        // median and 3564 the slowest hundredth.
        tell($"== minute {next / Minute:0}: {Environment.WorkingSet >> 20} MB, {GC.GetTotalMemory(forceFullCollection: true) >> 20} MB of objects, "
            + $"{stage.Top.Sum(CountObjects)} on the stage; frames {frames[frames.Count / 2]:0} ms, one of a hundred {frames[frames.Count * 99 / 100]:0}, the longest {frames[^1]:0}");
        frames.Clear();
        next += Minute;
        // Read again, so that the collection and counting above don't show up as a long frame.
        last = stage.Clock.RealTime;
    }

    private static int CountObjects(SceneObject thing) => 1 + thing.Children.Sum(CountObjects);
}
