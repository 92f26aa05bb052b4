using System.Diagnostics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Lessons;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Tests.Net;
using Ostrel.Tools.Bot;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>
/// Does what the lessons show, on the real screens. One with ill manners also clicks and types whatever comes to his mind, and
/// begins the program anew in the middle of each lesson.
/// </summary>
internal sealed class Pupil
{
    /// <summary>Steps into a lesson before which he loses his patience.</summary>
    private const int LongestPatience = 120;

    private readonly TestGame game;
    private readonly Random? moods;
    private readonly List<string> steps = [];
    private readonly TestManager player;
    private readonly HashSet<string> left = [];
    private int patience;

    /// <param name="game">What he plays.</param>
    /// <param name="rudeness">0: none; every other number is another one.</param>
    /// <param name="width">The window's.</param>
    /// <param name="height">The window's.</param>
    /// <param name="scenario">How he fights.</param>
    public Pupil(TestGame game, int rudeness, int width = 1280, int height = 720, string scenario = "campaign")
    {
        this.game = game;
        game.Stage.ScreenSize = new Vector2(width, height);

        // A program that ends in the middle of a battle ends what he was after, too.
        player = new TestManager(game.Stage, Enumerable.Repeat(TestScenario.Read(scenario)!, 80), steps.Add);
        if (rudeness == 0) return;
        moods = new Random(rudeness);
        game.Stage.Controls.Device = new CuriousHand(game.Stage.Controls.Device!, game.Stage, rudeness);
    }

    /// <summary>What he has done so far.</summary>
    public string Diary => string.Join('\n', steps);

    public void Learn(params string[] lessons)
    {
        for (var watch = Stopwatch.StartNew(); Array.Find(lessons, static lesson => Tutorial.Running?.IsTutorialPartFinished(lesson) != true) is { } missing; Thread.Sleep(1))
        {
            // Reading and walking take their time; battles need not.
            game.Stage.Clock.Scale = player.IsFighting ? 4 : 1;
            game.Driver.Step(4);
            LookAtBubbles();
            if (moods is not null && game.Log.Errors.Count == 0) LosePatience();
            var isLost = watch.Elapsed > 3 * TestClient.Patience || game.Log.Errors.Count > 0;
            Assert.False(isLost, $"{missing} is not learned, {Tutorial.Running?.GetActualTutorialStep()} goes on\n{string.Join('\n', steps.TakeLast(20).Concat(game.Log.Errors))}");
        }
    }

    /// <summary>Nobody stands on what is spoken of.</summary>
    private void LookAtBubbles()
    {
        if (Root.IsQuitting || !Root.Instance.BootFinished) return;
        var shown = game.Stage.FindAll<Highlight>().Select(static light => light.Target).OfType<SceneObject>().ToList();
        foreach (var panel in game.Stage.FindAll<NarratorPanel>()) SeeBeside(panel.text, shown.ConvertAll(Sight.Of), panel.bubble, panel.tilda);
        foreach (var panel in game.Stage.FindAll<NarratorPanel>().Where(static panel => panel.lblTapToContinue.ActiveSelf)) SeeBeside(panel.text, [.. panel.Shown], panel.bubble, panel.tilda);
        foreach (var bubble in game.Stage.FindAll<TextBubble>())
        {
            var spokenOf = bubble.SpokenOf.Select(Sight.Of).ToList();
            SeeBeside(bubble.text, spokenOf, bubble.bubble, bubble.TapToContinue.Rect);
            SeeBeside(bubble.text, spokenOf[1..], bubble.tail);
            if (bubble.pointer.Room is not { } hand) continue;
            foreach (var place in bubble.IsFar ? spokenOf[1..] : spokenOf) Assert.False(place?.Overlaps(hand), $"the hand at \"{bubble.text.Text}\" lies over {place} at {game.Stage.ScreenSize}");
        }
    }

    private void SeeBeside(Label line, List<Box?> places, params ReadOnlySpan<RectTransform> parts)
    {
        foreach (var part in parts)
        {
            if (Sight.Of(part.Object) is not { } over) continue;
            var isCut = part.Object.Name == "bubble" && over.And(new Box(default, game.Stage.ScreenSize)) != over;
            Assert.False(isCut, $"\"{line.Text}\" is cut at {game.Stage.ScreenSize}: {over}");
            foreach (var place in places.OfType<Box>())
            {
                var common = place.And(over);
                var isCovered = common.Size.X * common.Size.Y > 0 && (part.Object.Name != "tail" || TailCovers(part, common));
                Assert.False(isCovered, $"{part.Object.Name} of \"{line.Text}\" lies over {place} at {game.Stage.ScreenSize}: {over}");
            }
        }
    }

    /// <summary>The more to the left, the thinner it is.</summary>
    private bool TailCovers(RectTransform tail, Box pixels)
    {
        var camera = game.Stage.Pointers.CameraOf(tail.Object)!;
        for (var at = 0; at < 25; at++)
        {
            var point = tail.ToLocal(camera.ToWorld(pixels.Min + pixels.Size * new Vector2(at % 5, at / 5) / 4));
            var place = (point - tail.Rect.Min) / tail.Rect.Size;
            if (MathF.Abs(place.Y - 0.5f) < place.X / 2) return true;
        }

        return false;
    }

    private void LosePatience()
    {
        if (Root.IsQuitting || !Root.Instance.BootFinished || Tutorial.Running?.GetActualTutorialStep() is not { Length: > 0 } lesson || left.Contains(lesson)) return;
        if (patience == 0) patience = moods!.Next(1, LongestPatience);
        if (--patience > 0) return;
        left.Add(lesson);
        steps.Add($"begins anew in {lesson}");
        Root.Instance.Restart();
    }
}
