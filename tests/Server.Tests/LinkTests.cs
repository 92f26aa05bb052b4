/*
 * Plays two profiles against one outside account and checks which key the server hands back at
 * each login. The last argument of FacebookLoginRequest is the player's decision: empty asks,
 * "False" leads to the linked profile, and "True" keeps the present one and moves the link to it.
 */
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>Profiles that accounts elsewhere lead to.</summary>
public sealed class LinkTests
{
    /// <summary>
    /// As long as the wrong proof of 32 zeros below, so that one fails by its content and not by
    /// its length.
    /// </summary>
    private const string Proof = "0123456789abcdef0123456789abcdef";

    [Fact]
    public async Task An_account_elsewhere_leads_back_to_its_profile_if_the_player_wants_it()
    {
        await using var server = await TestServer.StartAsync();
        var (first, second) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        Assert.Equal(FindFacebookFriendsResponse.RESPONSE_CODE_FACEBOOK_LOGIN_REQUIRED, (await first.AskAsync(new FindFacebookFriendsRequest())).ResponseCode);
        Assert.Equal(("", false), Read(await first.AskAsync(new FacebookLoginRequest("me", Proof, ""))));

        // The same account on another machine, where somebody has begun to play already.
        var asked = await second.AskAsync(new FacebookLoginRequest("me", Proof, ""));
        Assert.Equal(("", true, first.Profile.Info!.Id), (asked.UseKey, asked.NeedsDecision, asked.PreviousUserInfo!.Id));
        Assert.Equal((first.Key, false), Read(await second.AskAsync(new FacebookLoginRequest("me", Proof, "False"))));
        Assert.Equal(("", false), Read(await second.AskAsync(new FacebookLoginRequest("me", Proof, "True"))));
        // Shows that "True" has moved the link: the first player, who held it before, is now led
        // to the second.
        Assert.Equal((second.Key, false), Read(await first.AskAsync(new FacebookLoginRequest("me", Proof, "False"))));

        // Whoever only knows the name finds nothing, and a short proof is none.
        Assert.Equal(("", false), Read(await first.AskAsync(new FacebookLoginRequest("me", new string('0', 32), ""))));
        await first.RefusedAsync(new SocialPlatformLoginRequest("googleplaygames", "me", ""));

        Assert.Equal(second.Key, Assert.Single((await first.AskAsync(new FindFacebookFriendsRequest())).Friends!).Key);
        await second.AskAsync(new ExternalAccountLogoutRequest("fb"));
        Assert.Empty((await first.AskAsync(new FindFacebookFriendsRequest())).Friends!);

        // The key to change to, empty for none, and whether the player still has to choose.
        static (string, bool) Read(ExternalAccountLoginResponse reply) => (reply.UseKey, reply.NeedsDecision);
    }
}
