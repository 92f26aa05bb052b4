using Dapper;
using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Store;

/// <summary>A player's way in, with the last batch and its reply.</summary>
internal sealed record Account(string Key, string Session, long Request, byte[]? Batch, string? Reply);

internal static class Accounts
{
    public static Account? FindAccount(this SqliteConnection store, string key) =>
        store.QuerySingleOrDefault<Account>("SELECT key, session, request, batch, reply FROM accounts WHERE key = @key", new { key });

    public static void Save(this SqliteConnection store, Account account) => store.Execute(
        "INSERT INTO accounts (key, session, request, batch, reply) VALUES (@Key, @Session, @Request, @Batch, @Reply) "
        + "ON CONFLICT DO UPDATE SET session = @Session, request = @Request, batch = @Batch, reply = @Reply",
        account);
}
