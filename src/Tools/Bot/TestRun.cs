using System.Globalization;
using Ostrel.Engine.Ui;
using Ostrel.Game.Services.Slack;
using Ostrel.Tools.Texts;

namespace Ostrel.Tools.Bot;

/// <summary>Scenarios in the real window: tells every step on the console, keeps pictures if wanted, and closes the window at the end.</summary>
public sealed class TestRun
{
    private readonly NativeWindow window;
    private readonly TestManager tests;
    private readonly string? pictures;
    private readonly List<string> report = [];

    /// <summary>Texts that were seen in a place too small for them.</summary>
    private readonly HashSet<string> tooLong = [];
    private int step;
    private double bootTime;

    /// <param name="window">Where the game runs.</param>
    /// <param name="scenarios">What is played.</param>
    /// <param name="pictures">The folder for a picture of every step.</param>
    /// <param name="speed">How fast the game's time runs.</param>
    public TestRun(NativeWindow window, IEnumerable<TestScenario> scenarios, string? pictures, int speed)
    {
        (this.window, this.pictures) = (window, pictures);
        if (pictures is not null) Directory.CreateDirectory(pictures);
        var chat = SlackConfig.FromEnvironment() is { } config ? new SlackBot(new HttpClient(), config) : null;
        tests = new TestManager(window.Stage, scenarios, Note, chat) { TimeScale = speed };
        window.Stage.On(FramePhase.Draw, () => window.IsClosing |= tests.HasEnded);
        if (pictures is null) TestPanel.Show(window.Stage, tests);
        MinuteReport.Begin(window.Stage, Console.WriteLine);
    }

    /// <summary>Every step with its time and what the game needed then.</summary>
    public string Report => string.Join('\n', report);

    public bool Succeeded => tests.Succeeded;

    /// <summary>How long each scenario took.</summary>
    public KXProfiler Profiler => tests.Profiler;

    /// <summary>For a harness that has started the program: how long the start took, every step, and the end.</summary>
    public void SaveResults(string file) =>
        File.WriteAllText(file, string.Create(CultureInfo.InvariantCulture, $"Boot finished: {bootTime:0.0}\n{Report}\n{(Succeeded ? "passed" : "failed")}\n"));

    private void Note(string what)
    {
        if (bootTime == 0) bootTime = window.Stage.Clock.RealTime;
        report.Add($"{window.Stage.Clock.RealTime,7:0.0} s  {Environment.WorkingSet >> 20,4} MB  {what}");
        Console.WriteLine(report[^1]);
        foreach (var (label, _) in TextSizeChecker.FindTooLong(window.Stage))
        {
            if (tooLong.Add(label.Text)) Console.WriteLine($"No room for \"{label.Text}\" in {label.Transform.GetPath()}");
        }

        if (pictures is not null) window.Stage.Painter.SavePicture(Path.Combine(pictures, $"{++step:000} {what.Replace('/', ' ')}.png"));
    }
}
