using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>
/// The cards that have come out. They wait unseen until all are there, then appear one after the other: in an arc over the
/// chest, the last and rarest in its middle. When they are too many for it the chest sinks, and they stand in two rows.
/// </summary>
public sealed class CardGrid : UiComponent
{
    private const int FewCards = 5;
    private const int CardsInArc = 7;
    private const float PopTime = 0.35f;

    /// <summary>In two rows.</summary>
    private const float SmallCard = 0.78f;

    /// <summary>From one to the next of them, when there is room.</summary>
    private const float Step = 158;

    private const float WidestRow = 1190;
    private const float SunkChest = -178;

    private static readonly Vector2 CardSize = new(176, 240);

    /// <summary>What they came out of.</summary>
    public SceneObject? chest;

    /// <summary>Seconds between two cards.</summary>
    public float ShowCardInterval { get; set; } = 0.05f;

    /// <summary>All cards are seen.</summary>
    public bool CardsInGridShown { get; private set; }

    public bool CardsInGridShowingInProgress { get; private set; }

    public void AddCard(CardController card)
    {
        var slot = new SceneObject(Stage, card.Name, Object, isRect: true) { ActiveSelf = false };
        slot.Rect.Size = CardSize;
        card.View.SetParent(slot.Rect);
    }

    public IEnumerator<Wait> ShowCards()
    {
        CardsInGridShowingInProgress = true;
        var slots = Object.Children.ToArray();
        if (slots.Length > CardsInArc) chest?.MoveTo(chest.Transform.LocalPosition + new Vector3(0, SunkChest, 0), PopTime).Ease(Eases.OutBack);
        for (var i = 0; i < slots.Length; i++)
        {
            var slot = slots[i];
            var size = Place(slot.Transform, i, slots.Length);
            slot.ActiveSelf = true;
            slot.ScaleTo(new Vector3(size, size, 1), PopTime).Ease(Eases.OutBack);
            yield return Wait.Seconds(ShowCardInterval);
        }

        // Whoever has clicked his way here sees them all before the next click leads out.
        yield return Wait.Seconds(PopTime);
        (CardsInGridShown, CardsInGridShowingInProgress) = (true, false);
    }

    /// <summary>More coins have come. They are the first card, which glows.</summary>
    public void ShowCoins(int count)
    {
        if (Object.InChildren<CardController>() is not { } card) return;
        card.View.CardGlowGo.ActiveSelf = true;
        RewardCard.Change(card, count);
    }

    /// <summary>Gives the cards back, so that other screens can use them.</summary>
    public void ReleaseCards()
    {
        foreach (var card in Object.AllInChildren<CardController>(includeInactive: true)) Root.Instance.Res.DestroySceneObject(card.Object);
    }

    /// <summary>Returns the size.</summary>
    private static float Place(Transform slot, int index, int count)
    {
        slot.LocalScale = Vector3.Zero;
        if (count > CardsInArc) return PlaceInRows(slot, index, count);
        var isFew = count <= FewCards;
        var fromMiddle = FromMiddle(index, count);
        slot.LocalPosition = new Vector3(fromMiddle * (isFew ? 218 : 166), (isFew ? 112 : 128) - fromMiddle * fromMiddle * (isFew ? 30 : 7), 0);
        slot.LocalRotation = -fromMiddle * (isFew ? 7 : 3);
        return isFew ? 1.1f - 0.1f * MathF.Abs(fromMiddle) : 0.87f;
    }

    /// <summary>Below, what came first: coins, gems and the common ones, from the left. Above, the rarest in the middle.</summary>
    private static float PlaceInRows(Transform slot, int index, int count)
    {
        var below = count / 2;
        var isBelow = index < below;
        var fromMiddle = isBelow ? index - (below - 1) / 2f : FromMiddle(index - below, count - below);
        var step = MathF.Min(Step, WidestRow / (count - below));
        slot.LocalPosition = new Vector3(fromMiddle * step, isBelow ? -52 : 146, 0);
        return SmallCard * step / Step;
    }

    /// <summary>From the outside to the middle, left and right in turn.</summary>
    private static float FromMiddle(int index, int count) => ((count - 1) / 2f - index / 2) * (index % 2 == 0 ? -1 : 1);
}
