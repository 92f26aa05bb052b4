/*
 * Measures how fast card portraits load when a thousand are asked for at once. Begin starts a task
 * that waits for the menu, times one figure of LoadTest and then puts this component on the top
 * panel. OnStart lays out forty images and sends the requests; each ends in Show, which counts it,
 * and the last one prints the result.
 */
using System.Diagnostics;
using Ostrel.Frame.Resources;

namespace Ostrel.Tools;

/// <summary>Asks for a thousand portraits of cards in one frame and shows them as they come, each in the place of the one before.</summary>
public sealed class LoadTester : Component
{
    private const int Requests = 1000;
    private const int Columns = 10;
    private const int Rows = 4;

    private readonly Stopwatch time = Stopwatch.StartNew();
    private readonly List<Image> images = [];
    private readonly SpriteCache faces = new();

    /// <summary>Portraits that have come.</summary>
    public int Loaded { get; private set; }

    /// <summary>Those that have no picture.</summary>
    public int Missing { get; private set; }

    /// <summary>
    /// Relies on Show being called once for each request, with null where there is no picture.
    /// </summary>
    public bool HasEnded => Loaded + Missing == Requests;

    /// <summary>As soon as the player stands in the menu.</summary>
    public static void Begin(Root root) => root.StartTask(ShowInMenu());

    private static IEnumerator<Wait> ShowInMenu()
    {
        // The environment may not exist yet while this is asked, hence the question mark; below
        // the wait it is used without one.
        yield return Wait.Until(static () => Root.Instance.UiManager.Env?.SceneCanvas is not null && Root.Instance.SocialLoginFinished && Root.Instance.Stage.Find(ObjectNames.MainFrame.Buttons) is not null);
        var reading = Stopwatch.StartNew();
        Console.WriteLine($"{LoadTest.LoadUnits(Root.Instance)?.Name ?? "No figure"} in {reading.ElapsedMilliseconds} ms");
        new SceneObject(Root.Instance.Stage, "LoadTester", Root.Instance.UiManager.Env.SceneCanvas.TopPanel.Object, isRect: true).Add(new LoadTester());
    }

    protected override void OnStart()
    {
        for (var i = 0; i < Columns * Rows; i++)
        {
            var place = new SceneObject(Stage, $"Portrait {i}", Object, isRect: true);
            images.Add((Image)place.Add(new Image()));
            images[i].Rect.Size = new Vector2(110);
            // Centres the grid on its parent: the first lies at (-540, -180), the last at (540,
            // 180), with gaps of 10 between them.
            images[i].Rect.AnchoredPosition = new Vector2(i % Columns - (Columns - 1) / 2f, i / Columns - (Rows - 1) / 2f) * 120;
        }

        string[] cards = [.. Root.Instance.Session.User!.Data.Units.Values.Where(static unit => unit.InTheGame).Select(static unit => unit.Id)];
        for (var i = 0; i < Requests; i++)
        {
            // Each image gets 25 requests, and the one that comes last stays visible.
            var image = images[i % images.Count];
            Root.Instance.StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(cards.Random(), Random.Shared.Next(1, 6), sprite => Show(image, sprite), image, squared: true));
        }
    }

    private void Show(Image image, Sprite? sprite)
    {
        if (sprite is null) Missing++;
        else Loaded++;
        if (sprite is not null)
        {
            faces.Cache(sprite.Path, sprite);
            // The image may be destroyed before its portrait comes; the portrait is counted all
            // the same.
            if (image.Alive()) image.Sprite = sprite;
        }

        if (HasEnded) Console.WriteLine($"{Loaded} portraits of {faces.Count} figures in {time.ElapsedMilliseconds} ms, {Missing} missing, {Environment.WorkingSet >> 20} MB");
    }
}
