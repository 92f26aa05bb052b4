using System.Security.Cryptography;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>All players, real and made up, as others see them.</summary>
internal sealed partial class Society(SqliteConnection store, World world, DateTimeOffset time)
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

    /// <summary>Someone about as strong and about as successful; real players before made-up ones.</summary>
    public UserInfo? FindOpponent(Visit visit, UserInfo? notThis)
    {
        var me = Portray(visit);
        var trophies = me.LastKnownTrophies.GetValueOrDefault(world.MainArena);
        return store.Query<string>(
            """
            SELECT record FROM people WHERE key <> @Key AND key <> @other
            ORDER BY
                abs(trophies - @trophies) > 150 OR abs(power - @TeamPower) > @TeamPower / 5,
                made_up,
                abs(trophies - @trophies) / 100 + abs(power - @TeamPower) / 10 + abs(random() % 4)
            LIMIT 1
            """,
            new { me.Key, other = notThis?.Key ?? "", trophies, me.TeamPower }).Select(Read).FirstOrDefault();
    }

    /// <summary>A made-up player with a deck of the wanted power, for a battle on the map.</summary>
    public UserInfo? FindSparringPartner(Mission mission, Random random, UserInfo? notThis)
    {
        var partner = store.Query<string>("SELECT record FROM people WHERE made_up AND key <> @other ORDER BY random() LIMIT 1", new { other = notThis?.Key ?? "" })
            .Select(Read).FirstOrDefault();
        if (partner is null)
            return null;
        var power = random.Next(mission.TeamPower, Math.Max(mission.TeamPower, mission.MaxTeamPower) + 1);
        partner.Units = DeckBuilder.Build(world.Data, power, mission.League, world.Data.Utils.GetMissionNumber(mission.Id), mission.League, random);
        partner.TeamPower = world.Data.Utils.CalculateTeamPowerOrsk(partner.Units);
        return partner;
    }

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
