/*
 * Pins down how Arguments.Read turns the words of a command line into settings of the game or into
 * a tool with options of its own. The first two tests compare the values read, and the theory
 * lists lines that must end in a FormatException.
 */
using Ostrel.Tools;

namespace Ostrel.Game.Tests.Tools;

public class ArgumentsTests
{
    [Fact]
    public void Words_of_the_game_can_stand_in_any_order()
    {
        // The word after --key is its value even though it starts with dashes, --tester gets a
        // path without being given one, and --month takes two words, the folder and the habits.
        var asked = Arguments.Read("--speed", "3", "--tester", "--server", "https://ostrel.example", "--test", "campaign:2,random:60s", "--key", "--k1", "--month", "diaries", "hasty");
        Assert.Equal((3, "TL;TR;BR;BL", "--k1", "diaries", "hasty"), (asked.Speed, asked.TesterPath, asked.Key, asked.Month, asked.Habits!.Name));
        // A bare number after the colon means loops and a number with s means seconds, so
        // random:60s is one loop of 60.
        Assert.Equal([("campaign", 2, 0), ("random", 1, 60)], asked.Tests!.Select(static test => (test.Name, test.Loops, test.Time)));
        Assert.Null(asked.Tool);
        Assert.Equal("qmr://openshop", Arguments.Read("--data", "here", "qmr://openshop", "--cheats").Link);
    }

    [Fact]
    public void What_follows_a_tool_belongs_to_it()
    {
        var asked = Arguments.Read("--battle", "l01_t01_pve01", "--play", "--level", "7", "--size", "1920x1080");
        Assert.NotNull(asked.Tool);
        // The 7 and the 1920x1080 are values of their options and must not be counted among the
        // given words.
        Assert.Equal(["l01_t01_pve01"], asked.Options.Given);
        Assert.Equal((true, false, 7, 10f, (1920, 1080)), (asked.Options.Has("--play"), asked.Options.Has("--shot"), asked.Options.Number("--level", 5), asked.Options.Seconds("--at", 10), asked.Options.Size("--size")));
        Assert.Empty(Arguments.Read("--gallery", "--sheets", "pictures").Options.Given);
    }

    [Theory]
    [InlineData("--speeed 3")]
    [InlineData("--speed 12")]
    [InlineData("--data")]
    [InlineData("--size large")]
    [InlineData("--test campaign,nothing")]
    [InlineData("--month diaries lazy")]
    [InlineData("--server https://ostrel.example")]
    [InlineData("--server file:///etc --key k")]
    [InlineData("--gallery Kit --cheats")]
    [InlineData("--record Knight1")]
    public void What_makes_no_sense_is_refused(string line) => Assert.Throws<FormatException>(() => Arguments.Read(line.Split(' ')));
}
