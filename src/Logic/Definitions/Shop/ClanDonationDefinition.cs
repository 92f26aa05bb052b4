namespace Ostrel.Logic.Definitions.Shop;

/// <summary>The rules of asking for and donating cards of one rarity.</summary>
public sealed class ClanDonationDefinition
{
    public int CooldownHours { get; set; }
    public int DailyLimit { get; set; }
    public int DonationAmount { get; set; }
    public int RequestAmount { get; set; }
    public int RewardSC { get; set; }
}
