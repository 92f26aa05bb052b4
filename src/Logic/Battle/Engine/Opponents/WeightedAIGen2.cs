/*
 * Plays a side through a small state machine: it tries an opening pattern or else saves energy for
 * its dearest card, then follows patterns while PatternMatcher finds them, and ends in Pressuring,
 * where it ranks cards by value. Each frame first presses the card prepared earlier and then lets
 * the current strategy prepare another, so a card is played one frame after its choice at the
 * soonest. PatternMatcher holds the same Units array that RankCards sorts in place, so the array
 * must not be replaced after construction.
 */
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Battle.Rules;

namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>Plays sequences of cards that go together as long as its hand has them, and then whatever is worth most.</summary>
public sealed class WeightedAIGen2 : WeightedAI
{
    private const float FullEnergy = 9.5f;
    private const int ShortWait = 50;
    private const float SpellRange = 50;
    private const float SpellBonus = 3;

    private readonly PatternMatcher patternMatcher;
    private readonly int priciestUnit;
    private Strategies currentStrategy = Strategies.Opening;

    public WeightedAIGen2(ComponentLookup lookup, BattleConfig config, ITargetMemory targets, int characterId, int enemyId)
        : base(lookup, config, targets, characterId, enemyId)
    {
        Units = AnalyzeTeam(BattleModel.UnitButtons);
        priciestUnit = Units.Select(unit => unit.Stats.Cost).DefaultIfEmpty().Max();
        var highestHint = Units.Select(unit => unit.Stats.AIHint).DefaultIfEmpty().Max();
        // Scales the hints by the highest. If none is above zero, the cards all count 1 and
        // nothing is divided by zero.
        foreach (var unit in Units)
            unit.WeightModifier = highestHint > 0 ? unit.Stats.AIHint / highestHint : 1;
        UpdateHand();
        patternMatcher = new PatternMatcher(Units, config.Patterns, BattleModel.CardButtonSwitcher);
    }

    private enum Strategies
    {
        Opening,
        WaitingForMaxCost,
        WaitingForFullEnergy,
        FollowingPattern,

        /// <summary>There is no way back to patterns.</summary>
        Pressuring,
    }

    protected override void Update(IRunContext context)
    {
        TimeElapsed = context.TotalTime;
        ExecutePreparedAction();
        switch (currentStrategy)
        {
            case Strategies.Opening:
                currentStrategy = patternMatcher.DetectPattern(openingOnly: true) ? FollowPattern() : Strategies.WaitingForMaxCost;
                break;
            // No pattern is selected at this point, so the next frame goes on to FreshDecision.
            case Strategies.WaitingForMaxCost when HasEnergy(priciestUnit):
                currentStrategy = Strategies.FollowingPattern;
                break;
            case Strategies.WaitingForFullEnergy when HasEnergy(FullEnergy):
                FreshDecision();
                break;
            // Has to come before the check of the candidates: TrueForAll holds for an empty list,
            // which would lead to Pressuring for good.
            case Strategies.FollowingPattern when !patternMatcher.PatternSelected:
                FreshDecision();
                break;
            case Strategies.FollowingPattern when patternMatcher.Candidates.TrueForAll(IsUnplayable):
                currentStrategy = Strategies.Pressuring;
                break;
            case Strategies.FollowingPattern when patternMatcher.NextSpawnTime < TimeElapsed:
                // Find stops at the first card that passes, and HasTarget has just aimed it. The
                // search repeats each frame until the card is pressed, which keeps the aim fresh.
                PreparedUnit = patternMatcher.Candidates.Find(unit => unit.Button.Available && HasTarget(unit));
                break;
            case Strategies.Pressuring:
                Decide();
                break;
        }
    }

    protected override float ScoreUnitValue(AIUnit unit)
    {
        var stats = unit.Stats;
        var value = (stats.UnitType == UnitTypes.Tank ? 1.5f : 1) * unit.WeightModifier * GetRepresentation(unit);
        if (stats.Cost >= 1)
        {
            // Energy that comes in until the card is ready could buy something else.
            var charge = Lookup.Charging[unit.Button.Entity];
            // If 1 energy comes in before a card of cost 4 is ready, readiness is 0.75 and the
            // value shrinks to 0.5625 of itself; from 4 energy on it is 0. Costs below 1 stay out,
            // so the divisor is never zero.
            var readiness = Math.Max(0, (stats.Cost - (charge.MaxCharge - charge.CurrentCharge) * Energy.ChargeSpeedMs) / stats.Cost);
            value *= readiness * readiness;
        }
        // The value counts squared: 0.5 with a weight of 0.8 gives 0.5 * 0.8 * 0.5 * 3 = 0.6.
        if (stats.EffectOnly)
            value *= WeighSpell(unit, Lookup.Position[CharacterId], SpellRange) * value * SpellBonus;
        else if (stats.Placeable)
            value *= WeighPlacement(unit) * value;
        // Ranges up to 4 count alike; 6 gives a factor of 1 and 9 a factor of 2.
        return (stats.ProgressionRatio + 0.2f) * value * (Math.Max(1, stats.Range - 3) / 3);
    }

    /// <summary>Aims the card, if it has to be aimed; a spell that would hit nothing waits.</summary>
    private bool HasTarget(AIUnit unit) => unit.SpellAnalyser is null
        || (unit.Stats.EffectOnly ? WeighSpell(unit, Lookup.Position[CharacterId], SpellRange) : WeighPlacement(unit)) > 0;

    /// <summary>An energy maximum below the amount must not make it wait for ever.</summary>
    private bool HasEnergy(float amount) => Energy.CurrentCharge >= Math.Min(amount, Energy.MaxCharge);

    /// <summary>For good: all its uses are spent, or it costs more than there can be energy.</summary>
    private bool IsUnplayable(AIUnit unit) => unit.Button.RemainingUses == 0 || unit.Stats.Cost > Energy.MaxCharge;

    private void UpdateHand()
    {
        if (!Lookup.GlobalParams.RandomDecks)
            return;
        foreach (var unit in Units)
            unit.Visible = BattleModel.CardButtonSwitcher.IsVisible(unit.Button.Entity);
    }

    private void ExecutePreparedAction()
    {
        if (PreparedUnit is not { } unit || TimeElapsed < WaitUntilTimeElapsed)
            return;
        if (unit.Button.Available)
        {
            Press(unit);
            WaitUntilTimeElapsed = TimeElapsed + ShortWait;
        }
        PreparedUnit = null;
        if (Lookup.GlobalParams.RandomDecks)
        {
            BattleModel.CardButtonSwitcher.UseUp(unit.Button);
            UpdateHand();
        }
        // Next considers visible cards only, so the hand has to be updated before this.
        if (currentStrategy == Strategies.FollowingPattern && !patternMatcher.Next(TimeElapsed))
            FreshDecision();
    }

    /// <summary>
    /// DetectPattern runs first because WaitForFullEnergy refers to the pattern it selects. Once
    /// the energy is there, this runs again and detects afresh.
    /// </summary>
    private void FreshDecision() => currentStrategy =
        !patternMatcher.DetectPattern(openingOnly: false) ? Strategies.Pressuring :
        patternMatcher.WaitForFullEnergy && !HasEnergy(FullEnergy) ? Strategies.WaitingForFullEnergy :
        FollowPattern();

    private Strategies FollowPattern()
    {
        // Loads the candidates of the first step. A false result needs no handling here: it clears
        // the pattern, and the next Update then makes a fresh decision.
        patternMatcher.Next(TimeElapsed);
        return Strategies.FollowingPattern;
    }

    /// <summary>Prepares the best card of any worth. With full energy it does not save for better ones that are not ready.</summary>
    private void Decide()
    {
        const int fullEnergy = 10;
        RankCards();
        var energy = GetSpendable(Energy.CurrentCharge);
        foreach (var unit in Units)
        {
            if (IsOutOfReach(unit))
                continue;
            if (unit.Stats.Cost > energy)
                return;
            if (!unit.Visible)
                continue;
            if (unit.Button.Available && unit.Value > 0)
            {
                PreparedUnit = unit;
                return;
            }
            // Sets aside the cost of a better card that cannot be played now: with 7 to spend and
            // such a card of cost 4, only cards up to 3 can still follow. With exactly 10, nothing
            // is set aside.
            if (energy != fullEnergy)
                energy = Math.Max(0, energy - unit.Stats.Cost);
        }
    }
}
