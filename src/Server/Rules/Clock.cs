/*
 * Brings a player's stored state into line with the present, in two separate ways. BringUpToNow
 * deals with time: it first pulls back stamps that lie in the future, then runs the steps that
 * compare stored stamps with the visit's time. ForgetWhatIsNoMore deals with content: it removes
 * ids that the world's data does not hold. Both change the visit in place and return nothing.
 */
namespace Ostrel.Server.Rules;

/// <summary>Everything that moves by itself is brought up to now before a batch runs.</summary>
internal static class Clock
{
    private static readonly long Minute = (long)TimeSpan.FromMinutes(1).TotalMilliseconds;
    private static readonly long Day = (long)TimeSpan.FromDays(1).TotalMilliseconds;

    /// <summary>How many tales a player can watch for a reward on one day.</summary>
    private const int DailyWatches = 12;

    /// <param name="rank">The player's place in an event's leaderboard.</param>
    /// <param name="place">The player's place in his league.</param>
    public static void BringUpToNow(this Visit visit, Func<LiveOpsEventsSection.Event, int> rank, Func<int> place)
    {
        visit.Reason = "time";
        // Has to come first: the later steps measure from stored times, and a stamp that lies
        // ahead would hold them up. RenewWatches, for one, would wait until a day after the wrong
        // date.
        visit.ForgetTheFuture();
        visit.RenewWatches();
        visit.DropExpired();
        visit.FinishUnlocking();
        visit.FollowCalendar(rank);
        visit.EndSeason(place);
        visit.RenewCardOffers();
        visit.RenewQuests();
        visit.DeliverLetters();
        visit.AnnounceClanChest();
        // The stored time moves in steps of at least a minute: with batches at 0, 40 and 70
        // seconds it stays at 0 for the second and becomes 70 with the third.
        if (visit.Now - visit.Memory.LastSeen >= Minute)
            visit.Memory.LastSeen = visit.Now;
    }

    /// <summary>After a day with a wrong date, what began later than now counts as begun now.</summary>
    private static void ForgetTheFuture(this Visit visit)
    {
        var now = visit.Now;
        // Start and end move together, so the length is kept: at 10:00 a timer from 14:00 to 16:00
        // becomes one from 10:00 to 12:00.
        foreach (var timer in visit.Info.TimedEffects.Concat(visit.Info.TimedLocks).Where(timer => timer.StartedAt > visit.Time))
            (timer.StartedAt, timer.LastsUntil) = (visit.Time, visit.Time + (timer.LastsUntil - timer.StartedAt));
        foreach (var slot in visit.ChestSlots)
        {
            if (slot.StartTime > now)
                (slot.StartTime, slot.ReadyTime) = (now, now + (slot.ReadyTime - slot.StartTime));
            slot.ReceivedTime = Math.Min(slot.ReceivedTime, now);
        }
        // A round that is only announced has its own start as last tick, rightly in the future, so
        // it is left alone.
        foreach (var running in visit.LiveOps.ActiveEvents.Where(running => running.StartTime <= now))
            running.LastStaminaTick = Math.Min(running.LastStaminaTick, now);

        var (offers, quests, match, analytics, memory) = (visit.Offers, visit.Quests, visit.Match, visit.Analytics, visit.Memory);
        if (offers.CardOfferRefreshTimestamp > now)
            (offers.CardOfferRefreshTimestamp, offers.NextCardOfferRefreshTimestamp) = (now, now + (offers.NextCardOfferRefreshTimestamp - offers.CardOfferRefreshTimestamp));
        if (quests.Regeneration.Daily > now || quests.Regeneration.Weekly > now)
            quests.Regeneration = new(Math.Min(quests.Regeneration.Daily, now), Math.Min(quests.Regeneration.Weekly, now));
        // The next request may rightly lie ahead, but no further than the longest cooldown in the
        // rules. Without rules that is 0 hours.
        var longestRequest = (long)TimeSpan.FromHours(visit.Data.ClanDonations.Values.Select(rules => rules.CooldownHours).DefaultIfEmpty().Max()).TotalMilliseconds;
        match.NextRequestDonateTimestamp = Math.Min(match.NextRequestDonateTimestamp, now + longestRequest);
        match.DailyDonateTimestamp = Math.Min(match.DailyDonateTimestamp, now);
        analytics.LastSessionStartTimestamp = Math.Min(analytics.LastSessionStartTimestamp, now);
        memory.LastSeen = Math.Min(memory.LastSeen, now);
        memory.FoughtUntil = Math.Min(memory.FoughtUntil, now + Battles.Patience);
        memory.WatchesRenewed = Math.Min(memory.WatchesRenewed, now);
        memory.Season = Math.Min(memory.Season, now);
    }

    private static void RenewWatches(this Visit visit)
    {
        // Counted from the last renewal, not from midnight. The number is then set and not added
        // to, so unused watches do not pile up.
        if (visit.Now - visit.Memory.WatchesRenewed < Day)
            return;
        visit.Memory.WatchesRenewed = visit.Now;
        visit.Property.AdWatchesAvailable = DailyWatches;
    }

    /// <summary>A newer world may lack cards, chests, quests and events that the player still has.</summary>
    public static void ForgetWhatIsNoMore(this Visit visit)
    {
        var data = visit.Data;
        if (visit.Units.All.RemoveAll(card => IsNoMore(card.TypeId)) > 0)
            visit.Units.Teams.ForEach(team => team.RemoveAll(slot => IsNoMore(slot.Id)));
        if (visit.Offers.CardOffers.Exists(offer => IsNoMore(offer.PrototypeId!)))
            visit.Offers.NextCardOfferRefreshTimestamp = 0;
        foreach (var reward in visit.Inbox.Messages.Values.Select(message => message.Reward).Append(visit.Property.DoublableReward).OfType<Reward>())
        {
            // Copied to a list first, because the loop removes from the dictionary that it reads.
            foreach (var card in reward.Units.Keys.Where(IsNoMore).ToList())
                reward.Units.Remove(card);
            reward.LeveledCards.RemoveAll(card => IsNoMore(card.Id));
        }
        visit.Memory.Battle?.Deck.RemoveAll(IsNoMore);
        foreach (var opponent in visit.Memory.Candidates.Values)
            opponent.Units.RemoveAll(card => IsNoMore(card.Id));
        visit.ChestSlots.RemoveAll(slot => !data.SlotChests.ContainsKey(slot.ChestId!));
        // A quest with other tasks begins anew.
        visit.Quests.Progress.RemoveAll(running => !data.Quests.TryGetValue(running.QuestId, out var quest) || (quest.Tasks?.Count ?? 0) != running.Progress.Count);
        // SendResult and FindEvent look definitions up by id, which would throw for an event that
        // stayed here without one.
        visit.LiveOps.ActiveEvents.RemoveAll(running => !data.LiveOpsEvents.ContainsKey(running.Id!));

        bool IsNoMore(string card) => !data.Units.ContainsKey(card);
    }
}
