namespace Ostrel.Game.Services.Revenue;

/// <summary>Amounts of money, the least first. Each is told once, when a player has brought more.</summary>
public sealed class RevenueFloors(params IReadOnlyList<double> floors)
{
    private int passed;

    /// <summary>What was brought before has been told.</summary>
    public void SkipTo(double revenue) => passed = floors.TakeWhile(floor => floor <= revenue).Count();

    /// <param name="revenue">All that the player has brought.</param>
    /// <param name="orEqual">An amount that is just reached counts, too.</param>
    /// <returns>What has to be told now, the least first.</returns>
    public IReadOnlyList<double> Pass(double revenue, bool orEqual)
    {
        var reached = floors.Skip(passed).TakeWhile(floor => revenue > floor || (orEqual && revenue >= floor)).ToList();
        passed += reached.Count;
        return reached;
    }
}
