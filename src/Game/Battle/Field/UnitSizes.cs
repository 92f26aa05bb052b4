using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Field;

/// <summary>How large the units of a battle are on the screen, the largest of each side first.</summary>
public sealed class UnitSizes
{
    public List<UnitSurface> PlayerUnits { get; } = [];

    public List<UnitSurface> EnemyUnits { get; } = [];

    public void Sort() => SortBySurface();

    public void SortBySurface()
    {
        PlayerUnits.Sort(static (one, other) => other.Surface.CompareTo(one.Surface));
        EnemyUnits.Sort(static (one, other) => other.Surface.CompareTo(one.Surface));
    }

    public sealed record UnitSurface(string UnitId, float Width, float Height)
    {
        public float Surface => Width * Height;
    }
}

/// <summary>
/// Spreads the units over the height of the lane, each kind within its own slice: the largest at the back, the smallest
/// in front. Chance here is the screen's own and changes nothing in the battle.
/// </summary>
public sealed class UnitPositionGenerator(UnitPositionGenerator.Settings settings, UnitSizes? unitSizes, Random? random = null)
{
    private readonly Random random = random ?? Random.Shared;

    public float Generate(string unitId, CombatSide side)
    {
        if (unitSizes is null) return 0;
        var units = side == CombatSide.Player ? unitSizes.PlayerUnits : unitSizes.EnemyUnits;
        if (units.Count == 0) return (settings.YTop + settings.YBottom) / 2;
        var rank = units.FindIndex(unit => unit.UnitId == unitId);
        if (rank < 0) return settings.YTop - random.NextSingle() * (settings.YTop - settings.YBottom);
        return settings.YTop - (rank + random.NextSingle()) / units.Count * (settings.YTop - settings.YBottom);
    }

    /// <summary>The upper and lower edge of the band in which units stand.</summary>
    public readonly record struct Settings(float YTop, float YBottom);
}
