/*
 * Plays each pairing of Meetings for the given number of battles and prints the share that the
 * first way wins. Both sides of a battle hold the same deck, so the way of playing is what differs
 * between them.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Balance;

/// <summary>Whether thinking pays: two ways to play meet with equal decks.</summary>
internal static class WayReport
{
    private static readonly (string Name, Way Way, string Other, Way OtherWay)[] Meetings =
    [
        ("thinks", Think, "keys in turn", PressKeys),
        ("thinks", Think, "any card", static (battle, character, random) => new CarefreePerson(battle, character, random)),
    ];

    public static void Print(Data data, int count, int level)
    {
        var battles = new Battles(data);
        string[] cards = [.. data.Units.Values.Where(card => card.InTheGame && !card.IsSpell).Select(card => card.Id)];
        string[] spells = [.. data.Units.Values.Where(card => card.InTheGame && card.IsSpell).Select(card => card.Id)];
        Console.WriteLine("| | against | won |\n|---|---|---|");
        foreach (var (name, way, other, otherWay) in Meetings)
        {
            // One slot for each battle, so parallel rounds write without a lock.
            var won = new double[count];
            Parallel.For(0, count, Battles.AtOnce, battle =>
            {
                // Seeded by the battle's index, so battle 7 has the same deck and battle seed in
                // every pairing and a repeated run draws them again.
                var random = new Random(battle);
                // Distinct units fill all places but the last, which goes to one spell.
                string[] deck = [.. random.GetItems(cards, 40).Distinct().Take(CardTeams.MaxInTeam - 1), random.GetItems(spells, 1)[0]];
                won[battle] = (int)battles.Twins(deck, level, random.Next(), random, way, otherWay).Result / 2.0;
            });
            Console.WriteLine($"| {name} | {other} | {100 * won.Average():0} % |");
        }
    }

    public static Thinker Think(BattleLogic battle, int character, Random random) => new(battle, character, random);

    private static KeyPresser PressKeys(BattleLogic battle, int character, Random random) => new(battle, character, random);
}
