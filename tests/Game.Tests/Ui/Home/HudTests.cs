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

    [Theory]
    [InlineData(1000, 1, 0, -1, 12, 583, 1500)]
    [InlineData(7, 0, 0, -1, 5, 501, 507)]
    [InlineData(400, 0, 400, 100, 5, 180, 500)]
    public void Coins_rise_with_each_that_arrives_and_end_on_the_exact_amount(int amount, int batch, int owned, int start, int arrivals, int first, int last)
    {
        var hud = Start();
        hud.Coins.Enable(amount, batch, owned, start);
        user.CurrencyChanged();
        hud.RefreshHUD();
        hud.CoinsPanelBump();
        Assert.Equal(first, shown.Coins);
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
        user.Profile.SoftCurrency = 30;
        for (var i = 0; i < 5; i++) hud.CoinsPanelBump();
        Assert.Equal(30, shown.Coins);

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
        var amount = user.Data.UserLevels[0].XPNeeded + user.Data.UserLevels[1].XPNeeded + 10;
        hud.Xp.Enable(amount, 8);
        var levels = new List<int>();
        for (var i = 0; i < 7; i++)
        {
            hud.XpPanelBump();
            levels.Add(shown.Level);
        }

        Assert.Equal([1, 2, 3], levels.Distinct());
        user.AddXp(amount);
        hud.XpPanelBump();
        Assert.Equal((3, 10), (shown.Level, shown.Xp));

        user.Profile.Level = user.Data.Globals.MaxOstrelLevel;
        hud.Xp.Enable(1_000_000, 3);
        for (var i = 0; i < 3; i++) hud.XpPanelBump();
        Assert.Equal(user.Level, shown.Level);
    }

    private HudDataLoader Start()
    {
        ui.Manager.OnBootFinished(user);
        user.Profile.SoftCurrency = 500;
        var hud = new HudDataLoader(user, shown);
        hud.Load();
        Assert.Equal(500, shown.Coins);
        return hud;
    }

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
