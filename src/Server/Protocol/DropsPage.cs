/*
 * Answers a browser's request with an HTML page that lists each kind of slot chest with its cards,
 * coins and gems for one player. Answer gets that player from the store, Describe turns him and
 * the world's chests into JSON, and this takes the place of the example data in the page's
 * template. Nothing is written to the store here.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Dapper;
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Protocol;

/// <summary>Says in the browser what a player's chests hold, and how likely: "/drops/?ID&amp;language=German". It asks the rules that fill them.</summary>
internal sealed partial class DropsPage(GameStore store, World world, Pages pages, TimeProvider clock) : IService
{
    /// <summary>
    /// Read at the first request and then kept, so a changed template shows only after a restart; a
    /// failed read is kept too.
    /// </summary>
    private readonly Lazy<string> page = new(() => pages.Read("drops"));

    public string Prefix => "/drops/";

    public async Task<Reply> Answer(Call call)
    {
        // An ID that is missing, unknown or made up finds no key, so the page then shows the
        // chests of a player who has just begun.
        var player = await call.InTurn(() => store.Read(connection =>
            connection.QuerySingleOrDefault<string>("SELECT key FROM people WHERE id = @id AND NOT made_up", new { id = call.Subject }) is { } key
                ? PlayerFile.Open(connection, key).Read(world, clock.GetUtcNow(), Random.Shared)
                : NewPlayer.Begin("", "", world, clock.GetUtcNow(), Random.Shared)));
        var text = JsonSerializer.Serialize(Describe(player, call["language"] ?? ""));
        // The replacement is a function because a plain string would have signs such as "$1" in
        // the texts taken for group references.
        return Reply.Page(Example().Replace(page.Value, _ => text, 1));
    }

    private JsonObject Describe(Visit player, string language)
    {
        return new()
        {
            ["lang"] = Text("STR_LANGUAGE_CODE"),
            ["title"] = Text("STR_DROPS_TITLE"),
            ["keeper"] = Text("STR_DROPS_KEEPER"),
            ["always"] = Text("STR_DROPS_ALWAYS"),
            ["chance"] = Text("STR_DROPS_CHANCE"),
            ["packs"] = Text("STR_DROPS_PACKS"),
            ["kinds"] = new JsonObject(Rarities.All.Select(rarity => KeyValuePair.Create<string, JsonNode?>(rarity.ToLowerInvariant(), Text($"STR_{rarity.ToUpperInvariant()}")))),
            ["chests"] = new JsonArray([.. world.Data.SlotChestProgression.Keys.Select(player.ScaledChest).Select(Describe)]),
        };

        JsonObject Describe(SlotChestDefinition chest)
        {
            // Least, most and likelihood, in this order; 0.33333 becomes 0.3333, and anything
            // below 0.00005 becomes 0.
            var cards = player.ChancesOf(chest).Select(static chance => KeyValuePair.Create<string, JsonNode?>(
                chance.Key.ToLowerInvariant(), new JsonArray(chance.Value.Least, chance.Value.Most, Math.Round(chance.Value.Likelihood, 4))));
            var row = new JsonObject { ["name"] = Text(chest.Name), ["picture"] = chest.ChestType, ["cards"] = new JsonObject(cards) };
            // Without coins the member is missing, not zero, and the page's script must allow for
            // that.
            if (chest.MaxSC > 0)
                row["coins"] = new JsonArray(chest.MinSC, chest.MaxSC);
            if (chest.MaxHC > 0)
                row["gems"] = new JsonArray(chest.MinHC, chest.MaxHC);
            return row;
        }

        string Text(string key) => world.Texts.Find(key, language) ?? "";
    }

    /// <summary>What stands in the page to show it without a server.</summary>
    [GeneratedRegex(@"/\*page\*/.*?/\*end\*/", RegexOptions.Singleline)]
    private static partial Regex Example();
}
