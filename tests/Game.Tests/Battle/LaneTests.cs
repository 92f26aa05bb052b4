/*
 * Checks where units stand across the lane, by size and at random within a slice, and how their
 * height on it becomes a drawing order.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Field;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Tests.Battle;

public class LaneTests
{
    [Fact]
    public void Larger_kinds_stand_farther_back_each_in_its_own_slice()
    {
        var sizes = new UnitSizes { PlayerUnits = { new("Small", 1, 1), new("Giant", 3, 4), new("Tall", 1, 4), new("Wide", 2, 1) } };
        sizes.Sort();
        var lane = new UnitPositionGenerator(new(YTop: 2, YBottom: 0), sizes, new Random(1));
        foreach (var (unit, slice) in new[] { ("Giant", 0), ("Tall", 1), ("Wide", 2), ("Small", 3) })
        {
            // Four kinds share a height of 2, so each slice is 0.5: Giant gets 1.5 to 2, Small 0
            // to 0.5. Places are random, hence the 20 draws.
            for (var i = 0; i < 20; i++) Assert.InRange(lane.Generate(unit, CombatSide.Player), 2 - 0.5f * (slice + 1), 2 - 0.5f * slice);
        }

        // No sizes are listed for the enemy, so the unit gets the middle of the lane.
        Assert.Equal(1, lane.Generate("Small", CombatSide.Enemy));
    }

    /// <summary>
    /// Each unit of offset adds 20000 to a base of 25. 0.0012 would add 24 but is less than a step,
    /// so it adds nothing; 10.5 is not cut to 1.
    /// </summary>
    [Theory]
    [InlineData(0, 25)]
    [InlineData(0.0012f, 25)]
    [InlineData(0.5f, 10025)]
    [InlineData(1, 20025)]
    [InlineData(10.5f, 210025)]
    public void Lower_on_the_lane_is_drawn_in_front_in_steps_with_room_between(float offset, int order) =>
        Assert.Equal(order, BattleFactory.Offset01ToSortingOrder(offset));
}
