using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Cards.Details;

/// <summary>The widgets of the window about one card.</summary>
public sealed class CardInfoView : Window
{
    private const int InFront = 199;
    private const float ConsumeTime = 0.5f;

    /// <summary>Where the stars of experience fly up.</summary>
    public SceneObject FxContainer = null!;

    public Label rarityName = null!;
    public Label unitName = null!;
    public PriceView upgradePrice = null!;

    public Image cardRibbon = null!;
    public Image frame = null!;
    public Image background = null!;
    public Image picture = null!;
    public CButton closeButton = null!;
    public CButton upgradeButton = null!;

    /// <summary>Puts the card into the team, or takes it out.</summary>
    public CButton useButton = null!;

    public Label useText = null!;
    public Label level = null!;
    public CardCounterBar cardCounter = null!;

    public Animator window = null!;
    public SceneObject levelEffect = null!;

    /// <summary>While copies are used up.</summary>
    public SceneObject levelUpEffect = null!;

    public Label specialText = null!;

    /// <summary>What the card still needs.</summary>
    public Label missingText = null!;

    public Label energyText = null!;

    public Material? GrayscaleMaterial { get; set; }

    public void SetRarity(CardSettings.RaritySettings? look)
    {
        if (look is null) return;
        (frame.Sprite, background.Ramp, cardRibbon.Ramp) = (look.FrameSprite, look.Ramp, look.Ribbon);
    }

    /// <summary>An empty text hides it, as in the next one.</summary>
    public void SetLevelText(string text) => Show(level, text);

    /// <summary>Stands in place of all that only an owner needs.</summary>
    public void ShowSpecialText(string text)
    {
        Show(specialText, text);
        if (text.Length == 0) return;
        ShowUpgradeSection(false);
        SetLevelText("");
    }

    public void ShowUpgradeSection(bool show) => cardCounter.Object.ActiveSelf = upgradeButton.Object.ActiveSelf = missingText.Object.ActiveSelf = show;

    /// <summary>Coins that are missing only turn the price red.</summary>
    public void SetUpgradeButtonActive(bool active)
    {
        upgradeButton.Interactable = active;
        upgradeButton.SetGrayscale(active ? null : GrayscaleMaterial);
    }

    public void SetToMaxLevel(bool isMaxed)
    {
        upgradeButton.Object.ActiveSelf = !isMaxed;
        if (isMaxed) cardCounter.SetToMax();
    }

    public void SetCloseButtonActive(bool active) => closeButton.BackKeyClick = closeButton.Interactable = active;

    public void SetUse(string? text)
    {
        useButton.Object.ActiveSelf = text is not null;
        useText.Text = text ?? "";
    }

    public IEnumerator<Engine.Scenes.Wait> PlayConsumeCardAnim()
    {
        Root.Instance.Sound.PlaySfx("ProgressLevel");
        levelUpEffect.ActiveSelf = true;
        cardCounter.ShowConsumesParticles(true);
        yield return Engine.Scenes.Wait.For(StartTask(cardCounter.ConsumeCopiesAnim(ConsumeTime)));
        cardCounter.ShowConsumesParticles(false);
        levelUpEffect.ActiveSelf = false;
    }

    public void CelebrateLevel()
    {
        window.SetTrigger("Rise");
        Root.Instance.Sound.PlaySfx("CardReady");
    }

    /// <summary>Nothing of the card before is left.</summary>
    public void Reset()
    {
        levelEffect.ActiveSelf = levelUpEffect.ActiveSelf = false;
        ShowSpecialText("");
        ShowUpgradeSection(true);
    }

    public override void OnOpen() =>
        UiManager.InsertCanvas(levelEffect).SortingOrder = Get<Canvas>()!.SortingOrder + InFront;

    private static void Show(Label label, string text)
    {
        label.Object.ActiveSelf = text.Length > 0;
        label.Text = text;
    }
}
