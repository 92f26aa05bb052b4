using System.Text.Json.Nodes;

namespace Ostrel.Server.Tales;

/// <summary>The first queue: for every form in which a tale appears, the tales with their files, where they lead, and what to call when one was seen or clicked.</summary>
internal sealed class TaleQueue(TaleShelf shelf)
{
    /// <summary>By the unit that shows it: the formats in which a tale is offered, and the file of each.</summary>
    private static readonly Dictionary<string, (string Format, string Ending)[]> Units = new()
    {
        ["rewarded"] = [("htmlRewardedFormatLandscape", ""), ("videoRewardedFormatLandscape", ".json")],
        ["interstitial"] = [("htmlInterstitialFormatLandscape", ""), ("videoInterstitialFormatLandscape", ".json")],
        ["embedded"] = [("hdEmbeddedFormat", ".json")],
        ["banner"] = [("hdBannerFormat", ".svg")],
        ["interactiveIcons"] = [("bigInteractiveIconsFormat", ".svg")],
    };

    public static JsonObject Answer(JsonObject query, IEnumerable<Tale> tales) => new()
    {
        ["productId"] = $"{query["productId"]}",
        ["queues"] = new JsonArray([.. Asked(query).Where(Units.ContainsKey).Select(unit => new JsonObject
        {
            ["adUnit"] = unit,
            ["queue"] = new JsonArray([.. tales.Select(tale => Describe(tale, unit))]),
        })]),
    };

    /// <summary>The page with all tales, and where each of them leads.</summary>
    public JsonObject AnswerMoreGames(string? language) => new()
    {
        ["htmlUrl"] = $"{TaleShelf.Folder.TrimEnd('/')}?lang={language}",
        ["clickTargets"] = new JsonObject(shelf.Row(language).Select(static tale => KeyValuePair.Create<string, JsonNode?>(tale.Id, Targets(tale)))),
        ["analytics"] = new JsonObject(shelf.Row(language).Select(static tale => KeyValuePair.Create<string, JsonNode?>(tale.Id, Analytics(tale)))),
    };

    private static IEnumerable<string> Asked(JsonObject query) => query["adUnits"] is JsonArray units ? units.Select(static unit => $"{unit}").Distinct() : [];

    private static JsonObject Describe(Tale tale, string unit) => new()
    {
        ["productName"] = tale.Title,
        ["productId"] = tale.Id,
        ["assets"] = new JsonArray([.. Units[unit].Select(file => new JsonObject
        {
            ["url"] = TaleShelf.AddressOf(tale, file.Ending),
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
        ["web"] = new JsonObject { ["url"] = TaleShelf.PageOf(tale) },
        ["googlePlay"] = new JsonObject { ["bundleId"] = tale.Id },
    };

    private static JsonObject Analytics(Tale tale)
    {
        return new() { ["onClick"] = Count("click"), ["onImpression"] = Count("impression") };

        JsonArray Count(string what) => [new JsonObject { ["uri"] = $"{TaleShelf.Folder}{tale.Id}?count={what}", ["method"] = "GET" }];
    }
}
