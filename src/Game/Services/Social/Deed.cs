namespace Ostrel.Game.Services.Social;

/// <summary>Something great that a player does once.</summary>
/// <param name="Id">By which a platform knows it.</param>
/// <param name="Goal">So often.</param>
/// <param name="Count">How often he has done it.</param>
public sealed record Deed(string Id, int Goal, Func<IUser, int> Count)
{
    private const int ManyBattles = 20;

    public static IReadOnlyList<Deed> All { get; } =
    [
        new("won_20_pvp_battles", ManyBattles, static user => user.Progress.PvpBattlesWon),
        new("won_20_pve_battles", ManyBattles, static user => user.Progress.PveBattlesWon),
        new("evolve_hero", 1, static user => user.Cards.Values.Any(static card => card.Stars > 1) ? 1 : 0),
    ];

    public bool IsDone(IUser user) => Count(user) >= Goal;
}
