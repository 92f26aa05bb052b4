namespace Ostrel.Logic.Player;

/// <summary>Card formulas for tools and comparisons; battles and card screens use <see cref="DBUtils"/>.</summary>
public static class Stats
{
    /// <summary>-1 for the cheaper price; one that is cheaper in only one currency counts as cheaper too.</summary>
    public static int CostOrdering(Cost left, Cost right)
    {
        if (left.Hard < right.Hard || left.Soft < right.Soft) return -1;
        return left.Hard == right.Hard && left.Soft == right.Soft ? 0 : 1;
    }

    public static int ScaleStat(int baseValue, int stars, int level, float qualityCoef)
    {
        var starFactor = (Math.Log10(stars + 10) + stars + 2) * (stars - 1) / 10 + 1;
        var growth = baseValue * (level - 1) * qualityCoef * 0.3f;
        return (int)(starFactor * growth + baseValue);
    }

    /// <summary>The cost grows every ten levels.</summary>
    public static int ScaleCost(int baseValue, int level, float growthCoef) => baseValue + level / 10 * (int)(baseValue * growthCoef * 0.1f);

    /// <summary>Attacks in ten seconds, at most 10.</summary>
    public static int GetAttackSpeed(CardInfo card)
    {
        var cycle = card.GetAttackSpeed;
        return MathF.Abs(cycle) < 0.001f ? 0 : Math.Min(10, (int)(10 / cycle));
    }
}
