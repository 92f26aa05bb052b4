/*
 * Keeps the made-up players going, with LiveOn as the way in. The single time in the town table
 * decides its course: with none, MoveIn invents everybody through Invent and InventLook, and once
 * an hour or more has passed, Play shifts the trophies of a random few. Every change ends in Save,
 * and the clock, store and world are those that the rest of Society holds.
 */
using Dapper;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>The made-up players: they come with the store and live on with time.</summary>
internal sealed partial class Society
{
    private static readonly long Hour = (long)TimeSpan.FromHours(1).TotalMilliseconds;

    /// <summary>Tells what has happened since the last time; the first time everyone moves in.</summary>
    public void LiveOn(Random random)
    {
        var lived = store.ExecuteScalar<long?>("SELECT lived FROM town");
        if (lived is null)
        {
            // The town row is written only after this, so a move that throws leaves no mark and
            // the next call starts over.
            MoveIn(random);
            store.Execute("INSERT INTO town (lived) VALUES (@now)", new { now });
        }
        else if (now - lived >= Hour)
        {
            // Only whole hours count, and at most 24: 90 minutes make one, three days make 24.
            Play((int)Math.Min((now - lived.Value) / Hour, 24), random);
            store.Execute("UPDATE town SET lived = @now", new { now });
        }
    }

    private void MoveIn(Random random)
    {
        var people = world.Content.People;
        var names = people.Beginnings.SelectMany(beginning => people.Endings, (beginning, ending) => beginning + ending).ToArray();
        random.Shuffle(names);
        // Shuffled pairs run out: 10 beginnings and 20 endings name at most 200 people, whatever
        // Count says.
        for (var i = 0; i < Math.Min(people.Count, names.Length); i++)
        {
            // Many beginners, few masters.
            var trophies = (int)(people.MostTrophies * Math.Pow(random.NextDouble(), 2));
            Save(Invent($"town-{i + 1}", NewPublicId(), names[i], trophies, random), madeUp: true);
        }
    }

    private UserInfo Invent(string key, string id, string name, int trophies, Random random)
    {
        var (data, people, arena) = (world.Data, world.Content.People, world.MainArena);
        var progress = Math.Min(1, (double)trophies / people.MostTrophies);
        // Halfway between decks of 100 and 300 lies 200, which luck spreads from 170 to 230.
        var power = (int)((people.WeakestDeck + (people.StrongestDeck - people.WeakestDeck) * progress) * (0.85 + 0.3 * random.NextDouble()));
        var league = data.LeagueAt(arena, trophies);
        // The 0.01 keeps full progress inside the last chapter: of 10, 1 + (int)9.99 gives 10, not
        // 11.
        var chapter = 1 + (int)(progress * (data.MapProgress.Count - 0.01));
        // Max throws on an empty sequence, so each chapter needs a mission.
        var missions = data.Missions.Values.Where(mission => mission.League == chapter).Max(mission => data.Utils.GetMissionNumber(mission.Id));
        var deck = DeckBuilder.Build(data, power, chapter, missions, league + 1, random);
        return new UserInfo
        {
            Key = key,
            Id = id,
            Name = name,
            Customization = InventLook(random),
            LastKnownLevel = Math.Clamp(2 + (int)(progress * data.Globals.MaxOstrelLevel * 0.8) + random.Next(-1, 3), 1, data.Globals.MaxOstrelLevel),
            LastKnownTrophies = new() { [arena] = trophies },
            LeagueIndexes = new() { [arena] = league },
            Units = deck,
            TeamPower = data.Utils.CalculateTeamPowerOrsk(deck),
        };
    }

    /// <summary>One piece of gear of each kind that fits the body; women's gear bears an "f_" before its name.</summary>
    private CustomizationConfig InventLook(Random random)
    {
        // The same flag picks body and gear, so they match.
        var female = random.Next(2) == 0;
        return new CustomizationConfig
        {
            BodyId = female ? Globals.OstrelFemale : Globals.OstrelMale,
            SpriteOptions = world.Data.OstrelGear
                .Where(gear => gear.Type != "bodyId" && gear.Type.StartsWith("f_", StringComparison.Ordinal) == female)
                .GroupBy(gear => gear.Type)
                .ToDictionary(kind => kind.Key, kind => kind.ElementAt(random.Next(kind.Count())).ID),
        };
    }

    /// <summary>Each hour some of them win or lose a few battles.</summary>
    private void Play(int hours, Random random)
    {
        // The list is read to its end before Save writes to the same table. Nobody is drawn twice
        // in one call, so more hours move more people, not the same ones further.
        foreach (var record in store.Query<string>("SELECT record FROM people WHERE made_up ORDER BY random() LIMIT @some", new { some = hours * 10 }).ToList())
        {
            var person = Read(record);
            // Luck adds -40 to 60, on average 10, and the pull downwards is 10 at half of
            // MostTrophies and 20 at the top, so scores drift towards the middle.
            var trophies = person.LastKnownTrophies.GetValueOrDefault(world.MainArena);
            // The further from the middle of the road, the more luck turns.
            trophies = Math.Max(0, trophies + random.Next(-2, 4) * 20 - trophies * 20 / world.Content.People.MostTrophies);
            person.LastKnownTrophies[world.MainArena] = trophies;
            person.LeagueIndexes[world.MainArena] = world.Data.LeagueAt(world.MainArena, trophies);
            Save(person, madeUp: true);
        }
    }
}
