using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>What the live events ask of the player.</summary>
public static class EventRules
{
    /// <summary>Those in the first state, then those in the next. Events that this world does not know are left out.</summary>
    public static IEnumerable<ActiveLiveOpsEvent> GetEvents(this IUser user, params IEnumerable<ActiveLiveOpsEvent.Statuses> states) =>
        states.SelectMany(state => user.LiveOpsEvents.Where(active => active.Status == state && user.Data.LiveOpsEvents.ContainsKey(active.Id)));

    /// <summary>Whose points count in a hunt now; none in any other event.</summary>
    public static IReadOnlyList<string> HuntersOf(this IUser user, string? eventId)
    {
        if (string.IsNullOrEmpty(eventId) || user.Data.LiveOpsEvents.GetValueOrDefault(eventId) is not { EventType: LiveOpsEvent.Hunter } hunt) return [];
        var claimed = user.LiveOpsEvents.Find(active => active.Id == eventId)?.RewardTierClaimed ?? -1;
        return [.. hunt.GetTierInForce(claimed)?.GetHunterIds() ?? []];
    }

    /// <summary>In a hunt one of the hunters must be in the team.</summary>
    public static bool HasTeamFor(this IUser user, string? eventId) => user.HuntersOf(eventId) is not { Count: > 0 } hunters
        || user.GetTeam(user.Teams.CurrentTeam).Exists(card => card is not null && hunters.Contains(card.Id));
}
