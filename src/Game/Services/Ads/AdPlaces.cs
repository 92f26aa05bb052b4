using System.Diagnostics.CodeAnalysis;

namespace Ostrel.Game.Services.Ads;

/// <summary>Where in the game a tale is offered (RV) or interrupts (INT). Reports bear these names.</summary>
[SuppressMessage("Naming", "CA1707", Justification = "Reports bear these names.")]
public enum AdPlaces
{
    RV_PveChest = 0,
    INT_LastChestClick = 1,
    INT_EndlessMode = 2,
    INT_AfterBattle = 3,
    INT_BeforeBattle = 4,
    INT_UnpauseBattle = 5,
    INT_Resume = 6,
    RV_ArenaChestSpeedUp = 7,
    RV_ChangeOpponent = 8,
    RV_BeatThemUp = 9,
    RV_ShopFreeCoins = 10,
    RV_ShopFreeGems = 11,
    RV_ShopFreeCard = 12,
    RV_ShopFreeChest = 13,
    RV_ShopDoubleReward = 14,
    RV_IncreaseStastBeforeBattle = 15,
}
