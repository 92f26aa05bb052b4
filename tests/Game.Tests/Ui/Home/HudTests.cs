/*
 * Tests how coins, gems and experience are counted up in the bar while their particles arrive.
 * Enable puts a counter of HudDataLoader into manual mode with an amount, each bump shows one more
 * share, and the last shows the exact end. Most tests call the bumps themselves and read the
 * numbers from Shown, a view that only keeps them. One test throws real particles in the map scene
 * instead.
 */
using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Game.Ui.Framework;
using Ostrel.Game.Ui.Home.Hud;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Tests.Ui.Home;

[Collection(TestGame.Collection)]
public sealed class HudTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly Shown shown = new();
    private readonly User user = TestPlayer.Create(null!);

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// Start sets 500 coins, and -1 begins from what is shown. Batch 1 stands for 12 arrivals: 500
    /// + 1000 / 12 gives 583 first. Batch 0 stands for 5: 500 + 7 / 5 gives 501. In the third row
    /// the 400 are already owned, so it starts at 100, shows 100 + 400 / 5 = 180 and ends on 500.
    /// </summary>
    [Theory]
    [InlineData(1000, 1, 0, -1, 12, 583, 1500)]
    [InlineData(7, 0, 0, -1, 5, 501, 507)]
    [InlineData(400, 0, 400, 100, 5, 180, 500)]
    public void Coins_rise_with_each_that_arrives_and_end_on_the_exact_amount(int amount, int batch, int owned, int start, int arrivals, int first, int last)
    {
        var hud = Start();
        hud.Coins.Enable(amount, batch, owned, start);
        // Neither this event nor the refresh may overwrite the count: the first bump still has to
        // show the start plus one share.
        user.CurrencyChanged();
        hud.RefreshHUD();
        hud.CoinsPanelBump();
        Assert.Equal(first, shown.Coins);
        // One bump came before and one follows, so this leaves just the last arrival open.
        for (var i = 2; i < arrivals; i++) hud.CoinsPanelBump();
        Assert.NotEqual(last, shown.Coins);
        hud.CoinsPanelBump();
        Assert.Equal((last, false), (shown.Coins, hud.Coins.Manual));
    }

    [Fact]
    public void What_was_spent_meanwhile_or_never_arrived_leaves_no_wrong_number()
    {
        var hud = Start();
        hud.Coins.Enable(100, 0, 0, -1);
        // The count alone would end on 600, but the player now has 30, and the last arrival must
        // show that.
        user.Profile.SoftCurrency = 30;
        for (var i = 0; i < 5; i++) hud.CoinsPanelBump();
        Assert.Equal(30, shown.Coins);

        // One of five gems arrives and shows 50 / 5 = 10. The others never come, so after the
        // waits the count gives up and returns to what the player owns, 0.
        hud.Gems.Enable(50, 0, 0, -1);
        hud.GemsPanelBump();
        Assert.Equal(10, shown.Gems);
        for (var i = 0; i < 12; i++) hud.Wait(1);
        Assert.Equal((0, false), (shown.Gems, hud.Gems.Manual));
    }

    [Fact]
    public void Experience_fills_level_after_level_and_stops_at_the_highest()
    {
        var hud = Start();
        user.Profile.Level = 1;
        // Enough to fill levels 1 and 2 with 10 left over, which ends at level 3 with 10 points.
        var amount = user.Data.UserLevels[0].XPNeeded + user.Data.UserLevels[1].XPNeeded + 10;
        hud.Xp.Enable(amount, 8);
        var levels = new List<int>();
        // Seven of the eight arrivals. The last follows after AddXp, since it shows what the
        // player really has.
        for (var i = 0; i < 7; i++)
        {
            hud.XpPanelBump();
            levels.Add(shown.Level);
        }

        // Distinct keeps the order of first appearance, so this also shows that no level was
        // skipped.
        Assert.Equal([1, 2, 3], levels.Distinct());
        user.AddXp(amount);
        hud.XpPanelBump();
        Assert.Equal((3, 10), (shown.Level, shown.Xp));

        user.Profile.Level = user.Data.Globals.MaxOstrelLevel;
        // At the highest level even a million points must not show a higher one.
        hud.Xp.Enable(1_000_000, 3);
        for (var i = 0; i < 3; i++) hud.XpPanelBump();
        Assert.Equal(user.Level, shown.Level);
    }

    /// <summary>As many fly as are counted, from any place in the scene.</summary>
    [Fact]
    public void Everything_that_is_thrown_to_the_bar_arrives_there()
    {
        ui.Manager.OnBootFinished(user);
        ui.Manager.DoPostInit();
        ui.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
        ui.Driver.Wait(0.3f);
        var hud = HudHelper.GetHud()!;
        // Each counter is enabled before its particles fly and before the player gets the amounts;
        // otherwise the bar could show the new totals at once.
        HudHelper.EnableManualScUpdate(1000, 2);
        HudHelper.PlayCoinsParticles(2, Vector3.Zero, DrawLayer.UI, 100);
        HudHelper.EnableManualHcUpdate(40, 1);
        HudHelper.PlayGemsParticles(1, Vector3.Zero, DrawLayer.UI, 100);
        HudHelper.EnableManualXpUpdate(12, 4);
        HudHelper.PlayXpParticles(4, Vector3.Zero);
        (user.Profile.SoftCurrency, user.Profile.HardCurrency) = (user.SoftCurrency + 1000, user.HardCurrency + 40);
        user.AddXp(12);
        ui.Driver.Wait(0.3f);
        // Still in flight after 0.3 seconds; three seconds later no counter may expect anything
        // more.
        Assert.True(hud.HudDataLoader is { Coins.IsExpecting: true, Gems.IsExpecting: true, Xp.IsExpecting: true });
        ui.Driver.Wait(3);
        Assert.False(hud.HudDataLoader.Coins.IsExpecting || hud.HudDataLoader.Gems.IsExpecting || hud.HudDataLoader.Xp.IsExpecting);
        Assert.Equal(
            (TextUtils.GetNumberWithSpacing(user.SoftCurrency), TextUtils.GetNumberWithSpacing(user.HardCurrency)),
            (hud.HudView.lblSoftCurrency.Text, hud.HudView.lblHardCurrency.Text));
    }

    /// <summary>
    /// The coins are set after the boot and before Load, so that the bar begins at 500, on which
    /// the numbers of the tests rest.
    /// </summary>
    private HudDataLoader Start()
    {
        ui.Manager.OnBootFinished(user);
        user.Profile.SoftCurrency = 500;
        var hud = new HudDataLoader(user, shown);
        hud.Load();
        Assert.Equal(500, shown.Coins);
        return hud;
    }

    /// <summary>
    /// Keeps the latest value of each kind. Trophies, bumps and the points needed for a level are
    /// dropped, as no test here reads them.
    /// </summary>
    private sealed class Shown : IHudView
    {
        public int Coins { get; private set; }

        public int Gems { get; private set; }

        public int Xp { get; private set; }

        public int Level { get; private set; }

        public void SetSoftValue(int amount) => Coins = amount;

        public void SetHardValue(int amount) => Gems = amount;

        public void SetTrophies(int amount)
        {
        }

        public void SetXP(int xp, int needed, int level) => (Xp, Level) = (xp, level);

        public void Bump(MainHudView.Panels panel)
        {
        }
    }
}
