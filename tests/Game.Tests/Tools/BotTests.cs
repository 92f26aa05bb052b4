using Ostrel.Game.Ui.Home.Tailor;
using Ostrel.Tools.Bot;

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
}
