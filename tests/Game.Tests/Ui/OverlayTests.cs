/*
 * Tests the cover that blocks the screen during waits: who holds it, when it becomes visible and
 * how it ends by itself. Showing and hiding go through the UI manager, while the state is read
 * from the one cover on the scene canvas. Delays are tested by moving the game clock and then
 * stepping a frame, so that the cover notices the new time.
 */
namespace Ostrel.Game.Tests.Ui;

/// <summary>What covers the screen goes when the last one who wanted it lets go.</summary>
[Collection(TestGame.Collection)]
public sealed class OverlayTests
{
    [Fact]
    public void The_cover_stays_until_every_owner_has_let_go()
    {
        using var game = new TestUi();
        var cover = game.Manager.Env.SceneCanvas.NetActionLoading;
        game.Manager.ShowNetActionLoading(owner: "Map");
        game.Manager.ShowNetActionLoading(owner: "Shop");
        game.Manager.ShowNetActionLoading();
        game.Manager.HideNetActionLoading();
        game.Manager.HideNetActionLoading("Shop");
        // An owner that never asked for the cover changes nothing; Map still holds it.
        game.Manager.HideNetActionLoading("Clan");
        Assert.True(cover.IsActive);
        cover.BlockedHiding = true;
        game.Manager.HideNetActionLoading("Map");
        Assert.True(cover.IsActive);
        cover.BlockedHiding = false;
        // The hiding that was blocked is not made up for later, so Map has to let go once more.
        game.Manager.HideNetActionLoading("Map");
        Assert.False(cover.IsActive);

        // Owners are not counted: two calls without an owner are undone by a single hide.
        game.Manager.ShowNetActionLoading();
        game.Manager.ShowNetActionLoading();
        game.Manager.HideNetActionLoading();
        Assert.False(cover.IsActive);
    }

    [Fact]
    public void A_short_wait_blocks_touches_unseen_and_a_long_one_shows()
    {
        using var game = new TestUi();
        var cover = game.Manager.Env.SceneCanvas.NetActionLoading;
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam { MainFrameSection = "Landing" });
        game.Driver.Wait(0.5f);
        game.Manager.ShowNetActionLoading(useDelay: true);
        // The cover takes the touch although it cannot be seen, and the driver throws when its
        // target is out of reach.
        Assert.Throws<InvalidOperationException>(() => game.Driver.Tap("Shop"));
        Assert.True(cover.IsInvisible);
        game.Time.Advance(TimeSpan.FromSeconds(2.9));
        game.Driver.Step();
        Assert.True(cover.IsInvisible);
        // 2.9 seconds were still unseen; at 3.1 the cover shows.
        game.Time.Advance(TimeSpan.FromSeconds(0.2));
        game.Driver.Step();
        Assert.False(cover.IsInvisible);
        game.Manager.ShowNetActionLoading(invisibleMode: true);
        Assert.True(cover.IsInvisible);
        game.Manager.HideNetActionLoading();
        game.Driver.Tap("Shop");
    }

    [Fact]
    public void A_reward_pulses_until_its_video_is_there_or_the_player_is_free_again()
    {
        using var game = new TestUi();
        var reward = new SceneObject(game.Stage, "gems", game.Manager.Env.SceneCanvas.BottomPanel.Object, isRect: true);
        var shown = 0;
        game.Manager.ShowRVLoading(() => shown++, reward.Rect);
        // Asking twice for the same reward must still leave its scale at exactly 1 when the wait
        // ends. No video comes in this test, so after 14 seconds the player is free and neither
        // callback has run.
        game.Manager.ShowRVLoading(() => shown++, reward.Rect);
        game.Driver.Wait(1);
        Assert.True(game.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
        Assert.NotEqual(1, reward.Transform.LocalScale.X);
        game.Driver.Wait(13);
        Assert.False(game.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
        Assert.Equal(1, reward.Transform.LocalScale.X);
        Assert.Equal(0, shown);
    }
}
