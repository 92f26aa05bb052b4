using Ostrel.Game.Ui.Rankings;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events.Ranking;

/// <summary>Sorts the players of an event into the ranges of places that win the same.</summary>
public static class EventBands
{
    private const int Shields = 4;

    /// <summary>The range of a place, -1 for one that wins nothing.</summary>
    public static int IndexOf(int position, IReadOnlyList<LadderRewards> ladder) =>
        ladder.Index().Where(band => band.Item.From <= position && position <= band.Item.Top).Select(static band => band.Index).FirstOrDefault(-1);

    /// <summary>From the first place down: each range that somebody has reached, and without a header who wins nothing.</summary>
    public static List<RankingBand> Of(IReadOnlyList<RankingEntry> entries, IReadOnlyList<LadderRewards> ladder) =>
    [
        .. entries.GroupBy(entry => (Band: IndexOf(entry.Position, ladder), BandsAbove: ladder.Count(band => band.Top < entry.Position))).OrderBy(static group => group.Min(static entry => entry.Position))
            .Select(group => group.Key.Band is var band and >= 0
                ? new RankingBand(NameOf(ladder[band]), [.. group]) { Picture = ShieldOf(band), Detail = $"{band + 1}" }
                : new RankingBand("", [.. group])),
    ];

    /// <summary>The entry with the shield of its range.</summary>
    public static RankingEntry WithShield(RankingEntry entry, IReadOnlyList<LadderRewards> ladder) => IndexOf(entry.Position, ladder) is var band and >= 0
        ? entry with { Picture = ShieldOf(band), Detail = $"{band + 1}" }
        : entry;

    private static string NameOf(LadderRewards band) => band.From == band.Top ? $"{band.Top}" : $"{band.From} - {band.Top}";

    private static string ShieldOf(int band) => $"Sprites/Tiers/tier_{Math.Min(band + 1, Shields)}";
}
