using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Friends;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>A clan as the store has it; its members are people.</summary>
internal sealed record ClanRow(string Key, string Name, string Icon, string? Country, string Description, string? Password, string Leader, long Changed);

/// <summary>Clans with their members, chat and chest.</summary>
internal sealed class Clans(SqliteConnection store, Society society, DateTimeOffset time)
{
    /// <summary>So many messages of each kind are kept: however much is said, whoever asks for cards can be heard, and however many come and go, so can all others.</summary>
    private const int ChatWindow = 200;

    private readonly long now = time.ToUnixTimeMilliseconds();
    private readonly ChestWeek chest = ChestWeek.At(time);

    public long ChestEnd => chest.End;
    public bool IsChestRunning => now < ChestEnd;

    /// <summary>How long this week's chest has been there.</summary>
    public TimeSpan ChestAge => TimeSpan.FromMilliseconds(now - ChestStart);

    private long ChestStart => chest.Start;

    public ClanRow? Find(string? key) => store.QuerySingleOrDefault<ClanRow>(
        "SELECT key, name, icon, country, description, password, leader, changed FROM clans WHERE key = @key", new { key });

    public bool IsNameTaken(string name) => store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM clans WHERE name = @name)", new { name });

    public ClanRow Found(string name, string icon, string description, string? password, string leader, string? country = null)
    {
        var clan = new ClanRow(Guid.NewGuid().ToString("N"), name, icon, country, description, password, leader, now);
        store.Execute(
            """
            INSERT INTO clans (key, name, icon, country, description, password, leader, changed)
            VALUES (@Key, @Name, @Icon, @Country, @Description, @Password, @Leader, @Changed)
            """,
            clan);
        return clan;
    }

    public void Change(ClanRow clan) =>
        store.Execute("UPDATE clans SET icon = @Icon, description = @Description, password = @Password, leader = @Leader WHERE key = @Key", clan);

    public List<UserInfo> Members(string clan) => society.Query("clan = @clan ORDER BY trophies DESC, key", new { clan });

    public int Size(string clan) => store.ExecuteScalar<int>("SELECT COUNT(*) FROM people WHERE clan = @clan", new { clan });

    /// <summary>Takes a member out: someone else leads if it was the leader, and an empty clan ends.</summary>
    /// <returns>The new leader.</returns>
    public string? Leave(ClanRow clan, string player)
    {
        store.Execute("UPDATE people SET clan = NULL WHERE key = @player", new { player });
        var successor = store.QueryFirstOrDefault<string>("SELECT key FROM people WHERE clan = @Key ORDER BY made_up, trophies DESC LIMIT 1", clan);
        if (successor is null)
            store.Execute("DELETE FROM clans WHERE key = @Key; DELETE FROM chat WHERE clan = @Key; DELETE FROM clan_bans WHERE clan = @Key; DELETE FROM intentions WHERE clan = @Key", clan);
        else if (clan.Leader == player)
            Change(clan with { Leader = successor });
        return clan.Leader == player ? successor : null;
    }

    public void Ban(string clan, string player) => store.Execute("INSERT OR IGNORE INTO clan_bans (clan, player) VALUES (@clan, @player)", new { clan, player });

    public bool IsBanned(string clan, string player) => store.ExecuteScalar<bool>(
        "SELECT EXISTS (SELECT 1 FROM clan_bans WHERE clan = @clan AND player = @player)", new { clan, player });

    /// <summary>Clans by what a player looks for; the strongest first.</summary>
    public List<ClanOverview> Search(string name, int minTrophies, int maxTrophies, int minSize, int maxSize) => Overview(
        """
        instr(lower(name), lower(@name)) > 0 AND trophies BETWEEN @minTrophies AND @maxTrophies AND members BETWEEN @minSize AND @maxSize
        ORDER BY trophies DESC LIMIT 50
        """,
        new { name, minTrophies, maxTrophies, minSize, maxSize });

    /// <summary>Open clans with room: those with real players first, of these the nearest to the player's own standing.</summary>
    public List<ClanOverview> Suggest(int trophies, int limit, string player) => Overview(
        """
        password IS NULL AND members < @limit AND NOT EXISTS (SELECT 1 FROM clan_bans WHERE clan = key AND player = @player)
        ORDER BY NOT EXISTS (SELECT 1 FROM people WHERE clan = clans.key AND NOT made_up), abs(trophies / max(members, 1) - @trophies) LIMIT 20
        """,
        new { trophies, limit, player });

    public List<ClanOverview> Strongest() => Overview("TRUE ORDER BY trophies DESC LIMIT 100", null);

    private List<ClanOverview> Overview(string where, object? values) =>
    [
        .. store.Query<(string Key, string? Country, string Icon, string Name, string? Password, int Members, int Trophies)>(
            $"""
            SELECT key, country, icon, name, password, members, trophies FROM clans WHERE {where}
            """,
            values).Select(row => new ClanOverview
            {
                Key = row.Key,
                Country = row.Country,
                Icon = row.Icon,
                Name = row.Name,
                UsePassword = row.Password is not null,
                MemberCount = row.Members,
                Trophies = row.Trophies,
            }),
    ];

    // Chat

    public void Say(string clan, string type, object payload, UserInfo? sender = null)
    {
        store.Execute(
            """
            INSERT INTO chat (clan, number, sender, name, created, type, payload)
            VALUES (@clan, (SELECT COALESCE(MAX(number), 0) + 1 FROM chat WHERE clan = @clan), @Key, @Name, @now, @type, @payload);
            DELETE FROM chat WHERE clan = @clan AND type = @type
                AND number <= (SELECT number FROM chat WHERE clan = @clan AND type = @type ORDER BY number DESC LIMIT 1 OFFSET @ChatWindow)
            """,
            new { clan, sender?.Key, sender?.Name, now, type, payload = JsonSerializer.Serialize(payload, Wire.Replies), ChatWindow });
        Touch(clan);
        if (sender is not null)
            RingFor(clan, sender);
    }

    /// <summary>Tells that a player has come or gone; of whoever runs in and out, only the last time.</summary>
    /// <returns>Whether the chat has not told of him before.</returns>
    public bool TellMove(string clan, string textId, UserInfo player)
    {
        Say(clan, ClanChatMessage.LocalizedMessage, new LocalizedText(textId, ("name", player.Name), (LocalizedText.Player, player.Key)));
        return store.Execute(
            "DELETE FROM chat WHERE clan = @clan AND payload ->> '$.params.player' = @Key AND number < (SELECT MAX(number) FROM chat WHERE clan = @clan)",
            new { clan, player.Key }) == 0;
    }

    /// <summary>The other members who are here hear that somebody talks.</summary>
    private void RingFor(string clan, UserInfo sender)
    {
        if (society.Bells is not { } bells)
            return;
        foreach (var member in store.Query<string>("SELECT key FROM people WHERE clan = @clan AND made_up = 0 AND key <> @Key", new { clan, sender.Key }))
            bells.Ring(member, new Notice(Notice.Clan, new Dictionary<string, string> { ["key"] = clan, ["name"] = sender.Name }));
    }

    public List<ClanChatMessage> Chat(string clan) =>
    [
        .. store.Query<(int Number, string? Sender, string? Name, long Created, string Type, string Payload)>(
            "SELECT number, sender, name, created, type, payload FROM chat WHERE clan = @clan ORDER BY number", new { clan })
            .Select(row => new ClanChatMessage
            {
                Index = row.Number,
                SenderKey = row.Sender,
                Name = row.Name,
                Created = DateTimeOffset.FromUnixTimeMilliseconds(row.Created),
                Type = row.Type,
                Payload = JsonSerializer.Deserialize<JsonElement>(row.Payload),
            })
            .Where(message => message.Type != ClanChatMessage.CardRequest || society.HasCard(CardRequest.Of(message).CardRequested)),
    ];

    public void Rewrite(string clan, int number, object payload)
    {
        store.Execute("UPDATE chat SET payload = @payload WHERE clan = @clan AND number = @number",
            new { clan, number, payload = JsonSerializer.Serialize(payload, Wire.Replies) });
        Touch(clan);
    }

    private void Touch(string clan) => store.Execute("UPDATE clans SET changed = MAX(changed + 1, @now) WHERE key = @clan", new { clan, now });

    // The chest that the clan fills together

    /// <summary>Counts a victory for the clan's chest while it runs.</summary>
    public void AddVictories(string clan, string player, int victories)
    {
        if (IsChestRunning && victories > 0)
        {
            store.Execute(
                """
                INSERT INTO clan_chests (clan, start, player, victories) VALUES (@clan, @ChestStart, @player, @victories)
                ON CONFLICT DO UPDATE SET victories = victories + @victories
                """,
                new { clan, ChestStart, player, victories });
            Touch(clan);
        }
    }

    /// <summary>What the clan has done for the chest of this week.</summary>
    public int ChestVictories(string clan) => !IsChestRunning ? 0
        : store.ExecuteScalar<int>("SELECT COALESCE(SUM(victories), 0) FROM clan_chests WHERE clan = @clan AND start = @ChestStart", new { clan, ChestStart });

    /// <summary>The chest as one member sees it: closed to who has claimed it, and to who did not help once it is full.</summary>
    public ClanChestEvent Chest(string clan, string player)
    {
        var contributors = store.Query<string>("SELECT key FROM people WHERE clan = @clan", new { clan }).ToDictionary(key => key, _ => 0);
        var helpers = store.Query<(string Key, int Victories)>(
            "SELECT player, victories FROM clan_chests WHERE clan = @clan AND start = @ChestStart", new { clan, ChestStart });
        foreach (var (helper, victories) in helpers)
            contributors[helper] = victories;
        // One chest a week, however many clans the player has helped.
        var claimed = store.ExecuteScalar<bool>(
            "SELECT EXISTS (SELECT 1 FROM clan_chests WHERE start = @ChestStart AND player = @player AND claimed)", new { ChestStart, player });
        return new ClanChestEvent
        {
            // The client reads it as the beginning of the next one.
            StarTime = chest.Next,
            EndTime = ChestEnd,
            EndGraceTime = chest.Next,
            IsChestClaimed = claimed,
            Contributors = contributors,
            State = IsChestRunning ? ClanChestEvent.EventState.RUNNING
                : claimed || contributors.GetValueOrDefault(player) == 0 ? ClanChestEvent.EventState.CLOSED
                : ClanChestEvent.EventState.CLAIMING,
        };
    }

    public void NoteClaim(string clan, string player) =>
        store.Execute("UPDATE clan_chests SET claimed = 1 WHERE clan = @clan AND start = @ChestStart AND player = @player", new { clan, ChestStart, player });
}
