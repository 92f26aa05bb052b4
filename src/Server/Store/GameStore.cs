using Dapper;
using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Store;

/// <summary>
/// The server's memory: one SQLite file. Nothing is cached beside it, so what a committed transaction says is all
/// there is, and a batch that fails leaves no trace.
/// </summary>
internal sealed class GameStore : IDisposable
{
    private const int NotADatabase = 26;
    private const int Corrupt = 11;

    private readonly SqliteConnection connection;
    private readonly Lock turn = new();

    private GameStore(SqliteConnection connection) => this.connection = connection;

    public static GameStore Open(string folder, ILogger log)
    {
        var path = Path.Combine(folder, "game.db");
        try
        {
            return new GameStore(Connect(path));
        }
        catch (SqliteException error) when (error.SqliteErrorCode is NotADatabase or Corrupt)
        {
            var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMddHHmmssfff}";
            foreach (var suffix in (string[])["", "-wal", "-shm"])
            {
                if (File.Exists(path + suffix))
                    File.Move(path + suffix, aside + suffix);
            }
            log.LogError("The game's store could not be read ({Error}); it was set aside as {Aside} and a new one begun",
                error.Message, aside);
            return new GameStore(Connect(path));
        }
    }

    /// <summary>Runs <paramref name="work"/> alone and whole: all of it is kept, or after an exception or the answer null none.</summary>
    public T? Transact<T>(Func<SqliteConnection, T?> work) where T : class
    {
        lock (turn)
        {
            using var transaction = connection.BeginTransaction(deferred: false);
            var result = work(connection);
            if (result is not null)
                transaction.Commit();
            return result;
        }
    }

    public T Read<T>(Func<SqliteConnection, T> question)
    {
        lock (turn)
            return question(connection);
    }

    public void Dispose()
    {
        lock (turn)
            connection.Dispose();
    }

    private static SqliteConnection Connect(string path)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = path,
            Pooling = false,
            DefaultTimeout = 30,
        }.ToString());
        try
        {
            connection.Open();
            // A write-ahead log outlives the process at any moment; only a power cut can take the last instant.
            connection.Execute("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
            if (connection.ExecuteScalar<string>("PRAGMA quick_check(1)") is var verdict && verdict != "ok")
                throw new SqliteException(verdict, Corrupt);
            Schema.Upgrade(connection);
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }
}
