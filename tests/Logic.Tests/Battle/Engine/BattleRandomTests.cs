/*
 * Compares BattleRandom with the seeded Random of .NET and checks what restarting and shuffling do
 * to its sequence. Two generators from one seed stay equal only while they make the same calls in
 * the same order, so each test moves them side by side.
 */
using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class BattleRandomTests
{
    // .NET keeps its seeded generator as it was published, so it is the reference for the draws.
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(-77)]
    [InlineData(161803399)]
    [InlineData(int.MaxValue)]
    [InlineData(int.MinValue)]
    public void Draws_are_those_of_the_published_generator(int seed)
    {
        var expected = new Random(seed);
        var rng = new BattleRandom(seed);
        var expectedBytes = new byte[5];
        var bytes = new byte[5];

        for (var i = 0; i < 300; i++)
        {
            Assert.Equal(expected.Next(), rng.Next());
            Assert.Equal(expected.Next(i), rng.Next(i));
            Assert.Equal(expected.Next(-i, 7 * i), rng.Next(-i, 7 * i));
            // The range is wider than int.MaxValue, for which Random takes a separate path with
            // its own way of drawing.
            Assert.Equal(expected.Next(int.MinValue, int.MaxValue - i), rng.Next(int.MinValue, int.MaxValue - i));
            Assert.Equal(expected.NextDouble(), rng.NextDouble());
            expected.NextBytes(expectedBytes);
            rng.NextBytes(bytes);
            Assert.Equal(expectedBytes, bytes);
        }
    }

    [Fact]
    public void Generator_from_the_same_seed_starts_again()
    {
        var rng = new BattleRandom(42);
        // The first value of the seed; rng has moved on by the time it is asked for a new
        // generator, which must begin at the seed and not here.
        var first = rng.Next();
        rng.Next(5, 5);

        Assert.Equal(first, rng.CreateNewFromSameSeed().Next());
    }

    [Fact]
    public void Shuffle_costs_one_draw_for_every_element_but_the_first()
    {
        int[] deck = [1, 2, 3, 4, 5, 6];
        var rng = new BattleRandom(9);
        var same = new BattleRandom(9);

        deck.Shuffle(rng);
        // Decks of none and of one cost nothing, so all three shuffles together use the five draws
        // of the six cards.
        Array.Empty<int>().Shuffle(rng);
        new[] { 1 }.Shuffle(rng);

        for (var draws = 0; draws < 5; draws++)
            same.Next();
        Assert.Equal(same.Next(), rng.Next());
        Assert.Equal([1, 2, 3, 4, 5, 6], deck.Order());
        Assert.NotEqual([1, 2, 3, 4, 5, 6], deck);
    }
}
