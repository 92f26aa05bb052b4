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

    /// <summary>The first level-up of a rarity and how much dearer each next one is.</summary>
    private static readonly (string Rarity, double Copies, double MoreCopies, double Coins, double MoreCoins)[] Prices =
    [
        (Rarities.Common, 2, 1.17, 20, 1.17),
        (Rarities.Rare, 2, 1.30, 60, 1.38),
        (Rarities.Epic, 2, 1.22, 200, 1.36),
        (Rarities.Legendary, 1, 1.20, 600, 1.32),
        (Rarities.Ultimate, 1, 1.17, 1500, 1.28),
    ];

    public static void Write(string worldFolder)
    {
        var columns = new List<string>();
        foreach (var (rarity, copies, moreCopies, coins, moreCoins) in Prices)
        {
            var step = rarity == Rarities.Common ? 1 : 2;
            var levels = Enumerable.Range(0, CommonLevels / step).ToArray();
            Column("Copies", level => copies * Math.Pow(moreCopies, level));
            Column("Damage", level => FirstDamage * Math.Pow(Growth, level * step));
            Column("HP", level => FirstHealth * Math.Pow(Growth, level * step));
            Column("SC", level => Math.Round(coins * Math.Pow(moreCoins, level) / 10) * 10);
            Column("Evo", level => StarLevels.Count(first => level * step + 1 >= first));
            Column("Xp", level => 4 + 2 * level * step);

            void Column(string name, Func<int, double> value) => columns.Add($"  \"{rarity}{name}\": {List(levels.Select(value))}");
        }
        Save("UnitStatsProgression", "{\n" + string.Join(",\n", columns) + "\n}");

        // A deck of six that keeps pace with its player pays for each level with its own level-ups.
        var players = Enumerable.Range(0, PlayerLevels).ToArray();
        Save("UserProgression", "[\n" + string.Join(",\n", players.Select(level =>
            $"  {{ \"XPNeeded\": {30 + 14 * level}, \"SC\": {50 + 10 * level}, \"HC\": {((level + 1) % 5 == 0 ? 15 : 5)}, \"Attack\": {20 * Math.Pow(Growth, level):0} }}")) + "\n]");
        Save("UserHealth", List([0, .. players.Select(level => 1500 * Math.Pow(Growth, level))]));

        void Save(string table, string json) => File.WriteAllText(Path.Combine(worldFolder, table + ".json"), json + "\n");
    }

    private static string List(IEnumerable<double> values) => $"[{string.Join(", ", values.Select(value => value.ToString("0")))}]";
}
