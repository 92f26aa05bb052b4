namespace Ostrel.Logic.Definitions;

/// <summary>What a player level needs and gives; the row of level L stands at position L - 1.</summary>
public sealed class UserLevelDefinition
{
    /// <summary>Experience that it takes to leave the level.</summary>
    public int XPNeeded { get; set; }

    public int SC { get; set; }
    public int HC { get; set; }

    /// <summary>The avatar's health at the level.</summary>
    public int Health { get; set; }

    /// <summary>The avatar's attack at the level.</summary>
    public int Attack { get; set; }
}
