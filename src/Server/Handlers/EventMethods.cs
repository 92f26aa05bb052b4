/*
 * Runs timed events for a player: entering, finding an opponent, fighting, skipping a step,
 * refilling stamina and claiming rewards. The handlers first ask FindEvent for the player's
 * running record and the event's definition, naming the statuses they accept. Enter moves the
 * record from READY to ONGOING, which the battles need. From then on running.Points decides the
 * step, and with it the mission, the phase and the key of the stored opponent, so whatever depends
 * on the step must be read before points change. GetCandidate leaves an opponent in
 * visit.Memory.Candidates, StartBattle takes it up, and a won FinishBattle clears it.
 */
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Server.Handlers;

/// <summary>Timed events.</summary>
internal static class EventMethods
{
    public static EmptyResponse Enter(Visit visit, EnterLiveOpsEventRequest request)
    {
        var (running, definition) = visit.FindEvent(request.EventId, Statuses.READY);
        // The fee comes before the change of status, so a payment that throws leaves the event
        // READY.
        visit.Pay(new Cost { Soft = definition.EntryFeeSc, Hard = definition.EntryFeeHc });
        running.Status = Statuses.ONGOING;
        running.LastStaminaTick = visit.Now;
        visit.Count(QuestDefinition.TaskType.participateInEvent);
        return new();
    }

    public static GetEventCandidateResponse GetCandidate(Visit visit, Society society, GetEventCandidateRequest request)
    {
        var (running, definition) = visit.FindEvent(request.EventId, Statuses.ONGOING);
        var place = PlaceOf(running, definition);
        // Asking again at the same step gives the same opponent, and StartBattle reads the same
        // key, so the player meets the one he was shown.
        if (!visit.Memory.Candidates.TryGetValue(place, out var candidate))
        {
            // Opponents of earlier steps or rounds go before a new one is sought. If none is
            // found, nothing is stored and the next request searches again.
            ForgetCandidates(visit, request.EventId);
            candidate = society.FindSparringPartner(MissionOf(visit, running, definition), visit, null);
            if (candidate is not null)
                visit.Memory.Candidates[place] = candidate;
        }
        return new() { Candidate = candidate };
    }

    public static StartEventMissionResponse StartBattle(Visit visit, StartEventMissionRequest request)
    {
        var (running, definition) = visit.FindEvent(request.EventId, Statuses.ONGOING);
        AwaitPhase(visit, running);
        var mission = MissionOf(visit, running, definition);
        // Stamina is used after the phase and the mission are checked, so a refusal by either
        // costs none.
        visit.UseStamina(running, definition, definition.StaminaCost);
        // Hunters exist in Hunter events only; another type, no tier in force or a tier without
        // ids gives an empty list.
        var hunters = definition.EventType == LiveOpsEvent.Hunter ? definition.GetTierInForce(running.RewardTierClaimed)?.GetHunterIds() ?? [] : [];
        // This is null if no candidate was stored for this step, and the battle then begins
        // without a generated opponent.
        var opponent = visit.Memory.Candidates.GetValueOrDefault(PlaceOf(running, definition));
        return visit.Begin(
            BattleKind.Event, request.EventId, mission, request.TeamIndex, opponent, RulesOf(request.EventId, mission),
            new StartEventMissionResponse { Seed = visit.Random.Next(), GeneratedEnemy = opponent }, hunters);
    }

    public static FinishEventMissionResponse FinishBattle(Visit visit, FinishEventMissionRequest request)
    {
        // CLOSING is accepted too, so a battle can still be reported and rewarded then, though its
        // points are not added.
        var (running, definition) = visit.FindEvent(request.EventId, Statuses.ONGOING, Statuses.CLOSING);
        // Mission and rules are taken before points are added, because MissionOf goes by the
        // points and could otherwise name the next step's mission.
        var mission = MissionOf(visit, running, definition);
        var rules = RulesOf(request.EventId, mission);
        var verdict = visit.Judge(BattleKind.Event, request.EventId, request.Record, rules);
        visit.Analytics.PveMatchesPlayed++;

        var isScored = definition.CountsScore;
        // The sum below is made as a long and capped: 2,147,483,600 points and 100 more are stored
        // as 2,147,483,647 instead of wrapping to a negative number.
        var points = definition.PointsOf(verdict, visit.Data.Utils.SelectBattleSettings(rules));
        // A battle that ends after the event counts no more.
        if (running.Status == Statuses.ONGOING)
            running.Points = (int)Math.Min(int.MaxValue, (long)running.Points + points);
        var response = new FinishEventMissionResponse
        {
            DamageDone = verdict.Damage,
            HunterKills = Rarities.All.ToDictionary(rarity => rarity, rarity => verdict.Hunted.GetValueOrDefault(rarity)),
        };
        // A lost battle still reports damage and kills and keeps the points added above, but it
        // brings no chest and leaves the stored opponent in place.
        if (!verdict.Won)
            return response;

        // After a victory the opponent is used up, even where the new points leave the player at
        // the same step.
        ForgetCandidates(visit, request.EventId);
        (response.Reward, response.ChestType) = RewardOf(visit, request.EventId, mission, isScored);
        visit.MakeDoublable(isScored ? DoubleRewardRequest.BeatThemUp : DoubleRewardRequest.PveChest, response.Reward);
        return response;
    }

    public static SkipLiveOpsStepResponse SkipStep(Visit visit, SkipLiveOpsStepRequest request)
    {
        var (running, definition) = visit.FindEvent(request.EventId, Statuses.ONGOING);
        if (definition.EventType != LiveOpsEvent.SoloGrind || definition.FindSkippingCost(running.Points) is not { } cost)
            throw new ImpossibleRequestException("This step cannot be skipped.");
        // Phase and mission are checked before anything is abandoned or paid.
        AwaitPhase(visit, running);
        var mission = MissionOf(visit, running, definition);
        // A battle begun for this step must not win the next one.
        visit.AbandonBattle();
        visit.Pay(cost);
        // The mission was read before this, so the chest belongs to the skipped step: at 3 points
        // it is that of GetStep(3), and the player goes on with 4.
        running.Points++;
        var (reward, chestType) = RewardOf(visit, request.EventId, mission, isScored: false);
        return new() { Reward = reward, ChestType = chestType };
    }

    public static EmptyResponse Refill(Visit visit, RefillLiveOpsRestriction request)
    {
        var (running, definition) = visit.FindEvent(request.EventId, Statuses.ONGOING);
        var cost = definition.GetRefillCost();
        // A price of zero in both currencies means that refilling is not offered, not that it is
        // free.
        if (cost is { Soft: 0, Hard: 0 })
            throw new ImpossibleRequestException("This event's stamina is not for sale.");
        visit.Pay(cost);
        // Stamina is set to the maximum, not raised by it, and the tick restarts now as it does in
        // Enter.
        running.Stamina = definition.MaxStamina;
        running.LastStaminaTick = visit.Now;
        return new();
    }

    public static ClaimLiveOpsRewardResponse ClaimReward(Visit visit, ClaimLiveOpsRewardRequest request)
    {
        var (running, definition) = visit.FindEvent(request.EventId, Statuses.ONGOING, Statuses.CLOSING);
        // Both ways record the claim in the running event before the prize is unpacked. They use
        // RewardTierClaimed differently: DrawLoot keeps a bit for each tier won, NextTier the
        // index of the last tier claimed.
        var index = definition.EventType == LiveOpsEvent.DungeonLoot ? DrawLoot(visit, running, definition) : NextTier(running, definition);
        var (reward, _, chestType) = visit.Unpack(visit.PrizeOf(definition, definition.RewardTiers![index]));
        visit.Receive(reward);
        return new() { Reward = reward, ChestType = chestType, RewardTierIndex = index };
    }

    private static void AwaitPhase(Visit visit, LiveOpsEventsSection.Event running)
    {
        // A missing phase or one without a time makes the comparison false and holds nobody up; a
        // phase that unlocks exactly now is open.
        if (LiveOpsEvent.GetPhase(running.Phases, running.Points)?.UnlocksAt > visit.Now)
            throw new TooLateException("The event's next phase has not begun.");
    }

    private static BattleRequest RulesOf(string eventId, Mission mission) => new(BattleModes.Pve, Globals.EVENT, mission.Id, eventId);

    /// <summary>An opponent belongs to one battle of one round.</summary>
    private static string PlaceOf(LiveOpsEventsSection.Event running, LiveOpsEvent definition) =>
        $"{running.Id}@{running.StartTime}+{definition.GetStep(running.Points)}";

    private static void ForgetCandidates(Visit visit, string eventId)
    {
        // The "@" ends the id, so forgetting "cup" removes "cup@5+2" but not "cup2@5+0". ToList
        // gathers the keys first, because the collection must not change while it is walked.
        foreach (var place in visit.Memory.Candidates.Keys.Where(place => place == eventId || place.StartsWith(eventId + "@", StringComparison.Ordinal)).ToList())
            visit.Memory.Candidates.Remove(place);
    }

    private static int NextTier(LiveOpsEventsSection.Event running, LiveOpsEvent definition)
    {
        var next = definition.GetTierToClaim(running.Points, running.RewardTierClaimed);
        // A negative index means no tier is due. Otherwise the assignment stores the tier as
        // claimed and returns it at once.
        return next < 0 ? throw new ImpossibleRequestException("There is no reward to claim.") : running.RewardTierClaimed = next;
    }

    /// <summary>One of the things not won yet, some likelier than others. With tickets, things can be won again.</summary>
    private static int DrawLoot(Visit visit, LiveOpsEventsSection.Event running, LiveOpsEvent definition)
    {
        var tiers = definition.RewardTiers ?? [];
        // A negative value stands for nothing won and must become 0 here: as a bit mask, -1 has
        // all bits set and would read as everything won.
        var won = Math.Max(0, running.RewardTierClaimed);
        var left = Enumerable.Range(0, tiers.Count).Where(tier => definition.TakesTickets || !LiveOpsEvent.IsTierClaimed(tier, won)).ToList();
        // This and the next check come before payment, so a refused draw costs nothing.
        if (running.Status != Statuses.ONGOING)
            throw new TooLateException("Nothing can be won any more.");
        if (left.Count == 0)
            throw new ImpossibleRequestException("There is nothing left to win.");
        // A ticket is one point of the event's stamina. Without tickets the price follows the
        // points, which grow by one with each draw.
        if (definition.TakesTickets)
            visit.UseStamina(running, definition, 1);
        else
            visit.Pay(definition.GetLootPrice(running.Points));

        // Chances are weights and need not add up to 1. With 5, 3 and 2 left and luck at 6, the
        // first tier leaves 1 and the second -2, so the second is drawn. Should rounding keep luck
        // from falling below zero, the last tier left is taken.
        var luck = visit.Random.NextSingle() * left.Sum(tier => tiers[tier].DropChance);
        var drawn = left.FirstOrDefault(tier => (luck -= tiers[tier].DropChance) < 0, left[^1]);
        // The shift binds before the "or": with tier 0 won, drawing tier 2 gives 1 | 4 = 5. With
        // tickets nothing is marked, so the tier stays in the draw.
        if (!definition.TakesTickets)
            running.RewardTierClaimed = won | 1 << drawn;
        running.Points++;
        return drawn;
    }

    /// <summary>
    /// The step is an index into MissionIds; a step past the end or an event without missions is
    /// refused.
    /// </summary>
    private static Mission MissionOf(Visit visit, LiveOpsEventsSection.Event running, LiveOpsEvent definition) =>
        definition.MissionIds?.ElementAtOrDefault(definition.GetStep(running.Points)) is { } id
            ? visit.Data.Missions[id]
            : throw new ImpossibleRequestException("Every battle of this event is won.");

    /// <summary>The mission's chest; scored events pay its coins only.</summary>
    private static (Reward Reward, string ChestType) RewardOf(Visit visit, string eventId, Mission mission, bool isScored)
    {
        // The event must have an entry for this mission, as a missing one is not handled; an entry
        // that names no chest type gets the regular chest.
        var chest = visit.ScaledChest(visit.Data.LiveOpsMissions[eventId].Find(entry => entry.Id == mission.Id)!.ChestType ?? Chests.Regular);
        var reward = visit.Roll(chest);
        if (isScored)
            reward = new Reward { Soft = reward.Soft };
        // Experience is set after the reduction to coins, so scored events pay it as well.
        reward.Experience = visit.ExperienceOfVictory();
        visit.Receive(reward);
        return (reward, chest.ChestType);
    }
}
