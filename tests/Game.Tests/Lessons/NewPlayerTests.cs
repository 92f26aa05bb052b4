using System.Diagnostics;
using System.Numerics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Lessons;
using Ostrel.Game.Tools;
using Raylib_cs;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>The lessons on the real screens, with the real server.</summary>
[Collection(TestGame.Collection)]
public sealed class NewPlayerTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_player_learns_what_he_needs_in_his_first_battles(bool isCurious)
    {
        using var game = new TestGame(skipLessons: false);
        var steps = new List<string>();
        var player = new AutoPlayer(game.Stage, steps.Add);
        if (isCurious) game.Stage.Controls.Device = new CuriousHand(player, game.Stage);
        game.Start();
        for (var watch = Stopwatch.StartNew(); Tutorial.Running?.IsTutorialPartFinished(KXTutorial.PvpMapIntroduction) != true; Thread.Sleep(1))
        {
            // Reading and walking take their time; battles need not.
            game.Stage.Clock.Scale = player.IsFighting ? 4 : 1;
            game.Driver.Step(4);
            var isLost = watch.Elapsed > TimeSpan.FromSeconds(isCurious ? 90 : 60) || game.Log.Errors.Count > 0;
            Assert.False(isLost, $"{Tutorial.Running?.GetActualTutorialStep()}\n{string.Join('\n', steps.TakeLast(20).Concat(game.Log.Errors))}");
        }

        Assert.All(
            (string[])[KXTutorial.TutOneMission, KXTutorial.LandingFirstMission, KXTutorial.Lightning, KXTutorial.UpgradeUnit, KXTutorial.Swipe, KXTutorial.Zoom],
            static lesson => Assert.True(Tutorial.Running!.IsTutorialPartFinished(lesson), lesson));
    }

    /// <summary>Does what the player does and, while a lesson runs, presses all over the screen in between.</summary>
    private sealed class CuriousHand(AutoPlayer player, Stage stage) : IInputDevice
    {
        private const int Pause = 10;
        private const int Press = 4;

        private readonly Random random = new(1);
        private Vector2? stray;
        private int frame;

        public Vector2 Pointer => stray ?? player.Pointer;

        public bool IsPointerDown => stray is null ? player.IsPointerDown : frame is > 0 and <= Press;

        public float Wheel => player.Wheel;

        public bool HasFocus => true;

        public string Typed => "";

        public bool IsDown(KeyboardKey key) => false;

        public bool WasPressed(KeyboardKey key) => player.WasPressed(key);

        public void Copy(string text)
        {
        }

        public void Read()
        {
            frame++;
            if (stray is not null && frame <= Press + 1) return;
            stray = null;
            player.Read();
            if (frame < Pause || player.IsPointerDown || Tutorial.Running?.GetActualTutorialStep() is null or "") return;
            (stray, frame) = (new Vector2(random.NextSingle(), random.NextSingle()) * stage.ScreenSize, 0);
        }
    }
}
