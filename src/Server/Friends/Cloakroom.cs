using System.Security.Cryptography;
using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Store;

namespace Ostrel.Server.Friends;

/// <summary>Accounts with a name and a password, who is logged in, and the profile that hangs there for each.</summary>
internal sealed class Cloakroom(SqliteConnection store)
{
    private const string Columns = "id, name, player, code, word";
    private const int CodeLength = 10;

    /// <summary>Words that anybody can spell, for invitations that are told: "soup-hat-42".</summary>
    private static readonly string[] Words =
    [
        "acorn", "apple", "badger", "bakery", "barrel", "bear", "bell", "berry", "bird", "boat", "book", "boot", "bridge", "broom", "bucket", "butter",
        "button", "cake", "candle", "carrot", "castle", "cat", "cheese", "cherry", "clock", "cloud", "coat", "cookie", "crown", "cup", "dragon", "drum",
        "duck", "feather", "fish", "flute", "fox", "frog", "garden", "ghost", "goat", "goose", "hammer", "hat", "hen", "honey", "horse", "jam",
        "kettle", "king", "kite", "ladder", "lamp", "lantern", "lemon", "mill", "moon", "moth", "mouse", "nut", "onion", "orange", "owl", "pancake",
        "pepper", "pie", "pig", "pillow", "pirate", "plum", "pocket", "potato", "queen", "rabbit", "rain", "river", "rocket", "salt", "scarf", "sheep",
        "ship", "shoe", "snail", "snow", "sock", "soup", "spoon", "star", "stork", "sugar", "table", "tea", "tiger", "toast", "tower", "turnip",
        "umbrella", "wagon", "waffle", "well", "whale", "wheel", "window", "wizard", "wolf", "wool",
    ];

    /// <summary>Null when the name hangs there already.</summary>
    public long? Open(string name, Password password)
    {
        while (!store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM friends_accounts WHERE tag = @tag)", new { tag = TagOf(name) }))
        {
            // A code or a word that somebody has already makes it try again.
            var made = store.ExecuteScalar<long?>(
                """
                INSERT OR IGNORE INTO friends_accounts (name, tag, salt, rounds, hash, code, word)
                VALUES (@name, @tag, @Salt, @Rounds, @Hash, @code, @word) RETURNING id
                """,
                new { name, tag = TagOf(name), password.Salt, password.Rounds, password.Hash, code = RandomNumberGenerator.GetString(Society.IdLetters, CodeLength), word = NewWord() });
            if (made is not null)
                return made;
        }
        return null;
    }

    public (NamedAccount Account, Password Password)? FindByName(string name) => Find("tag = @tag", new { tag = TagOf(name) }) is { } account
        ? (account, store.QuerySingle<Password>("SELECT salt, rounds, hash FROM friends_accounts WHERE id = @Id", account))
        : null;

    /// <summary>The account that the player is logged into, if it leads to him.</summary>
    public NamedAccount? Of(string player) =>
        Find("player = @player AND EXISTS (SELECT 1 FROM friends_logins WHERE friends_logins.player = @player AND account = id)", new { player });

    /// <summary>The account that leads to the player, logged in or not.</summary>
    public NamedAccount? OwnerOf(string player) => Find("player = @player", new { player });

    public NamedAccount? Find(long id) => Find("id = @id", new { id });

    public NamedAccount? FindByCode(string code) => Find("code = @code", new { code = code.ToUpperInvariant() });

    /// <summary>By the code or the word of its invitation, or by the key of its player.</summary>
    public NamedAccount? FindInviter(string invitation) => FindByCode(invitation) ?? Find("word = @word", new { word = invitation.ToLowerInvariant() }) ?? OwnerOf(invitation);

    /// <summary>The player has said the password.</summary>
    /// <param name="next">He wants another one from now on. It counts when the proof is shown.</param>
    /// <returns>What proves it to the game.</returns>
    public string LogIn(string player, NamedAccount account, Password? next = null)
    {
        var proof = RandomNumberGenerator.GetHexString(32, lowercase: true);
        store.Execute(
            "INSERT OR REPLACE INTO friends_logins (player, account, proof, salt, rounds, hash) VALUES (@player, @Id, @proof, @Salt, @Rounds, @Hash)",
            new { player, account.Id, proof = Seal(proof), next?.Salt, next?.Rounds, next?.Hash });
        return proof;
    }

    public void LogOut(string player) => store.Execute("DELETE FROM friends_logins WHERE player = @player", new { player });

    /// <summary>The account that this player has logged into, if the proof is his.</summary>
    public NamedAccount? Recognise(string player, string proof) =>
        Find("id = (SELECT account FROM friends_logins WHERE friends_logins.player = @player AND proof = @proof)", new { player, proof = Seal(proof) });

    /// <summary>Lets a new password count, if the player has chosen one. Whoever came in with the old one is logged out.</summary>
    public bool ChangePassword(string player, NamedAccount account)
    {
        var values = new { player, account.Id };
        var hasChanged = store.Execute(
            """
            UPDATE friends_accounts SET (salt, rounds, hash) = (SELECT salt, rounds, hash FROM friends_logins WHERE player = @player)
            WHERE id = @Id AND EXISTS (SELECT 1 FROM friends_logins WHERE player = @player AND hash IS NOT NULL)
            """, values) > 0;
        if (hasChanged)
        {
            store.Execute(
                """
                DELETE FROM friends_logins WHERE account = @Id AND player <> @player;
                UPDATE friends_logins SET salt = NULL, rounds = NULL, hash = NULL WHERE player = @player;
                """, values);
        }
        return hasChanged;
    }

    /// <summary>Hangs a profile there, in place of any other.</summary>
    public void Keep(NamedAccount account, string player) => store.Execute("UPDATE friends_accounts SET player = @player WHERE id = @Id", new { account.Id, player });

    /// <summary>The profile is given up.</summary>
    public void Forget(string player)
    {
        LogOut(player);
        store.Execute("UPDATE friends_accounts SET player = NULL WHERE player = @player", new { player });
    }

    /// <summary>The player's game goes on with another profile, and is still logged in there.</summary>
    public void Move(string from, string to) => store.Execute(
        """
        UPDATE OR REPLACE friends_logins SET player = @to WHERE player = @from;
        UPDATE OR REPLACE friends_invited SET player = @to WHERE player = @from;
        """, new { from, to });

    private NamedAccount? Find(string where, object values) => store.QuerySingleOrDefault<NamedAccount>($"SELECT {Columns} FROM friends_accounts WHERE {where}", values);

    /// <summary>Nobody can hang his things beside another's under a name that only looks different.</summary>
    private static string TagOf(string name) => name.ToUpperInvariant();

    private static byte[] Seal(string proof) => SHA256.HashData(Encoding.UTF8.GetBytes(proof));

    private static string NewWord()
    {
        var words = Words.ToArray();
        RandomNumberGenerator.Shuffle<string>(words);
        return $"{words[0]}-{words[1]}-{RandomNumberGenerator.GetInt32(10, 100)}";
    }
}
