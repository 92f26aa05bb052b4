using Ostrel.Game.Core;

namespace Ostrel.Game.Tests.Core;

[Collection(TestGame.Collection)]
public sealed class StartTests
{
    [Fact]
    public void The_game_opens_on_the_main_frame_and_begins_anew_as_the_same_player()
    {
        using var game = new TestGame();
        game.Play();
        Assert.Empty(game.Log.Errors);

        var first = Root.Instance;
        first.Restart();
        game.RunUntil(() => game.IsPlaying && Root.Instance != first);
        Assert.True(first.IsDestroyed);
        Assert.Equal(first.Session.UserKey, Root.Instance.Session.UserKey);
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void A_server_that_cannot_start_is_tried_again()
    {
        using var game = new TestGame(serverTrouble: "The disk is full.");
        game.Start();
        game.RunUntil(() => game.Message.Length > 0);
        Assert.EndsWith("The disk is full.", game.Message);

        game.ServerTrouble = null;
        game.Driver.Wait(1);
        game.Driver.Tap("BtnMessageOk");
        game.RunUntil(() => game.IsPlaying);
    }
}
