/*
 * Checks how links with the game's own scheme are matched to a registered command, how their
 * parameters are read and how wrapped links are unpacked. The constructor registers one command
 * that writes its parameters as text into a list, and the tests compare that list with what they
 * expect. xUnit builds a new instance for each case, so the list starts empty every time.
 */
using Ostrel.Frame.Core.DeepLinks;

namespace Ostrel.Game.Tests.Core;

public sealed class DeepLinkTests
{
    private readonly AppDeepLinker linker = new();
    private readonly List<string> executed = [];

    /// <summary>
    /// A link without parameters still adds one empty string, which tells a command that ran apart
    /// from one that did not.
    /// </summary>
    public DeepLinkTests() => linker.AddCommand(
        "qmr://invite", parameters => executed.Add(string.Join(" ", parameters.Select(static parameter => $"{parameter.Key}:{parameter.Value}"))));

    [Theory]
    [InlineData("qmr://invite", true, "")]
    [InlineData("qmr://invite?", true, "")]
    [InlineData("QMR://INVITE?inviter=1", true, null)]
    [InlineData("qmr://invite/?inviter=1", true, null)]
    [InlineData("qmr://invite?inviter=1&url=a%3Fb=c", true, "inviter:1 url:a%3Fb=c")]
    [InlineData("https://ostrel.example/invite?inviter=1", false, null)]
    public void Links_of_the_game_run_the_command_of_their_base(string link, bool isOurs, string? parameters)
    {
        Assert.Equal(isOurs, linker.LinkTo(link));
        Assert.Equal(parameters is null ? [] : [parameters], executed);
    }

    [Theory]
    [InlineData("qmr://invite?inviter=1", "inviter:1")]
    [InlineData("qmr://invite?a=1&target_url=https%3A%2F%2Fostrel.example%2F%3Finviter%3D42", "a:1 inviter:42")]
    [InlineData("qmr://invite?al_applink_data=%7B%22target_url%22%3A%22https%253A%252F%252Fostrel.example%252F%253Finviter%253D42%22%7D", "inviter:42")]
    public void A_social_network_packs_the_link_that_is_meant_into_another(string link, string parameters)
    {
        // The parameters of the outer link stay in front: a=1 is kept and inviter=42 comes out of
        // target_url.
        linker.LinkTo(AppDeepLinker.ResolveApplink(link));
        Assert.Equal([parameters], executed);
    }

    [Theory]
    [InlineData("qmr://invite?al_applink_data=nonsense")]
    [InlineData("qmr://invite?al_applink_data=%5B1%5D")]
    [InlineData("qmr://invite?inviter=1&target_url=https%3A%2F%2Fostrel.example%2F%3Finviter%3D42")]
    [InlineData("qmr://invite?inviter=1&lonely")]
    [InlineData("qmr://invite?inviter=1&inviter=2")]
    [InlineData("no link at all")]
    public void A_link_that_cannot_be_read_does_nothing(string link)
    {
        // Both calls stand inside the lambda, so either may throw. Two values for inviter are
        // refused even when one of them comes from the packed link.
        Assert.ThrowsAny<FormatException>(() => linker.LinkTo(AppDeepLinker.ResolveApplink(link)));
        Assert.Empty(executed);
    }
}
