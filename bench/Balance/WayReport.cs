using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Balance;

/// <summary>Whether thinking pays: ways to play meet with equal decks.</summary>
internal static class WayReport
{
    private static readonly (string Name, Way Way)[] Ways =
    [
        ("thinks", static (battle, character, random) => new Thinker(battle, character, random)),
        ("keys in turn", static (battle, character, random) => new KeyPresser(battle, character, random)),
        ("any card", static (battle, character, random) => new CarefreePerson(battle, character, random)),
    ];

    public static void Print(Data data, int count, int level)
    {
        var battles = new Battles(data);
        string[] cards = [.. data.Units.Values.Where(card => card.InTheGame && !card.IsSpell).Select(card => card.Id)];
        string[] spells = [.. data.Units.Values.Where(card => card.InTheGame && card.IsSpell).Select(card => card.Id)];
        Console.WriteLine("| | against | won |\n|---|---|---|");
        foreach (var (one, other) in Ways.SelectMany((one, i) => Ways[(i + 1)..].Select(other => (one, other))))
        {
            var won = new double[count];
            Parallel.For(0, count, Battles.AtOnce, battle =>
            {
                var random = new Random(battle);
                string[] deck = [.. random.GetItems(cards, 40).Distinct().Take(CardTeams.MaxInTeam - 1), random.GetItems(spells, 1)[0]];
                var isLeft = battle % 2 == 0;
                var result = (int)battles.Twins(deck, level, random.Next(), random, isLeft ? one.Way : other.Way, isLeft ? other.Way : one.Way).Result / 2.0;
                won[battle] = isLeft ? result : 1 - result;
            });
            Console.WriteLine($"| {one.Name} | {other.Name} | {100 * won.Average():0} % |");
        }
    }
}
