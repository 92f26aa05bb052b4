/*
 * Fills the rows of a card's numbers and shows those that suit the kind of card. Init hides all
 * rows, writes the values, switches on the chosen rows and then colors them; this order matters,
 * as the choice reads xpGained and the coloring reads which rows are active. Each row remembers
 * whether its last text differed from the one before. PlayStatsChangedAnim uses that, so it
 * belongs after an Init with the new level.
 */
using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>A card's numbers, row by row, with what the next level adds to each.</summary>
public sealed class StatsController : UiComponent
{
    /// <summary>
    /// Seconds waited after each row, the last one included: three changed rows take about 0.45
    /// seconds.
    /// </summary>
    private const float BetweenHighlights = 0.15f;

    public StatItemView ClassItem = null!;
    public StatItemView FactionItem = null!;
    public StatItemView HpItem = null!;
    public StatItemView AttackItem = null!;
    public StatItemView AttackSpeedItem = null!;
    public StatItemView MovementSpeedItem = null!;
    public StatItemView CooldownItem = null!;
    public StatItemView AoeItem = null!;
    public StatItemView HealItem = null!;
    public StatItemView DurationItem = null!;

    /// <summary>What the player learns from the next level.</summary>
    public StatItemView XpItem = null!;

    /// <summary>
    /// Set by SetStatsForUnit and read by FilterStatViews; 0 keeps the experience row hidden.
    /// </summary>
    private int xpGained;

    /// <summary>
    /// Looked up anew at each use, in the order of the children, which is also the order for
    /// coloring and highlights. Children without a StatItemView are skipped.
    /// </summary>
    private IEnumerable<StatItemView> Rows => Object.Children.Select(static row => row.Get<StatItemView>()).OfType<StatItemView>();

    /// <param name="unitDef">The card.</param>
    /// <param name="cardInfo">At which level; null for one that nobody has.</param>
    /// <param name="canDoUpgrade">Shows what the next level adds.</param>
    /// <param name="isEnemyUnit">The player learns nothing from it.</param>
    public void Init(UnitDefinition unitDef, CardInfo? cardInfo, bool canDoUpgrade, bool isEnemyUnit)
    {
        foreach (var row in Rows) row.SetActive(false);
        SetStatsForUnit(unitDef, cardInfo, canDoUpgrade, isEnemyUnit);
        foreach (var row in FilterStatViews(unitDef)) row.SetActive(true);
        ColorLines();
    }

    /// <summary>Lets every number that has changed shine up, one after the other.</summary>
    public IEnumerator<Wait> PlayStatsChangedAnim()
    {
        // ToList fixes the choice at the start, since the loop runs over many frames and rows may
        // change meanwhile.
        foreach (var row in Rows.Where(static row => row.IsActive && row.HasValueChanged).ToList())
        {
            row.PlayNewValueEffect();
            yield return Wait.Seconds(BetweenHighlights);
        }
    }

    /// <summary>"4.5", "4", "1541".</summary>
    public static string FormatFloat(float value) => value.ToString("0.#", TextUtils.Numbers);

    private void SetStatsForUnit(UnitDefinition unit, CardInfo? card, bool canDoUpgrade, bool isEnemyUnit)
    {
        // A card that nobody has is shown at level 1 and without perks.
        var (level, perks) = (card?.Level ?? 1, card?.EquippedPerks);
        var seconds = Root.Instance.Text.GetText("STR_SECOND_S");
        // Zero for a missing card, a card at its highest level or an enemy's card.
        xpGained = card is not null && level < card.MaxLevel && !isEnemyUnit ? StatsUtils.GetXpReward(unit, level) : 0;

        ClassItem.SetValues(UiHelper.GetUnitClassName(unit.UnitType));
        ClassItem.SetLeftIcon(StatsUtils.GetClassSprite(unit));
        FactionItem.SetValues(unit.IsSpell ? Root.Instance.Text.GetText("STR_SPELLS") : TextUtils.GetUnitFaction(unit.Faction));
        AttackSpeedItem.SetValues(StatsUtils.GetTextualAttackSpeed(unit));
        MovementSpeedItem.SetValues(StatsUtils.GetTextualMovementSpeed(unit));
        Set(AttackItem, at => StatsUtils.GetAttack(unit, at, perks));
        Set(HpItem, at => StatsUtils.GetHp(unit, at, perks));
        Set(AoeItem, at => StatsUtils.GetAoe(unit, at));
        Set(HealItem, at => StatsUtils.GetSpellHeal(unit, at, perks));
        Set(CooldownItem, at => StatsUtils.GetCooldown(unit, at), seconds);
        Set(DurationItem, at => StatsUtils.GetSpellDuration(unit, at), seconds);
        if (xpGained > 0) XpItem.SetValues($"+{xpGained}");

        // Writes the value at this level and, if an upgrade is possible, the difference to the
        // next. The next level is not asked for otherwise. The gain is rounded by itself, not
        // taken from the rounded values: 1.04 rising to 1.16 shows "1" and a gain of "0.1".
        void Set(StatItemView row, Func<int, float> valueAt, string unitOfMeasure = "")
        {
            var value = valueAt(level);
            row.SetValues(FormatFloat(value) + unitOfMeasure, canDoUpgrade ? FormatFloat(valueAt(level + 1) - value) : null);
        }
    }

    /// <summary>
    /// Chooses which rows are visible; their order in this list has no effect on the screen.
    /// </summary>
    private List<StatItemView> FilterStatViews(UnitDefinition unit)
    {
        List<StatItemView> shown = [FactionItem, ClassItem];
        if (xpGained > 0) shown.Add(XpItem);
        // The first arm takes every card that is not a spell, whatever its prototype. A spell
        // whose prototype is not listed adds no rows here and keeps faction, class and perhaps
        // experience.
        shown.AddRange(unit.PrototypeId switch
        {
            _ when !unit.IsSpell => [AttackItem, HpItem, MovementSpeedItem, AttackSpeedItem, CooldownItem],
            "Lightning1" or "FirePillar1" or "Meteor1" => [AttackItem, AoeItem, CooldownItem],
            "Healing1" => [HealItem, AoeItem, CooldownItem],
            "Battlerage1" or "Slow1" or "Freeze1" or "Invulnerability1" or "Poison1" => [DurationItem, AoeItem, CooldownItem],
            "Hurricane1" => [AoeItem, CooldownItem],
            "GorvakAcid1" => [AttackItem, DurationItem, AoeItem, CooldownItem],
            _ => (StatItemView[])[],
        });

        // Random cards are dealt anew and need no rest.
        if (Root.User.Data.RandomDecks.Enabled) shown.Remove(CooldownItem);
        return shown;
    }

    /// <summary>Every other row has a brighter ground.</summary>
    private void ColorLines()
    {
        var shown = 0;
        foreach (var row in Rows)
        {
            // A hidden row is colored too but does not advance the count, so the visible ones
            // alternate without gaps, starting with a bright one.
            row.ShowBackground(shown % 2 == 0);
            if (row.IsActive) shown++;
        }
    }
}

/// <summary>One number of a card.</summary>
public sealed class StatItemView : UiComponent
{
    public Image leftIcon = null!;

    private Label value = null!;
    private Label upgradedValue = null!;
    private Animator newValueEffect = null!;

    /// <summary>The last values were others than those before.</summary>
    public bool HasValueChanged { get; private set; }

    public bool IsActive => Object.ActiveSelf;

    public void SetActive(bool show) => Object.ActiveSelf = show;

    /// <param name="text">The value.</param>
    /// <param name="gain">What the next level adds, as a number; nothing is not shown.</param>
    public void SetValues(string text, string? gain = null)
    {
        // Compared before the text is overwritten. Only the value counts, not the gain, and the
        // text before may belong to another card.
        HasValueChanged = value.Text != text;
        value.Text = text;
        // Turns off the label and not its object, because the value's own label is a child of that
        // object and would vanish with it. Tiny differences are rounded to "0" or "-0" and hidden.
        upgradedValue.Enabled = gain is not (null or "0" or "-0");
        // A negative gain brings its own sign: "0.5" becomes " +0.5", and "-0.5" becomes " -0.5".
        upgradedValue.Text = upgradedValue.Enabled ? (gain!.StartsWith('-') ? " " : " +") + gain : "";
    }

    public void SetLeftIcon(Sprite? icon)
    {
        leftIcon.Object.ActiveSelf = icon is not null;
        leftIcon.Sprite = icon;
    }

    /// <summary>
    /// The ground is the Image on the row's own object, which must be there.
    /// </summary>
    public void ShowBackground(bool show) => Get<Image>()!.Enabled = show;

    public void PlayNewValueEffect() => newValueEffect.SetTrigger("play");

    protected override void OnCreated()
    {
        // Label and animator of the gain sit on the same object, and the label of the value must
        // be its first child. SetValues works only after this has run.
        var upgraded = Object.FindDeep("UpgradedText")!;
        (upgradedValue, newValueEffect) = (upgraded.Get<Label>()!, upgraded.Get<Animator>()!);
        value = upgraded.Children[0].Get<Label>()!;
    }
}
