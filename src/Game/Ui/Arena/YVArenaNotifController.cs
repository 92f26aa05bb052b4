namespace Ostrel.Game.Ui.Arena;

/// <summary>Counts on the "Arena" button how many chests can be opened, once the player has won there.</summary>
public sealed class YVArenaNotifController : CountingBadge
{
    protected override int Count(IUser user) => user.Progress.PvpBattlesWon > 0 ? user.ArenaChestReadyCount(Clock.UnixMilliseconds) : 0;
}
