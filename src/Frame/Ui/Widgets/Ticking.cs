namespace Ostrel.Frame.Ui.Widgets;

/// <summary>What a component does once a second: <c>this.EverySecond(Refresh)</c>. It ends with the component's object.</summary>
public sealed class Ticking : Component
{
    private Action action = static () => { };

    internal static void Begin(Component owner, Action action)
    {
        var ticking = owner.Object.Add<Ticking>();
        ticking.action = action;
        Root.Instance.UiManager.OnTimerTick += ticking.Tick;
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Root.Instance.UiManager.OnTimerTick -= Tick;
    }

    private void Tick()
    {
        // What is taken away hears of it only at the end of the frame.
        if (!IsDestroyed) action();
    }
}

public static class TickingExtensions
{
    public static void EverySecond(this Component owner, Action action) => Ticking.Begin(owner, action);
}
