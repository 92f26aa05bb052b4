using Microsoft.Extensions.Logging.Abstractions;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Balance;

/// <summary>
/// The first battles of new players in the arena, against the opponents that the game's own server finds for them. They come
/// with what the map has given them until it opens, and raise whatever cards they can.
/// </summary>
internal static class ArenaReport
{
    private const int BattlesEach = 10;

    public static void Print(Data data, string contentFolder, int players)
    {
        var world = World.Load(contentFolder);
        var results = new List<Result[]>();
        var trophies = new List<int>();
        for (var i = 0; i < players; i++)
        {
            // Each is alone among made-up players, as on a machine of his own.
            var folder = Directory.CreateTempSubdirectory("ostrel-arena-").FullName;
            using (var store = GameStore.Open(folder, NullLogger.Instance))
            {
                var clock = new BattleClock();
                var player = new Newcomer(data, new BatchDesk(store, world, clock, NullLogger.Instance), clock);
                player.PlayMapUntilArenaOpens();
                results.Add([.. Enumerable.Range(0, BattlesEach).Select(battle => player.FightInArena(i * BattlesEach + battle))]);
                trophies.Add(player.Trophies);
            }

            Directory.Delete(folder, recursive: true);
        }

        Console.WriteLine("| battle | won |\n|---|---|");
        for (var battle = 0; battle < BattlesEach; battle++)
            Console.WriteLine($"| {battle + 1} | {results.Average(row => (int)row[battle] * 50.0):0} % |");
        Console.WriteLine($"\n{results.SelectMany(row => row).Average(result => (int)result * 50.0):0} % of all; then they have {trophies.Average():0} trophies.");
    }

    private sealed class Newcomer
    {
        private const int DeckSize = 6;

        private readonly Data data;
        private readonly BatchDesk desk;
        private readonly BattleClock clock;
        private readonly ProfileSections profile = new();
        private MatchProfile match = new();
        private string key = RequestBatch.NewUserKey;
        private string session = "";
        private int request;

        public Newcomer(Data data, BatchDesk desk, BattleClock clock)
        {
            (this.data, this.desk, this.clock) = (data, desk, clock);
            Ask(new UserInfoRequest("", "", "", "", false));
        }

        public int Trophies => match.Trophies.GetValueOrDefault(Globals.FIRST_ARENA);

        public void PlayMapUntilArenaOpens()
        {
            var last = data.Globals.ArenaLockedLevelOrMission.Missions[0];
            var missions = data.Missions.Values.Where(mission => mission.League == 1 && mission.MissionType != MissionTypes.MapCamp).OrderBy(mission => (mission.Tier, mission.Order));
            foreach (var mission in missions)
            {
                var isPve = mission.MissionType != MissionTypes.MapPvp;
                if (!isPve) Ask(new GetPvpCandidateRequest(data.Globals.MapArena, false, mission.Id, true, false));
                Ask(new StartMissionRequest(mission.Id, 0, isPve));
                Ask(new FinishMissionRequest(mission.Id, RecordOf(Result.Won), isPve));
                RaiseCards();
                if (mission.Id == last) break;
            }
        }

        public Result FightInArena(int seed)
        {
            var opponent = Ask(new GetPvpCandidateRequest(Globals.FIRST_ARENA, false, null, false, false)).Candidate!;
            var self = new UserInfo
            {
                Key = key,
                LastKnownLevel = profile.Info!.Level,
                Units = [.. Deck().Select(card => new PublicUnit { Id = card.TypeId, Level = card.Level, EquippedPerks = card.Perks })],
            };
            var result = new Battles(data).Arena(self, opponent, seed).Result;
            var begun = Ask(new StartPvpMissionRequest(Globals.FIRST_ARENA, 0));
            Ask(new FinishPvpMissionRequest(Globals.FIRST_ARENA, RecordOf(result), begun.PvpMissionId));
            RaiseCards();
            return result;
        }

        private IEnumerable<UnitsSection.OwnedCard> Deck() => profile.Units!.Teams[0].Select(slot => profile.Units.All.Find(card => card.TypeId == slot.Id)!);

        /// <summary>The strongest cards play, and rise as far as copies and coins go.</summary>
        private void RaiseCards()
        {
            var best = profile.Units!.All.OrderByDescending(card => data.Utils.CalculateUnitPowerOrsk(card.TypeId, card.Level)).Take(DeckSize);
            Ask(new UpdateTeamRequest(UpdateTeamRequest.SlotsOf([[.. best.Select(card => card.TypeId)]]), 0));
            while (Deck().FirstOrDefault(CanRise) is { } card) Ask(new LevelUpUnitRequest(card.TypeId));

            bool CanRise(UnitsSection.OwnedCard card)
            {
                var rarity = data.Units[card.TypeId].Rarity;
                return card.Level < data.Globals.GetMaxUnitLevel(rarity) && card.Count >= data.Utils.GetLevelUpCount(card.Level, rarity)
                    && profile.Property!.Soft >= data.Utils.GetLevelUpPrice(card.Level, rarity);
            }
        }

        private T Ask<T>(ActionRequest<T> action) where T : ActionResponse
        {
            action.Id = 1;
            var data = new RequestBatch(key, session, request, null, [action]).ToJson();
            var reply = RequestBatchResponse.FromJson(desk.Answer(RequestBatch.FromJson(data), data));
            request = reply.LastResponseId;
            key = reply.Updates!.Key ?? key;
            session = reply.Updates.SessionKey ?? session;
            match = reply.Updates.MatchProfile ?? match;
            foreach (var section in typeof(ProfileSections).GetProperties())
            {
                if (reply.Updates.UserProfile is { } changed && section.GetValue(changed) is { } value) section.SetValue(profile, value);
            }

            var response = (T)action.ParseResponse(reply.Reactions[0].Detail);
            return response.Success ? response : throw new InvalidOperationException($"{action}: {response.Message}");
        }

        /// <summary>What the server needs to see of a battle, once the time for it has passed.</summary>
        private MissionRecordData RecordOf(Result result)
        {
            clock.PassBattle();
            var record = new MissionRecordData();
            record.Events.Add(new MissionRecordEvent { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Player, Entity = 1, Value = "100" });
            record.Events.Add(new MissionRecordEvent { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Enemy, Entity = 2, Value = "100" });
            for (var hit = 0; hit < 30 && result == Result.Won; hit++)
                record.Events.Add(new MissionRecordEvent { Time = 1000 * (30 + hit), EventType = MissionRecordEventTypes.HealthDamage, Side = CombatSide.Enemy, Entity = 2, Value = "1000" });
            record.Events.Add(new MissionRecordEvent { Time = 60_000, EventType = MissionRecordEventTypes.PlayerDeath, Side = result == Result.Won ? CombatSide.Enemy : CombatSide.Player });
            return record;
        }
    }

    private sealed class BattleClock : TimeProvider
    {
        private DateTimeOffset now = DateTimeOffset.UtcNow;

        public override DateTimeOffset GetUtcNow() => now;

        public void PassBattle() => now += TimeSpan.FromMinutes(1);
    }
}
