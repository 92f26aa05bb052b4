/*
 * Fills the window from its Param; Refresh redraws all of it on showing, on activation, on a
 * change of language and after each level-up request. Within it SetCounterBar decides whether the
 * upgrade button works and what a click pays. A paid click reaches Upgrade, which runs LevelUp
 * when the stars stay the same and otherwise opens HeroEvolutionWindow with Evolve as its
 * callback. Both send UnitLeveledUp only after the server has answered, and CelebratePlayerLevel
 * follows once their own show is over.
 */
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Cards.Growth;
using Ostrel.Game.Ui.Hud;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>Tells everything about a card, and lifts those of the player to their next level.</summary>
[WindowName(KXUiConfig.Window.CardInfoWindow)]
public sealed class CardInfoController : GameWindow<CardInfoController, CardInfoController.Params, CardInfoView>
{
    /// <summary>More stars of experience do not fly at once.</summary>
    private const int MaxParticles = 8;

    private const int InFront = 100;
    private const float PortraitDelay = 0.5f;

    /// <summary>The joy of it takes at least so long.</summary>
    private const float LevelUpTime = 1;

    /// <summary>
    /// Kept so that the level-up animation can wait for the figure to be there.
    /// </summary>
    private SceneTask? loadingPortrait;
    /// <summary>
    /// True from the start of LevelUp until its buttons are freed, not until its last animation
    /// ends.
    /// </summary>
    private bool heroLevelUpRunning;
    private bool hasEnoughCardsToUpgrade;
    private bool hasEnoughMoneyToUpgrade;
    /// <summary>
    /// ReleaseHud is reached from both closing and Reset; this makes it release only what was
    /// acquired, and once.
    /// </summary>
    private bool hudIsRaised;

    /// <summary>The player's level that was celebrated last.</summary>
    private int playerLevel;

    public CardSpriteLoader spriteLoader = null!;
    public StatsController stats = null!;
    public PerksController perks = null!;
    public UnitDescription unitDescription = null!;
    public StarsController starsController = null!;

    /// <summary>
    /// Puts the figure above the window's own canvas: at sorting order 20 it is drawn at 120.
    /// </summary>
    private int FigureOrder => Get<Canvas>()!.SortingOrder + InFront;

    protected override void Show()
    {
        // Show can run again on the same view; without the removal one click would run the
        // handlers of earlier showings too.
        View.closeButton.RemoveAllListeners();
        View.closeButton.Clicked += OnClose;
        View.useButton.RemoveAllListeners();
        View.useButton.Clicked += OnUse;
        View.SetUse(Param.Use?.Text);
        playerLevel = Context.User.Level;
        Refresh();
    }

    /// <summary>The player may have brought coins.</summary>
    public override void OnActive() => Refresh();

    public override void LanguageChanged(string locale)
    {
        // Before the first showing there is no Param to draw from.
        if (Param is not null) Refresh();
    }

    public override void Reset()
    {
        spriteLoader.Reset();
        View.Reset();
        perks.Reset();
        ReleaseHud();
        heroLevelUpRunning = false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        View.OpenStart += _ => AcquireHud();
        View.CloseFinished += _ => ReleaseHud();
    }

    private void Refresh()
    {
        var def = Param.UnitDefintion;
        // The player's own card is read anew each time, because the one in Param may date from
        // before a level-up. It is null when he does not have it, and then one star and no level
        // are shown.
        var card = Param.EnemyUnit ? Param.CardInfo : Context.User.Cards.GetValueOrDefault(Param.UnitId);
        var stars = card?.Stars ?? 1;
        View.Reset();
        starsController.SetStars(stars);
        View.unitName.Text = TextUtils.GetUnitName(def.Name, stars);
        View.rarityName.Text = TextUtils.GetUnitRarity(def.Rarity);
        View.SetRarity(CardSettings.Shared.GetRaritySettings(def.Rarity));
        View.energyText.Text = $"{def.EnergyCost}";
        View.SetLevelText(card is null ? "" : Text("STR_LEVEL_OF", "value", $"{card.Level}", "max", $"{card.MaxLevel}"));
        // Has to come before stats.Init, which is given hasEnoughCardsToUpgrade, and before the
        // upgrade section is hidden for cards that are only looked at.
        SetCounterBar(def, card);
        if (Param.EnemyUnit) View.ShowUpgradeSection(false);
        View.ShowSpecialText(Param.SpecialText ?? "");
        stats.Init(def, card, hasEnoughCardsToUpgrade, Param.EnemyUnit);
        perks.Init(def, card);
        unitDescription.Init(def, TextUtils.GetUnitDescription(def.Description));
        StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(def.PrototypeId, stars, ShowPicture, View.picture, squared: true));
        loadingPortrait = StartTask(spriteLoader.LoadPortraitAnimation(def, stars, PortraitDelay, FigureOrder));

        // The window may show another card by then.
        void ShowPicture(Sprite? face)
        {
            if (Param.UnitDefintion == def) View.picture.Sprite = face;
        }
    }

    /// <summary>The copies, the price, and what is missing.</summary>
    private void SetCounterBar(UnitDefinition def, CardInfo? card)
    {
        var isMaxLevel = card is not null && card.Level >= card.MaxLevel;
        var (have, required) = CardInfoUtils.GetCopiesCount(def, card);
        // A card that the player does not have is priced as if at level 1.
        var fromLevel = card?.Level ?? 1;
        var price = new Cost { Soft = Context.User.Data.Utils.GetLevelUpPrice(fromLevel, def.Rarity) };
        // Needs the player's own card, below its highest level, with enough copies. Coins are
        // judged apart.
        hasEnoughCardsToUpgrade = !Param.EnemyUnit && card is not null && !isMaxLevel && have >= required;
        hasEnoughMoneyToUpgrade = Context.User.CanPay(price);
        View.cardCounter.SetValues(have, required);
        View.upgradeButton.Object.Name = ObjectNames.Cards.BtnUpgrade + Param.UnitId;
        // Each Refresh adds a handler with the price and level of that moment. If the old ones
        // stayed, one click would pay several times.
        View.upgradeButton.RemoveAllListeners();
        View.upgradeButton.Clicked += () => Purse.Pay(price, () => Upgrade(def, fromLevel));
        View.upgradePrice.Show(new Price(price));
        // Only the copies switch the button on; when coins are missing it still works, and
        // Purse.Pay deals with the click.
        View.SetUpgradeButtonActive(hasEnoughCardsToUpgrade);
        View.SetToMaxLevel(isMaxLevel);
        // The first case that fits is shown, so copies come before coins. With 9 of 10 copies it
        // asks for one more, with 7 of 10 for 3; with enough copies, a price of 500 and 320 coins,
        // it names 180.
        View.missingText.Text = isMaxLevel ? Text("STR_CARD_IS_MAX")
            : have == required - 1 ? Text("STR_CARD_NEEDS_COPY", "level", $"{fromLevel + 1}")
            : have < required ? Text("STR_CARD_NEEDS_COPIES", "value", $"{required - have}", "level", $"{fromLevel + 1}")
            : !hasEnoughMoneyToUpgrade ? Text("STR_CARD_NEEDS_COINS", "value", TextUtils.GetNumberWithSpacing(price.Soft - Context.User.SoftCurrency))
            : Text("STR_CARD_IS_READY", "level", $"{fromLevel + 1}");
    }

    /// <summary>A new star is an event of its own: first the album, then the photographer.</summary>
    private void Upgrade(UnitDefinition def, int fromLevel)
    {
        var stars = CardInfoUtils.GetStars(def, fromLevel + 1);
        // Compares the stars of the current and the next level; only a rise that leaves them equal
        // is played inside this window.
        if (stars == CardInfoUtils.GetStars(def, fromLevel)) StartTask(LevelUp(fromLevel));
        else HeroEvolutionWindow.Open(new(Param.UnitId, stars, Evolve));
    }

    private void Evolve()
    {
        // Copied before the request, so that the next window can still show the card as it was
        // before the rise.
        var before = new CardInfo(Context.User.Cards[Param.UnitId]);
        Context.User.Actions.LevelUpUnit(Param.UnitId).Covered().Finally(end =>
        {
            // Refresh writes missingText too, so the failure text has to be set after it.
            Refresh();
            if (end != RequestEnd.Answered)
            {
                View.missingText.Text = Text("STR_CARD_NOT_LEVELED");
                return;
            }

            Event.Send(Types.UnitLeveledUp, Param.UnitId);
            // The player's own level has its turn when that window has closed.
            NewHeroLevelUpWindow.Open(new(before))?.View.CloseFinished += _ => CelebratePlayerLevel();
        });
    }

    /// <summary>However it ends, the window can be used again.</summary>
    private IEnumerator<Wait> LevelUp(int fromLevel)
    {
        heroLevelUpRunning = true;
        SetButtonsActive(false);
        var cover = new Cover(unseen: true);
        try
        {
            var xp = StatsUtils.GetXpReward(Param.UnitDefintion, fromLevel);
            // The experience is split into as many parts as stars fly: 5 points make 5, while 300
            // make 8.
            if (xp > 0) HudHelper.EnableManualXpUpdate(xp, Math.Min(xp, MaxParticles));
            // The animation runs before the request is sent, so a refusal comes after the stars
            // have flown.
            yield return Wait.For(StartTask(PlayLevelUpAnim(Param.UnitDefintion, fromLevel, xp)));
            View.missingText.Text = Text("STR_CARD_IS_LEARNING");
            var started = Clock.Time;
            var request = Context.User.Actions.LevelUpUnit(Param.UnitId);
            // Waits for both the reply and the minimum time: a reply after 0.2 seconds is held
            // until 1 second has passed, one after 3 seconds is taken at once.
            yield return Wait.Until(() => request.End is not null && Clock.Time >= started + LevelUpTime);
            if (request.End == RequestEnd.Answered) Event.Send(Types.UnitLeveledUp, Param.UnitId);
            Refresh();
            if (request.End == RequestEnd.Answered)
            {
                View.CelebrateLevel();
            }
            else
            {
                View.missingText.Text = Text("STR_CARD_NOT_LEVELED");
                // The display was told of the experience before the server decided, so after a
                // failure it is loaded again.
                HudHelper.GetHud()?.HudDataLoader.Load();
            }
        }
        finally
        {
            // This block also runs on an exception or when the iterator is disposed early.
            heroLevelUpRunning = false;
            cover.Dispose();
            if (!Root.IsQuitting) SetButtonsActive(true);
        }

        // The buttons are already free here, so another LevelUp can start while these animations
        // play. The check at the end then leaves the celebration to the later run.
        yield return Wait.For(StartTask(stats.PlayStatsChangedAnim()));
        perks.PlayNewPerksAnim();

        // The card may be rising again already.
        if (!heroLevelUpRunning) CelebratePlayerLevel();
    }

    private void CelebratePlayerLevel()
    {
        if (Context.User.Level == playerLevel) return;
        OstrelLevelUpController.Open(new()
        {
            OpenAfter = OstrelLevelUpController.OpenAfter.OTHER,
            FromLevel = playerLevel,
        });
        // Moves the mark up so that the same rise is not celebrated twice: going from 4 to 6 opens
        // one window from level 4, and the next call finds nothing new.
        playerLevel = Context.User.Level;
    }

    private IEnumerator<Wait> PlayLevelUpAnim(UnitDefinition def, int fromLevel, int xpGained)
    {
        yield return Wait.For(View.StartTask(View.PlayConsumeCardAnim()));
        // A portrait still loading could otherwise arrive in the middle of the switch of figures.
        if (loadingPortrait is not null) yield return Wait.For(loadingPortrait);
        if (xpGained > 0 && HudHelper.GetHud() is not null) HudHelper.PlayXpParticles(Math.Min(xpGained, MaxParticles), View.FxContainer.Transform.Position);
        Root.Instance.Sound.PlaySfx("LevelUp");
        View.levelEffect.ActiveSelf = true;
        yield return Wait.For(StartTask(spriteLoader.SwitchUnitsAnimation(def, CardInfoUtils.GetStars(def, fromLevel), FigureOrder)));
    }

    private void SetButtonsActive(bool active)
    {
        Get<FullScreenWindowCloser>()?.SetEnabled(active);
        View.SetCloseButtonActive(active);
        View.useButton.Interactable = active;
        // Freeing the buttons does not enable an upgrade for which copies are missing; Refresh has
        // renewed that flag by then.
        View.SetUpgradeButtonActive(active && hasEnoughCardsToUpgrade);
    }

    private void OnClose()
    {
        starsController.Finish();
        Close();
    }

    private void OnUse()
    {
        // Closes first, because the action may need the screen beneath, for example to choose who
        // makes room in a full team.
        OnClose();
        Param.Use?.Run();
    }

    /// <summary>The stars of experience land on the player's values.</summary>
    private void AcquireHud()
    {
        // Nothing can be levelled up on a card that is only looked at, so no experience will fly.
        if (Param.EnemyUnit) return;
        hudIsRaised = true;
        UiUtils.AcquireHud(this);
    }

    private void ReleaseHud()
    {
        if (hudIsRaised) UiUtils.ReleaseHud(this);
        hudIsRaised = false;
    }

    /// <summary>Shows the player's own card, or one that he may get.</summary>
    public static void Open(string unitId)
    {
        var card = Root.User.Cards.GetValueOrDefault(unitId);
        // A card that the player does not have is opened as one to look at, which hides the
        // upgrade. The id needs a definition, or the lookup throws.
        Open(new Params { UnitId = unitId, EnemyUnit = card is null, UnitDefintion = Root.User.Data.Units[unitId], CardInfo = card });
    }

    public sealed record Params
    {
        public string UnitId { get; init; } = "";

        /// <summary>Stands in place of the level: how a locked card is to be had.</summary>
        public string? SpecialText { get; init; }

        /// <summary>Who opened the window.</summary>
        public string Source { get; init; } = "";

        /// <summary>Not the player's: only to be looked at.</summary>
        public bool EnemyUnit { get; init; }

        public required UnitDefinition UnitDefintion { get; init; }

        /// <summary>Shown as it is when it is not the player's.</summary>
        public CardInfo? CardInfo { get; init; }

        /// <summary>What else can be done with the card.</summary>
        public UseButton? Use { get; init; }

        /// <summary>One of the player's.</summary>
        public static Params Of(CardInfo card) => new() { UnitId = card.Id, UnitDefintion = card.Definition, CardInfo = card };
    }

    public sealed record UseButton(string Text, Action Run);
}
