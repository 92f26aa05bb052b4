using System.Security.Cryptography;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Content;
using Ostrel.Server.Friends;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>All players, real and made up, as others see them.</summary>
internal sealed partial class Society
{
    /// <summary>None of them is taken for another.</summary>
    public const string IdLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

    /// <summary>How many times as strong as the other's one of two players' decks may be. The stronger one wins three of four battles.</summary>
    public const double StillFair = 1.25;

    /// <summary>The same for the deck of somebody made up, who plays well: whoever thinks wins every other battle.</summary>
    private const double Beatable = 1.1;

    /// <summary>The same where a player needs a victory.</summary>
    private const double Weak = 0.75;

    private static readonly long OnlineFor = (long)TimeSpan.FromMinutes(5).TotalMilliseconds;

    private readonly SqliteConnection store;
    private readonly World world;
    private readonly DateTimeOffset time;
    private readonly long now;

    public Society(SqliteConnection store, World world, DateTimeOffset time)
    {
        (this.store, this.world, this.time) = (store, world, time);
        now = time.ToUnixTimeMilliseconds();
        Clans = new Clans(store, this, time);
        Company = new Company(store, this, world, time);
        Cloakroom = new Cloakroom(store);
        Friendships = new Friendships(store, this, Cloakroom);
    }

    public Clans Clans { get; }

    /// <summary>What the made-up members of clans do for the real ones.</summary>
    public Company Company { get; }

    public Cloakroom Cloakroom { get; }

    public Friendships Friendships { get; }

    /// <summary>Reach those who are here at this moment.</summary>
    public Bells? Bells { get; init; }

    /// <summary>The player whose batch is running, if any.</summary>
    public Visit? Visitor { get; set; }

    public string NewPublicId()
    {
        while (true)
        {
            var id = RandomNumberGenerator.GetString(IdLetters, 8);
            if (!store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM people WHERE id = @id)", new { id }))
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
            Name = string.IsNullOrEmpty(visit.Info.Nick) ? Nickname(visit.Info.Id!) : visit.Info.Nick,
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

    /// <summary>What the others call a player who has not said his name: always the same.</summary>
    private string Nickname(string id)
    {
        var (people, luck) = (world.Content.People, new Random(HashCode(id)));
        return people.Beginnings[luck.Next(people.Beginnings.Count)] + people.Endings[luck.Next(people.Endings.Count)];
    }

    /// <summary>Shows the others what has become of the player.</summary>
    public void Publish(Visit visit)
    {
        var month = visit.Info.TimedEffects.Find(static effect => effect.EffectType == StorePackage.Vip);
        Save(Portray(visit), now, madeUp: false, month?.LastsUntil.ToUnixTimeMilliseconds());
        foreach (var running in visit.LiveOps.ActiveEvents.Where(running => running is { Points: > 0, Status: ActiveLiveOpsEvent.Statuses.ONGOING }))
        {
            store.Execute(
                """
                INSERT INTO event_scores (event, start, player, points) VALUES (@Id, @StartTime, @Key, @Points)
                ON CONFLICT DO UPDATE SET points = @Points WHERE points <> @Points
                """,
                new { running.Id, running.StartTime, visit.Key, running.Points });
        }
    }

    /// <summary>A newer world may lack cards of which somebody still talks.</summary>
    public bool HasCard(string id) => world.Data.Units.ContainsKey(id);

    public UserInfo? Find(string key) => Query("key = @key", new { key }).FirstOrDefault();

    public List<UserInfo> Query(string where, object? values) =>
    [
        .. store.Query<(string Record, string? Clan, long Seen, long? VipUntil)>("SELECT record, clan, seen, record ->> '$.vipUntil' FROM people WHERE " + where, values).Select(row =>
        {
            var person = JsonSerializer.Deserialize<UserInfo>(row.Record, Wire.Replies)!;
            // Whoever has not played since may have cards that are no more.
            person.Units.RemoveAll(card => !HasCard(card.Id));
            person.ClanKey = row.Clan;
            person.Vip = row.VipUntil > now;
            person.IsOnline = now - row.Seen < OnlineFor || Bells?.Hears(person.Key) == true || IsAround(person.Key);
            return person;
        }),
    ];

    /// <summary>By day every fifth of the made-up players has a look round, in turns.</summary>
    private bool IsAround(string key) => IsMadeUp(key) && !Company.IsNight && (key.Sum(static letter => letter) + now / StepMs) % 5 == 0;

    /// <summary>Looks something up in the profile of any player; made-up players have none.</summary>
    public T? LookUp<T>(string player, Func<Visit, T> question) where T : class
    {
        if (player == Visitor?.Key)
            return question(Visitor);
        var file = PlayerFile.Open(store, player);
        return file.IsNew ? null : question(file.Read(world, time.ToUniversalTime(), Random.Shared));
    }

    /// <summary>Changes the profile of any player; made-up players have none.</summary>
    public void Change(string player, Action<Visit> change)
    {
        // His batch will write the profile that it has read.
        if (player == Visitor?.Key)
        {
            change(Visitor);
            return;
        }
        var file = PlayerFile.Open(store, player);
        if (file.IsNew)
            return;
        var absent = file.Read(world, time.ToUniversalTime(), Random.Shared);
        absent.Reason = "others";
        change(absent);
        file.Save(absent, sent: false);
    }

    /// <summary>Gives a copy of the card that a chat message asks for; it waits in the asker's inbox.</summary>
    public void Give(string clan, ClanChatMessage message, UserInfo donor)
    {
        var asked = CardRequest.Of(message);
        asked.ReceivedBy[donor.Key] = asked.ReceivedBy.GetValueOrDefault(donor.Key) + 1;
        Clans.Rewrite(clan, message.Index, asked);
        Change(message.SenderKey!, asker =>
        {
            var letter = asker.Inbox.Messages.Values.OfType<ClanDonationMessage>().FirstOrDefault(letter => letter.Reward!.Units.ContainsKey(asked.CardRequested));
            if (letter is null)
                asker.Send(letter = new ClanDonationMessage { Reward = new Reward { Units = { [asked.CardRequested] = 0 } } });
            letter.Received = asked.Received;
            letter.Donators[donor.Name] = letter.Donators.GetValueOrDefault(donor.Name) + 1;
            letter.Reward!.Units[asked.CardRequested]++;
            Bells?.Ring(asker.Key, new Notice(Notice.Card, new Dictionary<string, string>
            {
                ["key"] = donor.Key, ["name"] = donor.Name, ["card"] = asked.CardRequested, ["count"] = $"{letter.Donators[donor.Name]}",
            }));
        });
    }

    /// <summary>
    /// Someone about as successful whom the player has not just met, of these the most alike; real players before made-up ones,
    /// unless one of the two has no chance. Whoever has lost three times in a row needs a victory.
    /// </summary>
    public UserInfo? FindOpponent(Visit visit)
    {
        const int neighbours = 25;
        const int patience = 3;
        var me = Portray(visit);
        var isUnlucky = visit.Memory.Defeats >= patience;
        var opponent = Query(
            $"""
            key IN ({Neighbours(0, ">=", "ASC")} UNION ALL {Neighbours(0, "<", "DESC")} UNION ALL {Neighbours(1, ">=", "ASC")} UNION ALL {Neighbours(1, "<", "DESC")})
            AND key <> @Key
            ORDER BY
                key IN @Met,
                max(0, abs(trophies - @trophies) - 150),
                CASE WHEN made_up THEN 1 WHEN NOT @isUnlucky AND power BETWEEN @TeamPower / @StillFair AND @TeamPower * @StillFair THEN 0 ELSE 2 END,
                abs(trophies - @trophies) / 50 + abs(power - @TeamPower) / 50 + abs(random() % 4)
            LIMIT 1
            """,
            new { me.Key, visit.Memory.Met, neighbours, trophies = me.LastKnownTrophies.GetValueOrDefault(world.MainArena), me.TeamPower, StillFair, isUnlucky }).FirstOrDefault();
        return opponent is not null && IsMadeUp(opponent.Key) ? Match(opponent, me, isUnlucky ? Weak : Beatable) : opponent;

        static string Neighbours(int madeUp, string where, string order) =>
            $"SELECT * FROM (SELECT key FROM people WHERE made_up = {madeUp} AND trophies {where} @trophies ORDER BY trophies {order} LIMIT @neighbours)";
    }

    /// <summary>Whether somebody real is here besides that player.</summary>
    public bool HasCompany(string player) =>
        store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM people WHERE made_up = 0 AND key <> @player AND seen > @since)", new { player, since = now - OnlineFor });

    /// <summary>Some made-up player about as successful as that one, for a battle in real time.</summary>
    public UserInfo FindStandIn(UserInfo player) => Match(
        Query(
            "key IN (SELECT key FROM people WHERE made_up = 1 ORDER BY abs(trophies - @trophies) LIMIT 10) ORDER BY random() LIMIT 1",
            new { trophies = player.LastKnownTrophies.GetValueOrDefault(world.MainArena) }).First(),
        player);

    /// <summary>
    /// Whoever was made up is as strong as his trophies tell, but not much stronger than the player: one who climbs faster than
    /// his cards rise would hardly win any more.
    /// </summary>
    private UserInfo Match(UserInfo madeUp, UserInfo player, double strongest = Beatable)
    {
        madeUp.LastKnownLevel = Math.Min(madeUp.LastKnownLevel, player.LastKnownLevel);
        // Beyond the best of them everybody is a master: nobody climbs for ever.
        var height = (double)player.LastKnownTrophies.GetValueOrDefault(world.MainArena) / world.Content.People.MostTrophies;
        var most = (int)(player.TeamPower * strongest * Math.Max(1, height));
        if (madeUp.TeamPower > most || height > 1)
            Equip(madeUp, most, Random.Shared);
        return madeUp;
    }

    /// <summary>
    /// For a player's very first battle in the arena, into which he is led by the hand: a made-up player who knows no other
    /// cards than he, and has not half as strong a deck.
    /// </summary>
    public UserInfo FindBeginner(Visit visit)
    {
        var me = Portray(visit);
        var beginner = FindStandIn(me);
        var reached = visit.Campaign.GetLastUnlockedMainPathMissionId() is { } next ? world.Data.Utils.GetMissionNumber(next) : int.MaxValue;
        beginner.Units = DeckBuilder.Build(world.Data, me.TeamPower * 2 / 5, chapter: 1, reached, league: 1, visit.Random);
        beginner.TeamPower = world.Data.Utils.CalculateTeamPowerOrsk(beginner.Units);
        return beginner;
    }

    /// <summary>A made-up player with a deck of the wanted power, for a battle on the map or in an event.</summary>
    public UserInfo? FindSparringPartner(Mission mission, Visit visit, UserInfo? notThis)
    {
        if (Query("key = (SELECT key FROM people WHERE made_up = 1 AND key <> @other ORDER BY random() LIMIT 1)", new { other = notThis?.Key ?? "" }).FirstOrDefault() is not { } partner)
            return null;
        partner.LastKnownLevel = visit.Info.Level;
        partner.Units = DeckBuilder.Build(world.Data, mission, visit.Random);
        partner.TeamPower = world.Data.Utils.CalculateTeamPowerOrsk(partner.Units);
        return partner;
    }

    /// <param name="person">As others see him.</param>
    /// <param name="seen">When he was here.</param>
    /// <param name="madeUp">Nobody plays him.</param>
    /// <param name="vipUntil">The end of his subscription, which can come while he is away.</param>
    private void Save(UserInfo person, long seen, bool madeUp, long? vipUntil = null) => store.Execute(
        """
        INSERT INTO people (key, id, nick, level, trophies, power, clan, seen, made_up, record)
        VALUES (@Key, @Id, @Name, @LastKnownLevel, @trophies, @TeamPower, @ClanKey, @seen, @madeUp, json_set(@record, '$.vipUntil', @vipUntil))
        ON CONFLICT (key) DO UPDATE SET
            id = @Id, nick = @Name, level = @LastKnownLevel, trophies = @trophies, power = @TeamPower, clan = @ClanKey, seen = @seen, record = excluded.record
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
            seen,
            madeUp,
            vipUntil,
            record = JsonSerializer.Serialize(person, Wire.Replies),
        });
}
