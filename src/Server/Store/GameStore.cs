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
    private const int NotWritten = 10;
    private const int Full = 13;

    /// <summary>What the store answers to a wrong question, not for want of room or because it is damaged: error, constraint, mismatch, misuse, range.</summary>
    private static readonly int[] Mistakes = [1, 19, 20, 21, 25];

    /// <summary>Of the files that the store consists of.</summary>
    private static readonly string[] Suffixes = ["", "-wal", "-shm"];

    private readonly SqliteConnection connection;

    /// <summary>Whoever waits for his turn holds no thread meanwhile: live battles need them.</summary>
    private readonly SemaphoreSlim turn = new(1);

    /// <summary>Sees what has been kept while others change it, so that whoever only reads need not wait for them.</summary>
    private readonly SqliteConnection reader;

    private readonly SemaphoreSlim readersTurn = new(1);

    private GameStore(SqliteConnection connection)
    {
        this.connection = connection;
        reader = new SqliteConnection(new SqliteConnectionStringBuilder(connection.ConnectionString) { Mode = SqliteOpenMode.ReadOnly }.ToString());
        reader.Open();
    }

    /// <summary>The damaged file that this one replaces, and how many of its rows could be read.</summary>
    public (string OldFile, int Saved)? Damage { get; private init; }

    /// <summary>Whether the store could not be used at the moment, so that the same may succeed later.</summary>
    public static bool HasFailed(Exception error) => error is SqliteException { SqliteErrorCode: var code } && !Mistakes.Contains(code);

    public static bool HasNoRoom(SqliteException error) => error.SqliteErrorCode is NotWritten or Full;

    /// <param name="folder">Where the file lies.</param>
    /// <param name="log">Is told of damage.</param>
    /// <param name="services">What others than the game keep in it.</param>
    public static GameStore Open(string folder, ILogger log, params ReadOnlySpan<Tables> services)
    {
        var path = Path.Combine(folder, "game.db");
        try
        {
            return new GameStore(Connect(path, services));
        }
        catch (SqliteException error) when (error.SqliteErrorCode is NotADatabase or Corrupt)
        {
            var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMddHHmmssfff}";
            foreach (var suffix in Suffixes)
            {
                if (File.Exists(path + suffix))
                    File.Move(path + suffix, aside + suffix);
            }
            var connection = Connect(path, services);
            var saved = Salvage.CarryOver(aside, connection);
            log.LogError("The game's store is damaged ({Error}); it was set aside as {Aside}, and {Saved} rows that could be read went into a new one",
                error.Message, aside, saved);
            return new GameStore(connection) { Damage = (aside, saved) };
        }
    }

    /// <summary>Runs <paramref name="work"/> alone and whole: all of it is kept, or after an exception or the answer null none.</summary>
    public async Task<T?> Transact<T>(Func<SqliteConnection, T?> work) where T : class
    {
        await turn.WaitAsync();
        try
        {
            using var transaction = connection.BeginTransaction(deferred: false);
            var result = work(connection);
            if (result is not null)
                transaction.Commit();
            return result;
        }
        finally
        {
            turn.Release();
        }
    }

    /// <inheritdoc cref="Transact{T}"/>
    public Task Transact(Action<SqliteConnection> work) => Transact(connection =>
    {
        work(connection);
        return this;
    });

    public async Task<T> Read<T>(Func<SqliteConnection, T> question)
    {
        await readersTurn.WaitAsync();
        try
        {
            return question(reader);
        }
        finally
        {
            readersTurn.Release();
        }
    }

    public void Dispose()
    {
        turn.Wait();
        readersTurn.Wait();
        reader.Dispose();
        connection.Dispose();
        readersTurn.Release();
        turn.Release();
    }

    private static SqliteConnection Connect(string path, ReadOnlySpan<Tables> services)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = path,
            Pooling = false,
            DefaultTimeout = 5,
        }.ToString());
        try
        {
            connection.Open();
            // In it stand the keys that every game proves its player with. The files beside it take after it.
            foreach (var suffix in Suffixes)
            {
                if (File.Exists(path + suffix))
                    SafeFile.KeepToUser(path + suffix);
            }
            // A write-ahead log outlives the process at any moment; only a power cut can take the last instant.
            connection.Execute("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;");
            if (connection.ExecuteScalar<string>("PRAGMA quick_check(1)") is var verdict && verdict != "ok")
                throw new SqliteException(verdict, Corrupt);
            Schema.Upgrade(connection);
            foreach (var tables in services)
                tables.Upgrade(connection);
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }
}
