using Dapper;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>The made-up players: they come with the store and live on with time.</summary>
internal sealed partial class Society
{
    /// <summary>Life goes on in steps.</summary>
    public static readonly TimeSpan Step = TimeSpan.FromMinutes(10);

    private const int MostSteps = 24 * 6;

    /// <summary>What their keys begin with.</summary>
    private const string MadeUpKey = "town-";

    private static long StepMs => (long)Step.TotalMilliseconds;

    /// <summary>Tells what has happened since the last time; the first time everyone moves in.</summary>
    public void LiveOn(Random random)
    {
        var lived = store.ExecuteScalar<long?>("SELECT lived FROM town");
        if (lived is null)
        {
            MoveIn(random);
            store.Execute("INSERT INTO town (lived) VALUES (@now)", new { now });
        }
        else if (lived > now)
        {
            // The program has run with a wrong date.
            store.Execute("UPDATE town SET lived = @now; UPDATE people SET seen = @now WHERE seen > @now", new { now });
        }
        else if ((now - lived.Value) / StepMs is > 0 and var steps)
        {
            PaintSigns();
            FightInArena((int)Math.Min(steps, MostSteps), random);
            Company.LiveOn((int)Math.Min(steps, MostSteps), random);
            store.Execute("UPDATE town SET lived = @now", new { now });
        }
    }

    private void MoveIn(Random random)
    {
        var people = world.Content.People;
        var names = FreeNames(random);
        var clans = new List<ClanRow>();
        for (var i = 0; i < Math.Min(people.Count, names.Length); i++)
        {
            var person = Invent($"{MadeUpKey}{i + 1}", names[i], random);
            Train(person, Talent(person), random);
            // The first found the clans; the others join one, or rather stay by themselves.
            if (people.Clans.ElementAtOrDefault(i) is { } founded)
                clans.Add(Clans.Found(founded.Name, founded.Icon, founded.Description, founded.Password, person.Key, founded.Country));
            var clan = i < clans.Count ? i : random.Next(Math.Max(clans.Count, people.Count / (world.Data.Globals.ClanMemberLimit * 2 / 3)));
            person.ClanKey = clans.ElementAtOrDefault(clan)?.Key;
            Save(person, now - random.NextInt64(StepMs * MostSteps), madeUp: true);

            // The clan chest of this week has some victories already.
            if (person.ClanKey is { } own)
                Clans.AddVictories(own, person.Key, (int)(Clans.ChestAge.TotalDays * random.NextDouble() * 3));
        }
    }

    /// <summary>What the made-up clans say of themselves may have changed since they were founded.</summary>
    private void PaintSigns() => store.Execute(
        $"UPDATE clans SET country = @Country, description = @Description WHERE name = @Name AND leader LIKE '{MadeUpKey}%'", world.Content.People.Clans);

    /// <summary>The names that nobody bears yet, shuffled.</summary>
    private string[] FreeNames(Random random)
    {
        var people = world.Content.People;
        var names = people.Beginnings.SelectMany(beginning => people.Endings, (beginning, ending) => beginning + ending)
            .Except(store.Query<string>("SELECT nick FROM people WHERE made_up = 1")).ToArray();
        random.Shuffle(names);
        return names;
    }

    /// <summary>Somebody who has not fought yet.</summary>
    private UserInfo Invent(string key, string name, Random random) => new()
    {
        Key = key,
        Id = NewPublicId(),
        Name = name,
        Customization = InventLook(random),
        LastKnownTrophies = new() { [world.MainArena] = 0 },
        LeagueIndexes = new() { [world.MainArena] = 0 },
    };

    /// <summary>The trophies round which this one's luck turns: many are beginners, few are masters.</summary>
    private int Talent(UserInfo person) => (int)(world.Content.People.MostTrophies * Math.Pow(new Random(HashCode(person.Id)).NextDouble(), 2));

    /// <summary>Gives the level and the deck of somebody with so many trophies.</summary>
    private void Train(UserInfo person, int trophies, Random random)
    {
        var (data, people) = (world.Data, world.Content.People);
        SetTrophies(person, trophies);
        var progress = Progress(trophies);
        var power = (int)((people.WeakestDeck + (people.StrongestDeck - people.WeakestDeck) * progress) * (0.85 + 0.3 * random.NextDouble()));
        var level = Math.Clamp(2 + (int)(progress * data.Globals.MaxOstrelLevel * 0.8) + random.Next(-1, 3), 1, data.Globals.MaxOstrelLevel);
        person.LastKnownLevel = Math.Max(person.LastKnownLevel, level);
        Equip(person, power, random);
    }

    /// <summary>Gives him a deck of about that power, from cards that somebody with his trophies has met.</summary>
    private void Equip(UserInfo person, int power, Random random)
    {
        var data = world.Data;
        var chapter = 1 + (int)(Progress(person.LastKnownTrophies[world.MainArena]) * (data.MapProgress.Count - 0.01));
        var missions = data.Missions.Values.Where(mission => mission.League == chapter).Max(mission => data.Utils.GetMissionNumber(mission.Id));
        person.Units = DeckBuilder.Build(data, power, chapter, missions, person.LeagueIndexes[world.MainArena] + 1, random);
        person.TeamPower = data.Utils.CalculateTeamPowerOrsk(person.Units);
    }

    /// <summary>From a beginner's 0 to a master's 1.</summary>
    private double Progress(int trophies) => Math.Min(1, (double)trophies / world.Content.People.MostTrophies);

    private void SetTrophies(UserInfo person, int trophies)
    {
        person.LastKnownTrophies[world.MainArena] = trophies;
        person.LeagueIndexes[world.MainArena] = world.Data.LeagueAt(world.MainArena, trophies);
    }

    /// <summary>One piece of gear of each kind that fits the body; women's kinds begin with "f_". Nobody comes without a shirt.</summary>
    private CustomizationConfig InventLook(Random random)
    {
        var female = random.Next(2) == 0;
        return new CustomizationConfig
        {
            BodyId = female ? Globals.OstrelFemale : Globals.OstrelMale,
            SpriteOptions = world.Data.OstrelGear
                .Where(gear => gear.Type != OstrelGearDefinition.Body && gear.ID != OstrelGearDefinition.NoShirt && gear.Type.StartsWith("f_", StringComparison.Ordinal) == female)
                .GroupBy(gear => gear.Type)
                .ToDictionary(kind => kind.Key, kind => kind.ElementAt(random.Next(kind.Count())).ID),
        };
    }

    /// <summary>
    /// Some of them win or lose a few battles; victories count for their clans. Now and then one has a new deck, or new
    /// clothes, or moves away for a newcomer.
    /// </summary>
    private void FightInArena(int steps, Random random)
    {
        foreach (var fighter in Query("made_up = 1 ORDER BY random() LIMIT @fighters", new { fighters = steps * 3 }))
        {
            var person = fighter;
            if (person.ClanKey is null && random.Next(60) == 0 && FreeNames(random) is [var name, ..])
                person = Invent(person.Key, name, random);

            var before = person.LastKnownTrophies.GetValueOrDefault(world.MainArena);
            var change = random.Next(-2, 3) * 20 + (Talent(person) - before) / 8;
            var trophies = Math.Max(0, before + change);
            if (person.Units.Count == 0 || random.Next(6) == 0)
                Train(person, trophies, random);
            else
                SetTrophies(person, trophies);
            if (random.Next(20) == 0)
                person.Customization = InventLook(random);
            Save(person, now - random.NextInt64(Math.Min(steps, 6) * StepMs), madeUp: true);
            if (change > 0 && person.ClanKey is { } clan)
                Clans.AddVictories(clan, person.Key, random.Next(2, 7));
        }
    }
}
