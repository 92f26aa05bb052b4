using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Text;
using System.Text.Json.Nodes;

namespace Ostrel.Server.Tales;

/// <summary>All tales: the queues in which the game shows them, what it downloads of them, and their pages in the browser.</summary>
public sealed class TaleShelf
{
    private const string Folder = "/Tales/";

    /// <summary>By the unit that shows it: the formats in which a tale is offered, and the file of each.</summary>
    private static readonly Dictionary<string, (string Format, string Ending)[]> Units = new()
    {
        ["rewarded"] = [("htmlRewardedFormatLandscape", ""), ("videoRewardedFormatLandscape", ".json")],
        ["interstitial"] = [("htmlInterstitialFormatLandscape", ""), ("videoInterstitialFormatLandscape", ".json")],
        ["embedded"] = [("hdEmbeddedFormat", ".svg")],
        ["banner"] = [("hdBannerFormat", ".svg")],
        ["interactiveIcons"] = [("bigInteractiveIconsFormat", ".svg")],
    };

    private readonly Tale[] tales;
    private readonly TimeProvider clock;
    private readonly Func<string, string>? draw;
    private readonly ConcurrentDictionary<string, int> counts = new();

    /// <param name="contentFolder">Has the tales.</param>
    /// <param name="clock">Tells the day.</param>
    /// <param name="draw">Turns a drawing into one that browsers show.</param>
    /// <exception cref="InvalidDataException">A tale is incomplete.</exception>
    public TaleShelf(string contentFolder, TimeProvider clock, Func<string, string>? draw = null)
    {
        (this.clock, this.draw) = (clock, draw);
        var folder = Path.Combine(contentFolder, "Data", "Server", "Tales");
        tales = Directory.Exists(folder) ? [.. Directory.GetDirectories(folder).Order(StringComparer.Ordinal).Select(Tale.Read)] : [];
    }

    /// <summary>How often something was done with a tale: "impression" or "click".</summary>
    public int CountOf(string what, string tale) => counts.GetValueOrDefault($"{what} {tale}");

    /// <summary>The tales for every unit that is asked for. Each hour begins with another one, so that a short visit does too.</summary>
    public byte[] AnswerQueue(JsonNode query)
    {
        var first = tales.Length == 0 ? 0 : (int)(clock.GetUtcNow().ToUnixTimeSeconds() / 3600 % tales.Length);
        Tale[] order = [.. tales[first..], .. tales[..first]];
        return Write(new JsonObject
        {
            ["productId"] = $"{query["productId"]}",
            ["queues"] = new JsonArray([.. Asked(query).Where(Units.ContainsKey).Select(unit => new JsonObject
            {
                ["adUnit"] = unit,
                ["queue"] = new JsonArray([.. order.Select(tale => Describe(tale, unit))]),
            })]),
        });
    }

    /// <summary>The page with all tales, and where each of them leads.</summary>
    public byte[] AnswerMoreGames() => Write(new JsonObject
    {
        ["htmlUrl"] = Folder.TrimEnd('/'),
        ["clickTargets"] = new JsonObject(tales.Select(static tale => KeyValuePair.Create<string, JsonNode?>(tale.Id, Targets(tale)))),
        ["analytics"] = new JsonObject(tales.Select(static tale => KeyValuePair.Create<string, JsonNode?>(tale.Id, Analytics(tale)))),
    });

    /// <param name="path">"" for all tales, "one-curtain" for the page of one, with ".json" or ".svg" for what the game shows, "one-curtain/poster" and "one-curtain/1" for the page's pictures.</param>
    /// <param name="counted">What the game reports with its visit.</param>
    public (string Type, byte[] Body) Answer(string path, string? counted)
    {
        if (path.Length == 0)
            return Html("Tales from Ostrel", $"<div class=\"shelf\">{string.Concat(tales.Select(tale => $"<a href=\"{Folder}{tale.Id}\">{Picture(tale, "poster")}{Text(tale.Title)}</a>"))}</div>");
        if (path.Split('/') is [var owner, var picture]) return ("image/svg+xml", Encoding.UTF8.GetBytes(Draw(owner, picture)));
        var (id, ending) = (Path.GetFileNameWithoutExtension(path), Path.GetExtension(path));
        if (Array.Find(tales, tale => tale.Id == id) is not { } found) throw new BadHttpRequestException("Nobody tells this tale.", StatusCodes.Status404NotFound);
        if (counted is "impression" or "click")
        {
            counts.AddOrUpdate($"{counted} {id}", 1, static (_, count) => count + 1);
            return ("text/plain", []);
        }

        return ending switch
        {
            ".json" => ("application/json; charset=utf-8", Encoding.UTF8.GetBytes(found.Document)),
            ".svg" => ("image/svg+xml", Encoding.UTF8.GetBytes(found.Poster)),
            _ => Html(found.Title, $"""
                {Picture(found, "1")}
                {string.Concat(found.Story.Select(static paragraph => $"<p>{Text(paragraph)}</p>"))}
                {Picture(found, $"{found.Drawings.Count}")}
                <p class="more"><a href="{Folder}">All tales</a></p>
                """),
        };
    }

    private string Picture(Tale tale, string name) => draw is null ? "" : $"<img src=\"{Folder}{tale.Id}/{name}\" alt=\"\">";

    private string Draw(string id, string name)
    {
        var tale = Array.Find(tales, tale => tale.Id == id);
        var drawing = name == "poster" ? tale?.Poster : int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var page) ? tale?.Drawings.ElementAtOrDefault(page - 1) : null;
        return draw is null || drawing is null ? throw new BadHttpRequestException("There is no such picture.", StatusCodes.Status404NotFound) : draw(drawing);
    }

    private static IEnumerable<string> Asked(JsonNode query) => query["adUnits"] is JsonArray units ? units.Select(static unit => $"{unit}").Distinct() : [];

    private static JsonObject Describe(Tale tale, string unit) => new()
    {
        ["productName"] = tale.Title,
        ["productId"] = tale.Id,
        ["assets"] = new JsonArray([.. Units[unit].Select(file => new JsonObject
        {
            ["url"] = Folder + tale.Id + file.Ending,
            ["adUnitFormat"] = file.Format,
            ["assetId"] = tale.Id,
            ["originalName"] = tale.Id + file.Ending,
            ["size"] = $"{(file.Ending == ".json" ? tale.Document : tale.Poster).Length}",
        })]),
        ["clickTargets"] = Targets(tale),
        ["analytics"] = Analytics(tale),
    };

    private static JsonObject Targets(Tale tale) => new()
    {
        ["web"] = new JsonObject { ["url"] = Folder + tale.Id },
        ["googlePlay"] = new JsonObject { ["bundleId"] = tale.Id },
    };

    private static JsonObject Analytics(Tale tale)
    {
        return new() { ["onClick"] = Count("click"), ["onImpression"] = Count("impression") };

        JsonArray Count(string what) => [new JsonObject { ["uri"] = $"{Folder}{tale.Id}?count={what}", ["method"] = "GET" }];
    }

    private static byte[] Write(JsonObject answer) => Encoding.UTF8.GetBytes(answer.ToJsonString());

    private static string Text(string text) => WebUtility.HtmlEncode(text);

    private static (string, byte[]) Html(string title, string body) => ("text/html; charset=utf-8", Encoding.UTF8.GetBytes($$"""
        <!doctype html>
        <html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>{{Text(title)}}</title>
        <style>
          body { margin: 0; min-height: 100vh; background: linear-gradient(#12386e, #3e78b8 45%, #ffb45a) fixed; font: 21px/1.6 Georgia, serif; color: #2e1a52 }
          main { max-width: 34em; margin: 9vh auto; padding: 1.5em 2em 2em; background: #fff9e8; border: 5px solid #2e1a52; border-radius: 26px; box-shadow: 0 8px 0 #2e1a52 }
          h1 { font: 900 1.7em/1.2 "Open Sans", sans-serif; margin: .2em 0 .6em }
          h1 ~ p:first-of-type::first-letter { font-size: 3em; float: left; line-height: .9; padding-right: .08em; color: #e8503a }
          a { color: #b8432f } .more { text-align: right; font-size: .85em; margin-bottom: 0 }
          img { display: block; width: 100%; border: 4px solid #2e1a52; border-radius: 18px; box-sizing: border-box }
          .shelf { display: grid; grid-template-columns: repeat(auto-fill, minmax(9em, 1fr)); gap: 1.2em; font-size: .9em; line-height: 1.25; text-align: center }
          .shelf a { color: inherit; text-decoration: none } .shelf img { margin-bottom: .4em } .shelf a:hover img { border-color: #e8503a }
          .lamp { display: block; width: 64px; margin: -4.6em auto 0 }
        </style>
        <main><svg class="lamp" viewBox="0 0 64 90" aria-hidden="true"><path d="M32 4v14" stroke="#2e1a52" stroke-width="6" stroke-linecap="round"/><path d="M32 18Q62 44 32 84Q2 44 32 18z" fill="#ffe08a" stroke="#2e1a52" stroke-width="6" stroke-linejoin="round"/><path d="M20 24h24" stroke="#2e1a52" stroke-width="8" stroke-linecap="round"/></svg>
        <h1>{{Text(title)}}</h1>
        {{body}}</main></html>
        """));
}
