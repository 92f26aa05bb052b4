using System.Diagnostics;
using System.Numerics;
using Ostrel.Engine;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Bench;

/// <summary>How long drawings take to become pixels at the size of the 1280×720 picture: a slow one is seen to come late.</summary>
internal static class PictureTimes
{
    private const int Attempts = 3;

    /// <summary>For those that seem slow.</summary>
    private const int MoreAttempts = 25;

    private const int Suspects = 40;
    private const int Shown = 12;

    /// <param name="names">Only pictures with one of these in their path; without any all.</param>
    public static void Run(string[] names)
    {
        var content = ContentFolder.OfProgram;
        var (sketches, store) = (new Sketches(content), new PictureStore(new Silence()));
        var times = content.List("Sprites", ".svg").Concat(content.List("Rigs", ".svg"))
            .Where(path => !path.Contains("/Kit/", StringComparison.Ordinal) && (names.Length == 0 || Array.Exists(names, path.Contains)))
            .Select(path => (Path: path, Milliseconds: Measure(path, Attempts)))
            .OrderByDescending(static picture => picture.Milliseconds)
            .ToList();
        var slowest = times.Take(Suspects).Select(picture => (picture.Path, Milliseconds: Measure(picture.Path, MoreAttempts))).OrderByDescending(static picture => picture.Milliseconds);
        foreach (var (path, milliseconds) in slowest.Take(Shown)) Console.WriteLine($"{milliseconds,6:0.0} ms  {path}");
        Console.WriteLine($"{times.Average(static picture => picture.Milliseconds),6:0.0} ms  on average, {times.Count} drawings");

        // The quickest of several attempts: other programs use the processor too.
        double Measure(string path, int attempts) => Enumerable.Range(0, attempts).Min(_ =>
        {
            var start = Stopwatch.GetTimestamp();
            var text = sketches.Read(path)!;
            new SvgPicture(store, path, new Vector2(1280, 720), () => text).Draw(text, 1);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
    }
}
