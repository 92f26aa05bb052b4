/*
 * Keeps a player's boosters and event rounds in step with the calendar, and holds the rules for
 * taking part and for prizes. FollowCalendar rebuilds both lists for the visit's time: it closes
 * rounds that have ended, mails their results through SendResult, then asks CurrentRound which
 * round of each calendar entry to show. A round goes from WAITING to READY when its time comes,
 * and from ONGOING to CLOSING when it ends. The other methods work on the lists that this leaves
 * behind, so they need it to have run first.
 */
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Content;
using static Ostrel.Logic.Player.ActiveLiveOpsEvent;

namespace Ostrel.Server.Rules;

/// <summary>Events and boosters come and go by the calendar.</summary>
internal static class LiveOps
{
    /// <param name="rank">The player's place in an event's leaderboard.</param>
    public static void FollowCalendar(this Visit visit, Func<LiveOpsEventsSection.Event, int> rank)
    {
        // Built anew each time, so nothing of the old list remains. A booster counts from its
        // start up to, but not including, its end. When several entries of one type run at once,
        // the first in the calendar wins.
        visit.LiveOps.AssignedBoosters =
        [
            .. from entry in visit.Content.Calendar.Boosters
               let start = LatestStart(visit.Time, entry.First, entry.EveryHours)
               where start <= visit.Time && visit.Time < start.AddHours(entry.RunHours)
               group new LiveOpsEventsSection.Booster
               {
                   BoosterType = Enum.Parse<LiveOpsBooster.BoosterTypes>(entry.Type),
                   BoosterCoef = entry.Coef,
                   StartTime = start.ToUnixTimeMilliseconds(),
                   EndTime = start.AddHours(entry.RunHours).ToUnixTimeMilliseconds(),
               }
               by entry.Type into sameType
               select sameType.First(),
        ];

        // Has to happen before the list is replaced below, since CurrentRound may drop the
        // finished round or put the next one in its place. The change to CLOSING also keeps the
        // result from being sent twice. Rounds that never became ONGOING get no result.
        foreach (var finished in visit.LiveOps.ActiveEvents.Where(running => running.Status == Statuses.ONGOING && running.EndTime <= visit.Now))
        {
            finished.Status = Statuses.CLOSING;
            visit.SendResult(finished, rank(finished));
        }
        // CurrentRound still searches the old list while the new one is being built; the
        // assignment comes last. Events that the calendar does not name drop out here.
        visit.LiveOps.ActiveEvents = [.. visit.Content.Calendar.Events.Select(visit.CurrentRound).OfType<LiveOpsEventsSection.Event>()];
    }

    /// <summary>What the booster multiplies by, 1 while there is none.</summary>
    public static float Boost(this Visit visit, LiveOpsBooster.BoosterTypes type) =>
        visit.LiveOps.AssignedBoosters.Find(booster => booster.BoosterType == type)?.BoosterCoef ?? 1;

    /// <summary>The event that the player takes part in.</summary>
    public static (LiveOpsEventsSection.Event Running, LiveOpsEvent Definition) FindEvent(this Visit visit, string eventId, params ReadOnlySpan<Statuses> allowed)
    {
        var running = visit.LiveOps.ActiveEvents.Find(running => running.Id == eventId);
        if (running is not null && allowed.Contains(running.Status))
            return (running, visit.Data.LiveOpsEvents[eventId]);
        // WAITING counts as over too, because the round listed is then one that has yet to begin.
        // An unknown event, or an open one in a status that is not allowed here, gets the other
        // exception.
        var isOver = visit.Data.LiveOpsEvents.ContainsKey(eventId) && running?.Status is null or Statuses.WAITING or Statuses.CLOSING;
        throw isOver ? new TooLateException($"The event \"{eventId}\" is over.") : new ImpossibleRequestException($"The event \"{eventId}\" is not open for this.");
    }

    /// <summary>What a battle brings in an event.</summary>
    public static int PointsOf(this LiveOpsEvent definition, Verdict verdict, CustomSettings rules) => definition.EventType switch
    {
        LiveOpsEvent.BeatThemUp => verdict.Damage,
        LiveOpsEvent.Hunter => verdict.Hunted.Sum(kills => kills.Value * (rules.HunterCounter!.RarityPoints?.ElementAtOrDefault(Rarities.IndexOf(kills.Key)) ?? 0)),
        _ => verdict.Won ? 1 : 0,
    };

    /// <summary>Takes stamina or tickets, after adding what has come back since the last time.</summary>
    public static void UseStamina(this Visit visit, LiveOpsEventsSection.Event running, LiveOpsEvent definition, int amount)
    {
        (running.Stamina, running.LastStaminaTick) = definition.GetStamina(running.Stamina, running.LastStaminaTick, visit.Now);
        // What has come back is already stored at this point, even if the request is refused.
        if (running.Stamina < amount)
            throw new ImpossibleRequestException("There is no stamina left.");
        running.Stamina -= amount;
    }

    /// <summary>A prize of an event as this player gets it.</summary>
    public static LiveOpsPrize PrizeOf(this Visit visit, LiveOpsEvent definition, LiveOpsPrize prize) =>
        definition.GetPrize(prize, visit.Property.UnlockedOstrelGear, visit.Data.OstrelGear);

    /// <summary>The whole prize, and apart what came out of its chest. The chest's type is empty when there is none.</summary>
    public static (Reward Reward, Reward FromChest, string ChestType) Unpack(this Visit visit, LiveOpsPrize prize)
    {
        var reward = new Reward { Soft = prize.SC, Hard = prize.HC };
        var fromChest = new Reward();
        var chestType = "";
        if (!string.IsNullOrEmpty(prize.ChestId))
        {
            var chest = visit.ScaledChest(prize.ChestId);
            chestType = chest.ChestType;
            fromChest = visit.Roll(chest);
            // The chest's contents go into the whole as well. The card and gear below are added to
            // the whole only, so the second result holds just what was rolled.
            reward.Add(fromChest);
        }
        reward.AddCard(prize.CardId, prize.CardAmount);
        if (!string.IsNullOrEmpty(prize.GearId))
            reward.OstrelGear.Add(prize.GearId);
        return (reward, fromChest, chestType);
    }

    /// <summary>
    /// Picks the one round of a calendar entry to show: the running one, else one that is closing
    /// and still in its grace time, else the next if it is near enough to be announced, else null.
    /// A round the player already has is returned as the same object, which keeps its points,
    /// stamina and status.
    /// </summary>
    private static LiveOpsEventsSection.Event? CurrentRound(this Visit visit, CalendarEvent entry)
    {
        if (!visit.Data.LiveOpsEvents.TryGetValue(entry.Event, out var definition))
            return null;
        var known = visit.LiveOps.ActiveEvents.Find(running => running.Id == entry.Event);
        // Whole periods since the first start are counted: with a round every 168 hours, 400 hours
        // after the first gives 2 periods, so the start is at hour 336. Before the first round
        // this is the first start, which lies in the future.
        var start = LatestStart(visit.Time, entry.First, entry.EveryHours);
        var isKnown = known?.StartTime == start.ToUnixTimeMilliseconds();
        if (start <= visit.Time && visit.Time < start.AddHours(entry.RunHours))
        {
            // A player who was not here for the announcement gets the round made now. Only WAITING
            // is moved on, so a round already entered keeps its status.
            var round = isKnown ? known! : Announce(start);
            if (round.Status == Statuses.WAITING)
                round.Status = Statuses.READY;
            return round;
        }
        // The start found above stays that of the ended round until the next begins, so a grace
        // time longer than the pause is cut short there. Meanwhile the next round is not
        // announced.
        if (isKnown && known!.Status == Statuses.CLOSING && visit.Now < known.GraceEndTime)
            return known;
        var next = start > visit.Time ? start : start.AddHours(entry.EveryHours);
        // With 24 hours of announcement, a round that starts at hour 168 shows from hour 144 on.
        if (next.AddHours(-entry.AnnounceHours) > visit.Time)
            return null;
        return known?.StartTime == next.ToUnixTimeMilliseconds() ? known : Announce(next);

        LiveOpsEventsSection.Event Announce(DateTimeOffset begin) => new()
        {
            Id = entry.Event,
            Status = Statuses.WAITING,
            StartTime = begin.ToUnixTimeMilliseconds(),
            EndTime = begin.AddHours(entry.RunHours).ToUnixTimeMilliseconds(),
            GraceEndTime = begin.AddHours(entry.RunHours + entry.GraceHours).ToUnixTimeMilliseconds(),
            RewardTierClaimed = -1,
            Stamina = definition.MaxStamina,
            LastStaminaTick = begin.ToUnixTimeMilliseconds(),
            Phases = (entry.Phases ?? [])
                .ConvertAll(phase => new LiveOpsEventsSection.Phase(begin.AddHours(phase.AfterHours).ToUnixTimeMilliseconds(), phase.PointsLimit)),
        };
    }

    /// <summary>The beginning of the round that runs at the time, or of the first one when there was none yet.</summary>
    public static DateTimeOffset LatestStart(DateTimeOffset time, DateTimeOffset first, int everyHours) =>
        time <= first ? first : first.AddHours(Math.Floor((time - first).TotalHours / everyHours) * everyHours);

    /// <summary>Tells the player how the event ended, with the reward of the place reached.</summary>
    private static void SendResult(this Visit visit, LiveOpsEventsSection.Event finished, int position)
    {
        var definition = visit.Data.LiveOpsEvents[finished.Id!];
        if (definition.LadderRewards is not { Count: > 0 } ladder || finished.Points == 0)
            return;
        // Both ends of a band belong to it. A place outside the bands gets an empty prize, but the
        // message with score and place is still sent.
        var band = visit.PrizeOf(definition, ladder.Find(band => band.From <= position && position <= band.Top) ?? new LadderRewards());
        var (reward, fromChest, _) = visit.Unpack(band);
        visit.Send(new EventResultMessage
        {
            EventNameTxtId = definition.Name,
            Score = finished.Points,
            LeaderboardPosition = position,
            Reward = reward,
            TierRewards =
            [
                new LiveOpsEventReward
                {
                    // The same prize as in Reward, split into its parts. Both come from the single
                    // roll in Unpack, so they agree about the chest.
                    SC = band.SC,
                    HC = band.HC,
                    ChestId = band.ChestId,
                    ChestReward = fromChest,
                    CardId = band.CardId,
                    CardAmount = band.CardAmount,
                    GearId = band.GearId,
                },
            ],
        });
    }
}
