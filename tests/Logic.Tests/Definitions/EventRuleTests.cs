/*
 * Checks the rules for live events and free items on plain objects, without loading a world. Each
 * case gives a definition and a player's state, with the time passed in, and compares the one
 * answer.
 */
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player;

namespace Ostrel.Logic.Tests.Definitions;

/// <summary>What screen and server have to see alike.</summary>
public sealed class EventRuleTests
{
    private const int Minute = 60_000;

    /// <summary>
    /// Of 150,000 ms two whole minutes give two points, and since moves to 120,000 so that the
    /// other 30 seconds still count. At the maximum it moves to the present. A clock that went back
    /// or a replenish time of 0 adds nothing.
    /// </summary>
    [Theory]
    [InlineData(2, 5, Minute, 150_000, 4, 120_000)]
    [InlineData(2, 5, Minute, 10 * Minute, 5, 10 * Minute)]
    [InlineData(5, 5, Minute, 30 * Minute, 5, 30 * Minute)]
    [InlineData(2, 5, Minute, -90_000, 2, 0)]
    [InlineData(2, 5, 0, 10 * Minute, 2, 0)]
    public void Stamina_comes_back_with_time_and_no_part_of_it_is_lost(int had, int most, int replenish, long elapsed, int has, long since) =>
        Assert.Equal((has, since), new LiveOpsEvent { MaxStamina = most, StaminaReplenish = replenish }.GetStamina(had, 0, elapsed));

    /// <summary>
    /// As claimed, -1 means no tier yet; as a result, it means that none can be claimed now.
    /// </summary>
    [Theory]
    [InlineData(0, -1, 0)]
    [InlineData(250, -1, 0)]
    [InlineData(250, 0, 1)]
    [InlineData(250, 1, 2)]
    [InlineData(250, 2, -1)]
    [InlineData(99, 0, -1)]
    public void Tiers_are_claimed_one_by_one_from_the_lowest(int points, int claimed, int next) =>
        Assert.Equal(next, new LiveOpsEvent { RewardTiers = [new(), new() { Points = 100 }, new() { Points = 250 }] }.GetTierToClaim(points, claimed));

    [Theory]
    [InlineData(50, null)]
    [InlineData(100, 100)]
    [InlineData(299, 100)]
    [InlineData(300, 300)]
    public void The_last_gate_reached_holds_a_player_back(int points, int? limit)
    {
        // The higher limit stands first, so the answer cannot hang on the order of the list.
        ActiveLiveOpsEvent.Phase[] phases = [new() { PointLimit = 300 }, new() { PointLimit = 100 }];
        Assert.Equal(limit, LiveOpsEvent.GetPhase(phases, points)?.PointLimit);
    }

    [Fact]
    public void A_free_item_is_ready_once_its_own_lock_has_run_out()
    {
        var now = DateTime.UtcNow;
        // Coins and gems have no lock here and count as ready; only the chest's lock is still
        // running.
        TimedUserEffect[] locks =
        [
            new() { EffectType = "FreeChest", LastsUntil = now.AddSeconds(1) },
            new() { EffectType = "FreeCardOffer", LastsUntil = now.AddSeconds(-1) },
        ];
        Assert.Equal([FreeItem.Coins, FreeItem.Gems, FreeItem.Card], FreeItem.All.Where(item => item.IsReady(locks, now)));
    }
}
