using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Events;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>
/// The one screen through which every reward of the game reaches the player: a chest that releases one card with each
/// click, or all at once. After a battle it leads on.
/// </summary>
[WindowName(KXUiConfig.Window.ChestRewardWindow)]
public sealed class ChestRewardController : GameWindow<ChestRewardController, ChestRewardController.ChestParams, ChestRewardView>
{
    private const float ImpactTime = 0.5f;

    /// <summary>What the chest holds, in the order in which it comes out.</summary>
    private List<ChestRewardData> rewardData = [];

    /// <summary>How many have come out.</summary>
    private int counter;

    private Chest chest = null!;
    private bool canWatchAd;
    private bool hasLeft;
    private bool isTrying;

    public bool HasCardToRelease => counter < rewardData.Count;

    public int CardsLeftToRelease => rewardData.Count - counter;

    public bool ReleasingInProgress => chest.Playing || Releaser.Playing;

    /// <summary>The rarest card that the player did not have before.</summary>
    private CardData? Newcomer => rewardData.OfType<CardData>().LastOrDefault(static card => card.New);

    private CardReleaser Releaser => View.cardReleaser;

    private CardGrid Grid => View.cardGrid;

    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        Get<Ortho2Persp>()!.SwitchToPerspective(Root.Instance.UiManager.Env.SceneCanvas.UiCamera);
        var chestData = Param.Chest;
        new NewUnitsHelper(Root.Instance.DataSaver, Context.User).CheckForNewUnits(chestData.Drops.Keys, Param.UserStatusData.OwnedUnits);
        rewardData = new ChestRewardDataConverter(Context.User, Context.TextManager).Convert(chestData, Param.UserStatusData);
        if (rewardData.Count > 0) UnseenRewards.Current.Add(chestData, Param.UserStatusData);
        View.chestName.Text = string.IsNullOrEmpty(chestData.Title) ? TextUtils.GetChestType(chestData.ChestVisual) : Text(chestData.Title);
        chest = CreateChest(chestData.ChestVisual);
        chest.SetStars(chestData.ChestStars);
        chest.SetCardsLeft(CardsLeftToRelease);
        chest.CardReleaseAction = ReleaseCard;
        if (rewardData.FirstOrDefault() is CardData first) chest.SetRarityEffect(first.Rarity);
        Releaser.Hide();
        foreach (var card in rewardData.OfType<CardData>()) StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(card.CardId, card.Stars, static _ => { }, null, squared: true));
        View.ChestButton.Clicked += TryOpenChest;
        View.ChestButton.OnPointerDownAction += OnChestPointerDown;
        View.ChestButton.OnPointerUpAction += OnChestPointerUp;
        View.TakeAllButton.Clicked += TakeAllAction;
        View.NextButton.Clicked += OnLastClick;
        View.WatchAdButton.button.Clicked += OnWatchAdClick;
        canWatchAd = Param.BattleResult is { } battle && IsDoublingOffered(chestData, battle.PostBattleModel.InputBattleParams);
        View.OpenFinished += _ => LeaveEmptyChest();
        View.CloseStart += _ => Leave();
        View.CloseFinished += _ => ReleaseCards();
        After(ImpactTime, () => Context.SoundManager.PlaySfx("ChestImpact"));
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Leave();
    }

    private Chest CreateChest(string? chestId)
    {
        var resources = Root.Instance.UiManager.Resources;
        var template = resources.GetSceneObjectRes($"RewardChest_{chestId}") ?? resources.GetSceneObjectRes("RewardChest_silver")!;
        return template.Make(View.chestContainer).Get<Chest>()!;
    }

    /// <summary>A battle that brought nothing, or whose reply was lost.</summary>
    private void LeaveEmptyChest()
    {
        View.tapToContinueTF.Object.ActiveSelf = rewardData.Count > 0;
        if (rewardData.Count == 0) OnLastClick();
    }

    /// <summary>Clicks that were meant for the screen before do not open it while it still falls.</summary>
    private void TryOpenChest()
    {
        if (View.CurrentState != Window.State.Open) return;
        if (ReleasingInProgress)
        {
            Releaser.SpeedUp();
        }
        else if (HasCardToRelease)
        {
            Releaser.PlaceCurrentCardToGrid();
            Releaser.Hide();
            chest.Open((rewardData[counter] as CardData)?.Rarity ?? "");
        }
        else if (Grid.CardsInGridShown)
        {
            OnLastClick();
        }
        else if (!Grid.CardsInGridShowingInProgress)
        {
            ShowGrid();
        }
    }

    /// <summary>The chest is open wide enough.</summary>
    private void ReleaseCard()
    {
        if (!HasCardToRelease) return;
        View.TakeAllButton.Object.ActiveSelf = true;
        Releaser.Release(rewardData[counter++]);
        chest.SetCardsLeft(CardsLeftToRelease);
    }

    private void TakeAllAction()
    {
        Releaser.Cancel();
        Releaser.PlaceCurrentCardToGrid();
        while (HasCardToRelease)
        {
            Releaser.InitCard(rewardData[counter++]);
            Releaser.PlaceCurrentCardToGrid();
        }

        chest.SetCardsLeft(0);
        ShowGrid();

        // The keyboard goes on where this button was pressed.
        Stage.Focus.Set(View.ChestButton);
    }

    private void ShowGrid()
    {
        UnseenRewards.Current.Remove(Param.Chest);
        Releaser.PlaceCurrentCardToGrid();
        Releaser.Hide();
        View.TakeAllButton.Object.ActiveSelf = false;
        View.tapToContinueTF.Object.ActiveSelf = false;
        View.NextButton.Object.ActiveSelf = true;
        if (Newcomer is not null && Param.BattleResult is { } battle && CanTry(battle.PostBattleModel.InputBattleParams)) OfferToTry(Newcomer.CardId);
        if (canWatchAd) ShowVideoOffer();
        StartTask(Grid.ShowCards());
    }

    /// <summary>For the plain chests of the map, and for those of events.</summary>
    private bool IsDoublingOffered(ChestData chestData, PreBattleModel battle)
    {
        var globals = Context.User.Data.Globals;
        if (chestData.SC < globals.MinimumCoinsToDisplayDoubleRV || !CoinDoubler.IsAvailable) return false;
        return (globals.IsPveDoubleCoinsAds && chestData.ChestVisual == "wooden" && IsMapBattle(battle))
            || (battle.Arena == Globals.EVENT && Root.Instance.Experimentation.Passes(Experimentation.LiveOpsDoubleCoinsAds));
    }

    /// <summary>A click beside the button must not leave the offer behind.</summary>
    private void ShowVideoOffer()
    {
        View.WatchAdButton.Initialize(greyWhenOff: true);
        View.WatchAdButton.SetGain(Param.Chest.SC * (Context.User.Data.Globals.DoubleRewardMultiplicator_PveChest - 1));
        View.watchBtnPanel.ActiveSelf = true;
        View.ChestButton.Interactable = false;
    }

    private void OnWatchAdClick() => new CoinDoubler("RV_PveChest", DoubleRewardRequest.PveChest).Watch(
        result =>
        {
            if (result is not (ShowResult.Finished or ShowResult.FinishedButNoReward)) return;
            View.watchBtnPanel.ActiveSelf = false;
            View.tapToContinueTF.Object.ActiveSelf = true;
            View.ChestButton.Interactable = true;
        },
        coins => Grid.ShowCoins(Param.Chest.SC + coins));

    /// <summary>In the next battle of the map. A beginner still learns with the cards that he has.</summary>
    private bool CanTry(PreBattleModel battle) => IsMapBattle(battle) && Root.Instance.UiManager.Tutorial is not { KnowsCards: false } && Context.User.Cards.ContainsKey(Newcomer!.CardId);

    /// <summary>One click, and the new card stands in the team before the next battle. Somebody may have to make room.</summary>
    private void OfferToTry(string newcomer)
    {
        var root = Root.Instance;
        var deck = new DeckEdit(Context.User, root.DataSaver, root.PublicHandler);
        var slot = deck.FindSlotFor(newcomer);
        View.TryButton.Object.ActiveSelf = true;
        View.whoRests.Text = deck.Cards[slot] is { } resting && resting.Id != newcomer ? Text("STR_CARD_RESTS", "name", TextUtils.GetUnitName(resting.Definition.Name, resting.Stars)) : "";
        View.TryButton.Clicked += () =>
        {
            isTrying = true;
            View.TryButton.Interactable = false;
            new NewUnitsHelper(root.DataSaver, Context.User).RemoveNewUnits([newcomer]);
            deck.Place(newcomer, slot);
            if (deck.Save() is { } saving) saving.Covered().Finally(_ => OnLastClick());
            else OnLastClick();
        };
    }

    private void OnLastClick()
    {
        if (hasLeft) return;
        if (Param.BattleResult is { } battle)
        {
            hasLeft = true;
            AdHelper.Interrupt(AdPlaces.INT_LastChestClick, () => GoOnAfterBattle(battle.PostBattleModel.InputBattleParams));
            return;
        }

        Leave();
        Close();
    }

    /// <summary>Whoever waits for the end of the chest hears of it, also when somebody else closes or removes it.</summary>
    private void Leave()
    {
        if (hasLeft) return;
        hasLeft = true;
        UnseenRewards.Current.Remove(Param.Chest);
        Param.OnWindowClose?.Invoke();
    }

    private void GoOnAfterBattle(PreBattleModel battle)
    {
        if (battle.Arena == Globals.EVENT)
        {
            EventWindowOpener.ReturnFromBattle(battle.EventId, Name);
            return;
        }

        if (IsMapBattle(battle) && Root.Instance.UiManager.Tutorial?.StartNextBattle() == true)
        {
            DestroyOnSceneLoad = true;
            return;
        }

        if (Param.BattleResult is { Status: ResultStatus.Won } && battle.MissionId == Root.User.Data.Globals.AssetBundlesCheck && Root.Setup.Bundles?.GetAssetBundlesForUpdate().Count > 0)
        {
            SceneUtils.LoadAssetBundlesDownload(Name);
            return;
        }

        if (IsMapBattle(battle) && OpenLevelUp())
        {
            // Whoever changes the scene from there takes this window along.
            DestroyOnSceneLoad = true;
            return;
        }

        // After the lesson in fighting the player sees the home screen for the first time.
        SceneUtils.LoadSceneTransparent(battle.MissionId == Globals.LessonMissionId ? UiManager.HomeSection : ObjectNames.MainFrame.Battle, Name, skipFade: true, data: GoesOn ? null : SceneUtils.StayOnMap);
    }

    /// <summary>The next battle opens by itself, unless there is a new card to look at first.</summary>
    private bool GoesOn => isTrying || Newcomer is null;

    private bool IsMapBattle(PreBattleModel battle) => battle.Mode != BattleModes.Pvp || battle.Arena == Context.User.Data.Globals.MapArena;

    /// <summary>That window leads on; false without a new level.</summary>
    private bool OpenLevelUp() => Context.User.Level > Param.UserStatusData.PlayerLevel
        && OstrelLevelUpController.Open(new()
        {
            GoToNextMission = GoesOn,
            FromLevel = Param.UserStatusData.PlayerLevel,
        }) is not null;

    private void ReleaseCards()
    {
        Releaser.ReleaseCurrentCard();
        Grid.ReleaseCards();
    }

    private void OnChestPointerDown()
    {
        if (HasCardToRelease && !ReleasingInProgress) Scale(0.9f, 0.1f, Eases.Linear);
    }

    private void OnChestPointerUp() => Scale(1, 0.16f, Eases.OutBack);

    private void Scale(float size, float time, Ease ease)
    {
        Stage.Tweens.Cancel(View.chestContainer);
        View.chestContainer.ScaleTo(new Vector3(size, size, 1), time).Ease(ease);
    }

    public sealed record ChestParams
    {
        /// <summary>What lies in it.</summary>
        public required ChestData Chest { get; init; }

        /// <summary>Only after a battle; the game goes on from here then.</summary>
        public BattleResult? BattleResult { get; init; }

        /// <summary>The player as he was before the reward.</summary>
        public required UserStatusData UserStatusData { get; init; }

        /// <summary>Called once when the chest is closed, however; not after a battle.</summary>
        public Action? OnWindowClose { get; init; }
    }
}

public sealed class ChestRewardView : Window
{
    public Label chestName = null!;

    /// <summary>Holds the chest, and gives way when it is pressed.</summary>
    public SceneObject chestContainer = null!;

    public CardReleaser cardReleaser = null!;
    public CardGrid cardGrid = null!;

    /// <summary>All of the screen that no other button takes.</summary>
    public CButton ChestButton = null!;

    public CButton NextButton = null!;
    public CButton TakeAllButton = null!;

    /// <summary>Only for a new card that can fight at once.</summary>
    public CButton TryButton = null!;

    /// <summary>Above it: who makes room for the new card.</summary>
    public Label whoRests = null!;

    public Label tapToContinueTF = null!;

    /// <summary>The offer of more coins.</summary>
    public SceneObject watchBtnPanel = null!;

    public WatchAdButton WatchAdButton = null!;
}
