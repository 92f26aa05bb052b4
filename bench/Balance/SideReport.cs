/*
 * Plays mirrored battles in parallel and prints how often the left side wins, in total and for
 * each card. Each round fights twice with the same deck, level and seed, once between people who
 * press random cards and once between computers, so both columns rest on the same decks.
 */
using System.Collections.Concurrent;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Balance;

/// <summary>Lets equal decks meet, so that whoever wins more than half wins by the side on which he stands.</summary>
internal static class SideReport
{
    public static void Print(Data data, int battlesPerCard, int level)
    {
        string[] cards = [.. data.Units.Values.Where(card => card.InTheGame).Select(card => card.Id)];
        var battles = new Battles(data);
        var fought = new ConcurrentBag<(string Card, Result People, Result Computers)>();
        // Neighbouring seeds begin with draws that are alike.
        var seeds = new Random(1);
        Way anyCard = static (battle, character, random) => new CarefreePerson(battle, character, random);
        // Drawn in advance on one thread, so that a round's seed does not depend on which thread
        // runs it.
        int[] rounds = [.. Enumerable.Range(0, battlesPerCard * cards.Length).Select(_ => seeds.Next())];
        Parallel.For(0, rounds.Length, Battles.AtOnce, round =>
        {
            var random = new Random(rounds[round]);
            var card = cards[round % cards.Length];
            // Except also drops repeated draws. Between none and MaxInTeam - 1 others join the
            // card, so decks differ in size.
            string[] deck = [card, .. random.GetItems(cards, 40).Except([card]).Take(random.Next(CardTeams.MaxInTeam))];
            var seed = random.Next();
            fought.Add((card, battles.Twins(deck, level, seed, random, anyCard, anyCard).Result, battles.Duel(deck, deck, level, seed).Result));
        });

        Console.WriteLine($"{fought.Count} battles of equal decks at level {level}: the left side wins {Rate(fought.Select(row => row.People)):0.0} % between people, {Rate(fought.Select(row => row.Computers)):0.0} % between computers.");
        Console.WriteLine("\n| card | people | computers |\n|---|---|---|");
        foreach (var rows in fought.GroupBy(row => row.Card).OrderBy(rows => Rate(rows.Select(row => row.People))))
            Console.WriteLine($"| {rows.Key} | {Rate(rows.Select(row => row.People)):0} % | {Rate(rows.Select(row => row.Computers)):0} % |");
    }

    /// <summary>
    /// A result of 2 counts as 100 %, 1 as 50 % and 0 as nothing.
    /// </summary>
    private static double Rate(IEnumerable<Result> results) => results.Average(result => (int)result * 50.0);
}
