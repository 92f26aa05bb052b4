using Ostrel.Game.Battle;
using Ostrel.Game.Ui.Home.Tailor;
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
        CustomisationWindow.Open(null);
        var steps = new List<string>();
        var player = new TestManager(game.Stage, [new TestScenario("courage", static bot => [bot.ChangeOpponent(), bot.TakeCourage()])], steps.Add);
        game.RunUntil(() => player.HasEnded, string.Join('\n', steps));
        Assert.Contains("goes back", steps);
        Assert.DoesNotContain("courage has failed", steps);
    }

    [Fact]
    public void A_tester_lets_him_play_on_and_takes_the_game_back_in_the_middle_of_a_battle()
    {
        using var game = new TestGame();
        game.Play();
        Root.Instance.Object.Add(new CheatEngine());
        foreach (var x in (ReadOnlySpan<float>)[5, 1275, 5])
        {
            game.Driver.Pointer = new Vector2(x, 5);
            game.Driver.Click();
        }

        game.RunUntil(() => game.Stage.Find<BattleSession>()?.BattleScheduler?.BattleElapsedTime() > 0);
        game.Driver.Press(KeyboardKey.F2);
        Assert.Same(game.Driver, game.Stage.Controls.Device);
        game.Driver.Press(KeyboardKey.F2);
        Assert.NotSame(game.Driver, game.Stage.Controls.Device);
    }
}
