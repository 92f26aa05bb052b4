using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Events;

public static class EventUtils
{
    /// <summary>Those in the first state, then those in the next. Events that this world does not know are left out.</summary>
    public static IEnumerable<ActiveLiveOpsEvent> GetEvents(this IUser user, params IEnumerable<ActiveLiveOpsEvent.Statuses> states) =>
        states.SelectMany(state => user.LiveOpsEvents.Where(active => active.Status == state && user.Data.LiveOpsEvents.ContainsKey(active.Id)));

    /// <summary>Coins and gems alone need no chest.</summary>
    public static bool IsRewardInChest(LiveOpsEventTier tier) =>
        !string.IsNullOrEmpty(tier.ChestId) || !string.IsNullOrEmpty(tier.CardId) || !string.IsNullOrEmpty(tier.GearId);

    /// <summary>Whose points count in a hunt now; none in any other event.</summary>
    public static IReadOnlyList<string> HuntersOf(string? eventId)
    {
        var user = Root.Instance.UiManager.Context.User;
        if (string.IsNullOrEmpty(eventId) || user.Data.LiveOpsEvents.GetValueOrDefault(eventId) is not { EventType: LiveOpsEvent.Hunter } hunt) return [];
        var claimed = user.LiveOpsEvents.Find(active => active.Id == eventId)?.RewardTierClaimed ?? -1;
        return [.. hunt.GetTierInForce(claimed)?.GetHunterIds() ?? []];
    }

    /// <summary>In a hunt one of the hunters must be in the team.</summary>
    public static bool HasTeamFor(string? eventId)
    {
        var user = Root.Instance.UiManager.Context.User;
        return HuntersOf(eventId) is not { Count: > 0 } hunters || user.GetTeam(user.Teams.CurrentTeam).Exists(card => card is not null && hunters.Contains(card.Id));
    }

    /// <summary>Says so when a hunter is missing.</summary>
    public static bool CanStartHunterBattle(string? eventId)
    {
        if (HasTeamFor(eventId)) return true;
        UiMessageBox.Say("STR_EVENT_HUNTER_NO_REQUIRED_HEROES");
        return false;
    }
}
