namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>What a card needs to rise, and what it learns on the way.</summary>
public static class CardInfoUtils
{
    /// <summary>Perks that begin with it work in silence.</summary>
    private const char Hidden = '#';

    private static DBUtils Formulas => Root.User.Data.Utils;

    /// <summary>The copies that there are, and those that the next level takes.</summary>
    public static (int Have, int Required) GetCopiesCount(UnitDefinition unit, CardInfo? card) =>
        card is null ? (0, Formulas.GetLevelUpCount(1, unit.Rarity)) : (card.Count, card.CopiesRequired);

    public static int GetStars(UnitDefinition unit, int level) => Formulas.GetStarsFromLevel(level, unit.Rarity);

    /// <summary>0 for stars that the rarity never gets.</summary>
    public static int GetPerkUnlockedLevel(int perkStars, string cardRarity) => Formulas.GetLevelFromStars(perkStars, cardRarity);

    public static List<string> GetUnlockedPerks(CardInfo card) => [.. card.UnlockedPerks.Concat(card.EquippedPerks).Where(IsShown)];

    /// <summary>What the card learns later, in that order.</summary>
    public static List<UnitPerk> GetLockedPerks(UnitDefinition unit, ICollection<string>? unlocked = null) =>
        [.. unit.Perks.OrderBy(static perk => perk.Star).Where(perk => IsShown(perk.Perk) && unlocked?.Contains(perk.Perk) != true)];

    private static bool IsShown(string perkId) => !perkId.StartsWith(Hidden);
}
