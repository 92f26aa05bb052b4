using System.Diagnostics;
using Ostrel.Tools.Bot;

namespace Ostrel.Tools.Month;

/// <summary>
/// Thirty days in the real window, as fast as the machine can: the game's time runs with the frames instead of the wall
/// clock, the nights are left out, and few frames are drawn.
/// </summary>
public sealed class MonthRun
{
    private const int Days = 30;

    /// <summary>Frames of the game's time in a second, and how fast that runs.</summary>
    private const int FrameRate = 30;
    private const int Speed = 4;

    /// <summary>Between battles the player is so much faster than a person, and his hour passes as much faster.</summary>
    private const int Haste = 3;

    /// <summary>Answers of the server take real time: on a busy machine the hour would be over with a few of them.</summary>
    private const double AnswerPace = 0.1;

    private const int DrawnFrame = 3000;

    /// <summary>Seconds until a day has failed: nobody waits that long for a button.</summary>
    private const double LongestSilence = 15;

    /// <summary>Frames from one look at the player to the next.</summary>
    private const int LookEvery = 20;

    private readonly NativeWindow window;
    private readonly DrivenClock clock;
    private readonly DateTimeOffset begin;
    private readonly Diary diary;
    private readonly Habits habits;
    private readonly MonthPlayer player;
    private readonly Observer observer;
    private readonly TestManager tests;
    private DiaryDay today;

    /// <summary>The first that the log has; those that follow from it only hide it.</summary>
    private string? error;

    /// <param name="window">Where the game runs.</param>
    /// <param name="clock">That of the game and its server.</param>
    /// <param name="habits">Whose month it is.</param>
    /// <param name="folder">For the diary.</param>
    public MonthRun(NativeWindow window, DrivenClock clock, Habits habits, string folder)
    {
        (this.window, this.clock, this.habits, begin) = (window, clock, habits, clock.GetUtcNow());
        diary = new Diary(Path.Combine(folder, habits.Name), habits);
        today = new DiaryDay(1, begin);
        observer = new Observer(window.Stage, diary.Folder);
        player = new MonthPlayer(habits, clock, what => Complain($"could not {what}"));
        window.Stage.Clock.CaptureRate = FrameRate;
        window.Stage.Painter.ShownEvery = DrawnFrame;
        tests = new TestManager(window.Stage, Enumerable.Range(0, Days).Select(day => new TestScenario($"day {day + 1}", bot => Day(bot, day))), Note) { TimeScale = Speed };
        tests.ScenarioFailed += () => Complain("the day did not come to its end");
        window.Stage.On(FramePhase.Draw, Follow);
        window.Stage.On(FramePhase.Draw, () => window.IsClosing |= tests.HasEnded);
    }

    public bool Succeeded => tests.Succeeded;

    /// <summary>Starts the program once for each kind of player; 0 when all came through.</summary>
    public static int SideBySide(string folder)
    {
        // Run by "dotnet Ostrel.dll", the program is that file.
        var (process, program) = (Environment.ProcessPath!, Environment.GetCommandLineArgs()[0]);
        string[] own = Path.GetFileNameWithoutExtension(process) == "dotnet" ? [program] : [];
        var players = Habits.All.Select(habits => Process.Start(process, [.. own, "--month", folder, habits.Name])).ToList();
        foreach (var player in players) player.WaitForExit();
        return players.Exists(static player => player.ExitCode != 0) ? 1 : 0;
    }

    private IEnumerable<Command> Day(TestBot bot, int day)
    {
        if (day > 0)
        {
            Close();
            yield return TestBot.WaitFor("the evening's picture", () => !window.Stage.Painter.PictureIsWanted);
            yield return Sleep(day);
            yield return TestBot.WaitFor("the new day", static () => Root.Instance.BootFinished);
        }

        foreach (var step in player.Day(bot))
        {
            yield return step.Waits ? step : step with { TimeOut = LongestSilence };
        }
        if (day == Days - 1) Close();
    }

    /// <summary>Ends the program's day; the next one begins with the start of the game.</summary>
    private Command Sleep(int day)
    {
        Root? before = null;
        return new("Sleep", () =>
        {
            if (before is not null) return Root.Instance != before;
            before = Root.Instance;
            before.Restart();
            clock.PassUntil(begin.AddDays(day));
            today = new DiaryDay(day + 1, clock.GetUtcNow());
            return false;
        }) { Waits = true };
    }

    private void Close()
    {
        if (error is null && Logging.File?.FirstError is { } found) today.Troubles.Add(error = found);
        observer.TakePicture(today, "evening");
        observer.Conclude(today, player);
        diary.Add(today);
        Console.WriteLine($"{window.Stage.Clock.RealTime,7:0.0} s  {Environment.CpuUsage.TotalTime.TotalSeconds,6:0} s of work  {Environment.WorkingSet >> 20,4} MB  "
            + $"{window.Stage.Clock.Frame,7} frames  {habits.Name} day {today.Number}: won {player.Battles.Count(static battle => battle.Won)} of {player.Battles.Count}, new {today.New.Count}, {today.Standing[^2].Value} gems earned and {today.Standing[^1].Value} for pennies, troubles {today.Troubles.Count}");
    }

    private void Follow()
    {
        tests.IsPosing = window.Stage.Painter.PictureIsWanted;

        // In haste, a picture would show what came long after.
        window.IsPaced = tests.IsPosing;
        var isAsking = Root.Instance is { Session.Queue.IsInFlight: true };
        tests.Haste = isAsking ? 0 : Haste;
        var pace = isAsking ? AnswerPace : tests.IsFighting ? TestBot.BattleSpeed : Haste;
        clock.Pass(TimeSpan.FromSeconds(window.Stage.Clock.Delta * pace));
        if (window.Stage.Clock.Frame % LookEvery == 0) observer.Look(today);
    }

    /// <summary>Something that a player would stumble over.</summary>
    private void Complain(string trouble)
    {
        observer.TakePicture(today, "trouble");
        today.Troubles.Add(trouble);
        Note(trouble);
    }

    private void Note(string what)
    {
        today.Events.Add($"{clock.GetUtcNow():HH:mm} {what}");
        File.AppendAllText(Path.Combine(diary.Folder, "steps.txt"), $"{window.Stage.Clock.RealTime:0.0} {today.Events[^1]}\n");
    }
}
