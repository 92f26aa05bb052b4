/*
 * Holds battlefield rows by key for JsonDb.Env; an omitted table stays empty, not null.
 */
namespace Ostrel.Logic.Definitions;

/// <summary>The battlefield of each mission.</summary>
public sealed class EnvDb
{
    public DbDictionary<string, EnvDefinition> MissionEnvironments { get; set; } = [];
}

public sealed class EnvDefinition
{
    public int Length { get; set; }
    public string Environment { get; set; } = "";
    public CameraStartPosition CameraStartPosition { get; set; }
    public float CameraX { get; set; }
}

/// <summary>
/// Written by name or number; an omitted position is Center.
/// </summary>
public enum CameraStartPosition
{
    Center = 0,
    Left = 1,
}
