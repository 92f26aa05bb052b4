/*
 * Tests the price view against a player who owns 1000 soft coins: the text, the struck regular
 * price, the mark for too expensive, the currency icon and the countdown of a locked price. The
 * constructor sets the balance before the view is made and hangs the view in the canvas, and each
 * test calls Show on it.
 */
namespace Ostrel.Game.Tests.Ui;

[Collection(TestGame.Collection)]
public sealed class PriceTests : IDisposable
{
    private readonly TestUi game = new();
    private readonly PriceView view;

    public PriceTests()
    {
        ((User)game.Manager.Context.User).Profile.SoftCurrency = 1000;
        view = Root.Instance.Res.Instantiate<PriceView>("Prefabs/Ui/Kit/Price");
        view.Object.SetParent(game.Manager.Env.SceneCanvas.TopPanel.Object, keepWorldPlace: false);
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(250, 0, 250, 0, "250", null, false)]
    [InlineData(1500, 0, 1500, 0, "1 500", null, true)]
    [InlineData(900, 0, 1200, 0, "900", "1 200", false)]
    [InlineData(0, 40, 0, 60, "40", "60", true)]
    [InlineData(0, 0, 0, 0, "STR_FREE", null, false)]
    [InlineData(0, 0, 300, 0, "STR_FREE", "300", false)]
    public void A_price_says_what_is_paid_and_what_is_missing(int soft, int hard, int regularSoft, int regularHard, string text, string? struck, bool tooExpensive)
    {
        view.Show(Price.Reduced(new Cost { Soft = soft, Hard = hard }, new Cost { Soft = regularSoft, Hard = regularHard }));
        Assert.Equal(text == "STR_FREE" ? Root.Instance.Text.GetText(text) : text, view.price.Text);
        Assert.Equal(struck is not null, view.regularPrice!.Object.ActiveSelf);
        // Whether a price is too expensive depends on what is paid, not on the regular price: with
        // 1000 coins, 900 in place of 1200 is affordable.
        if (struck is not null) Assert.Contains(struck, view.regularPrice.Text, StringComparison.Ordinal);
        Assert.Equal(tooExpensive, view.tooExpensive!.ActiveSelf);
        Assert.Equal(soft + hard > 0, view.currency.Object.ActiveSelf);
    }

    [Fact]
    public void A_locked_one_counts_down_until_it_is_something_else()
    {
        var locked = new Price(new Cost()) { LockedUntil = game.Time.GetUtcNow().AddSeconds(90).ToUnixTimeMilliseconds() };
        view.Show(locked);
        Assert.Equal(("1m 30s", false, false), (view.price.Text, view.currency.Object.ActiveSelf, view.tooExpensive!.ActiveSelf));
        game.Time.Advance(TimeSpan.FromSeconds(30));
        // The wait runs frames so that the text is renewed, but leaves the game clock alone: 90 -
        // 30 is still exactly 60 seconds.
        game.Driver.Wait(1.1f);
        Assert.Equal("1m 0s", view.price.Text);
        view.Show(new Price(new Cost { Soft = 70 }));
        // Long enough for another tick, which would overwrite the 70 if the old countdown were
        // still running.
        game.Driver.Wait(1.1f);
        Assert.Equal("70", view.price.Text);
        game.Time.Advance(TimeSpan.FromSeconds(60));
        // Now 30 + 60 seconds have passed, so the lock ends at this very moment, and its empty
        // cost reads as free.
        view.Show(locked);
        Assert.Equal(Root.Instance.Text.GetText("STR_FREE"), view.price.Text);
    }
}
