namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>The button entities of one side.</summary>
public sealed class PlayerInfo
{
    /// <summary>The cards, in the order of the deck.</summary>
    public List<int> UnitIds { get; } = [];

    /// <summary>For each card with a manual skill, the card and the skill.</summary>
    public List<(int Card, int Skill)> UnitSkillIds { get; } = [];

    /// <summary>The card's skill button, or -1.</summary>
    public int GetSkillButton(int card)
    {
        foreach (var pair in UnitSkillIds)
        {
            if (pair.Card == card)
                return pair.Skill;
        }
        return -1;
    }
}
