namespace Ostrel.Game.Ui.Arena;

/// <summary>Counts on the "Arena" button how many chests can be opened, or be given to the mole who has nothing to do, and how many quests of leagues are done.</summary>
public sealed class YVArenaNotifController : CountingBadge
{
    protected override int Count(IUser user) => user.Progress.PvpBattlesWon > 0
        ? user.ArenaChestReadyCount(Clock.UnixMilliseconds) + (user.CanUnlockArenaChest(Clock.UnixMilliseconds) ? 1 : 0) + user.GetCompletedLeagueQuestsCount()
        : 0;
}
