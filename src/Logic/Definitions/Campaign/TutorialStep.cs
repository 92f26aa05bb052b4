/*
 * Describes one tutorial step as plain data, without interpreting its trigger or conditions.
 */
namespace Ostrel.Logic.Definitions.Campaign;

public sealed class TutorialStep
{
    public string Id { get; set; } = "";
    public string FlowID { get; set; } = "";
    public string? Trigger { get; set; }
    public int Order { get; set; }
    public int Group { get; set; }
    public string? Condition1 { get; set; }
    public string? Condition2 { get; set; }
    public string? Condition3 { get; set; }
    /// <summary>
    /// False unless set, so a new step starts disabled.
    /// </summary>
    public bool Enabled { get; set; }
}
