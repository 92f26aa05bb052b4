/*
 * Works out what one step from card.Level to the next brings, for the level-up window to show.
 * StatsOf chooses which numbers count for the card and how to get each at a given level; Load asks
 * for them at the old and the new level and keeps the difference. The card must therefore come as
 * it was before the upgrade, or the result is one level too far.
 */
using Ostrel.Game.Ui.Cards.Details;

namespace Ostrel.Game.Ui.Cards.Growth;

/// <summary>Reckons what a card gains with its next level.</summary>
public static class HeroLevelUpLoader
{
    /// <param name="card">As it was before.</param>
    public static DataForUpgrade Load(CardInfo card)
    {
        var (unit, before, after) = (card.Definition, card.Level, card.Level + 1);
        // Perks of stars already reached are left out, as are those not meant to be shown or
        // without a level above 0. The first that remains becomes NewPerk, in the order of
        // GetLockedPerks; nothing is sorted here.
        var perks = CardInfoUtils.GetLockedPerks(unit)
            .Where(perk => perk.Star > card.Stars && Root.User.Data.Perks.GetValueOrDefault(perk.Perk) is { ShowInGUI: true })
            .Select(perk => (perk.Perk, Level: CardInfoUtils.GetPerkUnlockedLevel(perk.Star, unit.Rarity)))
            .Where(static perk => perk.Level > 0)
            .ToList();
        return new DataForUpgrade
        {
            LevelAfter = after,
            StarsBefore = card.Stars,
            StarsAfter = CardInfoUtils.GetStars(unit, after),
            CardsRequiredBefore = card.CopiesRequired,
            CardsRequiredAfter = after < card.MaxLevel ? Root.User.Data.Utils.GetLevelUpCount(after, unit.Rarity) : 0,
            CardsCountAfter = card.Count - card.CopiesRequired,
            Stats = [.. StatsOf(unit).Select(stat => new Gain(stat.Stat, stat.At(before), stat.At(after) - stat.At(before)))],
            NewPerk = perks.Count > 0 ? Root.User.Data.Perks[perks[0].Perk] : null,
            NewPerksLevel = perks.Count > 0 ? perks[0].Level : -1,
        };
    }

    /// <summary>The numbers by which a card is measured; those of spells differ.</summary>
    private static IEnumerable<(Stat Stat, Func<int, float> At)> StatsOf(UnitDefinition unit)
    {
        // The first arm takes every unit whatever its id, so the ids below matter for spells only.
        // The order within an array is also the order in which the window reveals the gains.
        Stat[] shown = unit.PrototypeId switch
        {
            _ when !unit.IsSpell => [Stat.Hp, Stat.Attack],
            "Lightning1" or "FirePillar1" or "Meteor1" => [Stat.Attack],
            "Healing1" => [Stat.Heal, Stat.Aoe],
            "Battlerage1" or "Slow1" or "Invulnerability1" or "Poison1" => [Stat.Duration, Stat.Aoe],
            "Freeze1" => [Stat.Duration],
            "Hurricane1" => [Stat.Cooldown],
            _ => [Stat.Duration, Stat.Aoe, Stat.Cooldown, Stat.Attack],
        };
        // No perks are passed, so a gain is that of the level alone.
        return shown.Select(stat => (stat, (Func<int, float>)(level => stat switch
        {
            Stat.Hp => StatsUtils.GetHp(unit, level, null),
            Stat.Heal => StatsUtils.GetSpellHeal(unit, level, null),
            Stat.Duration => StatsUtils.GetSpellDuration(unit, level),
            Stat.Aoe => StatsUtils.GetAoe(unit, level),
            Stat.Cooldown => StatsUtils.GetCooldown(unit, level),
            _ => StatsUtils.GetAttack(unit, level, null),
        })));
    }

    /// <summary>
    /// The names are part of the panel names that the window looks up, such as PnlHeal, so a new or
    /// renamed value needs a panel to match.
    /// </summary>
    public enum Stat
    {
        Hp,
        Attack,
        Heal,
        Aoe,
        Duration,
        Cooldown,
    }

    /// <summary>
    /// Addon is a difference and may be negative: a cooldown going from 10 to 8 gives Before 10 and
    /// Addon -2.
    /// </summary>
    public readonly record struct Gain(Stat Stat, float Before, float Addon);

    public sealed record DataForUpgrade
    {
        public required int LevelAfter { get; init; }

        public required int StarsBefore { get; init; }

        public required int StarsAfter { get; init; }

        public required int CardsRequiredBefore { get; init; }

        /// <summary>0 when there is no further level.</summary>
        public required int CardsRequiredAfter { get; init; }

        /// <summary>
        /// What is left after paying: 23 copies with 20 required leave 3.
        /// </summary>
        public required int CardsCountAfter { get; init; }

        public required List<Gain> Stats { get; init; }

        /// <summary>What the card learns now or next; null when it knows everything.</summary>
        public required PerkDefinition? NewPerk { get; init; }

        public required int NewPerksLevel { get; init; }

        /// <summary>With this very level.</summary>
        public bool IsNewPerkUnlocked => NewPerksLevel == LevelAfter;
    }
}
