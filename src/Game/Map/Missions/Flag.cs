/*
 * Passes a click on to OnClick only while the collider is enabled, which BaseMission.SetState
 * decides from the mission's state, whereas Show switches the whole object.
 */
using Ostrel.Engine.Animation;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Map.Missions;

/// <summary>Bears the player's face over the mission that he has chosen.</summary>
public sealed class Flag : Component, IPointerClick
{
    public event Action? OnClick;

    public BoxCollider Collider = null!;

    public Animator FlagAnimator = null!;

    public void Show(bool state) => Object.ActiveSelf = state;

    public bool IsActive() => Object.ActiveSelf;

    void IPointerClick.OnClick(PointerEvent pointer)
    {
        if (!Collider.Enabled) return;
        Root.Instance.Sound.PlaySfx("ButtonClick");
        OnClick?.Invoke();
    }
}
