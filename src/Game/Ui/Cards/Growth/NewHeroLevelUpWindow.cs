/*
 * Plays the level-up of one card with the numbers that HeroLevelUpLoader has worked out. Show
 * loads them first, fills in the texts, hides what is to be revealed and starts StartAnimsRoutine:
 * the old portrait, the spending of copies, the change to the new portrait, then StartStatsAnims
 * with the gains and a perk unlocked just now. Meanwhile clicks go to OnContinue, which shares the
 * waits and IsAnimRunning with these routines and so can hurry them or close the window.
 */
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Game.Ui.Cards.Details;
using static Ostrel.Game.Ui.Cards.Growth.HeroLevelUpLoader;

namespace Ostrel.Game.Ui.Cards.Growth;

/// <summary>At the photographer's: under his flash a card becomes what it is from now on, and its gains hang up to dry.</summary>
public sealed class NewHeroLevelUpWindow : GameWindow<NewHeroLevelUpWindow, NewHeroLevelUpWindow.Params>
{
    /// <summary>
    /// Added to this window's own canvas order, so that the figure is drawn above it.
    /// </summary>
    private const int AboveWindow = 60;
    private const float ConsumeTime = 2.5f;
    private const float StatsAnimTimer = 0.5f;
    private const float PerkAnimTimer = 1;
    private const float FastForward = 5;

    private DataForUpgrade data = null!;
    private SkippableWaits waits = null!;

    public CardSpriteLoader HeroUiSprite = null!;

    /// <summary>The face of a card that has no figure.</summary>
    public Image picture = null!;

    public SceneObject ShineEffectAnimator = null!;
    public SceneObject CharacterUpgradePS = null!;
    public Label HeroNameTxt = null!;
    public Label HeroLevelTxt = null!;

    /// <summary>The old photograph.</summary>
    public Image figure = null!;

    public Label lblLevelBefore = null!;
    public SceneObject StatsPanel = null!;
    public CardCounterBar CardCounterBar = null!;
    public SceneObject PerksPanel = null!;
    public Label PerksTitleTxt = null!;
    public Label PerksDescTxt = null!;
    public Image NewPerkImg = null!;
    public SceneObject PerksItemEffect = null!;

    /// <summary>Says that the perk is new.</summary>
    public SceneObject PerkAnimator = null!;

    /// <summary>All of the screen.</summary>
    public CButton BtnContinue = null!;

    /// <summary>Not all gains are seen yet.</summary>
    public bool IsAnimRunning { get; private set; } = true;

    protected override void Show()
    {
        var (card, texts) = (Param.UnitInfo, Context.TextManager);
        (data, waits) = (Load(card), new SkippableWaits(Clock));
        HeroNameTxt.Text = TextUtils.GetUnitName(card.Definition.Name, data.StarsBefore);
        HeroLevelTxt.Text = texts.GetText("STR_LEVEL", "value", $"{data.LevelAfter}");
        lblLevelBefore.Text = texts.GetText("STR_LEVEL", "value", $"{card.Level}");
        // Both numbers are the same, so the bar starts full whatever the player owns; what is left
        // is put in after the copies are spent.
        CardCounterBar.SetValues(data.CardsRequiredBefore, data.CardsRequiredBefore);
        foreach (var stat in Enum.GetValues<Stat>()) Panel(stat).ActiveSelf = false;
        foreach (var gain in data.Stats) ShowStat(gain);
        ShowPerk();
        picture.Enabled = card.Definition.IsSpell;
        BtnContinue.Clicked += OnContinue;
        StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(card.Definition.PrototypeId, data.StarsBefore, face => picture.Sprite = figure.Sprite = face, figure, squared: true));
        StartTask(StartAnimsRoutine());
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) HeroUiSprite.Reset();
    }

    /// <summary>The first click hurries, the next one leaves.</summary>
    private void OnContinue()
    {
        // Closes when everything has been shown or an earlier click has already skipped. Otherwise
        // the click cuts the waits short and speeds up the bar, but does not touch the portrait
        // animations.
        if (!IsAnimRunning || waits.Skipped)
        {
            Close();
            return;
        }

        waits.Skip();
        CardCounterBar.SpeedCoef = FastForward;
    }

    private SceneObject Panel(Stat stat) => StatsPanel.Child($"Pnl{stat}")!;

    /// <summary>The gain stands below the value and is not seen yet.</summary>
    private void ShowStat(Gain gain)
    {
        var (panel, unit) = (Panel(gain.Stat), gain.Stat is Stat.Duration or Stat.Cooldown ? Text("STR_SECOND_S") : "");
        panel.ActiveSelf = true;
        // Holds the value before the level, though the label is named for the new one; the gain
        // goes into the addon label.
        panel.FindDeep($"Stat{LabelOf(gain.Stat)}NewValueTxt")!.Get<Label>()!.Text = StatsController.FormatFloat(gain.Before) + unit;
        var addon = Addon(gain.Stat);
        addon.Text = (gain.Addon > 0 ? "+" : "") + StatsController.FormatFloat(gain.Addon) + unit;
        addon.Object.ActiveSelf = false;
    }

    private Label Addon(Stat stat) => Panel(stat).FindDeep($"Stat{LabelOf(stat)}AddonValueTxt")!.Get<Label>()!;

    /// <summary>
    /// The labels write HP in capitals while the panel is PnlHp, so the enum name does not fit
    /// both.
    /// </summary>
    private static string LabelOf(Stat stat) => stat == Stat.Hp ? "HP" : $"{stat}";

    private void ShowPerk()
    {
        PerksPanel.ActiveSelf = data.NewPerk is not null;
        if (data.NewPerk is not { } perk) return;
        NewPerkImg.Sprite = PerksController.GetPerkSprite(perk.Icon);
        PerksDescTxt.Text = TextUtils.GetPerkDescription(perk, Param.UnitInfo.Definition.Rarity, Root.User.Data);
        // A perk of this very level shows its name. A later one is only announced: at level 5, a
        // perk of level 8 gets a title with 8 and a grey picture.
        PerksTitleTxt.Text = data.IsNewPerkUnlocked
            ? TextUtils.GetPerkName(perk.Name)
            : Text("STR_LEVELUP_HERO_SKILLS_AT_LEVEL", "level", $"{data.NewPerksLevel}");
        NewPerkImg.Material = data.IsNewPerkUnlocked ? null : Root.Instance.UiManager.Resources.GetSharedMaterial("UiGrayscale");
        PerksItemEffect.ActiveSelf = data.IsNewPerkUnlocked;

        // What is new waits for its moment.
        PerkAnimator.ActiveSelf = false;
        // Replaces the value set at the top: a perk for later is visible from the start, a new one
        // stays hidden until StartStatsAnims reveals it.
        PerksPanel.ActiveSelf = !data.IsNewPerkUnlocked;
    }

    private IEnumerator<Wait> StartAnimsRoutine()
    {
        var (definition, order) = (Param.UnitInfo.Definition, Get<Canvas>()!.SortingOrder + AboveWindow);
        yield return Wait.For(StartTask(HeroUiSprite.LoadPortraitAnimation(definition, data.StarsBefore, 0, order)));
        yield return waits.Seconds(StatsAnimTimer);
        CharacterUpgradePS.ActiveSelf = true;
        Context.SoundManager.PlaySfx("ProgressLevel");
        CardCounterBar.ShowConsumesParticles(true);
        yield return Wait.For(CardCounterBar.StartTask(CardCounterBar.ConsumeCopiesAnim(ConsumeTime)));
        CardCounterBar.ShowConsumesParticles(false);
        // 0 means that there is no further level to collect for. Otherwise, with 23 copies and 20
        // spent, the bar goes on with 3 towards the next requirement.
        if (data.CardsRequiredAfter > 0) CardCounterBar.SetValues(data.CardsCountAfter, data.CardsRequiredAfter);
        else CardCounterBar.SetToMax();

        Context.SoundManager.PlaySfx("Player_levelup");
        if (data.StarsBefore != data.StarsAfter)
        {
            ShineEffectAnimator.ActiveSelf = true;
            HeroNameTxt.Text = TextUtils.GetUnitName(definition.Name, data.StarsAfter);
        }

        // Runs even when the stars stay the same; the shine and the new name above need a new
        // star.
        yield return Wait.For(StartTask(HeroUiSprite.SwitchUnitsAnimation(definition, data.StarsAfter, order)));
        CharacterUpgradePS.Get<ParticleSystem>()!.Rate = 0;
        yield return Wait.For(StartTask(StartStatsAnims()));
    }

    /// <summary>One gain after the other, then the perk.</summary>
    private IEnumerator<Wait> StartStatsAnims()
    {
        // A cooldown counts when it changes either way, since a shorter one is a gain too; the
        // other stats must rise. A stat left out here keeps its panel and value, and its addon
        // stays hidden.
        foreach (var gain in data.Stats.Where(static gain => gain.Stat == Stat.Cooldown ? gain.Addon != 0 : gain.Addon > 0))
        {
            yield return waits.Seconds(StatsAnimTimer);
            Addon(gain.Stat).Object.ActiveSelf = true;
            Context.SoundManager.PlaySfx("Paper");
        }

        if (data.IsNewPerkUnlocked)
        {
            yield return waits.Seconds(PerkAnimTimer);
            PerksPanel.ActiveSelf = PerkAnimator.ActiveSelf = true;
            Context.SoundManager.PlaySfx("ChestItemReveal");
        }

        // Set last, after the perk: from here on a single click closes the window.
        IsAnimRunning = false;
    }

    /// <param name="UnitInfo">The card as it was before its new level.</param>
    public sealed record Params(CardInfo UnitInfo);
}
