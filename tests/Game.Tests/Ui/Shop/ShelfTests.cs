/*
 * Builds a shop ware from a handful of words, shows it on a real shop tile and compares what the
 * tile displays, charges and gives with the expected row. The constructor sets up a user with
 * plenty of money, the test puts its single item into the world's coin shop, and ShopStock turns
 * world and user into wares. Seen then reads the tile back as one line of text. The world is
 * static and shared with other tests, so Dispose has to put the replaced shop list back.
 */
using Ostrel.Game.Ui.Shop;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Tests.Ui.Shop;

/// <summary>What stands on the shelves, and what the tags say.</summary>
[Collection(TestGame.Collection)]
public sealed class ShelfTests : IDisposable
{
    private const string Stage = "l01_t01_pve03";

    private readonly TestUi ui = new();
    private readonly User user;
    /// <summary>
    /// Taken before a test replaces the list in the static TestPlayer.World; Dispose needs this
    /// reference to undo that.
    /// </summary>
    private readonly List<StoreItem> sold = TestPlayer.World.StoreItems[StoreItem.CoinShop];

    /// <summary>
    /// xUnit makes a new instance for each row, so locks, VIP and completed missions set on the
    /// user by one row do not reach the next. With 10 000 of both currencies, neither 30 gems nor
    /// 200 coins is out of reach, and a dead buy button must have another cause.
    /// </summary>
    public ShelfTests()
    {
        ui.Manager.OnBootFinished(user = TestPlayer.Create(new NetActions(new SilentLine(), Root.Instance.DataSaver), ("Knight1", 1, 0)));
        (user.Profile.SoftCurrency, user.Profile.HardCurrency) = (10_000, 10_000);
    }

    public void Dispose()
    {
        TestPlayer.World.StoreItems[StoreItem.CoinShop] = sold;
        ui.Dispose();
    }

    /// <summary>Everything that can be said about a ware, alone and together. It is 500 coins for 30 gems.</summary>
    [Theory]
    [InlineData("", "500 coins, 30", 30, 500)]
    [InlineData("vip", "500 coins, 30", 30, 500)]
    [InlineData("tale", "500 coins, 30", 30, 500)]
    [InlineData("discount", "500 coins, <s>30</s>, 20, 1h 0m", 20, 500)]
    [InlineData("endless discount", "500 coins, <s>30</s>, 20", 20, 500)]
    [InlineData("old discount", "500 coins, 30", 30, 500)]
    [InlineData("in coins as well", "500 coins, 200", 0, 500)]
    [InlineData("in coins as well, gems discount", "500 coins, 200", 0, 500)]
    [InlineData("bonus", "<s>500 coins</s>, 600 coins, 30", 30, 600)]
    [InlineData("brief bonus", "<s>500 coins</s>, 600 coins, 1h 0m, 30", 30, 600)]
    [InlineData("old bonus", "500 coins, 30", 30, 500)]
    [InlineData("discount bonus vip tale", "<s>500 coins</s>, 600 coins, <s>30</s>, 20, 1h 0m", 20, 600)]
    [InlineData("locked", "Stage 3", -1, 500)]
    [InlineData("locked discount bonus vip", "Stage 3", -1, 600)]
    [InlineData("free", "500 coins, Free", 0, 500)]
    [InlineData("free discount", "500 coins, Free", 0, 500)]
    [InlineData("free bonus", "<s>500 coins</s>, 600 coins, Free", 0, 600)]
    [InlineData("free tale", "500 coins, a tale, Free", 0, 500)]
    [InlineData("free vip", "1 000 coins, VIP, Free", 0, 1000)]
    [InlineData("free vip bonus tale", "<s>1 000 coins</s>, 1 200 coins, VIP, a tale, Free", 0, 1200)]
    [InlineData("free locked", "Stage 3", -1, 500)]
    [InlineData("free taken", "Collected, 1h 0m", -1, 500)]
    [InlineData("free taken tale bonus discount", "Collected, 1h 0m", -1, 600)]
    [InlineData("free taken long ago", "500 coins, Free", 0, 500)]
    [InlineData("free taken locked", "Stage 3", -1, 500)]
    public void A_tag_says_what_is_charged_and_what_is_given(string words, string look, int gems, int coins)
    {
        // The words are plain substring flags, so their order in a row does not matter. The same
        // now feeds the timestamps and the stock, which is why an end one hour ahead reads exactly
        // "1h 0m".
        var now = ui.Time.GetUtcNow();
        var end = words.Contains("old") ? now.AddHours(-1) : now.AddHours(1);
        // The id decides the shelf: FreeCoinsId puts the ware among the free ones, "coins_1" among
        // the coins. The 30 gems stay on the free item too, yet its rows expect a cost of 0.
        var item = new StoreItem { Value = words.Contains("free") ? user.Data.Globals.FreeCoinsId : "coins_1", Amount = 500, HC = 30, IconName = "coins_1", Type = "Coins" };
        // The discount is an amount to take off, not a percentage: 30 - 10 = 20. A timestamp of 0
        // means no end, so the tag shows no countdown; an end in the past brings back the full 30.
        if (words.Contains("discount")) (item.HCDiscount, item.HCDiscountTimestamp) = (10, words.Contains("endless") ? 0 : end.ToUnixTimeSeconds());
        // A price in coins displaces the one in gems: those rows expect 200 coins and 0 gems, even
        // with a gem discount set.
        if (words.Contains("in coins")) item.SC = 200;
        // The bonus is added to the amount, 500 + 100 = 600, and has no end unless "brief" or
        // "old" gives it one. VIP doubles a free ware after the bonus, so (500 + 100) * 2 = 1 200,
        // and leaves a paid one alone.
        if (words.Contains("bonus")) (item.Bonus, item.BonusTimestamp) = (100, words.Contains("old") || words.Contains("brief") ? end.ToUnixTimeSeconds() : 0);
        if (words.Contains("locked")) item.Unlock = Stage;
        TestPlayer.World.StoreItems[StoreItem.CoinShop] = [item];
        user.Profile.Vip = words.Contains("vip");
        // The lock on free coins is an effect on the user, not on the item. While it lasts the
        // tile says "Collected" with the time left; one that ran out an hour ago leaves the ware
        // free again.
        if (words.Contains("taken"))
            user.TimedLocks.Add(new TimedUserEffect { EffectType = FreeItem.Coins.Lock, LastsUntil = (words.Contains("ago") ? now.AddHours(-1) : now.AddHours(1)).UtcDateTime });
        if (words.Contains("tale")) OfferTales();

        // The "is var" pattern matches whatever it is given and only names the stock, so the word
        // "free" alone picks the shelf. The free shelf can hold other things, hence the filter for
        // a store item without a chest.
        var ware = new ShopStock(user, now) is var stock && words.Contains("free") ? stock.Free.Single(static item => item.StoreItem is not null && item.Chest is null) : stock.Coins.Single();
        var tile = ui.Templates.Make("Prefabs/Ui/Components/Shop/ShopWare", ui.Manager.Env.SceneCanvas.Object)!.Get<ShopCardController>()!;
        tile.Init(ware, static () => { });
        ui.Driver.Step();

        Assert.Equal(look, string.Join(", ", Seen(tile)));
        Assert.Equal(gems >= 0, tile.BtnBuy.Interactable);
        // Rows with -1 gems expect a button that cannot be pressed, and their price is not
        // compared. The reward below is checked for them as well: a locked ware with a bonus still
        // holds 600.
        if (gems >= 0) Assert.Equal((item.SC, gems), (ware.Price.Cost.Soft, ware.Price.Cost.Hard));
        Assert.Equal(coins, ware.Reward.Soft);
    }

    [Fact]
    public void The_next_copy_of_a_card_costs_more_and_a_free_one_nothing()
    {
        // Offers and purchases are matched by index, so Knight1 has been bought twice and the
        // third copy is on sale. The expected prices agree with (200 - 50) * 3 = 450 and 200 * 3 =
        // 600. Archer1 has no price and so lands on the free shelf, and it is new because the user
        // owns only Knight1.
        user.Offers.CardOffers = [new() { PrototypeId = "Archer1", Amount = 1 }, new() { PrototypeId = "Knight1", Amount = 5, BaseSCCost = 200, BaseSCDiscount = 50 }];
        user.Offers.CardOfferPurchases = [0, 2];
        var stock = new ShopStock(user, ui.Time.GetUtcNow());

        var sale = Assert.Single(stock.Cards);
        Assert.Equal((450, 600, 5, false), (sale.Price.Cost.Soft, sale.Price.Regular!.Soft, sale.Reward.Units["Knight1"], sale.IsNew));
        var gift = stock.Free.Single(static item => item.Type == ShopItemData.ItemType.HERO);
        Assert.Equal((true, true, "1x Twig"), (gift.IsFree, gift.IsNew, gift.Name));
    }

    /// <summary>
    /// Fulfils the conditions for videos together: a controller that has them, the experiment, the
    /// tutorial step and the enabling mission. It must run before the ShopStock is built. Only a
    /// free ware that can be taken shows the tale.
    /// </summary>
    private void OfferTales()
    {
        Root.Instance.AdController = new Videos(ShowResult.Finished);
        Root.Instance.Experimentation.Data = new() { [Experimentation.FreeShopStuffAds] = true };
        user.Tutorial["ShopFreeItems"] = true;
        user.Progress.CompletedMissions.Add(user.Data.Globals.VideoAdsEnabler);
    }

    /// <summary>
    /// The order of the array is the order of the words in the expected look. Panels without a text
    /// of their own get a fixed word here, and parts that are hidden or empty drop out.
    /// </summary>
    private static IEnumerable<string> Seen(ShopCardController tile)
    {
        var parts = new (SceneObject Part, string Text)[]
        {
            (tile.lblName.Object, tile.lblName.Text), (tile.lblBonus.Object, tile.lblBonus.Text), (tile.lblBonusTime.Object, tile.lblBonusTime.Text), (tile.vipBadge, "VIP"), (tile.adAnchor, "a tale"),
            (tile.pnlFree, "Free"), (tile.prices.cost.Object, tile.prices.cost.price.Text), (tile.prices.reducedCost.Object, tile.prices.reducedCost.price.Text),
            (tile.prices.lblDiscountTime.Object, tile.prices.lblDiscountTime.Text), (tile.pnlCollected, "Collected"), (tile.lblCountdown.Object, tile.lblCountdown.Text),
            (tile.pnlLocked, tile.lblMission.Text),
        };
        return parts.Where(static part => part.Part.IsActive && part.Text.Length > 0).Select(static part => part.Text);
    }
}
