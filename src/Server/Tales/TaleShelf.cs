using System.Collections.Concurrent;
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
    private readonly ConcurrentDictionary<string, int> counts = new();

    /// <exception cref="InvalidDataException">A tale is incomplete.</exception>
    public TaleShelf(string contentFolder, TimeProvider clock)
    {
        this.clock = clock;
        var folder = Path.Combine(contentFolder, "Data", "Server", "Tales");
        tales = Directory.Exists(folder) ? [.. Directory.GetDirectories(folder).Order(StringComparer.Ordinal).Select(Tale.Read)] : [];
    }

    /// <summary>How often something was done with a tale: "impression" or "click".</summary>
    public int CountOf(string what, string tale) => counts.GetValueOrDefault($"{what} {tale}");

    /// <summary>The tales for every unit that is asked for. Each day begins with another one.</summary>
    public byte[] AnswerQueue(JsonNode query)
    {
        var first = tales.Length == 0 ? 0 : (int)(clock.GetUtcNow().ToUnixTimeSeconds() / 86400 % tales.Length);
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

    /// <param name="path">"" for all tales, "one-curtain" for the page of one, with ".json" or ".svg" for what the game shows.</param>
    /// <param name="counted">What the game reports with its visit.</param>
    public (string Type, byte[] Body) Answer(string path, string? counted)
    {
        if (path.Length == 0) return Html("Tales from Ostrel", string.Concat(tales.Select(static tale => $"<p><a href=\"{Folder}{tale.Id}\">{Text(tale.Title)}</a></p>")));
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
            _ => Html(found.Title, string.Concat(found.Story.Select(static paragraph => $"<p>{Text(paragraph)}</p>")) + $"<p class=\"more\"><a href=\"{Folder}\">All tales</a></p>"),
        };
    }

    private static IEnumerable<string> Asked(JsonNode query) => query["adUnits"] is JsonArray units ? units.Select(static unit => $"{unit}") : [];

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
          body { margin: 0; min-height: 100vh; background: linear-gradient(#12386e, #3e78b8 45%, #ffb45a); font: 21px/1.6 Georgia, serif; color: #2e1a52 }
          main { max-width: 34em; margin: 9vh auto; padding: 1.5em 2em 2em; background: #fff9e8; border: 5px solid #2e1a52; border-radius: 26px; box-shadow: 0 8px 0 #2e1a52 }
          h1 { font: 900 1.7em/1.2 "Open Sans", sans-serif; margin: .2em 0 .6em }
          p:first-of-type::first-letter { font-size: 3em; float: left; line-height: .9; padding-right: .08em; color: #e8503a }
          a { color: #b8432f } .more { text-align: right; font-size: .85em }
          svg { display: block; width: 64px; margin: -4.6em auto 0 }
        </style>
        <main><svg viewBox="0 0 64 90" aria-hidden="true"><path d="M32 4v14" stroke="#2e1a52" stroke-width="6" stroke-linecap="round"/><path d="M32 18Q62 44 32 84Q2 44 32 18z" fill="#ffe08a" stroke="#2e1a52" stroke-width="6" stroke-linejoin="round"/><path d="M20 24h24" stroke="#2e1a52" stroke-width="8" stroke-linecap="round"/></svg>
        <h1>{{Text(title)}}</h1>{{body}}</main></html>
        """));
}
