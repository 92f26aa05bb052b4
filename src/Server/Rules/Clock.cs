using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Rules;

/// <summary>Everything that moves by itself is brought up to now before a batch runs.</summary>
internal static class Clock
{
    private static readonly long Minute = (long)TimeSpan.FromMinutes(1).TotalMilliseconds;

    /// <param name="rank">The player's place in an event's leaderboard.</param>
    public static void BringUpToNow(this Visit visit, Func<LiveOpsEventsSection.Event, int> rank)
    {
        visit.Reason = "time";
        visit.ForgetWhatIsNoMore();
        visit.DropExpired();
        visit.FinishUnlocking();
        visit.FollowCalendar(rank);
        visit.RenewCardOffers();
        visit.RenewQuests();
        visit.DeliverLetters();
        if (visit.Now - visit.Memory.LastSeen >= Minute)
            visit.Memory.LastSeen = visit.Now;
    }

    /// <summary>A newer world may lack cards, chests, quests and events that the player still has.</summary>
    private static void ForgetWhatIsNoMore(this Visit visit)
    {
        var data = visit.Data;
        if (visit.Units.All.RemoveAll(card => !data.Units.ContainsKey(card.TypeId)) > 0)
            visit.Units.Teams.ForEach(team => team.RemoveAll(slot => !data.Units.ContainsKey(slot.Id)));
        if (visit.Offers.CardOffers.Exists(offer => !data.Units.ContainsKey(offer.PrototypeId!)))
            visit.Offers.NextCardOfferRefreshTimestamp = 0;
        visit.ChestSlots.RemoveAll(slot => !data.SlotChests.ContainsKey(slot.ChestId!));
        // A quest with other tasks begins anew.
        visit.Quests.Progress.RemoveAll(running => !data.Quests.TryGetValue(running.QuestId, out var quest) || (quest.Tasks?.Count ?? 0) != running.Progress.Count);
        visit.LiveOps.ActiveEvents.RemoveAll(running => !data.LiveOpsEvents.ContainsKey(running.Id!));
    }
}
