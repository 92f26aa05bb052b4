/*
 * Lets the bot play in a complete TestGame and checks that it copes with windows it did not ask
 * for and hands over the controls on request. The first two tests run a TestManager with one
 * scenario and judge it by the steps it reports as text. The last one starts the bot through the
 * CheatEngine, as a tester would.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Ui.Home.Tailor;
using Ostrel.Game.Ui.Shop;
using Ostrel.Tools;
using Ostrel.Tools.Bot;
using Raylib_cs;

namespace Ostrel.Game.Tests.Tools;

/// <summary>The bot in the real game.</summary>
[Collection(TestGame.Collection)]
public sealed class BotTests
{
    /// <summary>Lessons lead him there while he is after something else.</summary>
    [Fact]
    public void On_his_way_to_a_battle_he_leaves_whatever_window_has_opened()
    {
        using var game = new TestGame();
        game.Play();
        // The window is open before the bot begins, so its first aim is blocked until it has gone
        // back.
        CustomisationWindow.Open(null);
        var steps = new List<string>();
        var player = new TestManager(game.Stage, [new TestScenario("courage", static bot => [bot.ChangeOpponent(), bot.TakeCourage()])], steps.Add);
        game.RunUntil(() => player.HasEnded, string.Join('\n', steps));
        Assert.Contains("goes back", steps);
        Assert.DoesNotContain("courage has failed", steps);
    }

    /// <summary>As a letter does that has waited for the end of a battle.</summary>
    [Fact]
    public void A_window_that_opens_under_his_finger_does_not_keep_him_from_where_he_wants_to_go()
    {
        using var game = new TestGame();
        game.Play();
        var steps = new List<string>();
        var player = new TestManager(game.Stage, [new TestScenario("shopping", static bot => [bot.Open(ObjectNames.MainFrame.Shop), TestBot.Assert("he is there", static () => Root.Instance.UiManager.MainFrame!.MiddleContent<ShopContentController>() is not null)])], Hear);
        game.RunUntil(() => player.HasEnded, string.Join('\n', steps));
        Assert.Contains("goes back", steps);
        Assert.DoesNotContain("shopping has failed", steps);

        void Hear(string step)
        {
            // Opens the window only at the first press: the step is added after this check, so the
            // second press of Shop finds it in the list and goes through. Otherwise the bot would
            // be blocked again at each try.
            if (step == "presses Shop" && !steps.Contains(step)) CustomisationWindow.Open(null);
            steps.Add(step);
        }
    }

    [Fact]
    public void A_tester_lets_him_play_on_and_takes_the_game_back_in_the_middle_of_a_battle()
    {
        using var game = new TestGame();
        game.Play();
        Root.Instance.Object.Add(new CheatEngine());
        // Clicks at the left, right and left edge enter the cheat. Nothing else is touched
        // afterwards, so the battle awaited below is the bot's doing.
        foreach (var x in (ReadOnlySpan<float>)[5, 1275, 5])
        {
            game.Driver.Pointer = new Vector2(x, 5);
            game.Driver.Click();
        }

        // While there is no session or scheduler yet the chain yields null, and null > 0 is false,
        // so the wait simply goes on.
        game.RunUntil(() => game.Stage.Find<BattleSession>()?.BattleScheduler?.BattleElapsedTime() > 0);
        game.Driver.Press(KeyboardKey.F2);
        // The first F2 makes the test's driver the input device again, and the second takes it
        // away in the same battle.
        Assert.Same(game.Driver, game.Stage.Controls.Device);
        game.Driver.Press(KeyboardKey.F2);
        Assert.NotSame(game.Driver, game.Stage.Controls.Device);
    }
}
