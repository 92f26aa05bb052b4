using Ostrel.Engine.Animation;
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>Brings one card after the other out of the chest, turns it over and says what it is.</summary>
public sealed class CardReleaser : UiComponent, IClipEvents
{
    private const float FastSpeed = 3;

    /// <summary>The card has turned over by then.</summary>
    private const float CountDelay = 0.7f;
    private const float CountTime = 0.5f;

    /// <summary>Seconds until the card turns over. A new one keeps the player waiting for a moment.</summary>
    private const float Burst = 0.42f;
    private const float BurstOfNew = 0.9f;

    private ClipMoments release = null!;
    private string sound = "";

    /// <summary>All that is seen of it.</summary>
    public SceneObject container = null!;

    public RectTransform cardContainer = null!;

    /// <summary>Takes over the released cards.</summary>
    public CardGrid cardGrid = null!;

    /// <summary>Lets a released card be seen in its depth.</summary>
    public CardZCoordModifier cardZModifier = null!;

    public Label heroName = null!;
    public Label rarity = null!;
    public Label level = null!;
    public Label upgradeAvailableText = null!;

    /// <summary>What a new card says of itself, in place of its copies.</summary>
    public Label story = null!;

    /// <summary>A new card comes to life.</summary>
    public Newcomer newcomer = null!;

    /// <summary>Copies of a card.</summary>
    public CardCounterBar counterBarUnits = null!;

    /// <summary>Everything else.</summary>
    public ResourcesCounterBar counterBarResources = null!;

    /// <summary>The back of the card, in the colours of its rarity.</summary>
    public Image backSideCardRarity = null!;

    /// <summary>The light behind the card.</summary>
    public Image transitionBg = null!;

    public ParticleSystem transitionPS = null!;

    /// <summary>A child for every rarity, "undefined" for what has none, and "none".</summary>
    public SceneObject rarityFXContainer = null!;

    public bool Playing => release.Playing;

    public CardController? CurrentCard => cardContainer.Object.InChildren<CardController>(includeInactive: true);

    private static UiContext Context => Root.Instance.UiManager.Context;

    public void Hide() => container.ActiveSelf = false;

    /// <summary>Lets the card of this entry fly out of the chest.</summary>
    public void Release(ChestRewardData entry)
    {
        container.ActiveSelf = true;
        sound = RewardCard.SoundOf(entry);
        InitCard(entry);
        if (CurrentCard is { } card) cardZModifier.Apply(card);
        if (entry is CardData { New: true } unit) newcomer.Expect(unit, CurrentCard!.View);
        Get<Animator>()!.Speed = 1;
        transitionPS.Delay = entry is CardData { New: true } ? BurstOfNew : Burst;
        release.Play(Get<Animator>(), entry is CardData { New: true } ? "releaseNew" : "release");
    }

    public void SpeedUp()
    {
        if (Playing) Get<Animator>()!.Speed = FastSpeed;
    }

    public void Cancel() => release.Cancel();

    public void PlaceCurrentCardToGrid()
    {
        if (CurrentCard is not { } card) return;
        newcomer.Return();
        cardZModifier.UnApply();
        cardGrid.AddCard(card);
        InitRarityFXContainer("none");
    }

    /// <summary>The card can serve other screens.</summary>
    public void ReleaseCurrentCard()
    {
        newcomer.Return();
        cardZModifier.UnApply();
        if (CurrentCard is { } card) Root.Instance.Res.DestroySceneObject(card.Object);
    }

    /// <summary>Builds the entry's card and shows what it brings.</summary>
    public void InitCard(ChestRewardData entry)
    {
        counterBarUnits.Object.ActiveSelf = entry is CardData { New: false };
        story.Text = entry is CardData { New: true } newcomer ? TextUtils.GetUnitDescription(Root.User.Data.Units[newcomer.CardId].Description) : "";
        counterBarResources.Object.ActiveSelf = entry is ResourceData;
        var card = RewardCard.Create(entry);
        card.View.SetParent(cardContainer);
        switch (entry)
        {
            case CardData unit: Describe(unit, card); break;
            case ResourceData resource: Describe(resource); break;
            case GearData gear: Describe(gear); break;
        }
    }

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip) => release.Reach(happening.Name);

    protected override void OnCreated() => release = new ClipMoments(
        this,
        ("start", () => Root.Instance.Sound.PlaySfx(sound)),
        ("stepOut", () => newcomer.StepOut()),
        ("finish", () => newcomer.ShowWhatItCan()));

    private void Describe(CardData entry, CardController card)
    {
        Describe(entry.Name, TextUtils.GetUnitRarity(entry.Rarity), Text("STR_LEVEL", "value", $"{entry.Level}"));
        Tint(entry.Rarity, entry.Rarity);
        if (entry.New) return;
        if (entry.Maxed)
        {
            counterBarUnits.SetToMax();
            return;
        }

        counterBarUnits.SetValues(Math.Max(0, entry.CurrentCardCount), entry.CardsNeededForLevelUp);
        StartTask(CountCopies(entry, card));
    }

    /// <summary>That the card can rise is said when the bar has got there.</summary>
    private IEnumerator<Wait> CountCopies(CardData entry, CardController card)
    {
        yield return Wait.For(StartTask(counterBarUnits.AddCopiesAnim(CountDelay, CountTime, entry.CurrentCardCount, entry.CardsCountObtained, IsShown)));
        if (IsShown()) upgradeAvailableText.Enabled = entry.CurrentCardCount + entry.CardsCountObtained >= entry.CardsNeededForLevelUp;

        bool IsShown() => card.Alive() && CurrentCard == card;
    }

    private void Describe(ResourceData entry)
    {
        var (name, owned) = entry.Name switch
        {
            ResourceData.Coin => ("STR_COINS", "STR_YOUR_COINS"),
            ResourceData.Gem => ("STR_GEMS", "STR_YOUR_GEMS"),
            _ => ("STR_XP", "STR_YOUR_XP"),
        };
        Describe(Text(name), entry.Name == ResourceData.Xp ? "" : Text("STR_RESOURCE_CARD"), Text(owned));
        Tint(entry.Name, "undefined");
        counterBarResources.CountUp(entry, CountDelay);
    }

    private void Describe(GearData entry)
    {
        Describe(Text(entry.Definition.Type == OstrelGearDefinition.Body ? "STR_OSTREL_SKIN" : "STR_OSTREL_GEAR"), TextUtils.GetOstrelGearType(entry.Definition), "");
        Tint(GearData.Gear, "undefined");
    }

    private void Describe(string name, string rarityText, string levelText)
    {
        (heroName.Text, rarity.Text, level.Text) = (name, rarityText, levelText);
        upgradeAvailableText.Enabled = false;
    }

    /// <param name="look">A rarity, or another thing with colours of its own.</param>
    /// <param name="effect">What shines behind the card.</param>
    private void Tint(string look, string effect)
    {
        if (CardSettings.Shared.GetRaritySettings(look) is { } settings)
        {
            backSideCardRarity.Ramp = settings.Ramp;
            transitionPS.Color = settings.Frame;
            transitionBg.Color = settings.Frame.WithAlpha(transitionBg.Color.A);
        }

        InitRarityFXContainer(effect);
    }

    private void InitRarityFXContainer(string shown)
    {
        foreach (var effect in rarityFXContainer.Children) effect.ActiveSelf = effect.Name.Contains(shown, StringComparison.Ordinal);
    }

    private static string Text(string key, params IReadOnlyList<string> tokens) => Context.TextManager.GetText(key, tokens);
}
