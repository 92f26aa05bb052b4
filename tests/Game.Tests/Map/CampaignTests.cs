using Ostrel.Game.Battle;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Map;
using Ostrel.Game.Ui.Versus;

namespace Ostrel.Game.Tests.Map;

[Collection(TestGame.Collection)]
public sealed class CampaignTests
{
    /// <summary>The heart of the game, with the real server: choose a mission, win, take the chest, and stand before the next.</summary>
    [Fact]
    public void A_won_battle_leads_over_its_chest_to_the_next_one()
    {
        using var game = new TestGame();
        game.Play();
        game.Driver.Wait(1);
        game.Driver.Tap("BtnLanding_1");
        WaitForTheMap("l01_t01_pve01");
        game.Driver.Tap("Slot_l01_t01_pve01");
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        game.Driver.Tap(ObjectNames.Versus.BattleButton);
        game.RunUntil(() => game.Stage.Find<BattleSession>() is { BattleLogic: not null } running && running.BattleScheduler.BattleElapsedTime() > 0);
        game.Stage.Find<BattleSession>()!.SetAutoplay(true);
        game.Stage.Clock.Scale = 6;
        game.RunUntil(() => game.Stage.Find("TakeAllButton") is not null || Click("ChestButton"));
        game.Stage.Clock.Scale = 1;
        Click("TakeAllButton");
        game.RunUntil(() => game.Stage.Find("NextButton") is not null);
        game.Driver.Wait(1);
        Click("NextButton");

        // A new card was in it: the player may look at it before he goes on.
        WaitForTheMap("l01_t01_pve02");
        game.Driver.Wait(3);
        Assert.Null(game.Stage.Find<VersusWindowView>());
        game.Driver.Tap("Slot_l01_t01_pve02");
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        Assert.Equal("l01_t01_pve02", WorldMapUtils.Current.GetLastSelectedMissionId());
        Assert.Null(WorldMapUtils.Current.GetLastFinishedMissionId());
        Assert.Empty(game.Log.Errors);

        void WaitForTheMap(string mission) => game.RunUntil(() =>
            game.Stage.Find($"Slot_{mission}") is not null && !Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);

        // What is covered or still on its way cannot be clicked yet.
        bool Click(string button)
        {
            try
            {
                if (game.Stage.Find(button) is not null) game.Driver.Tap(button);
            }
            catch (InvalidOperationException)
            {
            }

            return false;
        }
    }

    /// <summary>"Explore" on a chapter's card is a picture of a button; the card answers for it.</summary>
    [Fact]
    public void The_first_lesson_takes_a_click_on_every_part_of_the_chapter()
    {
        using var game = new TestGame();
        game.Play();
        using var light = new LessonStage(Root.Instance.UiManager).Highlight(ObjectNames.Home.BtnLandingFirst, null);
        game.Driver.Wait(1);
        game.Driver.Tap(ObjectNames.Home.BtnLandingFirst + "/pnlContent/mainButton");
        game.RunUntil(() => game.Stage.Find("Slot_l01_t01_pve01") is not null);
    }
}
