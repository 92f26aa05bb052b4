namespace Ostrel.Logic.Definitions;

/// <summary>How a perk is shown; what it does in battle stands in <see cref="IData.PerkConstructs"/>.</summary>
public sealed class PerkDefinition
{
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public string Icon { get; set; } = "";
    public string Description { get; set; } = "";
    public string? ReplacesPerk { get; set; }
    public bool ShowInGUI { get; set; }
}
