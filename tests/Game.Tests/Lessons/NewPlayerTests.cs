/*
 * Runs the whole game through TestGame and lets a Pupil do what the lessons show, or just waits
 * for a state of the stage. Each test builds its own game, sets up the pupil before Start, and
 * then steps the program with Learn or RunUntil until the expected state is reached.
 */
using Ostrel.Engine.Audio;
using Ostrel.Frame.Resources;
using Ostrel.Game.Lessons;
using Ostrel.Game.Ui.Home;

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
        // Learn steps the game until each lesson named here is finished, so their order only
        // decides which missing one a failure reports.
        pupil.Learn(
            KXTutorial.TutOneMission, KXTutorial.LandingFirstMission, KXTutorial.Lightning, KXTutorial.UpgradeUnit, KXTutorial.Swipe, KXTutorial.Zoom, KXTutorial.QuietRoad, KXTutorial.PvpMapIntroduction);
    }

    [Fact]
    public void The_story_is_told_to_its_music()
    {
        using var game = new TestGame(skipLessons: false);
        game.Start();
        game.RunUntil(() => game.Stage.Find<IntroStoryBoard>() is not null);
        game.RunUntil(() => game.Stage.Find<SoundManager>()!.Get<AudioSource>()!.Clip?.Name == "tales");
    }

    [Fact]
    public void Who_has_begun_without_story_and_lessons_goes_on_in_the_menu()
    {
        using var game = new TestGame();
        game.Play();
        Root.Setup = Root.Setup with { SkipLessons = false };
        Root.Instance.Restart();
        // The old session has to be gone first; otherwise IsPlaying could still be true from
        // before the restart and end the next wait at once.
        game.RunUntil(() => !game.IsPlaying);
        game.RunUntil(() =>
        {
            // Inside the condition this is checked whenever RunUntil asks, not just once the menu
            // is reached.
            Assert.Null(game.Stage.Find<IntroStoryBoard>());
            return game.IsPlaying;
        });
    }

    /// <summary>He plays units by himself, but no spells.</summary>
    [Fact]
    public void The_first_spell_is_cast_when_the_hand_points_at_it()
    {
        using var game = new TestGame(skipLessons: false);
        var pupil = new Pupil(game, rudeness: 0, scenario: "hand");
        game.Start();
        var clicks = new List<string?>();
        Event.Register(happened =>
        {
            // A newly loaded battle empties the list, so the final check sees only clicks made
            // since the last one was loaded.
            if (happened.Type == Types.BattleLoaded) clicks.Clear();
            if (happened.Type == Types.Click) clicks.Add(happened.Param);
        });
        pupil.Learn(KXTutorial.TutOneMission, KXTutorial.LandingFirstMission, KXTutorial.Lightning);
        Assert.True(clicks.Contains($"{ObjectNames.Battle.BtnUnit}3"), pupil.Diary);
    }
}
