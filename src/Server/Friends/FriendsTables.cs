/*
 * Declares the tables behind accounts, logins, friendships, knocks, invitations and letters, as
 * three SQL scripts under the name "friends". Their order matters, since the third adds a column
 * to friends_knocks, which the first creates. Cloakroom works mainly on accounts and logins,
 * Friendships on pairs, knocks, guests and gifts; both write friends_invited. No foreign keys are
 * declared, so whoever removes a row must also see to the rows that point to it.
 */
using Ostrel.Server.Store;

namespace Ostrel.Server.Friends;

/// <summary>What accounts, friends and invitations are kept in.</summary>
internal static class FriendsTables
{
    /// <summary>
    /// Several rules rest on the keys. Accounts 3 and 7 are friends through two rows, (3, 7) and
    /// (7, 3), which are written and deleted together. A player has one login at most, while an
    /// account may have several. UNIQUE lets many accounts have no player, as SQLite doesn't count
    /// NULLs as equal. A knock with away = 1 stays as the memory of a refusal until the two become
    /// friends. The key of friends_guests gives a guest one host for good, and that of
    /// friends_gifts lets INSERT OR IGNORE hand out each task once.
    /// </summary>
    public static Tables All { get; } = new(
        "friends",
        """
        CREATE TABLE friends_accounts (
            id       INTEGER PRIMARY KEY,
            name     TEXT NOT NULL,
            tag      TEXT NOT NULL UNIQUE,          -- the name as it is looked for
            salt     BLOB NOT NULL,
            rounds   INTEGER NOT NULL,
            hash     BLOB NOT NULL,
            player   TEXT UNIQUE,                   -- the profile that it leads to
            code     TEXT NOT NULL UNIQUE,          -- ends the link of its invitation
            word     TEXT NOT NULL UNIQUE           -- the same, to be told and typed
        );

        CREATE TABLE friends_logins (               -- who has said his password lately
            player   TEXT PRIMARY KEY,
            account  INTEGER NOT NULL,
            proof    BLOB NOT NULL,                 -- his game has it, and the server only knows it again
            salt     BLOB,                          -- a new password, which counts as soon as the proof is shown
            rounds   INTEGER,
            hash     BLOB
        ) WITHOUT ROWID;
        CREATE INDEX friends_logins_by_account ON friends_logins (account);

        CREATE TABLE friends_pairs (                -- each friendship twice, once for either
            account  INTEGER NOT NULL,
            friend   INTEGER NOT NULL,
            PRIMARY KEY (account, friend)
        ) WITHOUT ROWID;

        CREATE TABLE friends_knocks (               -- who would like to be let in
            account  INTEGER NOT NULL,
            guest    INTEGER NOT NULL,
            away     INTEGER NOT NULL DEFAULT 0,    -- he was sent away, and need not come again
            PRIMARY KEY (account, guest)
        ) WITHOUT ROWID;

        CREATE TABLE friends_invited (              -- followed an invitation and has no account yet
            player   TEXT PRIMARY KEY,
            invitation TEXT NOT NULL
        ) WITHOUT ROWID;

        CREATE TABLE friends_guests (               -- whose invitation has brought an account: its first friend
            guest    INTEGER PRIMARY KEY,
            host     INTEGER NOT NULL
        );
        CREATE INDEX friends_guests_by_host ON friends_guests (host);

        CREATE TABLE friends_gifts (                -- what both have had for it
            guest    INTEGER NOT NULL,
            task     TEXT NOT NULL,
            PRIMARY KEY (guest, task)
        ) WITHOUT ROWID;

        CREATE TABLE friends_left (                 -- profiles that were given up: only who has address and key finds them
            id       TEXT PRIMARY KEY,
            player   TEXT NOT NULL
        ) WITHOUT ROWID;
        """,
        """
        CREATE TABLE friends_letters (              -- to whoever keeps this server
            id       INTEGER PRIMARY KEY,
            player   TEXT NOT NULL,
            time     INTEGER NOT NULL,
            about    TEXT NOT NULL,
            text     TEXT NOT NULL,
            tag      TEXT NOT NULL                  -- from which game it comes
        );
        """,
        """
        ALTER TABLE friends_knocks ADD COLUMN told INTEGER NOT NULL DEFAULT 0;  -- the host has told him his word
        CREATE INDEX friends_knocks_by_guest ON friends_knocks (guest);
        """);
}
