using System.Security.Cryptography;
using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Store;

/// <summary>A player's way in, and the last batch.</summary>
/// <param name="Key">Names the player, to others too.</param>
/// <param name="Session">A secret that stays, and the number of the session.</param>
internal sealed record Account(string Key, string Session, long Request, byte[]? Batch)
{
    private const int SecretLength = 32;

    public static Account Create() => new(NewKey(), NewKey() + "-0", -1, null);

    /// <summary>The next session ends this one, on whichever device it ran.</summary>
    public Account NextSession() => this with { Session = $"{Session[..SecretLength]}-{int.Parse(Session[(SecretLength + 1)..]) + 1}" };

    /// <summary>Only whoever is told of the new secret can go on.</summary>
    public Account LockOthersOut() => this with { Session = NewKey() + Session[SecretLength..] };

    /// <summary>Whether the session key, old or new, was given to this player.</summary>
    public bool Admits(string sessionKey) => sessionKey.Length > SecretLength && CryptographicOperations.FixedTimeEquals(
        Encoding.UTF8.GetBytes(sessionKey[..SecretLength]), Encoding.UTF8.GetBytes(Session[..SecretLength]));

    private static string NewKey() => RandomNumberGenerator.GetHexString(SecretLength, lowercase: true);
}

internal static class Accounts
{
    /// <summary>Longer answers than games ask for are not kept: everybody can have as many players as he likes.</summary>
    private const int LongestReply = 128 << 10;

    public static Account? FindAccount(this SqliteConnection store, string key) =>
        store.QuerySingleOrDefault<Account>("SELECT key, session, request, batch FROM accounts WHERE key = @key", new { key });

    /// <summary>Whether this very batch has opened a session before.</summary>
    public static bool HasOpened(this SqliteConnection store, Account account, byte[] batch) => store.ExecuteScalar<bool>(
        "SELECT EXISTS (SELECT 1 FROM openings WHERE player = @Key AND batch = @batch)", new { account.Key, batch });

    public static void NoteOpening(this SqliteConnection store, Account account, byte[] batch) =>
        store.Execute("INSERT INTO openings (player, batch) VALUES (@Key, @batch)", new { account.Key, batch });

    /// <summary>What the last batch was answered; null when that was too long to be kept.</summary>
    public static string? LastReply(this SqliteConnection store, Account account) =>
        store.QuerySingle<string?>("SELECT reply FROM accounts WHERE key = @Key", new { account.Key });

    public static void Save(this SqliteConnection store, Account account, string reply) => store.Execute(
        "INSERT INTO accounts (key, session, request, batch, reply) VALUES (@Key, @Session, @Request, @Batch, @reply) "
        + "ON CONFLICT DO UPDATE SET session = @Session, request = @Request, batch = @Batch, reply = @reply",
        new { account.Key, account.Session, account.Request, account.Batch, reply = reply.Length <= LongestReply ? reply : null });
}
