using System.Diagnostics;
using Ostrel.Game.Lessons;
using Ostrel.Game.Tools.Bot;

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
        var player = new TestManager(game.Stage, [TestScenario.Read("campaign:9")!], steps.Add);
        if (isCurious) game.Stage.Controls.Device = new CuriousHand(game.Stage.Controls.Device!, game.Stage);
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
}
