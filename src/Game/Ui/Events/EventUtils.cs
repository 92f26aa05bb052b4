using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events;

public static class EventUtils
{
    /// <summary>Coins and gems alone need no chest.</summary>
    public static bool IsRewardInChest(LiveOpsEventTier tier) =>
        !string.IsNullOrEmpty(tier.ChestId) || !string.IsNullOrEmpty(tier.CardId) || !string.IsNullOrEmpty(tier.GearId);

    /// <summary>Says so when a hunter is missing.</summary>
    /// <param name="eventId">The event.</param>
    /// <param name="openTeams">Follows the message.</param>
    public static bool CanStartHunterBattle(string? eventId, Action openTeams)
    {
        if (Root.User.HasTeamFor(eventId)) return true;
        UiMessageBox.OpenMessage("", Root.Instance.Text.GetText("STR_EVENT_HUNTER_NO_REQUIRED_HEROES"), openTeams);
        return false;
    }
}
