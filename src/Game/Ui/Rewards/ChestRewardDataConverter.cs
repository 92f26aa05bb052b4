/*
 * Builds the chest's list from a reply's reward and the player's present state. Convert makes
 * entries for coins, gems and experience, then gear, then cards, and at the end sorts them by
 * GetPriority. The user already holds the reward, so earlier amounts come from subtraction, while
 * the earlier snapshot serves only to tell which cards are new. Calling it before the reward is
 * booked would make the earlier amounts too low.
 */
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Figures.Prototypes;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>
/// Turns whatever the player has received into the list that the chest brings out: from the smallest to the rarest. The
/// player has it all already, so what he had before is reckoned back.
/// </summary>
public sealed class ChestRewardDataConverter(IUser user, ITextManager texts)
{
    /// <summary>
    /// Leaves 0 to 3 for everything else. A rarity missing from the list has index -1 and so gets
    /// 3, level with gear.
    /// </summary>
    private const int FirstCardPriority = 4;

    /// <summary>What this version of the game does not know is left out.</summary>
    public List<ChestRewardData> Convert(ChestData chest, UserStatusData before)
    {
        var entries = new List<ChestRewardData>();
        if (chest.SC > 0) entries.Add(ConvertResource(ResourceData.Coin, chest.SC, user.SoftCurrency));
        if (chest.HC > 0) entries.Add(ConvertResource(ResourceData.Gem, chest.HC, user.HardCurrency));
        if (chest.UserXp > 0) entries.Add(ConvertResource(ResourceData.Xp, chest.UserXp, user.CurrentXp, user.XpToNextLevel));
        foreach (var id in chest.OstrelGear)
        {
            if (user.Data.OstrelGear.Find(gear => gear.ID == id) is { } gear) entries.Add(ConvertToGearData(gear));
        }

        // Plain drops and levelled cards go through the same conversion; an id without a unit
        // definition is skipped.
        foreach (var (id, count) in chest.Drops.Select(static drop => (drop.Key, drop.Value)).Concat(chest.LeveledCards.Select(static card => (card.Id, card.Count))))
        {
            if (user.Data.Units.TryGetValue(id, out var unit)) entries.Add(ConvertToCardData(unit, count, isNew: !before.OwnedUnits.Contains(id)));
        }

        // The sort is stable, so equal priorities keep the order in which they were added.
        // ChestRewardController takes the last new card as the rarest and relies on this ascending
        // order.
        return [.. entries.OrderBy(GetPriority)];
    }

    public static int GetPriority(ChestRewardData entry) => entry switch
    {
        ResourceData { Name: ResourceData.Coin } => 0,
        ResourceData { Name: ResourceData.Gem } => 1,
        ResourceData => 2,
        CardData card => FirstCardPriority + Array.IndexOf(PrototypeDefs.RarityList(), card.Rarity),
        _ => 3,
    };

    /// <summary>
    /// With 30 gained and 130 now, the count before is 100. With 50 gained and 20 now it would be
    /// -30, so it stops at 0.
    /// </summary>
    private static ResourceData ConvertResource(string name, int gained, int now, int needed = 0) => new()
    {
        Name = name,
        CardsCountObtained = gained,
        CurrentCount = Math.Max(0, now - gained),
        NewCount = now,
        CountNeeded = needed,
    };

    private static GearData ConvertToGearData(OstrelGearDefinition gear) => new()
    {
        Name = GearData.Gear,
        CardsCountObtained = 1,
        Definition = gear,
    };

    private CardData ConvertToCardData(UnitDefinition unit, int count, bool isNew)
    {
        var card = GetCardInfo(unit);
        // Unlike with resources, the count before is not held at 0: 3 copies gained with 2 now
        // give -1.
        return new CardData
        {
            Name = TextUtils.GetUnitName(unit.Name, card.Stars, texts),
            CardsCountObtained = count,
            CardId = unit.Id,
            Rarity = unit.Rarity,
            Level = card.Level,
            Stars = card.Stars,
            CurrentCardCount = card.Count - count,
            CardsNeededForLevelUp = card.CopiesRequired,
            New = isNew,
            Maxed = card.Level >= card.MaxLevel,
        };
    }

    /// <summary>
    /// A unit without an entry among the user's cards is described by a temporary card of level 1,
    /// which is not added to them.
    /// </summary>
    private CardInfo GetCardInfo(UnitDefinition unit)
    {
        if (user.Cards.TryGetValue(unit.Id, out var owned)) return owned;
        var card = new CardInfo { Id = unit.Id, DefinitionId = unit.PrototypeId, Level = 1 };
        card.SetUnitDefinition(user.Data);
        return card;
    }
}
