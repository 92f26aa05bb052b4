namespace Ostrel.Frame.Ui.Widgets;

/// <summary>What a component does once a second: <c>this.EverySecond(Refresh)</c>. It ends with the component's object.</summary>
public sealed class Ticking : Component
{
    private Action action = static () => { };

    internal static void Begin(Component owner, Action action)
    {
        owner.Object.Add<Ticking>().action = action;
        Root.Instance.UiManager.OnTimerTick += action;
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Root.Instance.UiManager.OnTimerTick -= action;
    }
}

public static class TickingExtensions
{
    public static void EverySecond(this Component owner, Action action) => Ticking.Begin(owner, action);
}
