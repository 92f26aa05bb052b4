using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>One player's profile as the store has it, and what became of it since it was opened.</summary>
internal sealed class PlayerFile
{
    private const string Match = "match";
    private const string Memory = "memory";

    /// <summary>The sections under the names that they have on the line.</summary>
    private static readonly JsonPropertyInfo[] Sections = [.. Wire.Replies.GetTypeInfo(typeof(ProfileSections)).Properties];

    private readonly SqliteConnection store;
    private readonly string key;
    private readonly Dictionary<string, Row> rows;

    private PlayerFile(SqliteConnection store, string key, Dictionary<string, Row> rows)
    {
        this.store = store;
        this.key = key;
        this.rows = rows;
    }

    /// <summary>Works out how profiles are written, on another thread; the first time that takes long.</summary>
    public static void WarmUp() => Task.Run(static () => JsonSerializer.Serialize(new ProfileSections(), Wire.Replies));

    public static PlayerFile Open(SqliteConnection store, string key) =>
        new(store, key, store.Query<Row>("SELECT name, json, unsent FROM sections WHERE player = @key", new { key }).ToDictionary(row => row.Name));

    public bool IsNew => rows.Count == 0;

    /// <summary>Whether others see the player differently since the last <see cref="Save(Visit, bool)"/>.</summary>
    public bool LooksDifferent { get; private set; }

    /// <summary>The parts that were damaged or lost when the profile was read: they begin anew, the others stay.</summary>
    public List<string> Unreadable { get; } = [];

    public Visit Read(World world, DateTimeOffset time, Random random)
    {
        var profile = new ProfileSections();
        Visit? beginner = null;
        foreach (var section in Sections)
            section.Set!(profile, Read(section.Name, section.PropertyType) ?? section.Get!((beginner ??= Begin()).Profile));
        var visit = new Visit(key, profile,
            (MatchProfile?)Read(Match, typeof(MatchProfile)) ?? new(), (Memory?)Read(Memory, typeof(Memory)) ?? new(), world, time, random);
        visit.ForgetWhatIsNoMore();
        return visit;

        object? Read(string name, Type type)
        {
            try
            {
                if (rows.TryGetValue(name, out var row) && JsonSerializer.Deserialize(row.Json, type, Wire.Replies) is { } known)
                    return known;
            }
            catch (JsonException)
            {
            }
            Unreadable.Add(name);
            return null;
        }

        // Others know the player by the public id.
        Visit Begin() => NewPlayer.Begin(
            key, store.ExecuteScalar<string>("SELECT id FROM people WHERE key = @key", new { key }) ?? key[..8].ToUpperInvariant(), world, time, random);
    }

    /// <summary>Writes what changed. With <paramref name="sent"/> the player is told of it now, otherwise with the next batch.</summary>
    /// <returns>The sections that the player has to be told of.</returns>
    public ProfileSections Save(Visit visit, bool sent)
    {
        var news = new ProfileSections();
        foreach (var section in Sections)
        {
            var value = section.Get!(visit.Profile);
            var isNews = Save(section.Name, JsonSerializer.Serialize(value, section.PropertyType, Wire.Replies), sent);
            if (isNews || visit.WantsEverything || visit.Awaited.Contains(section.PropertyType))
                section.Set!(news, value);
        }
        Save(Memory, JsonSerializer.Serialize(visit.Memory, Wire.Replies), sent: true);
        // Once a minute they see that he is still here.
        LooksDifferent = Save(Match, JsonSerializer.Serialize(visit.Match, Wire.Replies), sent: true) | visit.Memory.LastSeen == visit.Now
            | news.Units is not null | news.Visual is not null | news.Info is not null | news.LiveOpsEvents is not null;

        var time = visit.Now;
        if (visit.Ledger.Count > 0)
        {
            store.Execute("INSERT INTO ledger (player, time, reason, item, amount) VALUES (@key, @time, @Reason, @Item, @Amount)",
                visit.Ledger.Select(entry => new { key, time, entry.Reason, entry.Item, entry.Amount }));
        }
        return news;
    }

    private bool Save(string name, string json, bool sent)
    {
        var known = rows.GetValueOrDefault(name);
        var changed = known?.Json != json;
        var unseen = changed || known!.Unsent;
        if (changed || unseen && sent)
        {
            store.Execute(
                """
                INSERT INTO sections (player, name, json, unsent) VALUES (@key, @name, @json, @unsent)
                ON CONFLICT DO UPDATE SET json = @json, unsent = @unsent
                """,
                new { key, name, json, unsent = unseen && !sent });
        }
        return unseen;
    }

    private sealed record Row(string Name, string Json, bool Unsent)
    {
        // As SQLite has them.
        public Row(string name, string json, long unsent) : this(name, json, unsent != 0) { }
    }
}
