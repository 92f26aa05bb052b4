namespace Ostrel.Logic.Battle.Engine;

public static class BattleRandomUtis
{
    /// <summary>Shuffles in place. Costs one draw for every element but the first.</summary>
    public static void Shuffle<T>(this IList<T> list, BattleRandom rng)
    {
        for (var n = list.Count; n > 1; n--)
        {
            var k = rng.Next(0, n);
            (list[k], list[n - 1]) = (list[n - 1], list[k]);
        }
    }
}
