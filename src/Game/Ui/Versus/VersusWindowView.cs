using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Versus;

public sealed class VersusWindowView : Window
{
    public CButton BattleButton = null!;
    public Label BattleText = null!;

    /// <summary>Fills while the battle is loaded.</summary>
    public Image BattleLoadingImage = null!;

    public CButton BtnTeamManagement = null!;
    public CButton NextTeamButton = null!;
    public CButton PreviousTeamButton = null!;
    public CBackButton BtnBack = null!;
    public Label PlayerTeamTxt = null!;
    public Label PlayerNameTxt = null!;
    public Label PlayerLevelTxt = null!;
    public Label PlayerTeamPowerTxt = null!;
    public SceneObject PlayerVipBadge = null!;
    public Image PlayerIcon = null!;
    public Image EnemyIcon = null!;

    /// <summary>The same faces, large and faint behind the cards.</summary>
    public Image PlayerShade = null!;

    public Image EnemyShade = null!;
    public Label EnemyNameTxt = null!;
    public Label EnemyLevelTxt = null!;
    public Label EnemyTeamPowerTxt = null!;
    public SceneObject EnemyVipBadge = null!;
    public SceneObject TitleBanner = null!;
    public Label MainTitle = null!;
    public Label SubTitle = null!;
    public SceneObject ChangeOpponentPanel = null!;
    public CButton ChangeOpponentBtn = null!;

    /// <summary>Takes the place of the button with the price while there is a video.</summary>
    public WatchAdButton WatchAdBtn = null!;

    public PriceView changeOpponentPrice = null!;
    public DifficultyMeterWidget DifficultyMeter = null!;

    /// <summary>A stronger team for the next battle.</summary>
    public SceneObject boost = null!;

    /// <summary>The other side of the window.</summary>
    public SceneObject EnemyPanel = null!;

    private float enemyPlace;

    public List<SlotController> PlayerSlots { get; set; } = [];

    public List<SlotController> EnemySlots { get; set; } = [];

    private static Experimentation Flags => Root.Instance.Experimentation;

    public override void Init(object? param)
    {
        base.Init(param);
        Stage.Tweens.Cancel(EnemyPanel);
        PlaceEnemy(0);
        NextTeamButton.Object.ActiveSelf = PreviousTeamButton.Object.ActiveSelf = Flags.Passes(Experimentation.MultiDecks);
        PlayerTeamPowerTxt.Object.ActiveSelf = EnemyTeamPowerTxt.Object.ActiveSelf = Flags.Passes(Experimentation.ShowTeamPower);
    }

    /// <summary>Whether the player can do anything yet.</summary>
    public void SetReady(bool ready)
    {
        BattleText.Text = Root.Instance.Text.GetText("STR_VERSUS_FIGHT_BUTTON");
        BattleLoadingImage.Object.ActiveSelf = false;
        DifficultyMeter.Object.ActiveSelf = true;
        foreach (var button in (ReadOnlySpan<CButton>)[BattleButton, BtnTeamManagement, NextTeamButton, PreviousTeamButton, BtnBack, ChangeOpponentBtn, WatchAdBtn.button]) button.Enabled = ready;
    }

    /// <summary>From now on it only shows how far the battle is.</summary>
    public void SwitchFightButtonToLoading()
    {
        SetReady(false);
        BattleText.Text = Root.Instance.Text.GetText("STR_LOADING");
        BattleLoadingImage.FillAmount = 0;
        BattleLoadingImage.Object.ActiveSelf = true;
        DifficultyMeter.Object.ActiveSelf = ChangeOpponentPanel.ActiveSelf = false;
    }

    public void SetTeamTitle(int team)
    {
        PlayerTeamTxt.Object.ActiveSelf = Flags.Passes(Experimentation.MultiDecks);
        TextExt.Write(PlayerTeamTxt, "STR_PARTY_NUMBER", "value", $"{team + 1}");
    }

    public void OfferVideo(bool isReady)
    {
        var isOffered = isReady && AdHelper.CanShowRewardedVideo();
        WatchAdBtn.button.Object.ActiveSelf = isOffered;
        ChangeOpponentBtn.Object.ActiveSelf = !isOffered;
    }

    /// <summary>A new opponent takes the place of the old one.</summary>
    public void GreetOpponent()
    {
        Stage.Tweens.Cancel(EnemyPanel);
        EnemyPanel.Tween(1, 0, 0.3f, PlaceEnemy).Ease(Eases.OutCubic);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        enemyPlace = EnemyPanel.Rect.AnchoredPosition.X;
        WatchAdBtn.OnStateChange += OfferVideo;
        WatchAdBtn.OnNotAvailable += () => OfferVideo(false);
    }

    /// <param name="away">1 is out of sight.</param>
    private void PlaceEnemy(float away)
    {
        EnemyPanel.GetOrAdd<Fade>().Alpha = 1 - away;
        EnemyPanel.Rect.AnchoredPosition = EnemyPanel.Rect.AnchoredPosition with { X = enemyPlace + away * 200 };
    }
}

/// <summary>A needle between the two teams; it leans to the stronger one.</summary>
public sealed class DifficultyMeterWidget : UiComponent
{
    private const float TurnTime = 0.6f;

    /// <summary>The dial is drawn so much wider than what it is told: its white part means a fair fight.</summary>
    private const float Spread = 3;

    public SceneObject arrowHandler = null!;

    /// <summary>To the left is positive.</summary>
    public void AnimateRotation(float targetAngle)
    {
        Stage.Tweens.Cancel(arrowHandler);
        arrowHandler.TurnTo(targetAngle * Spread, TurnTime).Ease(Eases.OutBack);
    }
}
