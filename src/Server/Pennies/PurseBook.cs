/*
 * Keeps the purses and purchases of one player in SQLite, over a connection that the caller lends.
 * The store loads the purse, changes it in memory and saves it at the end, while purchases are
 * written at once. A purchase is added as waiting and later marked as received; its row stays, so
 * that its id remains known.
 */
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Store;

namespace Ostrel.Server.Pennies;

/// <summary>All purses, and everything that was ever bought from them.</summary>
internal sealed class PurseBook(SqliteConnection store, string player)
{
    /// <summary>
    /// The key of a purchase holds the player as well, so two players may use the same order id,
    /// but one player cannot use it twice.
    /// </summary>
    public static readonly Tables Tables = new(
        "pennies",
        """
        CREATE TABLE pennies_purses (
            player       TEXT PRIMARY KEY,
            pennies      INTEGER NOT NULL,
            firstSunday  INTEGER NOT NULL,
            lastSunday   INTEGER NOT NULL,
            letters      INTEGER NOT NULL,
            subscription TEXT,
            monthBegins  INTEGER NOT NULL,
            monthEnds    INTEGER NOT NULL,
            renews       INTEGER NOT NULL
        ) WITHOUT ROWID;

        CREATE TABLE pennies_purchases (
            player       TEXT NOT NULL,
            id           TEXT NOT NULL,      -- of the buyer's order
            ware         TEXT NOT NULL,
            pennies      INTEGER NOT NULL,
            time         INTEGER NOT NULL,
            monthEnds    INTEGER,            -- of a subscription's month
            renewal      INTEGER NOT NULL,
            received     INTEGER NOT NULL DEFAULT 0,
            PRIMARY KEY (player, id)
        ) WITHOUT ROWID;
        """);

    /// <summary>Null for a player who has none yet.</summary>
    public Purse? FindPurse() => store.QuerySingleOrDefault<Purse>("SELECT * FROM pennies_purses WHERE player = @player", new { player });

    /// <summary>
    /// REPLACE puts a whole new row in place of the old one, so a new column must be named here
    /// too, or each save would drop its value.
    /// </summary>
    public void Save(Purse purse) => store.Execute(
        """
        INSERT OR REPLACE INTO pennies_purses (player, pennies, firstSunday, lastSunday, letters, subscription, monthBegins, monthEnds, renews)
        VALUES (@Player, @Pennies, @FirstSunday, @LastSunday, @Letters, @Subscription, @MonthBegins, @MonthEnds, @Renews)
        """,
        purse);

    /// <summary>What is paid and has not reached the player, the oldest first.</summary>
    public List<Purchase> Waiting() => store.Query<Purchase>("SELECT * FROM pennies_purchases WHERE player = @player AND received = 0 ORDER BY time", new { player }).AsList();

    /// <summary>
    /// Received purchases count as well, and so does one added earlier in the same transaction.
    /// </summary>
    public bool HasEverBought() => store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM pennies_purchases WHERE player = @player)", new { player });

    /// <summary>
    /// Asked before an order is carried out: a repeated order finds its row, received or not, and
    /// is not paid again.
    /// </summary>
    public bool Knows(string purchase) => store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM pennies_purchases WHERE player = @player AND id = @purchase)", new { player, purchase });

    /// <summary>
    /// Leaves out the received column, whose default of 0 makes the purchase waiting. An id that
    /// the player has used before breaks the primary key and throws.
    /// </summary>
    public void Add(Purchase purchase) => store.Execute(
        "INSERT INTO pennies_purchases (player, id, ware, pennies, time, monthEnds, renewal) VALUES (@player, @Id, @Ware, @Pennies, @Time, @MonthEnds, @Renewal)",
        new { player, purchase.Id, purchase.Ware, purchase.Pennies, purchase.Time, purchase.MonthEnds, purchase.Renewal });

    /// <summary>The player may name as many as he likes: they are one value of the query.</summary>
    public void NoteReceived(IEnumerable<string> purchases) => store.Execute(
        "UPDATE pennies_purchases SET received = 1 WHERE player = @player AND id IN (SELECT value FROM json_each(@purchases))",
        new { player, purchases = JsonSerializer.Serialize(purchases) });
}

/// <summary>
/// Dapper fills the properties from columns of the same name.
/// </summary>
internal sealed record Purchase
{
    public required string Id { get; init; }
    public required string Ware { get; init; }
    /// <summary>
    /// The price as it was paid; a refund gives back this sum, whatever the price list says by
    /// then.
    /// </summary>
    public required int Pennies { get; init; }
    public required long Time { get; init; }
    public long? MonthEnds { get; init; }
    public bool Renewal { get; init; }
}
