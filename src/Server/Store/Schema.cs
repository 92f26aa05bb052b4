/*
 * Brings a SQLite store to the tables that the rest of the store code queries, and names those
 * tables for copying. The version kept in the database is the number of steps already taken, so
 * the place of a step in the list is its identity. Upgrade compares that number with the list and
 * runs the missing steps in one transaction. Triggers made by the steps then keep the counts in
 * clans and standings as people come, change and go. Salvage copies a damaged store table by table
 * into an upgraded one, and afterwards counts the clans afresh.
 */
using Dapper;
using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Store;

/// <summary>The tables, as the steps that led to them. A step that has shipped is never edited: add the next.</summary>
internal static class Schema
{
    /// <summary>
    /// Counts from nothing instead of adding to what is there, so it may run at any time and again.
    /// A clan whose people have 100 and 250 trophies gets 2 members and 350 trophies; one without
    /// people gets 0 and 0, as COALESCE replaces the NULL that SUM gives for no rows, which the
    /// column would refuse. Salvage needs it because copied clans bring their old counts, though
    /// some of their people may be lost. It is also part of a step below: an edit here edits that
    /// step, and it may name only columns that exist by then.
    /// </summary>
    public const string CountMembers =
        """
        UPDATE clans SET
            members = (SELECT COUNT(*) FROM people WHERE clan = clans.key),
            trophies = (SELECT COALESCE(SUM(people.trophies), 0) FROM people WHERE clan = clans.key);
        """;

    /// <summary>
    /// New steps go at the end: one put in between would be skipped by stores already past that
    /// place, and would make them repeat its neighbour. Later steps build on earlier ones, as
    /// renaming a column of intentions needs the step that made the table. Where counts are kept by
    /// triggers, they are first filled from people and the triggers made afterwards, so nobody is
    /// counted twice. In member_changes a NULL clan matches no key, so joining only adds and
    /// leaving only subtracts. In standings a row may stay behind with 0 people.
    /// </summary>
    private static readonly string[] Steps =
    [
        """
        CREATE TABLE accounts (          -- who plays here, and the last batch with its whole reply
            key      TEXT PRIMARY KEY,
            session  TEXT NOT NULL,
            request  INTEGER NOT NULL DEFAULT -1,
            batch    BLOB,
            reply    TEXT
        ) WITHOUT ROWID;

        CREATE TABLE sections (          -- profiles, one row per section
            player   TEXT NOT NULL,
            name     TEXT NOT NULL,
            json     TEXT NOT NULL,
            unsent   INTEGER NOT NULL DEFAULT 0,  -- changed while its player was away
            PRIMARY KEY (player, name)
        ) WITHOUT ROWID;

        CREATE TABLE people (            -- what everyone may see of a player, real or made up
            key      TEXT PRIMARY KEY,
            id       TEXT NOT NULL UNIQUE,
            nick     TEXT NOT NULL,
            level    INTEGER NOT NULL,
            trophies INTEGER NOT NULL,
            power    INTEGER NOT NULL,
            clan     TEXT,
            joined   INTEGER NOT NULL DEFAULT 0,
            seen     INTEGER NOT NULL,
            made_up  INTEGER NOT NULL,
            record   TEXT NOT NULL
        ) WITHOUT ROWID;
        CREATE INDEX people_by_trophies ON people (trophies);
        CREATE INDEX people_by_power ON people (power);
        CREATE INDEX people_by_clan ON people (clan) WHERE clan IS NOT NULL;

        CREATE TABLE ledger (            -- every coin, gem, card and point that came or went
            id       INTEGER PRIMARY KEY,
            player   TEXT NOT NULL,
            time     INTEGER NOT NULL,
            reason   TEXT NOT NULL,
            item     TEXT NOT NULL,
            amount   INTEGER NOT NULL
        );
        CREATE INDEX ledger_by_player ON ledger (player, item);
        """,
        """
        CREATE TABLE town (              -- how far the life of the made-up players has been told
            lived    INTEGER NOT NULL
        );
        """,
        """
        CREATE TABLE clans (
            key         TEXT PRIMARY KEY,
            name        TEXT NOT NULL UNIQUE COLLATE NOCASE,
            icon        TEXT NOT NULL,
            country     TEXT,
            description TEXT NOT NULL,
            password    TEXT,
            leader      TEXT NOT NULL,
            changed     INTEGER NOT NULL     -- moves with every change of the chat
        ) WITHOUT ROWID;

        CREATE TABLE clan_bans (
            clan        TEXT NOT NULL,
            player      TEXT NOT NULL,
            PRIMARY KEY (clan, player)
        ) WITHOUT ROWID;

        CREATE TABLE chat (
            clan        TEXT NOT NULL,
            number      INTEGER NOT NULL,
            sender      TEXT,
            name        TEXT,
            created     INTEGER NOT NULL,
            type        TEXT NOT NULL,
            payload     TEXT NOT NULL,
            PRIMARY KEY (clan, number)
        ) WITHOUT ROWID;

        CREATE TABLE clan_chests (       -- what each member has added to the clan's chest of a week
            clan        TEXT NOT NULL,
            start       INTEGER NOT NULL,
            player      TEXT NOT NULL,
            victories   INTEGER NOT NULL,
            claimed     INTEGER NOT NULL DEFAULT 0,
            PRIMARY KEY (clan, start, player)
        ) WITHOUT ROWID;

        CREATE TABLE event_scores (
            event       TEXT NOT NULL,
            start       INTEGER NOT NULL,
            player      TEXT NOT NULL,
            points      INTEGER NOT NULL,
            PRIMARY KEY (event, start, player)
        ) WITHOUT ROWID;
        """,
        """
        CREATE TABLE openings (          -- every batch that has opened a session: none of them opens another
            player      TEXT NOT NULL,
            batch       BLOB NOT NULL,
            PRIMARY KEY (player, batch)
        ) WITHOUT ROWID;

        CREATE INDEX people_by_kind ON people (made_up, trophies);
        CREATE INDEX event_scores_by_points ON event_scores (event, start, points);

        -- Clans are compared by their members, who need not be counted for it each time.
        ALTER TABLE clans ADD COLUMN members INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE clans ADD COLUMN trophies INTEGER NOT NULL DEFAULT 0;
        """ + CountMembers + """

        CREATE INDEX clans_by_trophies ON clans (trophies);
        CREATE TRIGGER member_comes AFTER INSERT ON people WHEN new.clan IS NOT NULL BEGIN
            UPDATE clans SET members = members + 1, trophies = trophies + new.trophies WHERE key = new.clan;
        END;
        CREATE TRIGGER member_changes AFTER UPDATE OF clan, trophies ON people WHEN old.clan IS NOT new.clan OR old.trophies <> new.trophies BEGIN
            UPDATE clans SET members = members - 1, trophies = trophies - old.trophies WHERE key = old.clan;
            UPDATE clans SET members = members + 1, trophies = trophies + new.trophies WHERE key = new.clan;
        END;
        CREATE TRIGGER member_goes AFTER DELETE ON people WHEN old.clan IS NOT NULL BEGIN
            UPDATE clans SET members = members - 1, trophies = trophies - old.trophies WHERE key = old.clan;
        END;
        """,
        """
        CREATE TABLE standings (         -- how many people have so many trophies: a place is found without counting everybody
            trophies    INTEGER PRIMARY KEY,
            people      INTEGER NOT NULL
        );
        INSERT INTO standings SELECT trophies, COUNT(*) FROM people GROUP BY trophies;
        CREATE TRIGGER person_comes AFTER INSERT ON people BEGIN
            INSERT INTO standings SELECT new.trophies, 0 WHERE NOT EXISTS (SELECT 1 FROM standings WHERE trophies = new.trophies);
            UPDATE standings SET people = people + 1 WHERE trophies = new.trophies;
        END;
        CREATE TRIGGER person_moves AFTER UPDATE OF trophies ON people WHEN old.trophies <> new.trophies BEGIN
            UPDATE standings SET people = people - 1 WHERE trophies = old.trophies;
            INSERT INTO standings SELECT new.trophies, 0 WHERE NOT EXISTS (SELECT 1 FROM standings WHERE trophies = new.trophies);
            UPDATE standings SET people = people + 1 WHERE trophies = new.trophies;
        END;
        CREATE TRIGGER person_goes AFTER DELETE ON people BEGIN
            UPDATE standings SET people = people - 1 WHERE trophies = old.trophies;
        END;
        """,
        """
        CREATE TABLE intentions (        -- what made-up members of clans are about to say, or to give to a request
            id          INTEGER PRIMARY KEY,
            clan        TEXT NOT NULL,
            due         INTEGER NOT NULL,
            person      TEXT NOT NULL,
            text        TEXT,
            request     INTEGER
        );
        CREATE INDEX intentions_by_clan ON intentions (clan, due);
        """,
        """
        CREATE TABLE links (             -- accounts elsewhere that lead to a profile
            account     BLOB PRIMARY KEY,
            kind        TEXT NOT NULL,
            player      TEXT NOT NULL
        ) WITHOUT ROWID;
        CREATE INDEX links_by_player ON links (player, kind);
        """,
        """
        CREATE TABLE service_tables (    -- how many steps have led to each service's own tables
            service     TEXT PRIMARY KEY,
            steps       INTEGER NOT NULL
        ) WITHOUT ROWID;
        """,
        """
        -- Everybody reads what they say in his own language.
        DELETE FROM intentions WHERE text IS NOT NULL;
        ALTER TABLE intentions RENAME COLUMN text TO line;
        """,
        """
        -- What they are about to ask for.
        ALTER TABLE intentions ADD COLUMN card TEXT;
        """,
    ];

    /// <summary>Every table but the one that its triggers count from others, in the order in which they were made.</summary>
    public static IEnumerable<string> Tables(SqliteConnection connection) =>
        connection.Query<string>("SELECT name FROM sqlite_master WHERE type = 'table' AND name <> 'standings' ORDER BY rowid");

    /// <summary>
    /// Takes a store of any earlier version to the newest, an empty one included. Either all
    /// missing steps take effect or none: an exception leaves the transaction uncommitted, and
    /// disposing it rolls everything back. A store of a newer version also gets past the first
    /// check, and is refused below.
    /// </summary>
    public static void Upgrade(SqliteConnection connection)
    {
        // A store in use may be busy for a while; one that is up to date need not wait for it.
        if (Version(connection) == Steps.Length) return;
        // Not deferred, it takes the write lock at once, so two processes that start together
        // upgrade one after the other. Commands created by this connection join the transaction by
        // themselves, hence it is not handed to Dapper.
        using var transaction = connection.BeginTransaction(deferred: false);
        // Read again under the lock, since another process may have upgraded the store while this
        // one waited. With the old number the steps would run twice, and creating a table that
        // exists fails.
        var version = Version(connection);
        // Steps lead only forward, so there is no way back from a schema that this program does
        // not know.
        if (version > Steps.Length)
            throw new InvalidOperationException($"The game's store was written by a newer version (schema {version}, known {Steps.Length}).");
        // If both are equal now, another process has done the work, and an empty transaction is
        // committed.
        if (version < Steps.Length)
        {
            // A store at version 8 skips eight steps and goes on with the ninth, which renames
            // text to line. Each step is a batch of statements run in one call.
            foreach (var step in Steps.Skip(version))
                connection.Execute(step);
            connection.Execute($"PRAGMA user_version = {Steps.Length}");
        }
        // Until here other connections see the old tables and the old version.
        transaction.Commit();
    }

    /// <summary>
    /// SQLite keeps this number in the database's header and starts it at 0, so a new store runs
    /// through the whole list.
    /// </summary>
    private static int Version(SqliteConnection connection) => connection.ExecuteScalar<int>("PRAGMA user_version");
}
