namespace Ostrel.Logic.Definitions;

/// <summary>A price.</summary>
public sealed class Cost
{
    public int Soft { get; set; }
    public int Hard { get; set; }

    /// <summary>Paid by watching an advertisement.</summary>
    public bool Ad { get; set; }

    /// <summary>What has a price in both is paid in coins alone.</summary>
    public static Cost CoinsOrGems(int soft, int hard) => soft > 0 ? new() { Soft = soft } : new() { Hard = hard };

    /// <summary>What has a price in both is paid in gems alone.</summary>
    public static Cost GemsOrCoins(int hard, int soft) => hard > 0 ? new() { Hard = hard } : new() { Soft = soft };
}
