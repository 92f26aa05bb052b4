namespace Ostrel.Logic.Definitions;

/// <summary>A pattern of cards that the computer opponent likes to play in a row.</summary>
public sealed class KeywordSequence
{
    public float Priority { get; set; }
    public List<string> Keywords { get; set; } = [];
    public bool WaitForFull { get; set; }
    public bool Opening { get; set; }
}

/// <summary>What a generated team is made of.</summary>
public sealed class KeywordPartyTemplate
{
    public int AvailableFromChapter { get; set; }
    public int MinTeamPower { get; set; }
    public int MaxTeamPower { get; set; }
    public List<string> Keywords { get; set; } = [];
}
