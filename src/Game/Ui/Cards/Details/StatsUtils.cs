/*
 * Picks the source of a card's numbers by asking whether it is a spell, and leaves the arithmetic
 * to the formulas in the player's data. Nothing is kept here, so a caller may ask for two levels
 * and compare the answers. Heal, area and duration are the ones that answer -1 for a unit.
 */
namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>The numbers of a card at any level. Spells have others than units; what a card lacks is -1.</summary>
public static class StatsUtils
{
    private static DBUtils Formulas => Root.User.Data.Utils;

    public static Sprite? GetClassSprite(UnitDefinition unit) =>
        UiHelper.GetUnitClassIcon(Root.Instance.UiManager.Resources.GetList("unit_classes") ?? [], unit.UnitType);

    public static int GetAttack(UnitDefinition unit, int level, IReadOnlyList<string>? perks) =>
        unit.IsSpell ? Formulas.ScaleSkillAttack(unit, level) : Formulas.ScaleAttack(unit, level, perks);

    public static int GetHp(UnitDefinition unit, int level, IReadOnlyList<string>? perks) => Formulas.ScaleHealth(unit, level, perks);

    /// <summary>
    /// A spell heals by its attack number. The perks change nothing, because GetAttack drops them
    /// for a spell.
    /// </summary>
    public static float GetSpellHeal(UnitDefinition unit, int level, IReadOnlyList<string>? perks) => unit.IsSpell ? GetAttack(unit, level, perks) : -1;

    public static float GetCooldown(UnitDefinition unit, int level) => unit.IsSpell ? Formulas.GetSpellCooldown(unit, level) : unit.Cooldown;

    public static float GetAoe(UnitDefinition unit, int level) => unit.IsSpell ? Formulas.GetSpellAreaOfEffect(unit, level) : -1;

    public static float GetSpellDuration(UnitDefinition unit, int level) => unit.IsSpell ? Formulas.GetSpellDuration(unit, level) : -1;

    /// <summary>In words, as the next one.</summary>
    public static string GetTextualMovementSpeed(UnitDefinition unit) => SpeedText("Movement", unit.MovementSpeed);

    /// <summary>
    /// Rated by the sum of both values: 1.2 and 0.3 are looked up as 1.5.
    /// </summary>
    public static string GetTextualAttackSpeed(UnitDefinition unit) => SpeedText("Attack", unit.AttackCooldown + unit.AttackSpeed);

    /// <summary>What the player learns when the card leaves that level.</summary>
    public static int GetXpReward(UnitDefinition unit, int fromLevel) => Formulas.GetLevelUpXpGain(fromLevel, unit.Rarity);

    /// <summary>
    /// The formula gives back a text key; GetText turns it into words.
    /// </summary>
    private static string SpeedText(string type, float value) => Root.Instance.Text.GetText(Formulas.GetUnitSpeedText(type, value));
}
