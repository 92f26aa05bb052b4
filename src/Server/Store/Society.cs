using System.Security.Cryptography;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>All players, real and made up, as others see them.</summary>
internal sealed class Society(SqliteConnection store, World world, DateTimeOffset time)
{
    private const string IdLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    private readonly long now = time.ToUnixTimeMilliseconds();

    public string NewPublicId()
    {
        while (true)
        {
            var id = RandomNumberGenerator.GetString(IdLetters, 8);
            if (store.ExecuteScalar<long>("SELECT COUNT(*) FROM people WHERE id = @id", new { id }) == 0)
                return id;
        }
    }

    /// <summary>The player as others see him now.</summary>
    public UserInfo Portray(Visit visit)
    {
        var team = visit.Deck(visit.Units.TeamIndex).Select(card => new PublicUnit { Id = card.TypeId, Level = card.Level, EquippedPerks = card.Perks }).ToList();
        return new UserInfo
        {
            Key = visit.Key,
            ClanKey = visit.Match.ClanKey,
            Id = visit.Info.Id!,
            Name = string.IsNullOrEmpty(visit.Info.Nick) ? visit.Info.Id! : visit.Info.Nick,
            IsOnline = true,
            Vip = visit.Info.IsVip,
            Customization = visit.Look,
            LastKnownLevel = visit.Info.Level,
            LastKnownTrophies = visit.Match.Trophies,
            LeagueIndexes = visit.Match.LeagueIndexes,
            TeamPower = world.Data.Utils.CalculateTeamPowerOrsk(team),
            Units = team,
        };
    }

    /// <summary>Shows the others what has become of the player.</summary>
    public void Publish(Visit visit) => Save(Portray(visit), madeUp: false);

    public UserInfo? Find(string key) =>
        store.QuerySingleOrDefault<string>("SELECT record FROM people WHERE key = @key", new { key }) is { } record ? Read(record) : null;

    private void Save(UserInfo person, bool madeUp) => store.Execute(
        """
        INSERT INTO people (key, id, nick, level, trophies, power, clan, seen, made_up, record)
        VALUES (@Key, @Id, @Name, @LastKnownLevel, @trophies, @TeamPower, @ClanKey, @now, @madeUp, @record)
        ON CONFLICT (key) DO UPDATE SET nick = @Name, level = @LastKnownLevel, trophies = @trophies, power = @TeamPower, clan = @ClanKey, seen = @now, record = @record
        """,
        new
        {
            person.Key,
            person.Id,
            person.Name,
            person.LastKnownLevel,
            trophies = person.LastKnownTrophies.GetValueOrDefault(world.MainArena),
            person.TeamPower,
            person.ClanKey,
            now,
            madeUp,
            record = JsonSerializer.Serialize(person, Wire.Replies),
        });

    private static UserInfo Read(string record) => JsonSerializer.Deserialize<UserInfo>(record, Wire.Replies)!;
}
