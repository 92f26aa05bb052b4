/*
 * Answers which tales each asked unit can show, and takes in reports of what was displayed. Answer
 * looks the units up in a fixed table and has Describe write an entry for each tale; Receive
 * passes displays on to the shelf's count.
 */
using System.Text.Json.Nodes;

namespace Ostrel.Server.Tales;

/// <summary>The second queue, by a protocol of its own: clicks lead on by themselves, and what was seen is posted as an event.</summary>
internal static class JolkQueue
{
    /// <summary>
    /// Names become keys of one JSON object in Describe, so they must differ within a unit.
    /// </summary>
    private static readonly Dictionary<string, (string Name, string Ending)[]> Units = new()
    {
        ["banner"] = [("standard", ".svg"), ("ipad", ".svg")],
        ["video"] = [("video", ".json")],
        ["interstitial"] = [("html", ""), ("video", ".json")],
        ["rewarded"] = [("html", ""), ("video", ".json")],
    };

    /// <summary>
    /// Grouping folds repeated units into one, as a key may stand only once; unknown units drop
    /// out, and a missing list gives an empty object.
    /// </summary>
    public static JsonObject Answer(JsonObject query, IEnumerable<Tale> tales) => new()
    {
        ["app"] = $"{query["app_id"]}",
        ["ad_units"] = new JsonObject(from unit in query["ad_units"] as JsonArray ?? []
                                      let name = $"{unit}"
                                      where Units.ContainsKey(name)
                                      group name by name into asked
                                      select KeyValuePair.Create<string, JsonNode?>(asked.Key, new JsonArray([.. tales.Select(tale => Describe(tale, asked.Key))]))),
    };

    public static JsonObject Receive(JsonObject report, TaleShelf shelf)
    {
        if ($"{report["event_type"]}" == "display") shelf.Count($"{report["promoted_app_id"]}");
        return [];
    }

    /// <summary>
    /// The click address is extended with "&amp;", so PageOf has to bring a query already.
    /// </summary>
    private static JsonObject Describe(Tale tale, string unit) => new()
    {
        ["app_id"] = tale.Id,
        ["app_name"] = tale.Title,
        ["app_type"] = "tale",
        ["click_url"] = $"{TaleShelf.PageOf(tale)}&count=click&redirect=true",
        ["impression_url"] = "",
        ["assets"] = new JsonObject(Units[unit].Select(file => KeyValuePair.Create<string, JsonNode?>(file.Name, TaleShelf.AddressOf(tale, file.Ending)))),
    };
}
