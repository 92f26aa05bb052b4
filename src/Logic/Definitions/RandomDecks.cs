namespace Ostrel.Logic.Definitions;

/// <summary>The mode in which both sides play shuffled decks of everything they own.</summary>
public sealed class RandomDecks
{
    public bool Enabled { get; set; }
    public float FastCooldown { get; set; }

    /// <summary>Lane length of every mission while the mode is on; 0 means the usual length.</summary>
    public int OverrideLevelLength { get; set; }
}
