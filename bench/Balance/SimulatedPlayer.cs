using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Protocol;

namespace Ostrel.Balance;

/// <summary>
/// Somebody who plays against the game's own server, without a window: the computer fights for him, and he raises whatever
/// cards he can.
/// </summary>
internal sealed class SimulatedPlayer
{
    private const int DeckSize = 6;

    private readonly Data data;
    private readonly BatchDesk desk;
    private readonly SimulatedClock clock;
    private readonly Battles battles;
    private MatchProfile match = new();
    private string key = RequestBatch.NewUserKey;
    private string session = "";
    private int request;

    public SimulatedPlayer(Data data, BatchDesk desk, SimulatedClock clock)
    {
        (this.data, this.desk, this.clock) = (data, desk, clock);
        battles = new Battles(data);
        Ask(new UserInfoRequest("", "", "", "", false));
    }

    public ProfileSections Profile { get; } = new();

    public int Trophies => match.Trophies.GetValueOrDefault(Globals.FIRST_ARENA);

    public int League => match.LeagueIndexes.GetValueOrDefault(Globals.FIRST_ARENA);

    public string? Clan => match.ClanKey;

    public IEnumerable<UnitsSection.OwnedCard> Deck => Profile.Units!.Teams[0].Select(slot => Profile.Units.All.Find(card => card.TypeId == slot.Id)!);

    /// <summary>That of a common card; another one of level N counts as 2N - 1.</summary>
    public double DeckLevel => Deck.Average(LevelOf);

    private UserInfo Self => new()
    {
        Key = key,
        LastKnownLevel = Profile.Info!.Level,
        Units = [.. Deck.Select(card => new PublicUnit { Id = card.TypeId, Level = card.Level, EquippedPerks = card.Perks })],
    };

    public void PlayMapUntilArenaOpens()
    {
        var last = data.Globals.ArenaLockedLevelOrMission.Missions[0];
        var missions = data.Missions.Values.Where(mission => mission.League == 1 && mission.MissionType != MissionTypes.MapCamp).OrderBy(mission => (mission.Tier, mission.Order));
        foreach (var mission in missions)
        {
            Fight(mission, _ => new(Result.Won, 60, []));
            if (mission.Id == last) break;
        }
    }

    /// <param name="courage">How much harder the cards hit, in percent.</param>
    /// <param name="again">Another opponent is asked for, where there is one.</param>
    public Result FightOnMap(Mission mission, int seed, int courage, bool again) =>
        Fight(mission, opponent => battles.Campaign(mission, Self, opponent, seed, courage), again);

    public Result FightInArena(int seed)
    {
        var opponent = Ask(new GetPvpCandidateRequest(Globals.FIRST_ARENA, false, null, false, false)).Candidate!;
        var outcome = battles.Arena(Self, opponent, seed);
        var begun = Ask(new StartPvpMissionRequest(Globals.FIRST_ARENA, 0));
        Ask(new FinishPvpMissionRequest(Globals.FIRST_ARENA, RecordOf(outcome), begun.PvpMissionId));
        RaiseCards();
        return outcome.Result;
    }

    /// <summary>The highest cards play, one spell at most; all rise as far as copies and coins go, those that play first.</summary>
    public void RaiseCards()
    {
        var best = Profile.Units!.All.Where(card => data.Units[card.TypeId].MovementSpeed > 0 || IsSpell(card))
            .OrderByDescending(LevelOf).ThenByDescending(card => data.Utils.CalculateUnitPowerOrsk(card.TypeId, card.Level)).ToList();
        var deck = best.Where(card => !IsSpell(card)).Take(DeckSize - 1).Concat(best.Where(IsSpell).Take(1)).ToList();
        if (deck.Count < DeckSize) deck = [.. best.Take(DeckSize)];
        Ask(new UpdateTeamRequest(UpdateTeamRequest.SlotsOf([[.. deck.Select(card => card.TypeId)]]), 0));
        while ((Deck.FirstOrDefault(CanRise) ?? Profile.Units.All.Find(CanRise)) is { } card) Ask(new LevelUpUnitRequest(card.TypeId));

        bool IsSpell(UnitsSection.OwnedCard card) => data.Units[card.TypeId].UnitType == nameof(UnitTypes.Spell);

        bool CanRise(UnitsSection.OwnedCard card)
        {
            var rarity = data.Units[card.TypeId].Rarity;
            return card.Level < data.Globals.GetMaxUnitLevel(rarity) && card.Count >= data.Utils.GetLevelUpCount(card.Level, rarity)
                && Profile.Property!.Soft >= data.Utils.GetLevelUpPrice(card.Level, rarity);
        }
    }

    /// <summary>Null where the server refuses.</summary>
    public T? Try<T>(ActionRequest<T> action) where T : ActionResponse
    {
        try
        {
            return Ask(action);
        }
        catch (InvalidOperationException)
        {
            return null;
        }
    }

    public T Ask<T>(ActionRequest<T> action) where T : ActionResponse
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
            if (reply.Updates.UserProfile is { } changed && section.GetValue(changed) is { } value) section.SetValue(Profile, value);
        }

        var response = (T)action.ParseResponse(reply.Reactions[0].Detail);
        return response.Success ? response : throw new InvalidOperationException($"{action}: {response.Message}");
    }

    private int LevelOf(UnitsSection.OwnedCard card) => data.Units[card.TypeId].Rarity == Rarities.Common ? card.Level : 2 * card.Level - 1;

    private Result Fight(Mission mission, Func<UserInfo?, Outcome> fight, bool again = false)
    {
        var isPve = mission.MissionType != MissionTypes.MapPvp;
        if (!isPve && again) Try(new GetPvpCandidateRequest(data.Globals.MapArena, true, mission.Id, true, false));
        var opponent = isPve ? null : Ask(new GetPvpCandidateRequest(data.Globals.MapArena, false, mission.Id, true, false)).Candidate;
        var outcome = fight(opponent);
        Ask(new StartMissionRequest(mission.Id, 0, isPve));
        Ask(new FinishMissionRequest(mission.Id, RecordOf(outcome), isPve));
        RaiseCards();
        return outcome.Result;
    }

    /// <summary>What the server needs to see of a battle, once the time for it has passed.</summary>
    private MissionRecordData RecordOf(Outcome outcome)
    {
        clock.Pass(TimeSpan.FromSeconds(Math.Max(60, outcome.Seconds)));
        var record = new MissionRecordData();
        record.Events.Add(new MissionRecordEvent { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Player, Entity = 1, Value = "100" });
        record.Events.Add(new MissionRecordEvent { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Enemy, Entity = 2, Value = "100" });
        for (var hit = 0; hit < 30 && outcome.Result == Result.Won; hit++)
            record.Events.Add(new MissionRecordEvent { Time = 1000 * (30 + hit), EventType = MissionRecordEventTypes.HealthDamage, Side = CombatSide.Enemy, Entity = 2, Value = "1000" });
        record.Events.Add(new MissionRecordEvent { Time = 60_000, EventType = MissionRecordEventTypes.PlayerDeath, Side = outcome.Result == Result.Won ? CombatSide.Enemy : CombatSide.Player });
        return record;
    }
}

internal sealed class SimulatedClock : TimeProvider
{
    private DateTimeOffset now = DateTimeOffset.UtcNow.Date;

    public override DateTimeOffset GetUtcNow() => now;

    public void Pass(TimeSpan time) => now += time;

    public void PassUntil(DateTimeOffset time) => now = time > now ? time : now;
}
