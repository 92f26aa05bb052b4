using System.Diagnostics;

namespace Ostrel.Bench;

/// <summary>How long players wait from the program's start until they stand in the menu; the ready program needs two seconds at most.</summary>
internal static class StartTimes
{
    private const int Attempts = 5;

    /// <param name="program">A published one; none for that of this build, which is compiled while it starts.</param>
    public static void Run(string? program)
    {
        program ??= Path.Combine(AppContext.BaseDirectory, "Ostrel");
        var (first, later) = (new List<double>(), new List<double>());
        for (var i = 0; i < Attempts; i++)
        {
            var folder = Directory.CreateTempSubdirectory("ostrel-start-").FullName;
            first.Add(Measure(program, folder));
            later.Add(Measure(program, folder));
            Directory.Delete(folder, recursive: true);
        }

        Console.WriteLine($"first start  {first.Min():0.0} s, at worst {first.Max():0.0} s");
        Console.WriteLine($"later starts {later.Min():0.0} s, at worst {later.Max():0.0} s");
    }

    /// <summary>Until the bot tells that he sees the menu. What he does then, such as to put a letter away, does not count.</summary>
    private static double Measure(string program, string folder)
    {
        var start = Stopwatch.GetTimestamp();
        using var game = Process.Start(new ProcessStartInfo(
            program,
            ["--skip-lessons", "--data", folder, "--test", "home"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        game.BeginErrorReadLine();
        while (game.StandardOutput.ReadLine() is { } line)
        {
            if (!line.Contains("sees the first screen", StringComparison.Ordinal)) continue;
            var time = Stopwatch.GetElapsedTime(start).TotalSeconds;
            game.WaitForExit();
            return time;
        }

        throw new InvalidOperationException("The game ended before its menu stood.");
    }
}
