/*
 * Forms one row of JsonDb.EnemyOstrels; an omitted ability stays null, an omitted name empty and
 * an omitted HealthModifier 0.
 */
namespace Ostrel.Logic.Definitions;

/// <summary>An enemy avatar.</summary>
public sealed class EnemyOstrelDefinition
{
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public float HealthModifier { get; set; }
    public bool Boss { get; set; }
    public string? Ability1 { get; set; }
    public string? Ability2 { get; set; }
    public string? Ability3 { get; set; }
}
