/*
 * Plays the portal's animations and lets a click through to OnClick only while its collider is
 * enabled. SetLockState and SetUnlockState switch the collider at once, while the Play methods
 * return coroutines that do nothing until they are stepped. The pop-in and the jump-out leave the
 * collider off, so another method must turn it on before the portal can be clicked again.
 */
using Ostrel.Engine.Animation;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Map;

/// <summary>The portal that leads out of a chapter that is won.</summary>
public sealed class MapFinishButton : Component, IPointerClick
{
    public event Action? OnClick;

    /// <summary>Shines when all quests of the chapter are done.</summary>
    public SceneObject Enpowered = null!;

    public Animator Animator = null!;

    public BoxCollider Collider = null!;

    public void SetVisible(bool visible) => Object.ActiveSelf = visible;

    public void SetColliderActive(bool active) => Collider.Enabled = active;

    public void SetEnpowered(bool isEnpowered) => Enpowered.ActiveSelf = isEnpowered;

    /// <summary>Open at once.</summary>
    public void SetUnlockState()
    {
        SetColliderActive(true);
        Animator.Play("Unlocked", 1);
    }

    public void SetLockState()
    {
        SetColliderActive(false);
        Animator.SetTrigger("lock");
    }

    public IEnumerator<Wait> PlayUnlockAnim()
    {
        yield return Wait.Seconds(1);
        SetVisible(true);
        Animator.SetTrigger("unlock");
        // The collider comes on only a second after the trigger, so a portal that was locked takes
        // no click while it opens.
        yield return Wait.Seconds(1);
        SetColliderActive(true);
    }

    public IEnumerator<Wait> PlayPopInAnimation() => PlayToEnd("popin", "PopIn");

    /// <summary>It runs away to a later region.</summary>
    public IEnumerator<Wait> PlayJumpOutAnimation() => PlayToEnd("jumpout", "JumpOut");

    void IPointerClick.OnClick(PointerEvent pointer)
    {
        if (!Collider.Enabled) return;
        Root.Instance.Sound.PlaySfx("ButtonClick");
        OnClick?.Invoke();
    }

    protected override void OnCreated() => SetEnpowered(false);

    private IEnumerator<Wait> PlayToEnd(string trigger, string state)
    {
        SetColliderActive(false);
        Animator.SetTrigger(trigger);
        // The animator needs time to enter the state; tested at once, State would still differ and
        // the wait would end before the animation began.
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        yield return Wait.Until(() => Animator.State != state || !Animator.IsPlaying);
    }
}
