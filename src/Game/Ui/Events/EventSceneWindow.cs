namespace Ostrel.Game.Ui.Events;

/// <summary>The place where an event is played, whose id it gets. Each event has a scene of its own look there, and all have the same music.</summary>
/// <typeparam name="TSelf">The class itself.</typeparam>
/// <typeparam name="TScene">What the event's scene is made of.</typeparam>
public abstract class EventSceneWindow<TSelf, TScene> : GameWindow<TSelf, string>
    where TSelf : EventSceneWindow<TSelf, TScene>
    where TScene : Component
{
    private IDisposable? music;

    protected EventModel Model { get; private set; } = null!;

    protected TScene Scene { get; private set; } = null!;

    /// <summary>Back from the shop, with more in the purse, or from the cards.</summary>
    public override void OnActive()
    {
        UiUtils.AcquireHud(this);
        Refresh();
    }

    protected sealed override void Show()
    {
        Model = new EventModel(Context.User, Param);
        Scene = EventSkin.Make<TScene>(Model.Data, EventSkin.Window, Object);
        Prepare();
        KeepHudInSight();
        music = Context.SoundManager.InviteMusic("FairMusic");
        Model.OnUpdate += Refresh;
        Refresh();
    }

    /// <summary>Once, before the scene is seen: fills it and says what its buttons do.</summary>
    protected abstract void Prepare();

    /// <summary>Shows how the event stands now.</summary>
    protected abstract void Refresh();

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        Model?.Release();
        music?.Dispose();
    }
}
