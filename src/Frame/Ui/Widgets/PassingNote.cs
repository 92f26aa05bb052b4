namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Something said about what is on the screen. It goes when a window opens, or when the scene or the section changes.</summary>
public sealed class PassingNote : Component
{
    protected override void OnCreated() => Event.Register(OnEvent);

    protected override void OnDestroyed() => Event.Unregister(OnEvent);

    private void OnEvent(Event evt)
    {
        if (evt.Type is Types.SceneLoaded or Types.WindowOpen or Types.MainFrameSectionClosed) Object.Destroy();
    }
}
