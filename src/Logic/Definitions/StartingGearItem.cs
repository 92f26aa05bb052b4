namespace Ostrel.Logic.Definitions;

/// <summary>Something that a new player starts with.</summary>
public sealed class StartingGearItem
{
    public string Type { get; set; } = "";
    public string Value { get; set; } = "";
    public int Amount { get; set; }
}
