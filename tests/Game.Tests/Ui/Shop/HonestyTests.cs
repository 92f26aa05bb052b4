/*
 * Buys one item after another in a played game until nothing is free or affordable, and holds the
 * change in purse and card copies against the item's own price and reward. The stock is read anew
 * for each round.
 */
using Ostrel.Game.Ui.Shop;

namespace Ostrel.Game.Tests.Ui.Shop;

/// <summary>The shelves against the server that charges and gives.</summary>
[Collection(TestGame.Collection)]
public sealed class HonestyTests
{
    [Fact]
    public void The_server_takes_what_the_tag_says_and_gives_what_lies_there()
    {
        using var game = new TestGame();
        game.Play();
        var user = (User)Root.User;
        var sold = 0;
        for (var stock = ShopStock.Now; stock.Free.Concat(stock.Cards).Concat(stock.Coins).FirstOrDefault(CanHave) is { } item; stock = ShopStock.Now)
        {
            var (coins, gems, cards) = (user.SoftCurrency, user.HardCurrency, CopiesOf(item));
            var request = item.FreeItem is not null ? FreeItems.Claim(item, static _ => { })
                : item.StoreItem is { } coinPack ? user.Actions.BuyCoins(coinPack.Amount)
                : user.Actions.BuyCardsOffer(item.ID, item.Order);
            game.RunUntil(() => request.End is not null);

            Assert.Equal(Logic.Protocol.RequestEnd.Answered, request.End);
            // From 100 coins, a price of 30 with no coins in the reward must leave 70. An item
            // with a chest skips this check, but not the one on copies.
            if (item.Chest is null) Assert.Equal((coins - item.Price.Cost.Soft + item.Reward.Soft, gems - item.Price.Cost.Hard + item.Reward.Hard), (user.SoftCurrency, user.HardCurrency));
            Assert.Equal(cards + item.Reward.Units.GetValueOrDefault(item.ID), CopiesOf(item));
            Assert.True(item.FreeItem is null || ShopStock.Now.Find(item)!.IsCollected);
            sold++;
        }

        // At least seven purchases, or an empty stock would pass unseen.
        Assert.True(sold > 6);

        // A free item no longer free must not reach the price test.
        bool CanHave(ShopItemData item) => item.IsFree || (item.FreeItem is null && user.CanPay(item.Price.Cost));

        int CopiesOf(ShopItemData item) => user.Cards.GetValueOrDefault(item.ID)?.Count ?? 0;
    }
}
