/*
 * Compares the chances stated for chests with what many simulated openings give, and reads the
 * page that shows them to players. The first test works on the rules directly, without a server;
 * the second fetches the page over HTTP and takes the data out of its script.
 */
using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Tests;

/// <summary>What is said about chests is what comes out of them.</summary>
public sealed partial class ChancesTests
{
    private static readonly World World = World.Load(ProgramContent.Folder);

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(7)]
    public void Chests_hold_what_the_page_says_and_as_often(int league)
    {
        const int chests = 1500;
        // A fixed time and seed give the same new player on each run.
        var player = NewPlayer.Begin("me", "ME", World, new DateTimeOffset(2030, 1, 7, 12, 0, 0, TimeSpan.Zero), new Random(5));
        player.Match.HighestLeagueIndexes[player.MainArena] = league;
        foreach (var type in World.Data.SlotChestProgression.Keys)
        {
            var chest = player.ScaledChest(type);
            var chances = player.ChancesOf(chest);
            // Each opening becomes a map from rarity to the number of its cards. Two kinds of
            // common card with 3 and 4 copies count as 7 common ones.
            var drawn = Enumerable.Range(0, chests).Select(_ => player.Roll(chest).Units.GroupBy(card => World.Data.Units[card.Key].Rarity).ToDictionary(rarity => rarity.Key, rarity => rarity.Sum(card => card.Value))).ToList();
            Assert.Equal(chances.Keys.Order(), drawn.SelectMany(static content => content.Keys).Distinct().Order());
            foreach (var (rarity, chance) in chances)
            {
                // Openings without this rarity are left out, since Least and Most hold only when
                // it appears. How often it appears is checked by the likelihood instead.
                var counts = drawn.Select(content => content.GetValueOrDefault(rarity)).Where(static count => count > 0).ToList();
                Assert.InRange(counts.Min(), chance.Least, chance.Most);
                Assert.InRange(counts.Max(), chance.Least, chance.Most);
                // For a likelihood of 0.5, between 660 and 840 of the 1500 chests must hold the
                // rarity.
                Assert.Equal(chance.Likelihood, (float)counts.Count / chests, 0.06);
            }
        }
    }

    [Fact]
    public async Task Everybody_reads_of_his_own_chests_in_his_own_language()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // The third query has an id and a language that do not exist. It must get the same data as
        // the beginner's own page, with nothing of the query in it.
        var (own, german, stranger) = (await ReadAsync(player.Profile.Info!.Id!), await ReadAsync($"{player.Profile.Info.Id}&language=German"), await ReadAsync("%3Cscript%3E&language=../x"));
        Assert.Equal(World.Data.SlotChestProgression.Count, own.GetProperty("chests").GetArrayLength());
        Assert.NotEqual(own.GetProperty("kinds").GetProperty("common").GetString(), german.GetProperty("kinds").GetProperty("common").GetString());
        Assert.Equal(own.GetRawText(), stranger.GetRawText());

        async Task<JsonElement> ReadAsync(string query)
        {
            var (status, text) = await server.GetAsync("/drops/?" + query);
            Assert.Equal(HttpStatusCode.OK, status);
            return JsonDocument.Parse(Data().Match(text).Groups[1].Value).RootElement;
        }
    }

    /// <summary>
    /// The match ends at the first closing brace and semicolon that are followed by a line starting
    /// with const. Singleline lets the dot run across line breaks inside the data.
    /// </summary>
    [GeneratedRegex(@"const page = (\{.*?\});\r?\nconst", RegexOptions.Singleline)]
    private static partial Regex Data();
}
