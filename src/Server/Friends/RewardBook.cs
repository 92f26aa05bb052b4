/*
 * Reads the ledger and answers with the gains of the last 30 days, newest first. One query
 * filters, merges and limits the rows; Reasons then turns the request name in each row into the
 * key of a text. Nothing is written.
 */
using Dapper;
using Ostrel.Server.Protocol;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Friends;

/// <summary>Tells a player what he has received lately, and why.</summary>
internal sealed class RewardBook(GameStore store, TimeProvider clock) : IService
{
    /// <summary>
    /// Counts merged entries, not ledger rows, because the limit applies after the grouping.
    /// </summary>
    private const int MostEntries = 200;
    private static readonly TimeSpan Memory = TimeSpan.FromDays(30);

    /// <summary>By the request that has brought it; whatever else there is was found on the way.</summary>
    private static readonly Dictionary<string, string> Reasons = new()
    {
        ["open_chest"] = "CHEST",
        ["finish_mission"] = "ROAD",
        ["do_mission"] = "ROAD",
        ["finish_map_league"] = "CHAPTER",
        ["finish_pvp_mission"] = "ARENA",
        ["live_battle"] = "ARENA",
        ["finish_event_mission"] = "EVENT",
        ["skip_live_ops_step"] = "EVENT",
        ["claim_live_ops_reward"] = "EVENT",
        ["double_reward"] = "TALE",
        ["claim_quest_reward"] = "QUEST",
        ["inbox"] = "POST",
        ["begin"] = "BEGIN",
        ["claim_clan_chest"] = "CLAN",
        ["donate_cards"] = "GIVING",
        ["consume_promo_code"] = "WORD",
        ["free_item"] = "FREE",
        ["claim_free_gems"] = "FREE",
        ["buy_items"] = "SHOP",
        ["buy_shop_chest"] = "SHOP",
        ["buy_coins"] = "SHOP",
        ["buy_cards_offer"] = "SHOP",
        ["buy_offer"] = "SHOP",
        ["claim_purchase"] = "SHOP",
    };

    public string Prefix => "/rewardlog";

    public async Task<Reply> Answer(Call call)
    {
        var since = (clock.GetUtcNow() - Memory).ToUnixTimeMilliseconds();
        // Cards of all kinds become one "card" entry per moment and reason: 3 of one card and 2 of
        // another from the same chest show as 5. Only positive amounts count, so spending neither
        // shows nor lowers a sum. Sorting by item within a moment keeps the order the same from
        // call to call.
        var rows = await call.InTurn(() => store.Read(connection => connection.Query<(long Time, string Reason, string Item, int Amount)>(
            $"""
            SELECT time, reason, CASE WHEN item LIKE '{LedgerEntry.Card}%' THEN 'card' ELSE item END AS what, SUM(amount) FROM ledger
            WHERE player = @player AND time > @since AND amount > 0 AND (item IN ('{LedgerEntry.Soft}', '{LedgerEntry.Hard}') OR item LIKE '{LedgerEntry.Card}%')
            GROUP BY time, reason, what ORDER BY time DESC, what LIMIT @MostEntries
            """,
            new { player = call.Player(connection), since, MostEntries }).ToList()));
        // "open_chest" becomes STR_LEDGER_CHEST; a reason that Reasons lacks becomes
        // STR_LEDGER_OTHER.
        return Reply.Json(new { entries = rows.Select(static row => new { time = row.Time, item = row.Item, amount = row.Amount, why = "STR_LEDGER_" + Reasons.GetValueOrDefault(row.Reason, "OTHER") }).ToList() });
    }
}
