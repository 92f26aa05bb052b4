/*
 * Covers the small carriers that bring results from one screen to another: cards not yet seen, a
 * snapshot of the user, chest contents and a stored league reward. xUnit builds the class anew for
 * each test, so every test has its own player and may change the profile freely.
 */
using Ostrel.Game.Tests.Net;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Logic.Tests.Definitions;

namespace Ostrel.Logic.Tests.Player;

public sealed class HandOverTests
{
    private readonly TestPlayer player = new(TestWorld.Load());

    [Fact]
    public void New_cards_are_remembered_until_they_were_seen()
    {
        var device = new MemorySaver();
        var cards = new NewUnitsHelper(device, player.User);
        cards.AddNewUnits(["A", "A", "B"]);
        // Pins the stored form: a JSON array in order of arrival, with the second A dropped.
        Assert.Equal("""["A","B"]""", device.GetString("NewUnits"));

        // Knight1 is in the team already, and C was owned before.
        cards.CheckForNewUnits(["Knight1", "C", "D", "A"], ["C"]);
        // X was never added, so removing it must change nothing. Of A, B and D only B goes.
        cards.RemoveNewUnits(["B", "X"]);
        Assert.Equal(["A", "D"], cards.GetNewUnits().Items);
        Assert.Equal((true, false), (cards.IsNewUnit("D"), cards.IsNewUnit("B")));
        Assert.Empty(cards.GetSeenHeroesDesc().Items);

        // The closing bracket is missing. The same helper just knew A as new, so a false answer
        // shows that it reads the device again.
        device.Save("NewUnits", "[\"A\"");
        Assert.False(cards.IsNewUnit("A"), "What is damaged begins anew.");
    }

    [Fact]
    public void A_snapshot_is_taken_once()
    {
        var snapshot = new UserSnapshot(new PersistentData(), player.User);
        snapshot.Save();
        player.Profile.Level = 2;
        // Tuple members are evaluated left to right: the first call uses up the saved level 1, the
        // second falls back to the live level 2.
        Assert.Equal((1, 2), (snapshot.GetUserData().PlayerLevel, snapshot.GetUserData().PlayerLevel));
        Assert.Equal(["Knight1", "Archer1"], snapshot.GetUserData().OwnedUnits);
    }

    [Fact]
    public void Rewards_are_shown_as_the_reply_brought_them()
    {
        var reward = new Reward { Soft = 5, Hard = 1, Experience = 7, Units = { ["A"] = 2 } };
        var pvp = ChestData.CreateData(new FinishPvpMissionResponse { Reward = reward, ChestType = "Gold", Trophies = 30, SlotId = 2, NewLeagueReached = false });
        Assert.Equal((5, 1, 7, "Gold", 30, 2), (pvp.SC, pvp.HC, pvp.UserXp, pvp.ChestVisual, pvp.Trophies, pvp.SlotId));
        Assert.Same(reward.Units, pvp.Drops);

        var skipped = ChestData.CreateData(new SkipLiveOpsStepResponse { Reward = reward, ChestType = "Gold" });
        // ChestType is set on this reply too, but a skipped step leaves ChestVisual null.
        Assert.Equal((5, null), (skipped.SC, skipped.ChestVisual));
        Assert.Empty(ChestData.CreateData(new ClaimLiveOpsRewardResponse()).Drops);
        Assert.Empty(ChestData.CreateData(null).Drops);
    }

    [Fact]
    public void A_league_reward_survives_the_device()
    {
        var stored = new LeagueReward(new() { Soft = 5, LeveledCards = { new() { Id = "A", Count = 1, Level = 3 } } }).Serialize();
        var read = new LeagueReward();
        read.Init(stored);
        Assert.Equal((5, 3), (read.Reward?.Soft, read.Reward?.LeveledCards[0].Level));
        // An empty text has to clear the reward read just before.
        read.Init("");
        Assert.Null(read.Reward);
    }

    [Fact]
    public void A_reward_adds_up()
    {
        var source = new Dictionary<string, int> { ["A"] = 1, ["B"] = 1 };
        // The sums go into the first dictionary, which is also returned: A becomes 1 + 2 = 3, B
        // stays, C is added.
        Assert.Same(source, Reward.Add(source, new() { ["A"] = 2, ["C"] = 4 }));
        Assert.Equal((3, 1, 4), (source["A"], source["B"], source["C"]));
        Assert.False(new Reward { Trophies = 5 }.HasReward);
        Assert.True(new Reward { OstrelGear = { "hat" } }.HasReward);
    }
}
