/*
 * Follows a card from the press of its button to its effect, its price and its return to the hand.
 * Use only promises a play: the next step carries it out and takes the energy, and an aimed card
 * first waits for ManualTargetting or Cancel. Tests therefore set charge and energy through
 * TutorialAccess, press, aim if needed and then step before they look. Others cover charging
 * skills and the CardButtonSwitcher, which decides which cards are visible and which one is next.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Definitions;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class CardInputTests
{
    [Fact]
    public void A_play_takes_effect_in_the_next_step_and_is_paid_then()
    {
        var battle = TestBattle.Manual(["Knight1", "Archer1"]);
        var knight = battle.Card(battle.PlayerId, "Knight1");
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);

        knight.Use();
        // The press blocks the card at once, but energy and field stay untouched until the step.
        Assert.Equal((false, 10f, 0), (knight.Available, battle.GetBattleModel(battle.PlayerId)!.Energy.Value, battle.CountUnits("Knight1")));

        battle.Step();
        Assert.Equal(1, battle.CountUnits("Knight1"));
        // Energy also grows during the step, hence the margin of 0.1 above what the knight leaves
        // over.
        Assert.InRange(battle.GetBattleModel(battle.PlayerId)!.Energy.Value, 10 - knight.Cost, 10 - knight.Cost + 0.1f);
        Assert.False(knight.Lock);
        Assert.InRange(knight.ChargeState, 0, 0.01f);
    }

    [Fact]
    public void Energy_that_is_promised_cannot_be_spent_again()
    {
        var battle = TestBattle.Manual(["Knight1", "Archer1"]);
        // Five is enough for the knight but not for both. The archer must be refused although the
        // energy still stands at 5 when his button is checked.
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 5);

        PressIfAvailable(battle.Card(battle.PlayerId, "Knight1"));
        PressIfAvailable(battle.Card(battle.PlayerId, "Archer1"));
        battle.Step();

        Assert.Equal((1, 0), (battle.CountUnits("Knight1"), battle.CountUnits("Archer1")));
    }

    [Fact]
    public void An_aimed_card_waits_once_and_is_played_only_while_it_can_be_paid()
    {
        var battle = TestBattle.Manual(["Lightning1", "Knight1"]);
        List<string> events = [];
        battle.Events.OnManualTargettingEffectStarted += _ => events.Add("started");
        battle.Events.OnManualTargettingEffectStopped += () => events.Add("stopped");
        battle.Events.OnPlayerSkillUsed += (id, position) => events.Add($"{id} at {position}");
        var lightning = battle.Card(battle.PlayerId, "Lightning1");
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);

        // The second press must not start a second aim, and the second target comes when the aim
        // is already over. So there is one start, one stop and one play at 2, which follows the
        // stop because it waits for a step.
        lightning.Use();
        lightning.Use();
        battle.ManualTargetting(2);
        battle.ManualTargetting(3);
        battle.Step(2);
        Assert.Equal(["started", "stopped", "Lightning1 at 2"], events);

        events.Clear();
        // The first play used up the charge, so it is filled again; otherwise the card would fail
        // for lack of charge and not for lack of energy.
        battle.TutorialAccess.SetCharge(lightning, 1);
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
        lightning.Use();
        // The energy goes between press and aim. The aim still ends, but nothing is played and the
        // card must not stay locked.
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 1);
        battle.ManualTargetting(2);
        battle.Step(2);
        Assert.Equal(["started", "stopped"], events);
        Assert.False(lightning.Lock);
    }

    [Theory]
    [InlineData(3, 3)]
    [InlineData(14, 9.98f)]
    public void The_garden_fence_stands_where_the_player_puts_it_but_not_behind_a_leader(float chosen, float expected)
    {
        var battle = TestBattle.Manual(["Wall1"]);
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
        battle.Card(battle.PlayerId, "Wall1").Use();
        battle.ManualTargetting(chosen);
        battle.Step(5);
        // The wall is the player's only unit, so it is the first one found. A choice of 3 is kept,
        // while 14 is brought back to 9.98.
        Assert.Equal(expected, battle.Lookup.Position[battle.Lookup.TargetMemory.FirstUnit(CombatSide.Player)]);
    }

    [Fact]
    public void A_cancelled_aim_plays_nothing_and_costs_nothing()
    {
        var battle = TestBattle.Manual(["Lightning1"]);
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
        var used = 0;
        battle.Events.OnPlayerSkillUsed += (_, _) => used++;

        battle.Card(battle.PlayerId, "Lightning1").Use();
        battle.Cancel();
        // The cancel has ended the aim, so this target must find no card waiting for it.
        battle.ManualTargetting(2);
        battle.Step(2);

        Assert.Equal(0, used);
        Assert.True(battle.Card(battle.PlayerId, "Lightning1").Available);
    }

    [Theory]
    [InlineData("Knight1")]
    [InlineData("Lightning1")]
    public void A_limited_card_loses_one_use_for_each_play_that_takes_effect(string card)
    {
        var rules = TestBattle.DefaultRules.Combine(new CustomSettings { EnergyPreset = new() { LimitedAmountsEnabled = true } });
        // Only the first card of the team gets a count, so the goblin stays without a limit, which
        // RemainingUses shows as -1.
        var battle = TestBattle.Manual([card, "Goblin1"], config => config.Player.Team[0].Count = 2, rules);
        var button = battle.Card(battle.PlayerId, card);

        // The first two plays bring the count from 2 to 1 and to 0. In the third round the button
        // is no longer available, and the count must stay at 0 rather than fall below it.
        foreach (var usesLeft in (int[])[1, 0, 0])
        {
            // Charge and energy are full in each round, so nothing but the spent uses can stop the
            // card.
            battle.TutorialAccess.SetCharge(button, 1);
            battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
            PressIfAvailable(button);
            // Only the aimed card needs this; the knight is already on his way and takes no
            // target.
            battle.ManualTargetting(0);
            battle.Step(3);
            Assert.Equal(usesLeft, button.RemainingUses);
        }
        Assert.Equal(-1, battle.Card(battle.PlayerId, "Goblin1").RemainingUses);
    }

    [Fact]
    public void A_skill_that_aims_itself_goes_for_the_character_when_nobody_else_is_there()
    {
        var battle = TestBattle.Manual(["Besko1"]);
        var skill = battle.Card(battle.PlayerId, "Besko1").SkillButtonModel!;
        // Starts at 0, so the expected position can only come from the event.
        var aimed = 0f;
        battle.Events.OnPlayerSkillUsed += (_, position) => aimed = position;

        battle.TutorialAccess.SetCharge(skill, 1);
        skill.Use();
        battle.Step();

        Assert.Equal(TestBattle.Length / 2, aimed);
    }

    [Fact]
    public void A_manual_skill_charges_while_units_of_its_card_live_whoever_they_fight_for()
    {
        var battle = TestBattle.Manual(["Besko1"]);
        var skill = battle.Card(battle.PlayerId, "Besko1").SkillButtonModel!.Entity;
        var lookup = battle.Lookup;

        var first = Spawn();
        var second = Spawn();
        // Each living unit of the card adds 1 to the charge speed of its skill.
        Assert.Equal(2, lookup.Charging[skill].ChargeSpeedMs);

        battle.Step(5);
        // Mind control moves the first unit to the enemy's side. Its death must still take 1 off
        // the speed of the player's skill, which goes by the card the unit came from and not by
        // its present side.
        lookup.StatusManager.AddStatus(first, Ostrel.Logic.Battle.Rules.UnitStatuses.MindControl, 10_000, battle.PlayTime, 1);
        Assert.Equal(CombatSide.Enemy, lookup.Team[first]);
        battle.TutorialAccess.RemoveUnit(first);
        Assert.Equal(1, lookup.Charging[skill].ChargeSpeedMs);
        Assert.True(lookup.Charging[skill].CurrentCharge > 0);

        battle.TutorialAccess.RemoveUnit(second);
        // With the last unit gone the charge gathered so far is lost too, not merely stopped.
        Assert.Equal((0, 0), (lookup.Charging[skill].ChargeSpeedMs, lookup.Charging[skill].CurrentCharge));

        // Plays the card once and returns the id of its unit, caught from OnUnitCreated during the
        // one step in which the play takes effect. Charge and energy are filled each time, since
        // the play before has used them. The listener is taken off again so that later units
        // cannot change the result.
        int Spawn()
        {
            var button = battle.Card(battle.PlayerId, "Besko1");
            battle.TutorialAccess.SetCharge(button, 1);
            battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
            var created = -1;
            void Remember(IVisualUnit unit, IVisualUnit? owner) => created = unit.Id;
            battle.Events.OnUnitCreated += Remember;
            button.Use();
            battle.Step();
            battle.Events.OnUnitCreated -= Remember;
            return created;
        }
    }

    [Theory]
    [InlineData(4, 2)]
    [InlineData(5, 2)]
    [InlineData(7, 3)]
    [InlineData(8, 4)]
    public void The_computers_hand_leaves_cards_to_wait(int deck, int hand)
    {
        var battle = TestBattle.Manual([.. TestBattle.Cards.Take(deck)]);
        var switcher = battle.GetBattleModel(battle.EnemyId)!.CardButtonSwitcher;

        switcher.TrimForAI();

        // In these cases the hand is half the deck, rounded down: 5 cards leave 2 and 7 leave 3.
        // That way a card is always queued, and it must not be visible as well.
        Assert.Equal(hand, switcher.Visible.Count);
        Assert.False(switcher.IsVisible(switcher.Queued!.Entity));
    }

    [Fact]
    public void A_used_card_changes_places_with_the_next_one()
    {
        var battle = TestBattle.Manual([.. TestBattle.Cards.Take(6)]);
        var switcher = battle.GetBattleModel(battle.PlayerId)!.CardButtonSwitcher;
        var (used, next) = (switcher.Visible[1], switcher.Queued);

        switcher.UseUp(used);
        // The card has left the hand by now, so using it up again must change nothing; otherwise
        // the card that took its place could be swapped out in turn.
        switcher.UseUp(used);

        Assert.Same(next, switcher.Visible[1]);
        Assert.False(switcher.IsVisible(used.Entity));
    }

    [Fact]
    public void Cards_recharge_again_after_full_energy_even_without_an_overdrive_factor()
    {
        var rules = TestBattle.DefaultRules.Combine(new CustomSettings { EnergyPreset = new() });
        var battle = TestBattle.Manual(["Peasant1"], rules: rules);
        var peasant = battle.Card(battle.PlayerId, "Peasant1");
        for (var play = 0; play < 3; play++)
        {
            // Full energy, followed by a step, is the state after which the card must still
            // recharge.
            battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
            battle.Step();
            Assert.True(peasant.Available);
            peasant.Use();
            // Cooldown is in seconds and Update takes milliseconds; one second more makes sure
            // that the card is ready for the next round.
            battle.Update((int)(TestBattle.Data.Units["Peasant1"].Cooldown * 1000) + 1000);
        }
        Assert.Equal(3, battle.Recording.Record.Events.Count(e => e.EventType == MissionRecordEventTypes.CardUsed));
    }

    /// <summary>
    /// Looks at Available at the moment of the press, so a card that is held back is left alone and
    /// the test sees no play.
    /// </summary>
    private static void PressIfAvailable(IBattleUiButtonModel button)
    {
        if (button.Available)
            button.Use();
    }
}
