using System.Globalization;
using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>A chest that opens anew for every card it releases.</summary>
public sealed class Chest : UiComponent, IClipEvents
{
    private const string OnOpenAnimationStart = nameof(OnOpenAnimationStart);
    private const string OnChestCardRelease = nameof(OnChestCardRelease);
    private const string OnOpenAnimationFinished = nameof(OnOpenAnimationFinished);

    private ClipMoments opening = null!;
    private bool isOpen;
    private string sound = "";

    /// <summary>How many cards are still inside.</summary>
    public Label cardLeft = null!;

    /// <summary>Has a child for every rarity: "EpicGlowFX".</summary>
    public SceneObject RewardChestRarityFX = null!;

    /// <summary>Two sets, one on the closed lid and one on the open one; each has a picture for 2 stars, 3 stars and so on.</summary>
    public List<SceneObject> ChestStars { get; set; } = [];

    /// <summary>Runs at the moment when a card can come out.</summary>
    public Action? CardReleaseAction { get; set; }

    public bool Playing => opening.Playing;

    public void SetStars(int stars)
    {
        var set = ChestStars.Count / 2;
        for (var i = 0; i < ChestStars.Count; i++) ChestStars[i].ActiveSelf = i % set == stars - 2;
    }

    /// <param name="rarity">Of the card that comes; empty when it has none.</param>
    public void Open(string rarity)
    {
        sound = isOpen ? "ChestShake" : "ChestOpen";
        opening.Play(Get<Animator>(), isOpen ? "OpenAgain" : "Open");
        isOpen = true;
        SetRarityEffect(rarity);
    }

    public void SetRarityEffect(string rarity)
    {
        foreach (var glow in RewardChestRarityFX.Children) glow.ActiveSelf = glow.Name == $"{rarity}GlowFX";
    }

    public void SetCardsLeft(int count)
    {
        cardLeft.Text = count.ToString(CultureInfo.InvariantCulture);
        cardLeft.Object.Parent!.ActiveSelf = count > 0;
    }

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip) => opening.Reach(happening.Name);

    protected override void OnCreated() => opening = new ClipMoments(
        this,
        (OnOpenAnimationStart, () => Root.Instance.Sound.PlaySfx(sound)),
        (OnChestCardRelease, () => CardReleaseAction?.Invoke()),
        (OnOpenAnimationFinished, static () => { }));
}
