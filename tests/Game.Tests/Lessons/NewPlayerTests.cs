using Ostrel.Game.Lessons;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>The lessons on the real screens, with the real server.</summary>
[Collection(TestGame.Collection)]
public sealed class NewPlayerTests
{
    [Theory]
    [InlineData(0, 1280, 720)]
    [InlineData(1, 1024, 600)]
    [InlineData(2, 2560, 1080)]
    public void A_new_player_learns_what_he_needs_in_his_first_battles(int rudeness, int width, int height)
    {
        using var game = new TestGame(skipLessons: false);
        var pupil = new Pupil(game, rudeness, width, height);
        game.Start();
        pupil.Learn(
            KXTutorial.TutOneMission, KXTutorial.LandingFirstMission, KXTutorial.Lightning, KXTutorial.UpgradeUnit, KXTutorial.Swipe, KXTutorial.Zoom, KXTutorial.PvpMapIntroduction);
    }
}
