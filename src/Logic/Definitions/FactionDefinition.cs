/*
 * Forms one row of JsonDb.Factions; omitted texts stay empty.
 */
namespace Ostrel.Logic.Definitions;

public sealed class FactionDefinition
{
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
}
