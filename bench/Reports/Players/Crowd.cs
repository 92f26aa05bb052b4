using System.Diagnostics;

namespace Ostrel.Reports.Players;

/// <summary>Many beginners, several at a time, each in a program of his own: there is one game in a process.</summary>
internal static class Crowd
{
    public static async Task Play(int players, string folder, int atATime)
    {
        await Parallel.ForAsync(1, players + 1, new ParallelOptions { MaxDegreeOfParallelism = atATime }, async (number, cancel) =>
        {
            using var player = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, ["--player", $"{number}", Path.Combine(folder, $"{number:000}")])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            var errors = player.StandardError.ReadToEndAsync(cancel);
            Console.Write(await player.StandardOutput.ReadToEndAsync(cancel));
            Console.Error.Write(await errors);
        });
    }
}
