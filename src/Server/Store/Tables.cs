using Dapper;
using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Store;

/// <summary>
/// What a service keeps in the game's file, as the steps that led to it. A step that has shipped is never edited: add the next.
/// </summary>
/// <param name="service">Its tables are named after it, such as "pennies" and "pennies_bought".</param>
internal sealed class Tables(string service, params string[] steps)
{
    public void Upgrade(SqliteConnection connection)
    {
        if (Known(connection) == steps.Length) return;
        using var transaction = connection.BeginTransaction(deferred: false);
        var known = Known(connection);
        if (known > steps.Length)
            throw new InvalidOperationException($"The tables of {service} were written by a newer version (step {known}, known {steps.Length}).");
        foreach (var step in steps.Skip(known))
            connection.Execute(step);
        connection.Execute("INSERT INTO service_tables (service, steps) VALUES (@service, @Length) ON CONFLICT DO UPDATE SET steps = @Length", new { service, steps.Length });
        transaction.Commit();
    }

    private int Known(SqliteConnection connection) =>
        connection.ExecuteScalar<int>("SELECT COALESCE(MAX(steps), 0) FROM service_tables WHERE service = @service", new { service });
}
