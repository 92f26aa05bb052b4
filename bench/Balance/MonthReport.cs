using Microsoft.Extensions.Logging.Abstractions;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Balance;

/// <summary>
/// The first month of three kinds of players: real battles against the game's own server, every day at their times.
/// </summary>
internal static class MonthReport
{
    private const int Days = 30;

    private static readonly Habits[] Kinds =
    [
        new("curious", [(18, 30)], SecondTry: 0.15),
        new("steady", [(12, 25), (18, 35)], SecondTry: 0.3),
        new("hungry", [(8, 30), (12, 40), (17, 50), (21, 60)], SecondTry: 0.6),
    ];

    public static void Print(Data data, string contentFolder, int lives)
    {
        var world = World.Load(contentFolder);
        foreach (var habits in Kinds)
        {
            var months = new Day[lives][];
            Parallel.For(0, lives, new ParallelOptions { MaxDegreeOfParallelism = 4 }, life => months[life] = Live(data, world, habits, life));
            Console.WriteLine($"\n{habits.Name}, {lives} lives\n\n| day | level | deck | league | cards | missions | coins | gems | new | stuck |\n|---|---|---|---|---|---|---|---|---|---|");
            for (var day = 0; day < Days; day++)
            {
                var today = months.Select(month => month[day]).ToList();
                Console.WriteLine($"| {day + 1} | {today.Average(at => at.Level):0} | {today.Average(at => at.Deck):0.0} | {today.Average(at => at.League):0.0} | {today.Average(at => at.Cards):0} | {today.Average(at => at.Missions):0} | {today.Average(at => at.Coins):0} | {today.Average(at => at.Gems):0} | {today.Average(at => at.News):0.0} | {today.Average(at => at.Stuck ? 1 : 0):0.0} |");
            }

            Console.WriteLine($"\ndays without a new card, region or league: {months.Average(month => month.Count(day => day.News == 0)):0.0}, without any first time, prize or event: {months.Average(month => month.Count(day => day.News + day.Events == 0 && day.Stuck)):0.0}; missions that stop for more than a day: {months.Average(Walls):0.0}; arena battles won: {months.Average(month => month.Sum(day => day.ArenaWon) * 100.0 / month.Sum(day => day.ArenaFought)):0} %");
            var stops = months.SelectMany(month => month.Where(day => day.Stuck)).CountBy(day => day.Next).OrderByDescending(stop => stop.Value);
            Console.WriteLine($"days that missions take: {string.Join(", ", stops.Select(stop => $"{stop.Key} {(double)stop.Value / lives:0.0}"))}");
        }
    }

    /// <summary>Days on end without a step on the map count as one wall.</summary>
    private static int Walls(Day[] month) => Enumerable.Range(1, Days - 1).Count(day => month[day].Stuck && month[day - 1].Stuck && (day == 1 || !month[day - 2].Stuck));

    private static Day[] Live(Data data, World world, Habits habits, int life)
    {
        var folder = Directory.CreateTempSubdirectory("ostrel-month-").FullName;
        try
        {
            using var store = GameStore.Open(folder, NullLogger.Instance);
            var clock = new SimulatedClock();
            return new Month(data, new SimulatedPlayer(data, new BatchDesk(store, world, clock, NullLogger.Instance), clock), clock, habits, new Random(life)).Play();
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <param name="Visits">The hour and the minutes of each.</param>
    /// <param name="SecondTry">How often a defeat at one's own mission is made good at once.</param>
    private sealed record Habits(string Name, (int Hour, int Minutes)[] Visits, double SecondTry);

    /// <param name="News">First cards, regions and leagues.</param>
    /// <param name="Events">New events, letters and long quests.</param>
    /// <param name="Stuck">Not one step on the map.</param>
    /// <param name="Next">The mission that waits in the evening.</param>
    private sealed record Day(int Level, double Deck, int League, int Cards, int Missions, int Coins, int Gems, int News, int Events, bool Stuck, string Next, int ArenaWon, int ArenaFought);

    private sealed class Month(Data data, SimulatedPlayer player, SimulatedClock clock, Habits habits, Random random)
    {
        private const int DefeatsUntilTale = 3;

        private const int GemsKept = 50;

        /// <summary>An offer is bought by who has so many times its price.</summary>
        private const int CoinsKept = 4;

        private static readonly TimeSpan BetweenBattles = TimeSpan.FromSeconds(55);

        private readonly List<Mission> road = [.. data.Missions.Values.Where(mission => mission.League > 0 && mission.MissionType is not (MissionTypes.Event or MissionTypes.MapCamp))
            .OrderBy(mission => (mission.League, mission.Tier, mission.Order))];
        private readonly Dictionary<string, int> defeats = [];
        private readonly HashSet<string> firsts = [];
        private int reached;
        private int highestLeague;
        private int arenaWon;
        private int arenaFought;

        public Day[] Play()
        {
            var begin = clock.GetUtcNow();
            var days = new Day[Days];
            for (var day = 0; day < Days; day++)
            {
                var (cards, missions, league, before) = (player.Profile.Units!.All.Count, reached, highestLeague, firsts.Count);
                (arenaWon, arenaFought) = (0, 0);
                foreach (var (hour, minutes) in habits.Visits)
                {
                    clock.PassUntil(begin.AddDays(day).AddHours(hour));
                    Visit(clock.GetUtcNow().AddMinutes(minutes));
                }

                var news = player.Profile.Units.All.Count - cards + highestLeague - league + Regions(reached) - Regions(missions);
                days[day] = new(player.Profile.Info!.Level, player.DeckLevel, player.League, player.Profile.Units.All.Count, reached,
                    player.Profile.Property!.Soft, player.Profile.Property.Hard, news, firsts.Count - before, reached < road.Count && reached == missions, reached < road.Count ? road[reached].Id : "", arenaWon, arenaFought);
            }

            return days;
        }

        /// <summary>How many regions the player has set foot in.</summary>
        private int Regions(int missions) => road.Take(missions + 1).Select(mission => (mission.League, mission.Tier)).Distinct().Count();

        /// <summary>The map as long as it goes on, every other battle in the arena; there, too, after three defeats on end.</summary>
        private void Visit(DateTimeOffset end)
        {
            var lost = 0;
            for (var turn = 0; clock.GetUtcNow() < end; turn++)
            {
                TidyUp();
                var arenaIsOpen = reached > road.FindIndex(mission => mission.Id == data.Globals.ArenaLockedLevelOrMission.Missions[0]);
                if (reached < road.Count && (!arenaIsOpen || lost < DefeatsUntilTale && turn % 2 == 0)) lost = Advance() ? 0 : lost + 1;
                else FightInArena();
                clock.Pass(BetweenBattles);
            }

            TidyUp();
        }

        private bool Advance()
        {
            var mission = road[reached];
            var before = defeats.GetValueOrDefault(mission.Id);
            var courage = before >= DefeatsUntilTale ? (int)data.Globals.IncreaseStatsForRVValue : 0;
            var won = player.FightOnMap(mission, random.Next(), courage, again: before > 0) == Result.Won
                || random.NextDouble() < habits.SecondTry && player.FightOnMap(mission, random.Next(), courage, again: false) == Result.Won;
            if (won)
            {
                reached++;
                if (reached == road.Count || road[reached].League > mission.League) player.Ask(new FinishMapLeagueRequest());
            }
            else
            {
                defeats[mission.Id] = before >= DefeatsUntilTale ? 0 : before + 1;
            }

            return won;
        }

        private void FightInArena()
        {
            arenaFought++;
            if (player.FightInArena(random.Next()) == Result.Won) arenaWon++;
            highestLeague = Math.Max(highestLeague, player.League);
        }

        /// <summary>Letters, quests, chests and what the shop gives away; coins that are left buy cards, gems open chests at once.</summary>
        private void TidyUp()
        {
            var profile = player.Profile;
            foreach (var running in profile.LiveOpsEvents?.ActiveEvents ?? []) firsts.Add($"{running.Id} {running.StartTime}");
            foreach (var letter in profile.Inbox?.Messages.Keys.ToList() ?? []) firsts.Add($"letter {letter}");
            if (profile.Inbox is { Messages.Count: > 0 } inbox) player.Ask(new DeleteInboxMessagesRequest([.. inbox.Messages.Keys]));
            foreach (var quest in profile.QuestProgress?.Progress.ToList() ?? [])
            {
                if (data.Quests.TryGetValue(quest.QuestId, out var known) && known.Tasks!.Zip(quest.Progress).All(task => task.Second >= task.First.Count))
                {
                    player.Try(new ClaimQuestRewardRequest(quest.QuestId));
                    if (known.QuestType == "Static") firsts.Add(quest.QuestId);
                }
            }

            var now = clock.GetUtcNow().ToUnixTimeMilliseconds();
            var slots = profile.Property!.ChestSlots ?? [];
            foreach (var slot in slots.Where(slot => !string.IsNullOrEmpty(slot.ChestId) && slot.Status != ChestSlot.Status.Locked && slot.ReadyTime <= now).ToList())
                player.Try(new OpenChestRequest(slot.SlotId, Pay: false));
            slots = profile.Property.ChestSlots ?? [];
            if (!slots.Exists(slot => slot.Status == ChestSlot.Status.Unlocking) && slots.Find(slot => !string.IsNullOrEmpty(slot.ChestId)) is { } next)
                player.Try(new StartUnlockingChestRequest(next.SlotId));
            if (profile.Info!.TimedLocks.TrueForAll(wait => wait.EffectType != "FreeChest" || wait.LastsUntil <= clock.GetUtcNow()))
                player.Try(new BuyShopChestRequest(data.Globals.FreeChestId, "ChestShop", 1));
            player.RaiseCards();
            for (var i = 0; i < (profile.Offers?.CardOffers.Count ?? 0); i++)
            {
                if (profile.Offers!.CardOffers[i] is { PrototypeId: { } card } offer && IsWorthIt(offer)) player.Try(new BuyCardsOfferRequest(i, card));
            }

            foreach (var slot in profile.Property.ChestSlots?.Where(slot => !string.IsNullOrEmpty(slot.ChestId)).ToList() ?? [])
            {
                if (profile.Property.Hard > GemsKept) player.Try(new OpenChestRequest(slot.SlotId, Pay: true));
            }

            player.RaiseCards();

            bool IsWorthIt(OffersSection.CardOffer offer) => offer is { BaseSC: 0, BaseHC: 0 }
                ? profile.Info.TimedLocks.TrueForAll(wait => wait.EffectType != "FreeCardOffer" || wait.LastsUntil <= clock.GetUtcNow())
                : offer.BaseSC > 0 && profile.Property.Soft > CoinsKept * offer.BaseSC;
        }
    }
}
