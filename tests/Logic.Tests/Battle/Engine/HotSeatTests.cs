/*
 * Two players share one battle, each with a controller of his own, and the tests press buttons and
 * read back lights and energy. The constructor starts the battle with a Device for each side; a
 * press goes in through the OnButtonPressed event, and the battle answers through SetButtonsStates
 * and SetEnergy as it steps. Every test therefore has to step before it looks at a device.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Modes;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class HotSeatTests
{
    /// <summary>
    /// The order matters: button 0 plays the goblin, 1 the knight and 2 the lightning, which has to
    /// be aimed.
    /// </summary>
    private static readonly string[] Deck = ["Goblin1", "Knight1", "Lightning1"];

    private readonly Device left = new();
    private readonly Device right = new();
    private readonly BattleLogic battle;

    public HotSeatTests()
    {
        var rng = new BattleRandom(2);
        var config = new BattleConfig(TestBattle.Data, TestBattle.DefaultRules);
        config.InitAutoBattle("", TestBattle.Profile(5, Deck), TestBattle.Profile(5, Deck), TestBattle.Environment, rng);
        battle = TestBattle.Start(config, BattleModes.Hotseat, rng, partners: new() { Player1Controller = left, Player2Controller = right });
        // Neither amount is whole, so the tests can see that the devices show it rounded down: 6.9
        // as 6 and 2.1 as 2.
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 6.9f);
        battle.TutorialAccess.SetEnergy(battle.EnemyId, 2.1f);
    }

    [Fact]
    public void Each_device_plays_and_shows_its_own_side()
    {
        battle.Step();
        Assert.Equal(("111000", 6), (left.Lights, left.Energy));
        Assert.Equal(("100000", 2), (right.Lights, right.Energy));

        // Only the first press may count. The second repeats a play already promised, 9 is no
        // button of the hand, and the right side cannot pay for its knight.
        left.Press(1);
        left.Press(1);
        left.Press(9);
        right.Press(1);
        battle.Step(2);

        Assert.Equal(1, battle.CountUnits("Knight1"));
        Assert.Equal(("100000", 2), (left.Lights, left.Energy));
    }

    [Fact]
    public void An_aimed_card_can_be_started_again_after_a_cancel()
    {
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
        var played = 0;
        battle.Events.OnPlayerSkillUsed += (_, _) => played++;
        // The first round cancels its aim and the second one finishes it, so exactly one play
        // shows that the cancel left the card free.
        foreach (var aim in (Action[])[battle.Cancel, () => battle.ManualTargetting(0)])
        {
            left.Press(2);
            battle.Step();
            aim();
            battle.Step(2);
        }
        Assert.Equal(1, played);
    }

    [Fact]
    public void The_devices_go_dark_when_the_battle_is_over()
    {
        battle.Step();
        battle.Lookup.Health.RemoveComponent(battle.EnemyId);
        // Pressed after the end but before the next step, so it must bring no goblin onto the
        // field.
        left.Press(0);
        battle.Step(2);
        Assert.Equal(("000000", 0, 0), (left.Lights, left.Energy, battle.CountUnits("Goblin1")));
    }

    private sealed class Device : IQmrOMatController
    {
        public event Action<int>? OnButtonPressed;

        public string Lights { get; private set; } = "";

        public int Energy { get; private set; }

        public void Press(int button) => OnButtonPressed?.Invoke(button);

        /// <summary>
        /// Makes one character for each button, from button 0 on, so that a test can compare the
        /// whole row at once.
        /// </summary>
        public void SetButtonsStates(IReadOnlyList<bool> lights) => Lights = string.Concat(lights.Select(on => on ? '1' : '0'));

        public void SetEnergy(int energy) => Energy = energy;

        public void ClearListeners() => OnButtonPressed = null;
    }
}
