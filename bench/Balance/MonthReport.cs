using System.Collections.Concurrent;
using Microsoft.Extensions.Logging.Abstractions;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Friends;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Balance;

/// <summary>
/// The first month of three kinds of players: real battles against the game's own server, every day at their times. On the map the
/// computer fights for them, in the arena they think.
/// </summary>
internal static class MonthReport
{
    private const int Days = 30;

    /// <summary>Each life begins on another day of the two weeks in which the events take turns.</summary>
    private const int DaysBetweenLives = 3;

    private static readonly DateTimeOffset FirstDay = new(2026, 3, 2, 0, 0, 0, TimeSpan.Zero);

    private static readonly Habits[] Kinds =
    [
        new("curious", [(18, 30)], SecondTry: 0.15, Tales: 2, Encouraged: 1),
        new("steady", [(12, 25), (18, 35)], SecondTry: 0.3, Tales: 4, Encouraged: 2),
        new("hungry", [(8, 30), (12, 40), (17, 50), (21, 60)], SecondTry: 0.6, Tales: 8, Encouraged: 4),
    ];

    /// <param name="kind">The only kind of players, or null for all.</param>
    public static void Print(Data data, string contentFolder, int lives, string? kind)
    {
        var world = World.Load(contentFolder);
        foreach (var habits in Kinds.Where(habits => kind is null || habits.Name == kind))
        {
            var (months, battles) = Live(data, world, habits, lives);
            Console.WriteLine($"\n{habits.Name}, {lives} lives\n\n| day | level | deck | league | cards | missions | coins | gems | new | stuck |\n|---|---|---|---|---|---|---|---|---|---|");
            for (var day = 0; day < Days; day++)
            {
                var today = months.Select(month => month[day]).ToList();
                Console.WriteLine($"| {day + 1} | {today.Average(at => at.Level):0} | {today.Average(at => at.Deck):0.0} | {today.Average(at => at.League):0.0} | {today.Average(at => at.Cards):0} | {today.Average(at => at.Missions):0} | {today.Average(at => at.Coins):0} | {today.Average(at => at.Gems):0} | {today.Average(at => at.News):0.0} | {today.Average(at => at.Stuck ? 1 : 0):0.0} |");
            }

            Console.WriteLine($"\ndays without a new card, region or league: {months.Average(month => month.Count(day => day.News == 0)):0.0}, without any first time, prize, event or step on the map: {months.Average(month => month.Count(day => day.News + day.Events + day.Steps == 0)):0.0}; missions that stop for more than a day: {months.Average(Walls):0.00}; arena battles won: {months.Average(month => month.Sum(day => day.ArenaWon) * 100.0 / month.Sum(day => day.ArenaFought)):0} %");
            var stops = months.SelectMany(month => month.Where(day => day.Stuck)).CountBy(day => day.Next).OrderByDescending(stop => stop.Value);
            Console.WriteLine($"days that missions take: {string.Join(", ", stops.Select(stop => $"{stop.Key} {(double)stop.Value / lives:0.0}"))}");
            PrintRoad(battles);
        }
    }

    /// <summary>Writes down with which decks steady players come to each mission after the beginners' regions.</summary>
    public static void WriteDecks(Data data, string contentFolder, string file, int lives)
    {
        var (_, battles) = Live(data, World.Load(contentFolder), Kinds.First(habits => habits.Name == "steady"), lives);
        File.WriteAllLines(file, battles.Where(battle => battle.IsFirst && !Course.IsForBeginners(battle.Mission)).OrderBy(battle => Course.PlaceOf(battle.Mission))
            .Select(battle => $"{battle.Mission.Id} {string.Join(' ', battle.Cards.Select(card => $"{card.Id}:{card.Level}"))}"));
    }

    private static (Day[][] Months, ConcurrentBag<Attempt> Battles) Live(Data data, World world, Habits habits, int lives)
    {
        var months = new Day[lives][];
        var battles = new ConcurrentBag<Attempt>();
        Parallel.For(0, lives, Battles.AtOnce, life => months[life] = Live(data, world, habits, life, battles));
        return (months, battles);
    }

    /// <summary>How the map went: in each region the decks with which players came and left, and the percentage won of each mission in turn.</summary>
    private static void PrintRoad(IEnumerable<Attempt> battles)
    {
        Console.WriteLine("\n| chapter, region | deck | won |\n|---|---|---|");
        foreach (var region in battles.GroupBy(battle => (battle.Mission.League, battle.Mission.Tier)).OrderBy(region => region.Key))
        {
            var missions = region.GroupBy(battle => battle.Mission.Order).OrderBy(mission => mission.Key).ToList();
            Console.WriteLine($"| {region.Key.League}, {region.Key.Tier} | {missions[0].Average(battle => battle.Deck):0.0}–{missions[^1].Average(battle => battle.Deck):0.0} | {string.Join(' ', missions.Select(mission => $"{mission.Average(battle => battle.Won ? 100 : 0):0}"))} |");
        }
    }

    /// <summary>Days on end without a step on the map count as one wall.</summary>
    private static int Walls(Day[] month) => Enumerable.Range(1, Days - 1).Count(day => month[day].Stuck && month[day - 1].Stuck && (day == 1 || !month[day - 2].Stuck));

    private static Day[] Live(Data data, World world, Habits habits, int life, ConcurrentBag<Attempt> battles)
    {
        var folder = Directory.CreateTempSubdirectory("ostrel-balance-").FullName;
        try
        {
            using var store = GameStore.Open(folder, NullLogger.Instance, FriendsTables.All);
            var clock = new SimulatedClock(FirstDay.AddDays(life * DaysBetweenLives));
            return new Month(data, new SimulatedPlayer(data, new BatchDesk(store, world, clock, NullLogger.Instance), clock), clock, habits, new Random(life), battles).Play();
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <param name="Visits">The hour and the minutes of each.</param>
    /// <param name="SecondTry">How often a defeat at one's own mission is made good at once.</param>
    /// <param name="Tales">How many a day make a chest come sooner.</param>
    /// <param name="Encouraged">How many a day make the next battle easier, for who is stuck.</param>
    private sealed record Habits(string Name, (int Hour, int Minutes)[] Visits, double SecondTry, int Tales, int Encouraged);

    /// <param name="News">First cards, regions and leagues.</param>
    /// <param name="Events">New events, letters and long quests.</param>
    /// <param name="Steps">Missions won for the first time.</param>
    /// <param name="Stuck">Not one step on the map, though it goes on.</param>
    /// <param name="Next">The mission that waits in the evening.</param>
    private sealed record Day(int Level, double Deck, int League, int Cards, int Missions, int Coins, int Gems, int News, int Events, int Steps, bool Stuck, string Next, int ArenaWon, int ArenaFought);

    /// <param name="Deck">The deck's level.</param>
    /// <param name="IsFirst">At that mission.</param>
    private sealed record Attempt(Mission Mission, IReadOnlyList<PublicUnit> Cards, double Deck, bool IsFirst, bool Won);

    private sealed class Month(Data data, SimulatedPlayer player, SimulatedClock clock, Habits habits, Random random, ConcurrentBag<Attempt> battles)
    {
        private const int DefeatsUntilTale = 2;

        /// <summary>Then the player does something else until he comes back.</summary>
        private const int DefeatsUntilBreak = 3;

        private static readonly TimeSpan BetweenBattles = TimeSpan.FromSeconds(55);

        private readonly List<Mission> road = new Course(data).Road;
        private readonly Dictionary<string, int> defeats = [];
        private readonly Errands errands = new(data, player, clock, habits.Tales);
        private int reached;
        private int highestLeague;
        private int encouraged;
        private int arenaWon;
        private int arenaFought;

        public Day[] Play()
        {
            var begin = clock.GetUtcNow();
            var days = new Day[Days];
            for (var day = 0; day < Days; day++)
            {
                var (cards, missions, league, before) = (player.Profile.Units!.All.Count, reached, highestLeague, errands.Met.Count);
                (arenaWon, arenaFought, encouraged) = (0, 0, 0);
                foreach (var (hour, minutes) in habits.Visits)
                {
                    clock.PassUntil(begin.AddDays(day).AddHours(hour));
                    Visit(clock.GetUtcNow().AddMinutes(minutes));
                }

                var news = player.Profile.Units.All.Count - cards + highestLeague - league + Regions(reached) - Regions(missions);
                days[day] = new(player.Profile.Info!.Level, player.DeckLevel, player.League, player.Profile.Units.All.Count, reached,
                    player.Profile.Property!.Soft, player.Profile.Property.Hard, news, errands.Met.Count - before, reached - missions, reached < road.Count && reached == missions, reached < road.Count ? road[reached].Id : "", arenaWon, arenaFought);
            }

            return days;
        }

        /// <summary>How many regions the player has set foot in.</summary>
        private int Regions(int missions) => road.Take(missions + 1).Select(mission => (mission.League, mission.Tier)).Distinct().Count();

        /// <summary>The map as long as it goes on, every other battle in the arena or an event; there, too, after three defeats on end.</summary>
        private void Visit(DateTimeOffset end)
        {
            var lost = 0;
            // Whoever has lost in an event tries again another day.
            var given = new HashSet<string>();
            for (var turn = 0; clock.GetUtcNow() < end; turn++)
            {
                errands.Run();
                var arenaIsOpen = errands.IsOpen(data.Globals.ArenaLockedLevelOrMission);
                if (reached < road.Count && (!arenaIsOpen || lost < DefeatsUntilBreak && turn % 2 == 0)) lost = Advance() ? 0 : lost + 1;
                else if (turn % 4 != 1 && player.OpenEvents().FirstOrDefault(running => !given.Contains(running.Id!)) is { } running)
                {
                    if (player.FightInEvent(running, random.Next()) != Result.Won) given.Add(running.Id!);
                }
                else FightInArena();
                clock.Pass(BetweenBattles);
            }

            errands.Run();
        }

        private bool Advance()
        {
            var mission = road[reached];
            var before = defeats.GetValueOrDefault(mission.Id);
            var listens = before >= DefeatsUntilTale && encouraged < habits.Encouraged;
            if (listens) encouraged++;
            var courage = listens ? (int)data.Globals.IncreaseStatsForRVValue : 0;
            var won = Fight(mission, courage, again: before > 0) || random.NextDouble() < habits.SecondTry && Fight(mission, courage: 0, again: true);
            if (won)
            {
                reached++;
                if (reached == road.Count || road[reached].League > mission.League) player.Ask(new FinishMapLeagueRequest());
            }
            else
            {
                defeats[mission.Id] = before + 1;
            }

            return won;
        }

        private bool Fight(Mission mission, int courage, bool again)
        {
            if (again) player.ChooseDeck(mood: random);
            var (cards, deck) = (player.Self.Units, player.DeckLevel);
            var won = player.FightOnMap(mission, random.Next(), courage, again) == Result.Won;
            battles.Add(new Attempt(mission, cards, deck, !again, won));
            return won;
        }

        private void FightInArena()
        {
            arenaFought++;
            if (player.FightInArena(random.Next(), WayReport.Think) == Result.Won) arenaWon++;
            highestLeague = Math.Max(highestLeague, player.League);
        }
    }
}
