/*
 * Moves the card buttons between the hand, the preview place and a parking place. Arrange runs at
 * Init and at each OnNewPreview, works out each button's place from the hand and calls Move for
 * those whose CardIndex differs. CardIndex is thus the record of where a button was last sent.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>
/// The place of the card that comes next. A used card fades, the next one moves into its place and another one follows. Who
/// stands where is always read from the battle, so cards used in quick succession end where they belong.
/// </summary>
public sealed class CardSwitcher : UiComponent
{
    private IReadOnlyList<BattleButtonController> buttons = [];
    private IReadOnlyList<SceneObject> unitSlots = [];
    private CardButtonSwitcher hand = null!;

    /// <summary>Stretched over it, the next card keeps its proportions.</summary>
    public SceneObject nextUnitSlot = null!;

    public float SwitchAnimTime { get; set; } = 0.2f;

    public float AlphaAnimTime { get; set; } = 0.2f;

    public void Init(IReadOnlyList<BattleButtonController> buttons, CardButtonSwitcher hand, IReadOnlyList<SceneObject> unitSlots)
    {
        (this.buttons, this.hand, this.unitSlots) = (buttons, hand, unitSlots);
        Object.ActiveSelf = hand.Queued is not null;
        for (var i = 0; i < unitSlots.Count; i++) unitSlots[i].ActiveSelf = i < hand.Visible.Count;
        hand.OnNewPreview += (_, _) => Arrange();
        Arrange();
    }

    private void Arrange()
    {
        foreach (var button in buttons)
        {
            var place = hand.Visible.IndexOf(button.Model);
            // With four visible cards, these have places 0 to 3, the queued one has -1 and those
            // still waiting share 4.
            if (place < 0) place = button.Model == hand.Queued ? BattleButtonController.Next : hand.Visible.Count;
            if (place != button.CardIndex) Move(button, place);
        }
    }

    private void Move(BattleButtonController button, int place)
    {
        // Must be read before CardIndex is overwritten, since it decides between moving, fading
        // and parking at once.
        var (thing, wasInHand) = (button.Object, button.CardIndex >= 0 && button.CardIndex < hand.Visible.Count);
        button.CardIndex = place;
        button.EnableDrag(place >= 0);
        button.View.ShowCost(place >= 0);
        // An earlier move may still be running; without the cancel both would pull at the card,
        // and a broken-off fade would leave it half transparent.
        Stage.Tweens.Cancel(thing);
        var fade = thing.GetOrAdd<Fade>();
        fade.Alpha = 1;
        if (place >= 0 && place < hand.Visible.Count)
        {
            if (!wasInHand && thing.IsActive) Root.Instance.Sound.PlaySfx("CardDrawn");
            thing.SetParent(unitSlots[place]);
            thing.SiblingIndex = 0;
            thing.MoveLocalTo(Vector3.Zero, SwitchAnimTime);
            thing.ScaleTo(Vector3.One, SwitchAnimTime);
        }
        else if (wasInHand && thing.IsActive)
        {
            thing.Tween(1, 0, AlphaAnimTime, alpha => fade.Alpha = alpha).Then(Park);
        }
        else
        {
            Park();
        }

        void Park()
        {
            var slot = place < 0 ? nextUnitSlot : unitSlots[^1];
            fade.Alpha = 1;
            thing.SetParent(slot, keepWorldPlace: false);
            thing.Transform.LocalPosition = Vector3.Zero;
            // Fits the card to the preview's width: a slot of 60 and a card of 120 give a scale of
            // 0.5.
            thing.Transform.LocalScale = Vector3.One * (place < 0 ? slot.Rect.Size.X / thing.Rect.Size.X : 1);
        }
    }
}
