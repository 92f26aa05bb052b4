namespace Ostrel.Logic.Definitions;

/// <summary>The label of speeds above <see cref="Min"/>, up to and including <see cref="Max"/>.</summary>
public sealed class SpeedTextLabel
{
    public float Min { get; set; }
    public float Max { get; set; }
    public string Text { get; set; } = "";
}
