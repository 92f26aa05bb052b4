/*
 * Plays the whole game by chance, from a fixed seed, and checks after each action that nothing
 * broke. Each round may break the line, then presses Escape or clicks something in reach, lets
 * some frames pass and looks for logged errors and text without room. Now and then it waits until
 * there is something to click again. At the end it goes back to the map and compares what is left
 * on the stage with a fixed list. All choices draw from one Random, so one more draw anywhere
 * changes everything that follows it.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle;
using Ostrel.Tools.Texts;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui;

/// <summary>Someone who clicks on whatever he sees, in the menus and in battles, while the line breaks now and then.</summary>
[Collection(TestGame.Collection)]
public sealed class CuriousPlayerTests
{
    /// <summary>He knows that these lead to something new.</summary>
    private static readonly string[] Favourites = ["Slot_l01", "BattleButton", "BtnUnit_", "BtnContinue", "ChestButton", "TakeAllButton", "NextButton"];

    /// <summary>More clicks find more: in one that fails, the last ones stand in the message.</summary>
    [Theory]
    [InlineData(1, 600)]
    [InlineData(2, 600)]
    public void Whatever_is_clicked_there_is_a_way_on_and_nothing_stays_behind(int seed, int clicks)
    {
        using var game = new TestGame();
        var random = new Random(seed);
        var done = new List<string>();
        game.Play();
        var ui = Root.Instance.UiManager;
        for (var i = 0; i < clicks; i++)
        {
            var battle = game.Stage.Find<BattleSession>();
            // Battles run eight times as fast, so that the clicks are not used up in one of them.
            // The scale is set anew each round, as a battle can begin or end at any time.
            game.Stage.Clock.Scale = battle is null ? 1 : 8;
            if (battle?.BattleLogic is not null && random.Next(30) == 0) battle.SetAutoplay(true);
            if (random.Next(300) == 0) BreakLine();
            if (random.Next(15) == 0) game.Driver.Press(KeyboardKey.Escape);
            else if (Clickable() is { Count: > 0 } things) Click(Choose(things));
            // One time in three up to 59 frames pass, otherwise at most three, so clicks also fall
            // into the middle of animations and loading.
            game.Driver.Step(random.Next(3) == 0 ? random.Next(60) : random.Next(4));
            Assert.True(game.Log.Errors.Count == 0, $"{string.Join('\n', game.Log.Errors)}\n{Story()}");
            if (TextSizeChecker.FindTooLong(game.Stage).FirstOrDefault() is { Label: { } label } found) Assert.Fail($"\"{label.Text}\" has no room in {label.Object.Path} by {found.Excess} after {Story()}");
            // This also holds for round 0. If no calm moment with something to click comes, the
            // player is stuck, and the wait fails with the last clicks in its message.
            if (i % 25 == 0) game.RunUntil(() => IsCalm() && Clickable().Count > 0, $"a way on after {Story()}");
            // Order can be expected only on the map, with no window open and nothing loading; in
            // between, a dimmed background is normal.
            if (IsCalm() && game.Stage.SceneName == KXUiConfig.Scene.Map && ui.WindowManager.GetWindowsCount() == 0) Assert.True(IsTidy(), Story());
        }

        game.Stage.Clock.Scale = 1;
        ui.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam { MainFrameSection = "Landing" });
        game.RunUntil(() =>
        {
            // Messages that waited for their turn come now.
            ui.WindowManager.CloseAllWindows();
            return IsCalm() && ui.WindowManager.GetWindowsCount() == 0;
        });
        game.Driver.Wait(1);
        Assert.Equal(["WindowBackground"], ui.Env.SceneCanvas.TopPanel.Object.Children.Where(static child => child.ActiveSelf).Select(static child => child.Name));
        // Sorted, so that the order in which the objects were created does not matter. Anything
        // that a battle or window left behind would show up as one name too many.
        Assert.Equal(["MainCamera", "ObjectPool", "Root", "SceneCanvas", "WorldMap", "pages"], game.Stage.Top.Select(static top => top.Name).Order());

        bool IsCalm() => game.Stage.Pointers.Enabled && !ui.IsLoadingScene && !ui.Env.SceneCanvas.NetActionLoading.IsActive;

        // The section is seen, nothing dims it, and the player's values are back in their place.
        bool IsTidy() =>
            ui.MainFrame!.GetMiddleContent()!.Get<Canvas>() is null or { Enabled: true }
            && ui.Env.SceneCanvas.WindowBackground.CurrentAlpha == 0
            && ui.MainFrame.HudController!.Object.Parent == ui.MainFrame.Object
            && ui.MainFrame.HudController.Get<Canvas>() is not { OverrideSorting: true };

        // Twenty entries are enough to follow the way to a failure; broken lines are among them.
        string Story() => string.Join('\n', done.TakeLast(20));

        List<SceneObject> Clickable() =>
        [
            .. game.Stage.FindAll<Component>()
                .Where(static part => part is IPointerClick or IPointerPress and not Button { Interactable: false } && part.IsRunning)
                .Select(static part => part.Object).Distinct().Where(IsInReach),
        ];

        bool IsInReach(SceneObject thing)
        {
            // A place that changes when it is clamped to the screen lies outside it and cannot be
            // clicked.
            if (game.Stage.Pointers.PlaceOf(thing) is not { } place || place != Vector2.Clamp(place, Vector2.Zero, game.Stage.ScreenSize)) return false;
            // Only the topmost hit counts, and it may be a child, such as the label on a button.
            // What lies under a window is thereby left out.
            return game.Stage.Pointers.HitsAt(place) is [var top, ..] && top.Object.IsWithin(thing);
        }

        SceneObject Choose(List<SceneObject> things)
        {
            // In one of four draws only the favourites are left to choose from, if there are any.
            // The list must not be empty, which the caller checks.
            var better = things.FindAll(static thing => Array.Exists(Favourites, thing.Path.Contains));
            if (better.Count > 0 && random.Next(4) == 0) things = better;
            return things[random.Next(things.Count)];
        }

        void Click(SceneObject thing)
        {
            done.Add(thing.Path);
            // The thing was found in reach in this same frame, so it still has a place.
            game.Driver.Pointer = game.Stage.Pointers.PlaceOf(thing)!.Value;
            game.Driver.IsPointerDown = true;
            game.Driver.Step(random.Next(1, 4));
            // One click in six turns into a drag of up to 300 in each direction, and the release
            // then often falls on something else.
            if (random.Next(6) == 0) game.Driver.Pointer += new Vector2(random.Next(-300, 300), random.Next(-300, 300));
            game.Driver.Step(2);
            game.Driver.IsPointerDown = false;
            game.Driver.Step();
        }

        void BreakLine()
        {
            done.Add("the line breaks");
            game.ServerVanishes();
            // Frames run while the server is away, so the game has time to notice the loss, or,
            // with few frames, hardly any.
            game.Driver.Step(random.Next(200));
            game.ServerReturns();
        }
    }
}
