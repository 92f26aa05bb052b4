/*
 * Compares a card of the player with a copy of it at a higher star. It is a preview: the upgrade
 * itself is left to the action in the parameters, run by the upgrade button. Show fills in both
 * sides at once, then starts two tasks that run side by side: the left one shows the present
 * portrait, the right one the future portrait and after it the missing stars.
 */
using Ostrel.Game.Ui.Cards.Details;

namespace Ostrel.Game.Ui.Cards.Growth;

/// <summary>The family album: who a card is, and beside it who it becomes with its next star.</summary>
public sealed class HeroEvolutionWindow : GameWindow<HeroEvolutionWindow, HeroEvolutionWindow.HeroParams>
{
    private const float PortraitDelay = 0.5f;

    public Label lblTitle = null!;
    public CardSpriteLoader spriteLoaderLeft = null!;
    public CardSpriteLoader spriteLoaderRight = null!;
    public StarsController starsLeft = null!;
    public StarsController starsRight = null!;
    public Label lblOrigCost = null!;
    public Label lblNewCost = null!;
    public Label lblOrigHP = null!;
    public Label lblNewHP = null!;
    public Label lblOrigAttack = null!;
    public Label lblNewAttack = null!;
    public CButton BtnUpgrade = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var card = Context.User.Cards[Param.UnitDefId];
        var (unit, stars, order) = (card.Definition, card.Stars, Get<Canvas>()!.SortingOrder);
        // The copy is raised to the level that belongs to ToStar, so its cost, health and attack
        // are reckoned for that level while the player's own card keeps its level.
        var grown = new CardInfo(card) { Level = CardInfoUtils.GetPerkUnlockedLevel(Param.ToStar, unit.Rarity), EquippedPerks = card.EquippedPerks };
        lblTitle.Text = TextUtils.GetUnitName(unit.Name, Param.ToStar);
        (lblOrigCost.Text, lblOrigHP.Text, lblOrigAttack.Text) = Describe(card);
        (lblNewCost.Text, lblNewHP.Text, lblNewAttack.Text) = Describe(grown);
        lblOrigHP.Object.Parent!.ActiveSelf = lblNewHP.Object.Parent!.ActiveSelf = !unit.IsSpell;
        starsLeft.SetStars(stars);
        // The right row starts with the present stars too, since Grow adds the others one by one.
        starsRight.SetStars(stars);
        StartTask(ShowPortrait(spriteLoaderLeft, unit, stars, order));
        StartTask(Grow(unit, stars, order));
        BtnBack.Clicked += Close;
        BtnUpgrade.Clicked += () =>
        {
            Close();
            Param.UpgradeHero();
        };

        (string, string, string) Describe(CardInfo at) =>
            ($"{at.Cost}", $"{at.Health}", $"{StatsUtils.GetAttack(unit, at.Level, at.EquippedPerks)}");
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        spriteLoaderLeft.Reset();
        spriteLoaderRight.Reset();
    }

    /// <summary>The new stars come when it is seen who will wear them.</summary>
    private IEnumerator<Wait> Grow(UnitDefinition unit, int stars, int order)
    {
        yield return Wait.For(StartTask(ShowPortrait(spriteLoaderRight, unit, Param.ToStar, order)));
        while (stars < Param.ToStar)
        {
            // Counted up before use, as stars are numbered from 1: going from 2 to 4 plays Star3,
            // waits for that star, then plays Star4. With no star to gain the loop does not run.
            Context.SoundManager.PlaySfx($"Star{++stars}");
            yield return Wait.For(starsRight.StartTask(starsRight.PlayStarAddAnimation(stars)));
        }
    }

    private IEnumerator<Wait> ShowPortrait(CardSpriteLoader page, UnitDefinition unit, int stars, int order)
    {
        var face = page.picture.Get<Image>()!;
        // Not waited for: the picture is put in when it arrives, and only the animation below
        // holds up the caller.
        StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(unit.PrototypeId, stars, portrait => face.Sprite = portrait, face, squared: true));
        yield return Wait.For(StartTask(page.LoadPortraitAnimation(unit, stars, PortraitDelay, order)));
    }

    /// <param name="UnitDefId">A card of the player.</param>
    /// <param name="ToStar">Shown on the right.</param>
    /// <param name="UpgradeHero">Makes it come true.</param>
    public sealed record HeroParams(string UnitDefId, int ToStar, Action UpgradeHero);
}
