namespace Ostrel.Logic.Definitions;

/// <summary>A price.</summary>
public sealed class Cost
{
    public int Soft { get; set; }
    public int Hard { get; set; }

    /// <summary>Paid by watching an advertisement.</summary>
    public bool Ad { get; set; }
}
