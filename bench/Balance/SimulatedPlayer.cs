using System.Text;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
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
    private readonly Data data;
    private readonly BatchDesk desk;
    private readonly SimulatedClock clock;
    private readonly Battles battles;
    private string session = "";
    private int request;

    public SimulatedPlayer(Data data, BatchDesk desk, SimulatedClock clock)
    {
        (this.data, this.desk, this.clock) = (data, desk, clock);
        battles = new Battles(data);
        Ask(new UserInfoRequest("", "", "", "", false));
    }

    public ProfileSections Profile { get; } = new();

    public string Key { get; private set; } = RequestBatch.NewUserKey;

    public int Trophies => Match.Trophies.GetValueOrDefault(Globals.FIRST_ARENA);

    public int League => Match.LeagueIndexes.GetValueOrDefault(Globals.FIRST_ARENA);

    public MatchProfile Match { get; private set; } = new();

    /// <summary>The rules of the map for this player.</summary>
    public Campaign Campaign => new(data, Profile.Progress!);

    public IEnumerable<UnitsSection.OwnedCard> Deck => Profile.Units!.Teams[0].Select(slot => Profile.Units.All.Find(card => card.TypeId == slot.Id)!);

    /// <summary>That of a common card; another one of level N counts as 2N - 1.</summary>
    public double DeckLevel => Deck.Average(LevelOf);

    /// <summary>As others see him.</summary>
    public UserInfo Self => new()
    {
        Key = Key,
        LastKnownLevel = Profile.Info!.Level,
        Units = [.. Deck.Select(card => new PublicUnit { Id = card.TypeId, Level = card.Level, EquippedPerks = card.Perks })],
    };

    /// <summary>Goes on at each mission until it is won.</summary>
    public void PlayMapUntilArenaOpens()
    {
        var last = data.Globals.ArenaLockedLevelOrMission.Missions[0];
        var missions = data.Missions.Values.Where(mission => mission.League == 1 && mission.MissionType != MissionTypes.MapCamp).OrderBy(mission => (mission.Tier, mission.Order)).ToList();
        var seed = 0;
        foreach (var mission in missions.Take(1 + missions.FindIndex(mission => mission.Id == last)))
        {
            while (FightOnMap(mission, seed++) != Result.Won)
            {
            }
        }
    }

    /// <param name="courage">How much harder the cards hit, in percent.</param>
    /// <param name="again">Another opponent is asked for, where there is one.</param>
    public Result FightOnMap(Mission mission, int seed, int courage = 0, bool again = false)
    {
        var isPve = mission.MissionType != MissionTypes.MapPvp;
        if (!isPve && again) Try(new GetPvpCandidateRequest(data.Globals.MapArena, true, mission.Id, true, false));
        var opponent = isPve ? null : Ask(new GetPvpCandidateRequest(data.Globals.MapArena, false, mission.Id, true, false)).Candidate;
        Ask(new StartMissionRequest(mission.Id, 0, isPve));
        return End(battles.Campaign(mission, Self, opponent, seed, courage), record => Ask(new FinishMissionRequest(mission.Id, record, isPve)).Reward is not null);
    }

    /// <param name="way">How he plays, if not like the computer.</param>
    public Result FightInArena(int seed, Way? way = null)
    {
        var opponent = Ask(new GetPvpCandidateRequest(Globals.FIRST_ARENA, false, null, false, false)).Candidate!;
        var begun = Ask(new StartPvpMissionRequest(Globals.FIRST_ARENA, 0));
        return End(battles.Arena(Self, opponent, seed, way: way), record => Ask(new FinishPvpMissionRequest(Globals.FIRST_ARENA, record, begun.PvpMissionId)).Trophies > 0);
    }

    /// <summary>The running events in which the player can fight now.</summary>
    public IEnumerable<LiveOpsEventsSection.Event> OpenEvents()
    {
        var now = clock.GetUtcNow().ToUnixTimeMilliseconds();
        return (Profile.LiveOpsEvents?.ActiveEvents ?? []).Where(running =>
        {
            var definition = data.LiveOpsEvents[running.Id!];
            return running.Status == ActiveLiveOpsEvent.Statuses.ONGOING && now < running.EndTime
                && definition.GetStep(running.Points) < (definition.MissionIds?.Count ?? 0)
                && definition.GetStamina(running.Stamina, running.LastStaminaTick, now).Stamina >= definition.StaminaCost
                && !(LiveOpsEvent.GetPhase(running.Phases, running.Points)?.UnlocksAt > now);
        });
    }

    /// <summary>Where hunters are wanted, one of them plays.</summary>
    public Result FightInEvent(LiveOpsEventsSection.Event running, int seed)
    {
        var definition = data.LiveOpsEvents[running.Id!];
        var mission = data.Missions[definition.MissionIds![definition.GetStep(running.Points)]];
        if (definition.EventType == LiveOpsEvent.Hunter) ChooseDeck(definition.GetTierInForce(running.RewardTierClaimed)!.GetHunterIds());
        var opponent = mission.TeamPower > 0 ? Ask(new GetEventCandidateRequest(running.Id!)).Candidate : null;
        Ask(new StartEventMissionRequest(running.Id!, 0));
        return End(battles.Campaign(mission, Self, opponent, seed, eventId: running.Id, claimedTier: running.RewardTierClaimed),
            record => Ask(new FinishEventMissionRequest(running.Id!, record)).Reward is not null);
    }

    /// <summary>The highest cards play, one spell at most.</summary>
    /// <param name="wanted">One of these plays in any case, if the player has it.</param>
    /// <param name="mood">Who has lost tries others that are nearly as high.</param>
    public void ChooseDeck(IReadOnlyCollection<string>? wanted = null, Random? mood = null)
    {
        const double nearly = 2.5;
        var best = Profile.Units!.All.Where(card => data.Units[card.TypeId].MovementSpeed > 0 || IsSpell(card))
            .OrderByDescending(card => LevelOf(card) + nearly * (mood?.NextDouble() ?? 0)).ThenByDescending(card => data.Utils.CalculateUnitPowerOrsk(card.TypeId, card.Level)).ToList();
        if (best.Find(card => wanted?.Contains(card.TypeId) == true) is { } hero)
        {
            best.Remove(hero);
            best.Insert(0, hero);
        }

        var deck = best.Where(card => !IsSpell(card)).Take(CardTeams.MaxInTeam - 1).Concat(best.Where(IsSpell).Take(1)).ToList();
        if (deck.Count < CardTeams.MaxInTeam) deck = [.. best.Take(CardTeams.MaxInTeam)];
        Ask(new UpdateTeamRequest(UpdateTeamRequest.SlotsOf([[.. deck.Select(card => card.TypeId)]]), 0));

        bool IsSpell(UnitsSection.OwnedCard card) => data.Units[card.TypeId].IsSpell;
    }

    /// <summary>Cards rise as far as copies and coins go.</summary>
    public void RaiseCards()
    {
        ChooseDeck();
        while (FindCardToRaise() is { } card && PriceOf(card) <= Profile.Property!.Soft)
        {
            Ask(new LevelUpUnitRequest(card.TypeId));
            ChooseDeck();
        }
    }

    /// <summary>
    /// Of the cards that have their copies the one that gains most for its price, but those that play or could come first: for
    /// them a player saves his coins.
    /// </summary>
    public UnitsSection.OwnedCard? FindCardToRaise()
    {
        var lowest = Deck.Min(LevelOf);
        var cards = Profile.Units!.All.FindAll(card => HasCopies(card.Level, card.Count, RarityOf(card)));
        return cards.FindAll(card => LevelInSight(card) >= lowest) is { Count: > 0 } players ? players.MinBy(PriceOfStep) : cards.MinBy(PriceOfStep);

        double PriceOfStep(UnitsSection.OwnedCard card) => (double)PriceOf(card) / (DBUtils.GetCommonLevel(2, RarityOf(card)) - 1);

        bool HasCopies(int level, int copies, string rarity) => level < data.Globals.GetMaxUnitLevel(rarity) && copies >= data.Utils.GetLevelUpCount(level, rarity);

        // With the copies that are there.
        int LevelInSight(UnitsSection.OwnedCard card)
        {
            var (level, copies, rarity) = (card.Level, card.Count, RarityOf(card));
            while (HasCopies(level, copies, rarity)) copies -= data.Utils.GetLevelUpCount(level++, rarity);
            return DBUtils.GetCommonLevel(level, rarity);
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
        var data = new RequestBatch(Key, session, request, null, [action]).ToJson();
        var reply = RequestBatchResponse.FromJson(desk.Answer(RequestBatch.FromJson(data), Encoding.UTF8.GetBytes(data)).GetAwaiter().GetResult());
        request = reply.LastResponseId;
        Key = reply.Updates!.Key ?? Key;
        session = reply.Updates.SessionKey ?? session;
        Match = reply.Updates.MatchProfile ?? Match;
        foreach (var section in typeof(ProfileSections).GetProperties())
        {
            if (reply.Updates.UserProfile is { } changed && section.GetValue(changed) is { } value) section.SetValue(Profile, value);
        }

        var response = (T)action.ParseResponse(reply.Reactions[0].Detail);
        return response.Success ? response : throw new InvalidOperationException($"{action}: {response.Message}");
    }

    /// <summary>That of a common card which is as strong.</summary>
    public int LevelOf(UnitsSection.OwnedCard card) => DBUtils.GetCommonLevel(card.Level, RarityOf(card));

    private string RarityOf(UnitsSection.OwnedCard card) => data.Units[card.TypeId].Rarity;

    private int PriceOf(UnitsSection.OwnedCard card) => data.Utils.GetLevelUpPrice(card.Level, RarityOf(card));

    /// <summary>Hands the battle to the server once the time for it has passed. What the server makes of its record counts.</summary>
    private Result End(Outcome outcome, Func<MissionRecordData, bool> finish)
    {
        clock.Pass(TimeSpan.FromSeconds(outcome.Seconds));
        if (finish(outcome.Record) != (outcome.Result == Result.Won))
            throw new InvalidOperationException($"A battle that was {outcome.Result} for the player was not for the server.");
        RaiseCards();
        return outcome.Result;
    }
}

internal sealed class SimulatedClock(DateTimeOffset begin) : TimeProvider
{
    private DateTimeOffset now = begin;

    public override DateTimeOffset GetUtcNow() => now;

    public void Pass(TimeSpan time) => now += time;

    public void PassUntil(DateTimeOffset time) => now = time > now ? time : now;
}
