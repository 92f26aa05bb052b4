/*
 * Checks where FreeRoom places a speaker so that he does not cover what he speaks of. Each case
 * gives one shown box and the centre expected for him, with y growing upwards.
 */
using Ostrel.Engine;
using Ostrel.Game.Lessons.Staging;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>The screen is 100 by 60, and somebody of 30 by 20 who likes its upper left corner speaks of something.</summary>
public sealed class FreeRoomTests
{
    [Theory]
    [InlineData(60, 10, 20, 20, 15, 50, "what is elsewhere leaves him where he likes to be")]
    [InlineData(0, 40, 30, 20, 15, 20, "he gives way by the shortest way")]
    [InlineData(0, 0, 60, 60, 85, 50, "he stands beside what is higher than he")]
    public void Who_speaks_of_something_stands_beside_it(float x, float y, float width, float height, float atX, float atY, string why)
    {
        var shown = new Box(new(x, y), new(width, height));
        var room = new FreeRoom(new(default, new(100, 60)), [shown], []);
        var (place, _) = room.Find(new(30, 20), new(15, 50));
        Assert.True(room.Covers(place) <= 0, why);
        // The place may differ by up to 16. In the second case moving down by 20 clears the box at
        // (15, 30), which is 10 from the expected (15, 20), while going right to (45, 50) would be
        // 30 away.
        Assert.True(Vector2.Distance(place.Center, new(atX, atY)) <= 16, $"{why}: {place.Center}");
    }
}
