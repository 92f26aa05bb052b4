using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Engine.Setup;

namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>Finds sequences of card kinds in a hand and leads through them step by step.</summary>
/// <param name="units">The hand; its order may change.</param>
public sealed class PatternMatcher(AIUnit[] units, List<AIKeywordPattern> patterns, CardButtonSwitcher buttonSwitcher)
{
    private const int TimeBetweenSteps = 1000;

    private AIKeywordPattern? currentPattern;
    private int patternStep;

    public bool PatternSelected => currentPattern is not null;

    public bool WaitForFullEnergy => currentPattern is { WaitForFull: true };

    /// <summary>The earliest time to play the current step.</summary>
    public int NextSpawnTime { get; private set; }

    /// <summary>The cards that fit the current step.</summary>
    public List<AIUnit> Candidates { get; } = new(units.Length);

    /// <summary>Selects the first pattern that has a card for every step.</summary>
    public bool DetectPattern(bool openingOnly)
    {
        foreach (var pattern in patterns)
        {
            if ((openingOnly && !pattern.Opening) || !HasCards(pattern))
                continue;
            currentPattern = pattern;
            patternStep = 0;
            return true;
        }
        return false;
    }

    /// <summary>Goes on to the next step; the pattern is over when there is none, or no card for it.</summary>
    public bool Next(int time)
    {
        Candidates.Clear();
        if (currentPattern is { } pattern && patternStep < pattern.KeywordMasks.Count)
        {
            foreach (var unit in units)
            {
                if (unit.Visible && Matches(unit, pattern.KeywordMasks[patternStep]))
                    Candidates.Add(unit);
            }
        }
        if (Candidates.Count == 0)
        {
            currentPattern = null;
            return false;
        }
        NextSpawnTime = time + TimeBetweenSteps;
        patternStep++;
        return true;
    }

    private bool HasCards(AIKeywordPattern pattern)
    {
        var used = 0UL;
        for (var step = 0; step < pattern.KeywordMasks.Count; step++)
        {
            var card = 0;
            while (card < units.Length && ((used & (1UL << card)) != 0 || !Fits(units[card], pattern.KeywordMasks[step], step)))
                card++;
            if (card == units.Length)
                return false;
            used |= 1UL << card;
        }
        return true;
    }

    /// <summary>The card that comes next counts for all steps but the first.</summary>
    private bool Fits(AIUnit unit, int mask, int step) =>
        (unit.Visible || (step > 0 && unit.Button == buttonSwitcher.Queued)) && Matches(unit, mask);

    private static bool Matches(AIUnit unit, int mask) => (unit.Stats.KeywordMask & mask) == mask;
}
