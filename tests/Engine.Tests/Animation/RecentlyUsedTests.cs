/*
 * Checks that RecentlyUsed with room for two drops what went unused the longest.
 */
using Ostrel.Engine.Animation;

namespace Ostrel.Engine.Tests.Animation;

public sealed class RecentlyUsedTests
{
    [Fact]
    public void What_was_not_asked_for_the_longest_is_made_anew()
    {
        var (made, looks) = (new List<string>(), new RecentlyUsed<string>(2));
        // The second "hat" makes "cape" the older one, so "boots" pushes "cape" out and it is made
        // twice.
        foreach (var name in (string[])["hat", "cape", "hat", "boots", "hat", "cape"]) looks.Get(name, () => Make(name));
        Assert.Equal(["hat", "cape", "boots", "cape"], made);

        string Make(string name)
        {
            made.Add(name);
            return name;
        }
    }
}
