using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ui.Battle.Results;
using Ostrel.Game.Ui.Cards.Growth;
using Ostrel.Game.Ui.Home.Hud;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>Tells everything about a card, and lifts those of the player to their next level.</summary>
public sealed class CardInfoController : WindowController
{
    /// <summary>More stars of experience do not fly at once.</summary>
    private const int MaxParticles = 8;

    private const int InFront = 100;
    private const float PortraitDelay = 0.5f;

    /// <summary>The joy of it takes at least so long.</summary>
    private const float LevelUpTime = 1;

    private CardInfoView view = null!;
    private Param about = null!;
    private SceneTask? loadingPortrait;
    private bool heroLevelUpRunning;
    private bool hasEnoughCardsToUpgrade;
    private bool hasEnoughMoneyToUpgrade;
    private bool hudIsRaised;

    /// <summary>The player's level that was celebrated last.</summary>
    private int playerLevel;

    public CardSpriteLoader spriteLoader = null!;
    public StatsController stats = null!;
    public PerksController perks = null!;
    public UnitDescription unitDescription = null!;
    public StarsController starsController = null!;

    private IUser User => Context.User;

    private int FigureOrder => Get<Canvas>()!.SortingOrder + InFront;

    public override void Init(object? param)
    {
        about = (Param)param!;
        view.closeButton.RemoveAllListeners();
        view.closeButton.Clicked += OnClose;
        view.useButton.RemoveAllListeners();
        view.useButton.Clicked += OnUse;
        view.SetUse(about.Use?.Text);
        playerLevel = User.Level;
        Refresh();
    }

    /// <summary>The player may have brought coins.</summary>
    public override void OnActive() => Refresh();

    public override void LanguageChanged(string locale)
    {
        if (about is not null) Refresh();
    }

    public override void Reset()
    {
        spriteLoader.Reset();
        view.Reset();
        perks.Reset();
        ReleaseHud();
        heroLevelUpRunning = false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        view = (CardInfoView)View;
        view.OpenStart += _ => AcquireHud();
        view.CloseFinished += _ => ReleaseHud();
    }

    private void Refresh()
    {
        var def = about.UnitDefintion;
        var card = about.EnemyUnit ? about.CardInfo : User.Cards.GetValueOrDefault(about.UnitId);
        var stars = card?.Stars ?? 1;
        view.Reset();
        starsController.SetStars(stars);
        view.unitName.Text = TextUtils.GetUnitName(def.Name, stars);
        view.rarityName.Text = TextUtils.GetUnitRarity(def.Rarity);
        view.SetRarity(CardSettings.Shared.GetRaritySettings(def.Rarity));
        view.energyText.Text = $"{def.EnergyCost}";
        view.SetLevelText(card is null ? "" : $"{Text("STR_LEVEL")} {card.Level}/{card.MaxLevel}");
        SetCounterBar(def, card);
        if (about.EnemyUnit) view.ShowUpgradeSection(false);
        view.ShowSpecialText(about.SpecialText ?? "");
        stats.Init(def, card, hasEnoughCardsToUpgrade, about.EnemyUnit);
        perks.Init(def, card);
        unitDescription.Init(def, TextUtils.GetUnitDescription(def.Description));
        StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(def.PrototypeId, stars, ShowPicture, view.picture, squared: true));
        loadingPortrait = StartTask(spriteLoader.LoadPortraitAnimation(def, stars, PortraitDelay, FigureOrder));

        // The window may show another card by then.
        void ShowPicture(Sprite? face)
        {
            if (about.UnitDefintion == def) view.picture.Sprite = face;
        }
    }

    /// <summary>The copies, the price, and what is missing.</summary>
    private void SetCounterBar(UnitDefinition def, CardInfo? card)
    {
        var isMaxLevel = card is not null && card.Level >= card.MaxLevel;
        var (have, required) = CardInfoUtils.GetCopiesCount(def, card);
        var fromLevel = card?.Level ?? 1;
        var price = new Cost { Soft = User.Data.Utils.GetLevelUpPrice(fromLevel, def.Rarity) };
        hasEnoughCardsToUpgrade = !about.EnemyUnit && card is not null && !isMaxLevel && have >= required;
        hasEnoughMoneyToUpgrade = User.CanPay(price);
        view.cardCounter.SetValues(have, required);
        view.upgradeButton.Object.Name = ObjectNames.Cards.BtnUpgrade + about.UnitId;
        view.upgradeButton.RemoveAllListeners();
        view.upgradeButton.Clicked += () => Purse.Pay(price, () => Upgrade(def, fromLevel));
        view.upgradePrice.Show(new Price(price));
        view.SetUpgradeButtonActive(hasEnoughCardsToUpgrade);
        view.SetToMaxLevel(isMaxLevel);
        view.missingText.Text = isMaxLevel ? Text("STR_CARD_IS_MAX")
            : have == required - 1 ? Text("STR_CARD_NEEDS_COPY", "level", $"{fromLevel + 1}")
            : have < required ? Text("STR_CARD_NEEDS_COPIES", "value", $"{required - have}", "level", $"{fromLevel + 1}")
            : !hasEnoughMoneyToUpgrade ? Text("STR_CARD_NEEDS_COINS", "value", TextUtils.GetNumberWithSpacing(price.Soft - User.SoftCurrency))
            : Text("STR_CARD_IS_READY", "level", $"{fromLevel + 1}");
    }

    /// <summary>A new star is an event of its own: first the album, then the photographer.</summary>
    private void Upgrade(UnitDefinition def, int fromLevel)
    {
        var stars = CardInfoUtils.GetStars(def, fromLevel + 1);
        if (stars == CardInfoUtils.GetStars(def, fromLevel)) StartTask(LevelUp(fromLevel));
        else HeroEvolutionWindow.Open(new(about.UnitId, stars, Evolve));
    }

    private void Evolve()
    {
        var before = new CardInfo(User.Cards[about.UnitId]);
        User.Actions.LevelUpUnit(about.UnitId).Covered().Finally(end =>
        {
            Refresh();
            if (end != RequestEnd.Answered)
            {
                view.missingText.Text = Text("STR_CARD_NOT_LEVELED");
                return;
            }

            Event.Send(Types.UnitLeveledUp, about.UnitId);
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
            var xp = StatsUtils.GetXpReward(about.UnitDefintion, fromLevel);
            if (xp > 0) HudHelper.EnableManualXpUpdate(xp, Math.Min(xp, MaxParticles));
            yield return Wait.For(StartTask(PlayLevelUpAnim(about.UnitDefintion, fromLevel, xp)));
            view.missingText.Text = Text("STR_CARD_IS_LEARNING");
            var started = Clock.Time;
            var request = User.Actions.LevelUpUnit(about.UnitId);
            yield return Wait.Until(() => request.End is not null && Clock.Time >= started + LevelUpTime);
            if (request.End == RequestEnd.Answered) Event.Send(Types.UnitLeveledUp, about.UnitId);
            Refresh();
            if (request.End != RequestEnd.Answered)
            {
                view.missingText.Text = Text("STR_CARD_NOT_LEVELED");
                HudHelper.GetHud()?.HudDataLoader.Load();
            }
        }
        finally
        {
            heroLevelUpRunning = false;
            cover.Dispose();
            if (!Root.IsQuitting) SetButtonsActive(true);
        }

        yield return Wait.For(StartTask(stats.PlayStatsChangedAnim()));
        perks.PlayNewPerksAnim();

        // The card may be rising again already.
        if (!heroLevelUpRunning) CelebratePlayerLevel();
    }

    private void CelebratePlayerLevel()
    {
        if (User.Level == playerLevel) return;
        Context.WindowManager.OpenWindow(KXUiConfig.Window.NewOstrelLevelUpWindow, new OstrelLevelUpController.OstrelLvlUpParams
        {
            OpenAfter = OstrelLevelUpController.OpenAfter.OTHER,
            FromLevel = playerLevel,
        });
        playerLevel = User.Level;
    }

    private IEnumerator<Wait> PlayLevelUpAnim(UnitDefinition def, int fromLevel, int xpGained)
    {
        yield return Wait.For(view.StartTask(view.PlayConsumeCardAnim()));
        if (loadingPortrait is not null) yield return Wait.For(loadingPortrait);
        if (xpGained > 0 && HudHelper.GetHud() is not null) HudHelper.PlayXpParticles(Math.Min(xpGained, MaxParticles), view.FxContainer.Transform.Position);
        Root.Instance.Sound.PlaySfx("LevelUp");
        view.levelEffect.ActiveSelf = true;
        yield return Wait.For(StartTask(spriteLoader.SwitchUnitsAnimation(def, CardInfoUtils.GetStars(def, fromLevel), FigureOrder)));
    }

    private void SetButtonsActive(bool active)
    {
        Get<FullScreenWindowCloser>()?.SetEnabled(active);
        view.SetCloseButtonActive(active);
        view.useButton.Interactable = active;
        view.SetUpgradeButtonActive(active && hasEnoughCardsToUpgrade);
    }

    private void OnClose()
    {
        starsController.Finish();
        Close();
    }

    private void OnUse()
    {
        OnClose();
        about.Use?.Run();
    }

    /// <summary>The stars of experience land on the player's values.</summary>
    private void AcquireHud()
    {
        if (about.EnemyUnit) return;
        hudIsRaised = true;
        UiUtils.AcquireHud();
    }

    private void ReleaseHud()
    {
        if (hudIsRaised) UiUtils.ReleaseHud();
        hudIsRaised = false;
    }

    /// <summary>Shows the player's own card, or one that he may get.</summary>
    public static void Open(string unitId)
    {
        var card = CardUtils.User.Cards.GetValueOrDefault(unitId);
        var about = new Param { UnitId = unitId, EnemyUnit = card is null, UnitDefintion = CardUtils.Data.Units[unitId], CardInfo = card };
        Root.Instance.UiManager.WindowManager.OpenWindow(KXUiConfig.Window.CardInfoWindow, about);
    }

    public sealed record Param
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
    }

    public sealed record UseButton(string Text, Action Run);
}
