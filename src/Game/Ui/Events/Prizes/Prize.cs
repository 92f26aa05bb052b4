using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events.Prizes;

/// <summary>One thing that an event gives.</summary>
/// <param name="Id">Of the chest, card or gear.</param>
public sealed record Prize(Prize.Kinds Kind, int Amount, string Id = "")
{
    public enum Kinds
    {
        Coins,
        Gems,
        Chest,
        Card,
        Gear,
    }

    /// <summary>Of chests and gear there is always one.</summary>
    public string Count => Kind is Kinds.Chest or Kinds.Gear ? "" : $"x{TextUtils.GetNumberWithSpacing(Amount)}";

    /// <summary>What a small tile shows of a reward. Coins and gems share one picture; null when there is nothing in it.</summary>
    public static Prize? Of(LiveOpsPrize reward) => Money(reward) ?? Chest(reward) ?? Card(reward) ?? Gear(reward);

    /// <summary>What a range of places wins.</summary>
    public static List<Prize> OfPlace(LiveOpsPrize reward) => Present(Chest(reward), Card(reward), Gear(reward), Money(reward));

    /// <summary>What the player takes home at the end, one after the other.</summary>
    public static List<Prize> OfResult(LiveOpsPrize reward) => Present(
        Card(reward),
        Gear(reward),
        Chest(reward),
        reward.HC > 0 ? new Prize(Kinds.Gems, reward.HC) : null,
        reward.SC > 0 ? new Prize(Kinds.Coins, reward.SC) : null);

    private static List<Prize> Present(params ReadOnlySpan<Prize?> prizes) => [.. prizes.ToArray().OfType<Prize>()];

    private static Prize? Money(LiveOpsPrize reward) =>
        reward.SC + reward.HC > 0 ? new Prize(reward.HC > 0 ? Kinds.Gems : Kinds.Coins, reward.SC + reward.HC) : null;

    private static Prize? Chest(LiveOpsPrize reward) => string.IsNullOrEmpty(reward.ChestId) ? null : new Prize(Kinds.Chest, 1, reward.ChestId);

    private static Prize? Card(LiveOpsPrize reward) => string.IsNullOrEmpty(reward.CardId) ? null : new Prize(Kinds.Card, reward.CardAmount, reward.CardId);

    private static Prize? Gear(LiveOpsPrize reward) => string.IsNullOrEmpty(reward.GearId) ? null : new Prize(Kinds.Gear, 1, reward.GearId);
}
