/*
 * Prints a table of event missions against deck strengths, each cell from battlesEach simulated
 * battles. For a cell, Play has Course make up a player, Battles fight the mission and the
 * server's own Verdict rate the record, then averages the points.
 */
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Server.Rules;

namespace Ostrel.Balance;

/// <summary>How players do in the events that are fought, with the decks that they have sooner or later.</summary>
internal sealed class EventReport(Data data, int battlesEach)
{
    /// <summary>Two visits a day find the stamina for about so many battles while an event with a score lasts.</summary>
    private const int Tries = 16;

    /// <summary>
    /// Levels of common cards, as Course counts them.
    /// </summary>
    private static readonly double[] Decks = [5, 8, 11, 14, 16.5];

    private readonly Battles battles = new(data);
    private readonly Course course = new(data);

    public void Print()
    {
        Console.WriteLine($"| battle | {string.Join(" | ", Decks.Select(deck => $"deck {deck}"))} |\n|---|{string.Concat(Decks.Select(_ => "---|"))}");
        foreach (var fought in data.LiveOpsEvents.Values.Where(fought => fought.MissionIds is { Count: > 0 }))
        {
            foreach (var mission in fought.MissionIds!.Select(id => data.Missions[id]))
                Console.WriteLine($"| {mission.Id} | {string.Join(" | ", Decks.Select(deck => Play(fought, mission, deck)))} |");
        }
    }

    private string Play(LiveOpsEvent fought, Mission mission, double deck)
    {
        // The deck decides how far he is on the map: 5 belongs to the 24th mission of the road,
        // where DeckAt first reaches it. It does not rise above 14.5, so 16.5 falls back to the
        // last mission.
        var place = course.Road.FirstOrDefault(step => course.DeckAt(step) >= deck, course.Road[^1]);
        var rules = data.Utils.SelectBattleSettings(new BattleRequest(BattleModes.Pve, Globals.EVENT, mission.Id, fought.EventId));
        var results = new (int Points, double Seconds)[battlesEach];
        Parallel.For(0, battlesEach, Battles.AtOnce, battle =>
        {
            var luck = new Random(battle);
            // With each prize others hunt.
            var claimedTier = battle % fought.RewardTiers!.Count - 1;
            // Only a hunter event names cards that score. One of them is then sure to be in the
            // deck, and the verdict below gets the same list.
            var hunters = fought.EventType == LiveOpsEvent.Hunter ? fought.GetTierInForce(claimedTier)!.GetHunterIds() : null;
            var player = course.Meet(place, deck, luck, hunters);
            var outcome = battles.Campaign(mission, player, battles.SparringPartner(mission, player.LastKnownLevel, luck), battle, eventId: fought.EventId, claimedTier: claimedTier);
            var begun = new OpenBattle(BattleKind.Event, fought.EventId, player.Units.ConvertAll(card => card.Id), hunters ?? []);
            // Each battle writes only its own place in the array, so no lock is needed.
            results[battle] = (fought.PointsOf(Verdict.Of(outcome.Record, begun, rules, data), rules), outcome.Seconds);
        });
        // With a score, an average of 50 points over 16 tries reaches the tiers up to 800.
        // Otherwise the average is shown as a share: 0.75 points a battle print as 75 %.
        var points = results.Average(result => result.Points);
        return fought.CountsScore
            ? $"{points:0} points, {fought.RewardTiers!.Count(tier => tier.Points <= Tries * points)} prizes, {results.Average(result => result.Seconds):0} s"
            : $"{100 * points:0} %";
    }
}
