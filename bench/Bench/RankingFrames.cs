using System.Diagnostics;
using Ostrel.Engine;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Ui.Rankings;
using Ostrel.Logic.Player;
using Ostrel.Tools.Gallery;

namespace Ostrel.Bench;

/// <summary>
/// A ranking in a real window: 1,000 players must open within 50 ms, and scrolling through them must cost no more than
/// through ten. Needs a screen and a quiet machine.
/// </summary>
internal static class RankingFrames
{
    private const int Frames = 600;

    public static void Run()
    {
        var log = new Silence();
        using var gallery = new Gallery(ContentFolder.OfProgram, log);
        using var window = new NativeWindow(new Stage(log), "bench", NativeWindow.UsualSize) { IsPaced = false };
        var list = gallery.Open(window.Stage, "Prefabs/Ui/Components/Rankings/RankingList").Get<RankingList>()!;

        // The first time makes the pictures.
        Measure(players: 20);
        Console.WriteLine("players  opening  frame while scrolling");
        foreach (var players in (int[])[10, 1000, 10, 1000])
        {
            var (opening, frame) = Measure(players);
            Console.WriteLine($"{players,7}  {opening,4:0.0} ms  {frame:0.00} ms");
        }

        (double Opening, double Frame) Measure(int players)
        {
            var entries = Enumerable.Range(1, players).Select(place => new RankingEntry($"{place}", place, $"Player {place}", 5000 - place)
            {
                Look = new CustomizationConfig { BodyId = place % 2 == 0 ? Logic.Definitions.Globals.OstrelMale : Logic.Definitions.Globals.OstrelFemale },
                IsOwn = place == players / 2,
            }).ToList();
            var start = Stopwatch.GetTimestamp();
            list.Show(entries);
            window.Frame();
            var opening = Stopwatch.GetElapsedTime(start).TotalMilliseconds;

            // Both lists move by as many pixels a frame.
            var length = list.scrollArea.Content.Rect.Size.Y - list.scrollArea.Rect.Size.Y;
            var times = new double[Frames];
            for (var i = 0; i < Frames; i++)
            {
                start = Stopwatch.GetTimestamp();
                list.scrollArea.VerticalPosition = MathF.Abs(1 - i * 12f % (2 * length) / length);
                window.Frame();
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }

            return (opening, times.Order().ElementAt(Frames / 2));
        }
    }
}
