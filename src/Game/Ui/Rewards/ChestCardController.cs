using Ostrel.Engine.Animation;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>One thing of a reward in a list: it lies face down until it is revealed.</summary>
public sealed class ChestCardController : UiComponent, IClipEvents
{
    private ClipMoments reveal = null!;
    private Action? revealFinished;
    private bool isNew;
    private string sound = "";

    public RectTransform cardParent = null!;
    public Image back = null!;

    /// <summary>Only behind a card that the player did not have.</summary>
    public SceneObject newUnitLightrays = null!;

    public bool IsRevealed { get; private set; }

    /// <param name="entry">What it is.</param>
    /// <param name="onRevealed">Called when it lies face up.</param>
    public void Init(ChestRewardData entry, Action? onRevealed = null)
    {
        (revealFinished, isNew, sound) = (onRevealed, entry is CardData { New: true }, RewardCard.SoundOf(entry));
        RewardCard.Create(entry).View.SetParent(cardParent);
        var look = entry is CardData unit ? unit.Rarity : entry.Name;
        if (CardSettings.Shared.GetRaritySettings(look) is { } settings) back.Ramp = settings.Ramp;
        ShowFace(false);
    }

    public void RevealCard()
    {
        if (IsRevealed || reveal.Playing) return;

        // Its face is drawn while its back is seen.
        foreach (var image in cardParent.Object.AllInChildren<Image>(includeInactive: true)) image.Prepare();
        reveal.Play(Get<Animator>(), "Reveal");
    }

    /// <summary>The card can serve other screens.</summary>
    public void ReleaseCard()
    {
        if (cardParent.Object.InChildren<CardController>(includeInactive: true) is { } card) Root.Instance.Res.DestroySceneObject(card.Object);
    }

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip) => reveal.Reach(happening.Name);

    protected override void OnCreated() => reveal = new ClipMoments(
        this,
        ("start", () => Root.Instance.Sound.PlaySfx(sound)),
        ("turn", () => ShowFace(true)),
        ("finish", () => revealFinished?.Invoke()));

    private void ShowFace(bool show)
    {
        IsRevealed = show;
        cardParent.Object.ActiveSelf = show;
        back.Object.ActiveSelf = !show;
        newUnitLightrays.ActiveSelf = show && isNew;
    }
}
