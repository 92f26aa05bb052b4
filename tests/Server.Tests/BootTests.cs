/*
 * Covers how a game gets started: a player's first boot, the return to a stored profile, and what
 * is fetched by plain GET, namely the world, texts, papers and published files. A boot fills the
 * test player's key, session and profile, and its reply names the world version to fetch next.
 * Later boots must show that key and session together lead back to the same profile.
 */
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

public sealed class BootTests
{
    [Fact]
    public async Task A_new_player_gets_keys_the_whole_profile_and_the_announced_world()
    {
        await using var server = await TestServer.StartAsync();
        // The player is made but not begun, because the reply to the boot itself is examined here.
        var player = new TestPlayer(server);

        var reply = await player.BootAsync();

        Assert.NotEqual(RequestBatch.NewUserKey, player.Key);
        Assert.NotEqual("", player.Session);
        // The sections are found by reflection, so one added to ProfileSections later is checked
        // without a change here.
        Assert.All(typeof(ProfileSections).GetProperties(), section => Assert.NotNull(section.GetValue(reply.Updates!.UserProfile)));
        Assert.Equal(6, player.Profile.Units!.Teams[0].Count);
        Assert.Equal(3, player.Profile.Units.Teams.Count);
        Assert.True(player.Profile.Property!.Soft > 0);
        Assert.True(reply.Reactions[1].Detail.GetProperty("experiments").GetProperty("landing_screen").GetBoolean());

        var version = reply.Updates!.WorldVersion!;
        // The world is fetched under the version that the boot announced, and must carry that
        // version itself, or a game would go on asking for it.
        var world = JSONDataFactory.Load((await server.GetAsync("/world?version=" + version)).Text);
        Assert.Equal(version, world.Version);
        Assert.All(player.Profile.Units.All, card => Assert.Contains(card.TypeId, world.Units.Keys));
        Assert.Equal(HttpStatusCode.NotFound, (await server.GetAsync("/world?version=0")).Status);
    }

    [Fact]
    public async Task Texts_are_sent_only_to_who_lacks_them()
    {
        await using var server = await TestServer.StartAsync();

        var (_, table) = await server.GetAsync("/localization?lang=English&hash=");

        Assert.NotEmpty(table);
        // The hash is taken over the UTF-8 bytes and written in small hex digits; the server must
        // count the same way, or it would send the whole table again.
        var md5 = Convert.ToHexStringLower(CryptographicOperations.HashData(HashAlgorithmName.MD5, Encoding.UTF8.GetBytes(table)));
        Assert.Empty((await server.GetAsync("/localization?lang=English&hash=" + md5)).Text);
        // An unknown language also gets an empty text, even though no hash was sent.
        Assert.Empty((await server.GetAsync("/localization?lang=Klingon&hash=")).Text);
    }

    /// <summary>
    /// The rows cover a regional tag that falls back to its language, an unsupported first choice
    /// that gives way to a lower-weighted one, and no wish at all, which gives English.
    /// </summary>
    [Theory]
    [InlineData("de-AT, en;q=0.5", "Was Ostrel von dir weiß")]
    [InlineData("tlh, ja;q=0.5", "オストレルが知っていること")]
    [InlineData("", "What Ostrel knows of you")]
    public async Task The_papers_speak_the_browsers_language(string languages, string title)
    {
        await using var server = await TestServer.StartAsync();
        using var http = new HttpClient();
        http.DefaultRequestHeaders.TryAddWithoutValidation("Accept-Language", languages);
        // Decoding comes first because a page may write letters such as ß as entities, and the
        // title would then not be found.
        Assert.Contains(title, WebUtility.HtmlDecode(await http.GetStringAsync(new Uri(server.Address, "/privacypolicy/qmr/"), TestContext.Current.CancellationToken)));
    }

    /// <summary>
    /// The %2e and %2f forms decode to dots and a slash, so a check made before decoding would miss
    /// them. After the double slash, the rest is itself a rooted path, with which Path.Combine
    /// drops the folder in front. All of these must look just like a file that is missing.
    /// </summary>
    [Theory]
    [InlineData("/Remote/Config.json", HttpStatusCode.OK)]
    [InlineData("/Tales", HttpStatusCode.OK)]
    [InlineData("/Tales/02-mayors-hat", HttpStatusCode.OK)]
    [InlineData("/Tales/02-mayors-hat.json?count=click", HttpStatusCode.OK)]
    [InlineData("/Tales/../Flags", HttpStatusCode.NotFound)]
    [InlineData("/Remote/%2e%2e/Flags.json", HttpStatusCode.NotFound)]
    [InlineData("/Remote/..%2fFlags.json", HttpStatusCode.NotFound)]
    [InlineData("/Remote//etc/passwd", HttpStatusCode.NotFound)]
    [InlineData("/Data/Events/none.png", HttpStatusCode.NotFound)]
    public async Task Only_what_is_published_can_be_read(string path, HttpStatusCode status)
    {
        await using var server = await TestServer.StartAsync();
        Assert.Equal(status, (await server.GetAsync(path)).Status);
    }

    [Fact]
    public async Task A_player_returns_to_the_same_profile_and_only_one_device_plays_at_a_time()
    {
        await using var server = await TestServer.StartAsync();
        var first = await TestPlayer.BeginAsync(server);
        await first.AskAsync(new UpdateUserAvatarRequest("Wick", null, new Dictionary<string, string>()));
        // The second device copies key and session before the restart, as if the same player had
        // moved to it.
        var second = new TestPlayer(server) { Key = first.Key, Session = first.Session };

        // After the restart the nick can only come from what was stored, not from memory.
        await server.RestartAsync();
        await second.BootAsync();

        Assert.Equal("Wick", second.Profile.Info!.Nick);
        // BeginAsync made the first session and this boot the second.
        Assert.Equal(2, second.Profile.AnalyticsData!.SessionNumber);
        // The second boot ended the first device's session, so it is told to start again; its own
        // boot then brings back the same profile.
        Assert.Equal(RequestBatchResponse.Start, (await first.SendAsync(new RefreshRequest())).ResponseCode);
        await first.BootAsync();
        Assert.Equal("Wick", first.Profile.Info!.Nick);
    }

    [Fact]
    public async Task Knowing_a_players_key_is_not_enough_to_be_that_player()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var thief = new TestPlayer(server) { Key = player.Key, Session = "guessed" };

        await thief.BootAsync();

        Assert.NotEqual(player.Key, thief.Key);
        // The player goes on without booting again, so the failed attempt must not have ended the
        // session, as a rightful second device would.
        await player.AskAsync(new RefreshRequest());
    }
}
