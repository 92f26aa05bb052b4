/*
 * Checks the order in which loading tips are shown, and that quitting while a tip is up leaves the
 * game in its quitting state. The tip template is put on the top panel of a test UI, which each
 * test gets fresh and Dispose tears down. Time passes through the driver, so how long a tip was
 * seen is exact.
 */
namespace Ostrel.Game.Tests.Ui;

[Collection(TestGame.Collection)]
public sealed class LoadingTipTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly User user = TestPlayer.Create(null!);

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_tip_stays_until_it_was_read_and_later_ones_wait_until_they_help()
    {
        user.Progress.CompletedMissions = [];
        ui.Manager.OnBootFinished(user);
        var tip = Root.Setup.Templates.Load("Prefabs/Ui/Components/Tip")!.Make(ui.Manager.Env.SceneCanvas.TopPanel.Object);
        var groups = tip.Get<Hints>()!;
        var first = groups.GetHints("First");
        Assert.All(groups.HintGroups.SelectMany(static group => group.HintIds), static key => Assert.True(Root.Instance.Text.HasText(key), key));
        Assert.Empty(groups.GetHints("nobody's"));

        // One second does not count as read, so the same hint returns; after a further 3.5 seconds
        // the next one follows.
        Assert.Equal((first[0], first[0], first[1]), (Look(1), Look(3.5f), Look(5)));
        foreach (var key in first.Skip(2)) Assert.Equal(key, Look(5));
        Assert.Equal(first[0], Look(5));
        user.Progress.CompletedMissions = ["l01_t01_pve10"];
        var seen = first.Concat(groups.GetHints("Battle")).Select(_ => Look(5)).ToList();
        Assert.Contains(groups.GetHints("Battle")[0], seen);

        string Look(float seconds)
        {
            tip.ActiveSelf = false;
            tip.ActiveSelf = true;
            // The id is taken before the wait, so it names the hint this showing began with.
            var shown = tip.Get<LoadingTip>()!.lblHint.TextId;
            ui.Driver.Wait(seconds);
            return shown;
        }
    }

    [Fact]
    public void A_game_that_ends_behind_a_tip_does_not_begin_anew()
    {
        Root.Setup.Templates.Load("Prefabs/Ui/Components/Tip")!.Make(ui.Manager.Env.SceneCanvas.TopPanel.Object);
        ui.Stage.Quit();
        foreach (var top in ui.Stage.Top.ToArray()) top.DestroyNow();
        Assert.True(Root.IsQuitting);
    }
}
