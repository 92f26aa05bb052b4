using Ostrel.Logic.Definitions;

namespace Ostrel.Balance;

/// <summary>
/// Writes the tables that follow a formula: what a card has, costs and needs at each level, and the same for players.
/// Common cards take 40 small steps, the others 20 steps of double size, so a card is as strong at level N as a common one at 2N - 1.
/// </summary>
internal static class LevelTables
{
    private const int CommonLevels = 40;
    private const int PlayerLevels = 50;

    /// <summary>Strength grows by this factor with every level of a common card and of a player.</summary>
    private const double Growth = 1.05;

    private const int FirstDamage = 50;
    private const int FirstHealth = 250;

    /// <summary>The common levels at which a card gets its next star and, with some of them, a new perk.</summary>
    private static readonly int[] StarLevels = [1, 5, 11, 19, 29];

    /// <summary>The n-th level-up costs first · n · growth^(n-1): the first ones come quickly, the later ones at an even pace.</summary>
    private static readonly (string Rarity, double Copies, double CopyGrowth, double Coins, double CoinGrowth)[] Prices =
    [
        (Rarities.Common, 2.4, 1.04, 20, 1.04),
        (Rarities.Rare, 2.4, 1.07, 75, 1.08),
        (Rarities.Epic, 1.1, 1.07, 230, 1.055),
        (Rarities.Legendary, 0.6, 1.07, 420, 1.06),
        (Rarities.Ultimate, 0.5, 1.07, 800, 1.06),
    ];

    public static void Write(string worldFolder)
    {
        var columns = new List<string>();
        foreach (var (rarity, copies, copyGrowth, coins, coinGrowth) in Prices)
        {
            var step = rarity == Rarities.Common ? 1 : 2;
            var levels = Enumerable.Range(0, CommonLevels / step).ToArray();
            Column("Copies", level => Price(copies, copyGrowth, level));
            Column("Damage", level => FirstDamage * Math.Pow(Growth, level * step));
            Column("HP", level => FirstHealth * Math.Pow(Growth, level * step));
            Column("SC", level => Math.Round(Price(coins, coinGrowth, level) / 10) * 10);
            Column("Evo", level => StarLevels.Count(first => level * step + 1 >= first));
            Column("Xp", level => 4 + 2 * level * step);

            void Column(string name, Func<int, double> value) => columns.Add($"  \"{rarity}{name}\": {List(levels.Select(value))}");
        }
        Save("UnitStatsProgression", "{\n" + string.Join(",\n", columns) + "\n}");

        // A deck of six that keeps pace with its player pays for each level with its own level-ups.
        var players = Enumerable.Range(0, PlayerLevels).ToArray();
        Save("UserProgression", "[\n" + string.Join(",\n", players.Select(level =>
            $"  {{ \"XPNeeded\": {90 + 60 * level}, \"SC\": {50 + 10 * level}, \"HC\": {((level + 1) % 5 == 0 ? 15 : 5)}, \"Attack\": {20 * Math.Pow(Growth, level):0} }}")) + "\n]");
        Save("UserHealth", List([0, .. players.Select(level => 1500 * Math.Pow(Growth, level))]));

        void Save(string table, string json) => File.WriteAllText(Path.Combine(worldFolder, table + ".json"), json + "\n");
    }

    private static double Price(double first, double growth, int level) => first * (level + 1) * Math.Pow(growth, level);

    private static string List(IEnumerable<double> values) => $"[{string.Join(", ", values.Select(value => value.ToString("0")))}]";
}
