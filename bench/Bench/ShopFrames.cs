using System.Diagnostics;
using Ostrel.Engine;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Game.Ui.Shop;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;
using Ostrel.Tools.Gallery;

namespace Ostrel.Bench;

/// <summary>
/// The shop in a real window: with 60 wares it must open within 100 ms, and scrolling must cost no more than with ten. Needs a
/// screen and a quiet machine.
/// </summary>
internal static class ShopFrames
{
    private const int Rounds = 9;
    private const int Frames = 600;

    public static void Run()
    {
        var log = new Silence();
        var content = ContentFolder.OfProgram;
        var world = JSONDataFactory.LoadFrom(content.Root);
        using var gallery = new Gallery(content, log);
        using var window = new NativeWindow(new Stage(log), "bench", NativeWindow.UsualSize) { IsPaced = false };
        var shop = gallery.Open(window.Stage, "Prefabs/Ui/Components/Menu/MainFrame/ShopContent").Get<ShopContentController>()!;
        var user = new User(new UserProfile(), world, null!, Root.Instance.Experimentation, static () => { });
        Root.Instance.UiManager.OnBootFinished(user);
        shop.InjectUiContext(Root.Instance.UiManager.Context);

        Console.WriteLine("wares  opening  frame while scrolling");
        foreach (var wares in (int[])[10, 60, 10, 60])
        {
            user.Offers.CardOffers = [.. world.Units.Keys.Take(wares).Select(static unit => new Offers.CardOfferData { PrototypeId = unit, Amount = 5, BaseSCCost = 40 })];
            Open();

            // The first time makes the pictures.
            Scroll();
            Console.WriteLine($"{wares,5}  {Median(Rounds, _ => Open()),4:0.0} ms  {Scroll():0.00} ms");
        }

        void Open()
        {
            shop.Refresh();
            shop.Open();
        }

        // Long and short shelves move by as many pixels a frame.
        double Scroll()
        {
            var length = shop.scrollPanel.Content.Rect.Size.Y - shop.scrollPanel.Rect.Size.Y;
            return Median(Frames, i => shop.scrollPanel.VerticalPosition = MathF.Abs(1 - i * 12f % (2 * length) / length));
        }

        double Median(int count, Action<int> action)
        {
            var times = new double[count];
            for (var i = 0; i < count; i++)
            {
                var start = Stopwatch.GetTimestamp();
                action(i);
                window.Frame();
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }

            return times.Order().ElementAt(count / 2);
        }
    }
}
