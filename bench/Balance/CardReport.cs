/*
 * Estimates the worth of cards and deck types by having the computer fight random decks against
 * each other. Print draws two decks for each battle, lets Battles.Duel fight them on several
 * threads and gathers the outcomes in concurrent collections. It reads these only after the
 * parallel loop has ended, and Rate then works out the rows of both tables from the same list of
 * fought decks.
 */
using System.Collections.Concurrent;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Balance;

/// <summary>How every card and every kind of deck does when random decks of equal level meet.</summary>
internal static class CardReport
{
    /// <summary>Nobody plays with more spells than this.</summary>
    private const int MostSpells = 2;

    /// <summary>
    /// The types overlap, so a deck can count in several rows or in none.
    /// </summary>
    private static readonly (string Name, Func<List<UnitDefinition>, bool> Fits)[] DeckTypes =
    [
        ("cheap, 3.2 energy a card at most", deck => deck.Average(card => card.EnergyCost) <= 3.2),
        ("dear, 4.8 energy a card at least", deck => deck.Average(card => card.EnergyCost) >= 4.8),
        ("three fighters or more", deck => Count(deck, UnitTypes.Fighter) >= 3),
        ("three rangers or more", deck => Count(deck, UnitTypes.Ranger) >= 3),
        ("two tanks or more", deck => Count(deck, UnitTypes.Tank) >= 2),
        ("three wildcards or more", deck => Count(deck, UnitTypes.Wildcard) >= 3),
        ("two spells", deck => Count(deck, UnitTypes.Spell) == 2),
        ("no spell", deck => Count(deck, UnitTypes.Spell) == 0),
        ("no ranger", deck => Count(deck, UnitTypes.Ranger) == 0),
    ];

    public static void Print(Data data, int battlesPerCard, int level)
    {
        var cards = data.Units.Values.Where(card => card.InTheGame).ToList();
        var battles = new Battles(data);
        var fought = new ConcurrentBag<(List<UnitDefinition> Deck, Result Result)>();
        var lengths = new ConcurrentBag<double>();
        var played = new ConcurrentDictionary<string, int>();
        // A battle fills 2 * MaxInTeam places with cards, so this many battles bring each card
        // into about battlesPerCard decks. Multiplying before dividing keeps the integer division
        // from losing more than a fraction of one battle.
        Parallel.For(0, battlesPerCard * cards.Count / (2 * CardTeams.MaxInTeam), Battles.AtOnce, battle =>
        {
            // The battle's number seeds both the decks and the fight, so the order in which
            // threads take battles does not change them.
            var random = new Random(battle);
            var left = DrawDeck(cards, random);
            var right = DrawDeck(cards, random);
            var (result, seconds, plays, _, _) = battles.Duel([.. left.Select(card => card.Id)], [.. right.Select(card => card.Id)], level, battle);
            fought.Add((left, result));
            // Mirrors the result for the other side: Won (2) minus Lost (0) is Won, and Drawn (1)
            // stays Drawn.
            fought.Add((right, (Result)(Result.Won - result)));
            lengths.Add(seconds);
            foreach (var (card, times) in plays) played.AddOrUpdate(card, times, (_, before) => before + times);
        });

        Console.WriteLine($"{lengths.Count} battles at level {level}: half of them last {At(0.25):0} to {At(0.75):0} seconds, nine in ten {At(0.05):0} to {At(0.95):0}, the median {At(0.5):0}.");
        Console.WriteLine("\n| card | class | rarity | energy | plays a battle | battles | won |\n|---|---|---|---|---|---|---|");
        foreach (var (card, (count, won)) in cards.Select(card => (Card: card, Rate: Rate(deck => deck.Contains(card)))).OrderByDescending(row => row.Rate.Won))
            Console.WriteLine($"| {card.Id} | {card.UnitType} | {card.Rarity} | {card.EnergyCost} | {(double)played.GetValueOrDefault(card.Id) / count:0.0} | {count} | {won:0.0} % |");
        Console.WriteLine("\n| deck with | decks | won |\n|---|---|---|");
        foreach (var (name, fits) in DeckTypes)
        {
            var (count, won) = Rate(fits);
            Console.WriteLine($"| {name} | {count} | {won:0.0} % |");
        }

        // The index is cut to a whole number: of 201 lengths, a share of 0.95 takes index 190 in
        // ascending order.
        double At(double share) => lengths.Order().ElementAt((int)(share * (lengths.Count - 1)));

        (int Count, double Won) Rate(Func<List<UnitDefinition>, bool> fits)
        {
            // Lost, Drawn and Won become 0, 50 and 100, so a draw is half a win. Without
            // DefaultIfEmpty a card or type that no deck had would make Average throw.
            var results = fought.Where(row => fits(row.Deck)).Select(row => (int)row.Result * 50.0).ToList();
            return (results.Count, results.DefaultIfEmpty().Average());
        }
    }

    private static List<UnitDefinition> DrawDeck(List<UnitDefinition> cards, Random random)
    {
        while (true)
        {
            // GetItems can draw a card twice. Distinct then leaves the deck too short and it is
            // drawn anew, so the pool needs at least MaxInTeam different cards, and enough that
            // are no spells, for the loop to end.
            List<UnitDefinition> deck = [.. random.GetItems([.. cards], CardTeams.MaxInTeam).Distinct()];
            if (deck.Count == CardTeams.MaxInTeam && Count(deck, UnitTypes.Spell) <= MostSpells) return deck;
        }
    }

    private static int Count(List<UnitDefinition> deck, UnitTypes type) => deck.Count(card => card.UnitType == type.ToString());
}
