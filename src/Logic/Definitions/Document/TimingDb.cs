namespace Ostrel.Logic.Definitions.Document;

/// <summary>When a unit's blow lands and how long its attack lasts, for units whose animation has its own rhythm.</summary>
public sealed class TimingDb
{
    public DbDictionary<string, float>? AttackTimings { get; set; }
    public DbDictionary<string, float>? AttackDurations { get; set; }
}
