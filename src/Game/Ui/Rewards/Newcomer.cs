using Ostrel.Engine.Audio;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Cards.Details;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>The figure of a new card: it steps out of its picture and shows what it can. Spells stay in theirs.</summary>
public sealed class Newcomer : UiComponent
{
    private const int InFront = 60;

    private CardData? expected;

    public CardSpriteLoader figure = null!;

    private Visual? Visual => expected is null ? null : figure.PortraitUi.SpriteObj?.Get<Visual>();

    /// <param name="card">Whose turn it is once the card has turned over.</param>
    /// <param name="view">Shows its picture until then.</param>
    public void Expect(CardData card, CardView view) => (expected, figure.picture) = (card, view.UnitPortraitImg.Object);

    public void StepOut()
    {
        if (expected is { } card) StartTask(StepOut(card));
    }

    public void ShowWhatItCan()
    {
        if (Visual is null) return;
        figure.PortraitUi.SpriteAnimator!.SetTrigger(Defs.Triggers.Attack);
        Play(Visual.Prototype?.AttackSfx);
    }

    /// <summary>The card goes its way, with the picture in it.</summary>
    public void Return()
    {
        if (expected is null) return;
        expected = null;
        figure.Reset();
        figure.picture.ActiveSelf = true;
    }

    private IEnumerator<Wait> StepOut(CardData card)
    {
        var order = Object.InParents<ChestRewardView>()!.Get<Canvas>()!.SortingOrder + InFront;
        yield return Wait.For(figure.StartTask(figure.LoadPortraitAnimation(Root.User.Data.Units[card.CardId], card.Stars, 0, order)));
        if (expected == card) Play(Visual?.Prototype?.SummonSfx);
        else figure.Reset();
    }

    private static void Play(List<AudioClip>? sounds)
    {
        if (sounds is [var first, ..]) Root.Instance.Sound.PlaySfx(first);
    }
}
