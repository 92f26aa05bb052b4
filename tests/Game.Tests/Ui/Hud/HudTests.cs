/*
 * Checks that the numbers in the bar follow what flies towards it and still end on what the player
 * really has. Most of the tests talk to a HudDataLoader whose view is Shown, which just remembers
 * the last values; the last one uses the real bar on the map. An amount is expected first, then
 * thrown in pieces, and each arrival gives back its share. Until then the bar shows the player's
 * amount less what is still under way.
 */
using Ostrel.Game.Ui.Hud;

namespace Ostrel.Game.Tests.Ui.Hud;

[Collection(TestGame.Collection)]
public sealed class HudTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly Shown shown = new();
    private readonly User user = TestPlayer.Create(null!);

    public void Dispose() => ui.Dispose();

    [Theory]
    [InlineData(1000, 12)]
    [InlineData(7, 5)]
    public void Coins_rise_with_each_that_arrives_and_end_on_the_exact_amount(int amount, int pieces)
    {
        var hud = Start();
        var coins = hud.Coins.Expect(amount);
        // The player already owns the coins, so the expected amount is taken off the display: 500
        // - 7 = 493, while 500 - 1000 stops at 0.
        Assert.Equal(500 - amount < 0 ? 0 : 500 - amount, shown.Coins);
        coins.Throw(pieces);
        var before = shown.Coins;
        for (var i = 0; i < pieces; i++)
        {
            hud.CoinArrived(coins);
            // Each piece must show, even when 7 coins come in 5 pieces. Only at 0 may the number
            // stand still: of 1000 coins in 12 pieces, more than 500 are still missing after the
            // first few.
            Assert.True(shown.Coins > before || shown.Coins == 0);
            before = shown.Coins;
        }

        Assert.Equal((500, false), (shown.Coins, hud.Coins.IsExpecting));
    }

    [Fact]
    public void What_is_bought_meanwhile_or_never_arrives_leaves_no_wrong_number()
    {
        var hud = Start();
        var (first, second) = (hud.Coins.Expect(100), hud.Coins.Expect(60));
        first.Throw(2);
        hud.CoinArrived(first);
        // 500 - 100 - 60 = 340, and one of the two pieces of the first hundred brings 50.
        Assert.Equal(390, shown.Coins);
        user.Profile.SoftCurrency = 430;
        hud.RefreshHUD();
        // After the purchase 430 - 50 - 60 = 320 is due, and the second piece makes it 370. The
        // third call is one more than was thrown and must add nothing.
        hud.CoinArrived(first);
        hud.CoinArrived(first);
        Assert.Equal(370, shown.Coins);

        // The rest still lies in its chest, and then gets lost on its way.
        for (var i = 0; i < 12; i++) hud.Wait(1);
        Assert.Equal(370, shown.Coins);
        second.Throw(5);
        // Once thrown, pieces that do not arrive are given up after a while, and the full 430 is
        // shown.
        for (var i = 0; i < 12; i++) hud.Wait(1);
        Assert.Equal(430, shown.Coins);
        // A piece that comes after it was given up must not be counted again.
        hud.CoinArrived(second);
        Assert.Equal(430, shown.Coins);
    }

    [Fact]
    public void Experience_fills_level_after_level_and_stops_at_the_highest()
    {
        var hud = Start();
        user.Profile.Level = 1;
        // Enough for levels 1 and 2 with 40 to spare, so the end is level 3 with 40.
        var amount = user.Data.UserLevels[0].XPNeeded + user.Data.UserLevels[1].XPNeeded + 40;
        hud.Xp.Enable(amount, 8);
        var levels = new List<int>();
        for (var i = 0; i < 7; i++)
        {
            hud.XpPanelBump();
            levels.Add(shown.Level);
        }

        Assert.Equal([1, 2, 3], levels.Distinct());
        // The player gets the experience just before the eighth and last bump. The bar must then
        // agree with the player and not add the amount twice.
        user.AddXp(amount);
        hud.XpPanelBump();
        Assert.Equal((3, 40), (shown.Level, shown.Xp));

        // At the highest level even a million must not raise the number.
        user.Profile.Level = user.Data.Globals.MaxOstrelLevel;
        hud.Xp.Enable(1_000_000, 3);
        for (var i = 0; i < 3; i++) hud.XpPanelBump();
        Assert.Equal(user.Level, shown.Level);
    }

    [Fact]
    public void Experience_that_arrives_before_the_server_has_answered_stays_where_it_is()
    {
        var hud = Start();
        hud.Xp.Enable(12, 2);
        hud.XpPanelBump();
        hud.XpPanelBump();
        // The bar runs ahead of the player, who has none of the 12 yet. When they are added and
        // the bar refreshes, it must stay at 12 and not go to 24 or back.
        Assert.Equal(12, shown.Xp);
        user.AddXp(12);
        hud.RefreshHUD();
        Assert.Equal(12, shown.Xp);
    }

    /// <summary>Also what came while a chest was open, and with stars.</summary>
    [Fact]
    public void Everything_that_is_thrown_to_the_bar_arrives_there()
    {
        ui.Manager.OnBootFinished(user);
        ui.Manager.DoPostInit();
        ui.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
        ui.Driver.Wait(0.3f);
        var hud = HudHelper.GetHud()!;
        (user.Profile.SoftCurrency, user.Profile.HardCurrency) = (user.SoftCurrency + 1000, user.HardCurrency + 40);
        user.CurrencyChanged();
        var throwAll = HudHelper.HoldBack(new Reward { Soft = 1000, Hard = 40 });
        HudHelper.EnableManualXpUpdate(12, 4);
        HudHelper.PlayXpParticles(4, Vector3.Zero);
        user.AddXp(12);
        Assert.Equal("0", hud.HudView.lblSoftCurrency.Text);
        throwAll();
        ui.Driver.Wait(0.3f);
        // All three must be under way at the same time, and 3 seconds later none may be left
        // hanging.
        Assert.True(hud.HudDataLoader is { Coins.IsExpecting: true, Gems.IsExpecting: true, Xp.IsExpecting: true });
        ui.Driver.Wait(3);
        Assert.False(hud.HudDataLoader.Coins.IsExpecting || hud.HudDataLoader.Gems.IsExpecting || hud.HudDataLoader.Xp.IsExpecting);
        Assert.Equal(("1 000", "40"), (hud.HudView.lblSoftCurrency.Text, hud.HudView.lblHardCurrency.Text));
    }

    private HudDataLoader Start()
    {
        ui.Manager.OnBootFinished(user);
        // Set before Load, so that the first number on show is the 500 from which the tests
        // reckon.
        user.Profile.SoftCurrency = 500;
        var hud = new HudDataLoader(user, shown);
        hud.Load();
        Assert.Equal(500, shown.Coins);
        return hud;
    }

    /// <summary>
    /// Keeps the last value of each number. Trophies and bumps are dropped, as no test here reads
    /// them.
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
