namespace Ostrel.Logic.Battle.Rules;

/// <summary>The unit that walks ahead and builds the unit of a card. The rules know it, and what it can do, by these names.</summary>
internal static class Builder
{
    public const string Id = "Builder";

    /// <summary>The perk of a unit that nothing carries or pushes along.</summary>
    public const string Unmovable = "#Unmovable";

    /// <summary>The perk of a builder that keeps its range to both characters when it builds.</summary>
    public const string MaxBuildRange = "#MaxBuildRange";

    public static UnitStats CreateStats(UnitStats product) => new()
    {
        Name = Id,
        Id = Id,
        Speed = 0.0045f,
        Stars = 1,
        AttackCooldown = 10000,
        AttackTiming = 100,
        Range = product.BuilderRange,
        Perks = product.Id == "Mine1" ? [Unmovable, MaxBuildRange] : [Unmovable],
        Health = int.MaxValue / 2,
    };
}
