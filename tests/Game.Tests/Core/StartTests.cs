using Ostrel.Game.Core;

namespace Ostrel.Game.Tests.Core;

[Collection(TestGame.Collection)]
public sealed class StartTests
{
    [Fact]
    public async Task The_game_starts_its_server_and_boots()
    {
        await using var game = new TestGame();
        game.Start();
        game.RunUntil(() => !Root.IsQuitting && Root.Instance.BootFinished);

        Assert.NotNull(Root.Instance.Session.User);
        Assert.Empty(game.Log.Errors);

        var first = Root.Instance;
        first.Restart();
        game.RunUntil(() => !Root.IsQuitting && Root.Instance != first && Root.Instance.BootFinished);
        Assert.True(first.IsDestroyed);
        Assert.Equal(first.Session.UserKey, Root.Instance.Session.UserKey);
    }
}
