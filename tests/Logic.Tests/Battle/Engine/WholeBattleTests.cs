/*
 * Plays battles twice and compares their logs as text, so a dependence on anything but seed, decks
 * and presses shows as a difference. One test lets TestBattle.Auto play both sides; the other
 * records its own presses and replays them.
 */
using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class WholeBattleTests
{
    [Fact]
    public void The_same_seed_and_decks_give_the_same_battle_to_the_last_event()
    {
        // Battles of different seeds run at the same time, so state shared between them could
        // upset the comparison too.
        Parallel.For(0, 200, seed => Assert.Equal(Play(seed), Play(seed)));

        static string Play(int seed)
        {
            var random = new Random(seed);
            var battle = TestBattle.Auto(seed, TestBattle.RandomProfile(random), TestBattle.RandomProfile(random), gen2: seed % 2 == 0);
            return battle.PlayToTheEnd(limitMs: 180_000);
        }
    }

    [Fact]
    public void A_battle_is_replayed_from_its_inputs_whatever_the_frame_rate()
    {
        string[] deck = ["Knight1", "Archer1", "Lightning1", "Druid1", "Goblin1"];
        var random = new Random(3);
        List<(int Frame, int Side, int Card, int Position)> inputs = [];

        var battle = TestBattle.Manual(deck);
        while (!battle.GameOver && battle.Frame < 6000)
        {
            var input = (battle.Frame, random.Next(2), random.Next(deck.Length), random.Next(-9, 9));
            if (random.Next(10) == 0 && Press(battle, input))
                inputs.Add(input);
            // A step may be of zero frames, so several presses can share a frame, and the replay
            // then steps by zero between them.
            battle.Step(random.Next(3));
        }

        var replay = TestBattle.Manual(deck);
        foreach (var input in inputs)
        {
            replay.Step(input.Frame - replay.Frame);
            Assert.True(Press(replay, input));
        }
        // Without these last frames the replayed log would stop at the last press.
        replay.Step(battle.Frame - replay.Frame);

        Assert.NotEmpty(inputs);
        Assert.Equal(battle.Log(), replay.Log());
    }

    private static bool Press(BattleLogic battle, (int Frame, int Side, int Card, int Position) input)
    {
        var card = battle.GetBattleModel(input.Side == 0 ? battle.PlayerId : battle.EnemyId)!.UnitButtons[input.Card];
        if (!card.Available)
            return false;
        card.Use();
        battle.ManualTargetting(input.Position);
        return true;
    }
}
