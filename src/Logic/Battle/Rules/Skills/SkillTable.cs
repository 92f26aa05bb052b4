namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>The skills of one card.</summary>
public sealed class SkillTable
{
    /// <summary>The number of slots that a unit with these skills needs.</summary>
    public int RequiredSkillSpace { get; private set; }

    public int GetNewSlotId() => RequiredSkillSpace++;
}
