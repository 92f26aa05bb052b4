/*
 * Checks how the server offers tales through its two queues and its network, shows them on pages,
 * and takes in what was seen and how the game is rated. Every test has a fresh server and one HTTP
 * client; Ask, Post, Get and Read send a path to that server and differ in what they return.
 * Headers set on the client stay for the rest of the test. Some tests go past HTTP and read the
 * tale folders or the database themselves.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Engine;
using Ostrel.Server.Tales;

namespace Ostrel.Server.Tests;

/// <summary>The two queues of tales and the network, each asked in its own way.</summary>
public sealed class TaleTests : IAsyncLifetime
{
    /// <summary>
    /// Redirects are not followed, so that a test can look at the status and the Location of a
    /// click.
    /// </summary>
    private readonly HttpClient http = new(new HttpClientHandler { AllowAutoRedirect = false });

    private TestServer server = null!;

    public async ValueTask InitializeAsync() => server = await TestServer.StartAsync();

    public async ValueTask DisposeAsync()
    {
        http.Dispose();
        await server.DisposeAsync();
    }

    [Fact]
    public async Task Each_hour_begins_with_another_tale_and_so_does_the_same_hour_of_the_next_day()
    {
        var first = new HashSet<string>();
        // The waits add up, so the queue is asked at hours 0, 1, 24 and 48. Add returns false for
        // a tale that has already come first, which makes the assertion fail.
        foreach (var wait in (int[])[0, 1, 23, 24])
        {
            server.Clock.Advance(TimeSpan.FromHours(wait));
            Assert.True(first.Add(await First()));
        }

        async Task<string> First() => $"{(await Ask("/api/runtime/queue", """{"adUnits":["banner"]}"""))["queues"]![0]!["queue"]![0]!["productId"]}";
    }

    [Fact]
    public async Task The_second_queue_speaks_its_own_language_and_hears_what_was_seen()
    {
        var answer = await Ask("/api/queue", """{"app_id":"ostrel","ad_units":["rewarded","banner","rewarded","unknown"]}""");
        // A unit that is asked for twice is answered once, an unknown one is left out, and the
        // order of the question is kept.
        Assert.Equal(["rewarded", "banner"], answer["ad_units"]!.AsObject().Select(static unit => unit.Key));
        var tale = answer["ad_units"]!["rewarded"]![0]!;
        Assert.Contains("pages", await Read($"{tale["assets"]!["video"]}"));

        // Who presses it is led on.
        using var click = await Get($"{tale["click_url"]}");
        Assert.Equal((HttpStatusCode.Found, $"/Tales/{tale["app_id"]}?lang=English"), (click.StatusCode, $"{click.Headers.Location}"));
        // From here on every request carries the wish not to be tracked; the click must still lead
        // to the same page.
        http.DefaultRequestHeaders.Add("DNT", "1");
        using var shy = await Get($"{tale["click_url"]}");
        Assert.Equal(click.Headers.Location, shy.Headers.Location);
        await Ask("/api/event", $$"""{"event_type":"display","promoted_app_id":"{{tale["app_id"]}}"}""");
        await Ask("/api/event", """{"event_type":"display","promoted_app_id":"nobody's"}""");
        // Split gives one piece more than there are matches, so 2 means that a single tale shows
        // this count. In the same way the 3 below means two heard tales, as the third name belongs
        // to none.
        Assert.Equal(2, (await Read("/Tales")).Split("♥ 2</small>").Length);
        Assert.DoesNotContain("count=", await Read("/Tales"), StringComparison.Ordinal);
        Assert.Contains("count=", await Read("/Tales?heard="), StringComparison.Ordinal);
        Assert.Equal(3, (await Read("/Tales?heard=02-mayors-hat,nobody's,05-rustalot-bath")).Split("class=\"heard\"").Length);

        // It tells how the game's story goes on.
        Assert.DoesNotContain("12-night-light", await Read("/Tales"), StringComparison.Ordinal);
    }

    [Fact]
    public async Task Tales_are_told_in_the_players_language()
    {
        var offer = (await Ask("/api/network?lang=German", """{"unit":"rewarded"}"""))["tale"]!;
        Assert.Contains($"{offer["title"]}", (string?)JsonNode.Parse(await Read($"{offer["file"]}"))!["title"]);
        // The page may write the umlaut as an HTML entity, so it is decoded before comparing.
        Assert.Contains("Alle Märchen", WebUtility.HtmlDecode(await Read($"{offer["page"]}")));
        // A language that does not exist, here even a path, falls back to English.
        Assert.Contains("<html lang=\"en\">", await Read("/Tales?lang=../Klingon"));
    }

    /// <summary>Games keep the files by their addresses.</summary>
    [Theory]
    [InlineData("tale.json", "Grandpa", "Grandma")]
    [InlineData("1.svg", "</svg>", "<path/></svg>")]
    [InlineData("tale.json", "\"part\": \"150", "\"part\": \"160")]
    public void An_edited_tale_has_another_address(string file, string old, string edited)
    {
        var tale = Path.Combine(ContentFolder.OfProgram.Root, "Data", "Server", "Tales", "01-long-winter");
        var copy = Directory.CreateDirectory(Path.Combine(server.Folder, "01-long-winter")).FullName;
        foreach (var part in Directory.GetFiles(tale)) File.Copy(part, Path.Combine(copy, Path.GetFileName(part)));
        // The copy lies elsewhere but has the same content, and so the same address: where a tale
        // is kept must not matter.
        Assert.Equal(Address(tale), Address(copy));

        var text = File.ReadAllText(Path.Combine(copy, file));
        // The old text has to occur in the file. If the tale is rewritten and it no longer does,
        // Replace changes nothing and the assertion below fails.
        File.WriteAllText(Path.Combine(copy, file), text.Replace(old, edited, StringComparison.Ordinal));
        Assert.NotEqual(Address(tale), Address(copy));

        static string Address(string folder) => TaleShelf.AddressOf(Tale.Read(folder, "English"), ".svg");
    }

    [Fact]
    public async Task The_network_tells_one_after_the_other_and_nothing_too_early()
    {
        var told = new List<string>();
        // Each question names the tale told last, and the hidden one is never to be offered.
        // Eleven different tales come before the first returns at index 11; the thirteenth
        // question goes on into the second round.
        for (var i = 0; i < 13; i++) told.Add($"{(await Ask("/api/network", $$"""{"unit":"rewarded","last":"{{told.LastOrDefault()}}","hidden":["12-night-light"]}"""))["tale"]!["id"]}");
        Assert.Equal((11, told[0]), (told.Distinct().Count(), told[11]));
        Assert.DoesNotContain("12-night-light", told);

        // What was heard comes again when all was heard.
        Assert.Equal("02-mayors-hat", await Next(told.Except(["02-mayors-hat"])));
        Assert.Equal(told[0], await Next(told));

        async Task<string> Next(IEnumerable<string> heard) => $"{(await Post("/api/network", new { unit = "rewarded", hidden = (string[])["12-night-light"], heard })).Answer!["tale"]!["id"]}";
    }

    /// <summary>
    /// The moods differ in what is missing. "empty" has no tale but would allow one, "capped" has a
    /// tale but allows none in the hour, and "failing" has no answer at all, which Post returns as
    /// null.
    /// </summary>
    [Theory]
    [InlineData("empty", 200, false, true)]
    [InlineData("capped", 200, true, false)]
    [InlineData("failing", 503, false, false)]
    public async Task Testers_can_put_it_out_of_temper(string mood, int status, bool hasTale, bool mayShow)
    {
        var (code, offer) = await Post($"/api/network?mood={mood}", new { unit = "rewarded" });
        Assert.Equal((status, hasTale, mayShow), (code, offer?["tale"] is not null, offer is not null && (int)offer["mostEachHour"]! > 0));
    }

    [Theory]
    [InlineData(4, "Too few pies", 200)]
    [InlineData(4, "\u001b[2J", 200)]
    [InlineData(5, "", 200)]
    [InlineData(6, "", 400)]
    [InlineData(0, "", 400)]
    [InlineData(1, null, 400)]
    public async Task A_player_has_one_opinion_of_the_game(int stars, string? line, int status)
    {
        var player = new TestPlayer(server);
        await player.BootAsync();
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Player", $"{player.Key} {player.Session}");
        // This first opinion is always valid. A good second one has to replace it, and a refused
        // one must leave 3 and "Hm" as they were.
        await Post("/rating", new { stars = 3, line = "Hm" });
        Assert.Equal(status, (await Post("/rating", new { stars, line })).Status);
        await using var store = new SqliteConnection($"Data Source={Path.Combine(server.Folder, "game.db")};Mode=ReadOnly;Pooling=False");
        // QuerySingleAsync throws if there is more than one row, so it also proves that the second
        // opinion was not added beside the first. A null line appears only with status 400, where
        // it is not touched.
        Assert.Equal(status == 200 ? (stars, line!.Replace('\u001b', ' ')) : (3, "Hm"), await store.QuerySingleAsync<(int, string)>("SELECT stars, line FROM ratings"));
    }

    /// <summary>
    /// Only for questions that succeed: after a failure the answer is null, and the caller would
    /// stumble over it.
    /// </summary>
    private async Task<JsonNode> Ask(string path, string question) => (await Post(path, JsonNode.Parse(question)!)).Answer!;

    private async Task<(int Status, JsonNode? Answer)> Post(string path, object question)
    {
        using var answer = await http.PostAsJsonAsync(new Uri(server.Address, path), question);
        // The body is read as JSON only after a success, so tests of refusals get the status and
        // null.
        return ((int)answer.StatusCode, answer.IsSuccessStatusCode ? await answer.Content.ReadFromJsonAsync<JsonNode>() : null);
    }

    /// <summary>
    /// Uri puts the server's address before a path but takes a full address as it is, so links from
    /// an answer can be passed in either form.
    /// </summary>
    private Task<HttpResponseMessage> Get(string path) => http.GetAsync(new Uri(server.Address, path));

    private Task<string> Read(string path) => http.GetStringAsync(new Uri(server.Address, path));
}
