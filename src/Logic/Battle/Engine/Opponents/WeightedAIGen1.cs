/*
 * Plays a side by repeating one cycle: rank the cards, prepare the best affordable one, wait, then
 * press its button. PreparedUnit and WaitUntilTimeElapsed carry the cycle from frame to frame. A
 * spell or placed unit is aimed while the cards are ranked, so by the time it is pressed its aim
 * is as old as the wait. With random decks the hand is analysed anew after a card is let go.
 */
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;

namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>Decides on its best card, takes its time, and plays it. Higher tiers take less time.</summary>
public sealed class WeightedAIGen1 : WeightedAI
{
    private const int OpeningTime = 5000;
    private const int ShortWait = 50;
    private const int Tiers = 6;
    private const float SpellRange = 30;

    private readonly BattleRandom rng;
    private readonly int aiTier;

    public WeightedAIGen1(ComponentLookup lookup, BattleConfig config, ITargetMemory targets, BattleRandom rng, int characterId, int enemyId)
        : base(lookup, config, targets, characterId, enemyId)
    {
        this.rng = rng;
        aiTier = lookup.Character[characterId].PvpTier;
        AnalyzeHand();
    }

    protected override void Update(IRunContext context)
    {
        TimeElapsed = context.TotalTime;
        if (PreparedUnit is { } unit)
        {
            if (TimeElapsed < WaitUntilTimeElapsed)
                return;
            var available = unit.Button.Available;
            if (available)
                Press(unit);
            // An aimed card stays prepared through another wait and is let go once its button is
            // found unavailable.
            if (available && unit.SpellAnalyser is not null)
            {
                FreezeAI();
                return;
            }
            ChangeHand(unit);
            PreparedUnit = null;
        }
        Decide();
    }

    protected override float ScoreUnitValue(AIUnit unit)
    {
        var isMissingTank = unit.Stats.UnitType == UnitTypes.Tank && unit.LivingCount < 1;
        var representation = GetRepresentation(unit) * (isMissingTank ? 2 : 1) * unit.WeightModifier;
        var value = unit.Button.ChargeState * representation;
        // The weight multiplies the square of the value: 0.5 with a weight of 0.8 gives 0.2. A
        // weight of 0 makes the card worthless, and Decide passes over it.
        if (unit.Stats.EffectOnly)
            value *= WeighSpell(unit, 0, SpellRange) * value;
        else if (unit.Stats.Placeable)
            value *= WeighPlacement(unit) * value;
        return (unit.Stats.ProgressionRatio + 0.2f) * value;
    }

    private void AnalyzeHand()
    {
        Units = AnalyzeTeam(Lookup.GlobalParams.RandomDecks ? BattleModel.CardButtonSwitcher.Visible : BattleModel.UnitButtons);
        // New cards start with a modifier of 0, which would make their values 0 too.
        foreach (var unit in Units)
            unit.WeightModifier = unit.Stats.AIWeightModifier;
    }

    /// <summary>Prepares the best card of any worth, unless a better one is too dear still.</summary>
    private void Decide()
    {
        RankCards();
        var energy = GetSpendable(Energy.CurrentCharge);
        foreach (var unit in Units)
        {
            if (IsOutOfReach(unit))
                continue;
            // Saves up: with 4 to spend and a best card of cost 6, the cheaper cards behind it are
            // not considered.
            if (unit.Stats.Cost > energy)
                return;
            if (!unit.Button.Available || !(unit.Value > 0))
                continue;
            PreparedUnit = unit;
            FreezeAI();
            return;
        }
    }

    private void FreezeAI()
    {
        var slowdown = Lookup.GlobalParams.BaseAISlowdown;
        // A slowdown of 6000 at tier 4 leaves 6000 - 4 * 1000 = 2000 ms as the bound of the draw.
        // During the opening nothing is drawn.
        WaitUntilTimeElapsed = TimeElapsed + (TimeElapsed > OpeningTime ? rng.Next(Math.Max(0, slowdown - aiTier * (slowdown / Tiers))) : ShortWait);
    }

    private void ChangeHand(AIUnit used)
    {
        if (!Lookup.GlobalParams.RandomDecks)
            return;
        BattleModel.CardButtonSwitcher.UseUp(used.Button);
        AnalyzeHand();
    }
}
