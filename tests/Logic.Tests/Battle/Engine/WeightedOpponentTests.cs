/*
 * Tests the opponent that chooses its own plays, in both generations of the AI, and the
 * PlacementEvaluator that finds the place for a spell. The first tests use Manual in Pvp mode,
 * where nobody presses the player's buttons and so the plays are the opponent's. The skill test
 * lets the computer play both sides over several seeds, and the last one asks the evaluator
 * directly about units set at known positions.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Opponents;
using Ostrel.Logic.Definitions;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class WeightedOpponentTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, "Troll1")]
    public void A_low_energy_maximum_does_not_stop_the_opponent_from_playing(bool gen2, string? pattern = null)
    {
        const int keyword = 1 << 20;
        var rules = TestBattle.DefaultRules.Combine(new CustomSettings
        {
            EnergyPreset = new() { EnergyStepsEnabled = true, EnergyStepsInitialMaxEnergy = 4, EnergySteps = [] },
        });
        var battle = TestBattle.Manual(["Troll1", "Goblin1"], config =>
        {
            config.UseGen2AI = gen2;
            // Without a pattern the search is for a null id and finds nothing, so the config stays
            // as it is.
            if (config.Enemy.Team.Find(card => card.Id == pattern) is not { } wanted)
                return;
            // The card and the pattern get the same bit, so that the opponent has a reason to wait
            // for this card.
            wanted.KeywordMask = keyword;
            config.Patterns.Add(new() { KeywordMasks = [keyword] });
        }, rules, BattleModes.Pvp);
        battle.Update(40_000);
        // Deaths are counted too, since a goblin may have been played and killed before the 40
        // seconds are over.
        Assert.True(battle.CountUnits("Goblin1") + battle.Recording.Record.Events.Count(e => e.EventType == MissionRecordEventTypes.UnitDeath) > 0);
    }

    [Fact]
    public void With_random_decks_only_the_hand_is_played()
    {
        var battle = TestBattle.Manual([.. TestBattle.Cards.Take(8)], config => config.GlobalParams.RandomDecks = true, mode: BattleModes.Pvp);
        var model = battle.GetBattleModel(battle.EnemyId)!;
        var played = 0;
        model.OnButtonUsed += _ => played++;
        battle.TutorialAccess.SetEnergy(battle.EnemyId, 10);
        battle.Update(60_000);

        // Enough plays are needed first, or the hand could still be the one dealt at the start.
        // After them it must again show four different cards.
        Assert.True(played > 3);
        Assert.Equal(4, model.CardButtonSwitcher.Visible.Distinct().Count());
    }

    [Theory]
    [InlineData(false, "Druid1", "GroundSpikes", 1.5f)]
    [InlineData(true, "Druid1", "GroundSpikes", 1.5f)]
    [InlineData(true, "Besko1", "MeteorSwarm", 12)]
    public void Skills_of_units_strike_the_other_side(bool gen2, string unit, string expected, float range)
    {
        var (hits, misses) = (0, 0);
        for (var seed = 0; seed < 10; seed++)
        {
            var battle = TestBattle.Auto(seed, TestBattle.Profile(5, unit, "Peasant1", "Goblin1"), TestBattle.Profile(5, "Sniper1"), gen2);
            battle.Events.OnPlayerSkillUsed += (skill, position) =>
            {
                // This runs inside the battle's own update, so a wrong skill ends the test at that
                // moment.
                Assert.Equal(expected, skill);
                List<int> struck = [];
                // Collects the targets around the spot when the skill is used; an empty list
                // counts as a miss.
                battle.Lookup.TargetMemory.GetAllTargetsFor(CombatSide.Player, position, range, null, struck);
                if (struck.Count > 0) hits++;
                else misses++;
            };
            battle.PlayToTheEnd(limitMs: 120_000);
        }
        // Ten hits are needed over all seeds together, not in each battle, but a single miss fails
        // the case.
        Assert.True(hits >= 10 && misses == 0, $"{hits} hits, {misses} misses");
    }

    [Theory]
    [InlineData("Lightning1", true, 3)]
    [InlineData("Healing1", false, -6)]
    public void Spells_are_aimed_at_the_stretch_where_they_do_most(string spell, bool atOpponents, float expected)
    {
        // The spell is the first card of the deck and therefore Team[0]. A range of 1 is too short
        // to reach from one group of units to the other.
        var battle = TestBattle.Manual([spell, "Goblin1", "Knight1"], config => config.Player.Team[0].EffectStats!.Range = 1);
        var card = battle.Card(battle.PlayerId, spell);
        var targets = battle.Lookup.Stats[battle.Card(battle.PlayerId, "Knight1").Entity];
        var owner = atOpponents ? battle.EnemyId : battle.PlayerId;
        List<int> units = [.. ((float[])[-8.5f, -5.7f, -5.2f, 3.2f, 3.4f, 2.9f]).Select(position => battle.Factory.SpawnUnitAt(owner, targets, position))];
        // Brings the units at -5.7 and -5.2 down to a tenth of their health. Healing should go to
        // these two and not to the healthy one at -8.5, hence the expected -6 with a tolerance of
        // 1.
        foreach (var wounded in units[1..3])
            battle.Lookup.Health[wounded] /= 10;

        var evaluator = new PlacementEvaluator(battle.Lookup, card.Entity, TestBattle.Length);
        // Lightning is judged on the group at 3.2, 3.4 and 2.9, healing on the three at the left.
        evaluator.Evaluate(atOpponents ? units[3..] : units[..3]);

        Assert.True(evaluator.Weight > 0);
        Assert.Equal(expected, evaluator.BestPosition, 1.0f);
    }
}
