/*
 * Checks how ChestRewardDataConverter turns a chest into the ordered list that the reward window
 * shows. One chest with currencies, gear, cards and unknown ids is converted for a prepared user,
 * whose totals already include the reward, so the counts from before are found by subtracting.
 */
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Tests.Ui.Rewards;

[Collection(TestGame.Collection)]
public sealed class RewardListTests : IDisposable
{
    private readonly TestUi game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_reward_comes_out_from_the_smallest_to_the_rarest_and_knows_what_was_there_before()
    {
        var user = TestPlayer.Create(null!, ("Knight1", 1, 5), ("Archer1", TestPlayer.World.Globals.GetMaxUnitLevel(TestPlayer.World.Units["Archer1"].Rarity), 3));
        (user.Profile.SoftCurrency, user.Profile.HardCurrency, user.Profile.CurrentXp) = (1050, 3, 5);
        var rare = RarestUnit();
        // The ids "from a newer world" match nothing in the game data. They must be left out
        // without breaking the rest.
        var reward = new ChestData
        {
            SC = 50, HC = 3, UserXp = 20, OstrelGear = ["red_tshirt", "from a newer world"],
            Drops = new() { [rare] = 1, ["Knight1"] = 3, ["from a newer world"] = 1 },
            LeveledCards = [new Reward.Card { Id = "Archer1", Count = 2 }],
        };

        var list = new ChestRewardDataConverter(user, Root.Instance.Text).Convert(reward, new UserStatusData { OwnedUnits = ["Archer1"] });

        Assert.Equal(["coin", "gem", "xp", "gear"], list.Take(4).Select(static entry => entry.Name));
        // 1050 coins now less the 50 from the chest gives 1000 before. For the experience 5 less
        // 20 would be negative, so that count stops at 0.
        Assert.Equal((1000, 1050), CountOf(list[0]));
        Assert.Equal((0, 3), CountOf(list[1]));
        Assert.Equal((0, 5), CountOf(list[2]));
        var cards = list.Skip(4).Cast<CardData>().ToDictionary(static card => card.CardId);
        Assert.Equal(rare, ((CardData)list[^1]).CardId);
        // Knight1 has 5 cards less 3 dropped, so 2, and is new because only Archer1 is listed as
        // owned before. The rare unit is missing from the user, so its count is 0 less 1.
        Assert.Equal((true, false, 2), (cards["Knight1"].New, cards["Knight1"].Maxed, cards["Knight1"].CurrentCardCount));
        Assert.Equal((false, true, 1), (cards["Archer1"].New, cards["Archer1"].Maxed, cards["Archer1"].CurrentCardCount));
        Assert.Equal((true, 1, -1), (cards[rare].New, cards[rare].Level, cards[rare].CurrentCardCount));
        Assert.Equal(7, list.Count);
        Assert.Contains(TextUtils.GetOstrelGearType(((GearData)list[3]).Definition), RewardCard.Create(list[3]).Object.AllInChildren<Label>().Where(static label => label.Text.Length > 0).Select(static label => label.Text));
    }

    /// <summary>
    /// An entry that is no ResourceData gives (0, 0), which matches none of the expected pairs.
    /// </summary>
    private static (int Before, int Now) CountOf(ChestRewardData entry) => entry is ResourceData { CurrentCount: var before, NewCount: var now } ? (before, now) : default;

    private static string RarestUnit() => TestPlayer.World.Units.Values.MaxBy(static unit => Rarities.IndexOf(unit.Rarity))!.Id;
}
