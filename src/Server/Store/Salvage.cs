using Dapper;
using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Store;

/// <summary>Carries over what can still be read of a damaged store: one bad page costs only what stands on it.</summary>
internal static class Salvage
{
    /// <returns>The rows that were saved.</returns>
    public static int CarryOver(string damaged, SqliteConnection store)
    {
        try
        {
            using var source = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = damaged, Pooling = false }.ToString());
            source.Open();
            var saved = Schema.Tables(store).Sum(table => CarryOver(source, store, table));
            store.Execute(Schema.CountMembers);
            return saved;
        }
        catch (SqliteException)
        {
            return 0;
        }
    }

    private static int CarryOver(SqliteConnection source, SqliteConnection store, string table)
    {
        string[] columns;
        try
        {
            string[] known = [.. Columns(source)];
            columns = [.. Columns(store).Where(known.Contains)];
        }
        catch (SqliteException)
        {
            return 0;
        }

        // Along the table from both of its ends, each time as far as it can be read.
        var key = string.Join(", ", store.Query<string>("SELECT name FROM pragma_table_info(@table) WHERE pk > 0 ORDER BY pk", new { table }).DefaultIfEmpty("rowid"));
        return Copy(key) + Copy(key.Replace(",", " DESC,", StringComparison.Ordinal) + " DESC");

        IEnumerable<string> Columns(SqliteConnection side) => side.Query<string>("SELECT name FROM pragma_table_info(@table)", new { table });

        int Copy(string order)
        {
            var copied = 0;
            using var transaction = store.BeginTransaction();
            using var write = store.CreateCommand();
            write.CommandText = $"INSERT OR IGNORE INTO {table} ({string.Join(", ", columns)}) VALUES ({string.Join(", ", columns.Select((_, i) => $"@{i}"))})";
            try
            {
                using var read = source.CreateCommand();
                read.CommandText = $"SELECT {string.Join(", ", columns)} FROM {table} ORDER BY {order}";
                using var rows = read.ExecuteReader();
                while (rows.Read())
                {
                    write.Parameters.Clear();
                    for (var i = 0; i < columns.Length; i++) write.Parameters.AddWithValue($"@{i}", rows.GetValue(i));
                    copied += write.ExecuteNonQuery();
                }
            }
            catch (SqliteException)
            {
                // The damage begins here, or a row on its edge is none any more.
            }
            transaction.Commit();
            return copied;
        }
    }
}
