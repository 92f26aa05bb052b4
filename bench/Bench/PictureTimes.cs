using System.Diagnostics;
using System.Numerics;
using Ostrel.Engine;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Bench;

/// <summary>How long drawings take to become pixels at the size of the 1280×720 picture: a slow one is seen to come late.</summary>
internal static class PictureTimes
{
    private const int Attempts = 5;
    private const int Shown = 12;

    public static void Run()
    {
        var content = ContentFolder.BesideProgram;
        var (sketches, store) = (new Sketches(content), new PictureStore(new Silence()));
        var times = content.List("Sprites", ".svg").Concat(content.List("Rigs", ".svg"))
            .Where(static path => !path.Contains("/Kit/", StringComparison.Ordinal))
            .Select(path => (Path: path, Milliseconds: Measure(path)))
            .OrderByDescending(static picture => picture.Milliseconds)
            .ToList();
        foreach (var (path, milliseconds) in times.Take(Shown)) Console.WriteLine($"{milliseconds,6:0.0} ms  {path}");
        Console.WriteLine($"{times.Average(static picture => picture.Milliseconds),6:0.0} ms  on average, {times.Count} drawings");

        // The quickest of several attempts: other programs use the processor too.
        double Measure(string path) => Enumerable.Range(0, Attempts).Min(_ =>
        {
            var start = Stopwatch.GetTimestamp();
            var text = sketches.Read(path)!;
            new SvgPicture(store, path, new Vector2(1280, 720), () => text).Draw(text, 1);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
    }
}
