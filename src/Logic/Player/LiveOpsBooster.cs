/*
 * Describes one bonus by kind, factor and time span, and tells whether it runs.
 */
namespace Ostrel.Logic.Player;

/// <summary>A bonus for every player while it lasts.</summary>
public sealed class LiveOpsBooster
{
    public BoosterTypes BoosterType { get; set; }
    public float BoosterCoef { get; set; }
    public long StartTime { get; set; }
    public long EndTime { get; set; }

    /// <summary>
    /// Both ends are excluded: from 100 to 200 it runs at 101 and 199, not at 100 or 200.
    /// </summary>
    public bool IsRunning(long now) => StartTime < now && now < EndTime;

    public enum BoosterTypes
    {
        UNSUPPORTED = 0,
        ARENA_GOLD = 1,
        TROPHIES = 2,
        SHOP_COOLDOWN = 3,
        CHEST_SLOT_COOLDOWN = 4,
        PREMIUM_ARENA_DROPS = 5,
    }
}
