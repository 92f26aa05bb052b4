namespace Ostrel.Engine.Ui;

/// <summary>
/// The keyboard works on the part beside it as soon as that is seen, without a click: a field to write in, the answer to a message.
/// A click into nothing leaves a field, but the answer stays at hand.
/// </summary>
public sealed class FirstFocus : Component
{
    private bool isAwaited;

    protected override void OnEnabled() => isAwaited = true;

    /// <summary>Not before the click is over that has opened its window: that takes the focus, too.</summary>
    protected override void OnUpdate()
    {
        if (!isAwaited && Stage.Focus.Current is not null) return;
        if (Object.Get<IFocusable>() is not { CanFocus: true } part || (!isAwaited && part is not Button) || !Stage.Focus.IsReachable((Component)part)) return;
        isAwaited = false;
        Stage.Focus.Set((Component)part);
    }
}
