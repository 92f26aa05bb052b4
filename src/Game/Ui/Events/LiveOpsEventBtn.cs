namespace Ostrel.Game.Ui.Events;

/// <summary>The way to the event that comes first, whatever the player looks at on the home screen.</summary>
public sealed class LiveOpsEventBtn : UiComponent
{
    private IUser? user;

    /// <summary>While nothing is on, or not for this player.</summary>
    public Sprite DefaultIcon { get; set; } = null!;

    public Image icon = null!;

    /// <summary>Something waits for him there.</summary>
    public SceneObject alert = null!;

    public void Refresh()
    {
        if (user is null) return;
        var (isLocked, first) = (EventWindowOpener.IsLocked, EventWindowOpener.First);
        icon.Sprite = DefaultIcon;
        alert.ActiveSelf = false;
        Get<CButton>()!.SetGrey(isLocked);
        if (isLocked || first is null) return;
        var model = new EventModel(user, first.Id);
        EventModel.ShowPicture(icon, model.Icon);
        alert.ActiveSelf = model.CallsForPlayer;
        model.Release();
        ObjectTimeCallback.Create(first.GraceEndTime, Object, Refresh);
    }

    protected override void OnCreated()
    {
        user = Root.User;
        if (user is null) return;
        Get<CButton>()!.Clicked += () =>
        {
            EventWindowOpener.OpenPoster(EventWindowOpener.First?.Id);
            Refresh();
        };
        user.Events.OnLiveOpsUpdated += Refresh;
        user.Events.OnXpChanged += OnXpChanged;
    }

    protected override void OnStart() => Refresh();

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting || user is null) return;
        user.Events.OnLiveOpsUpdated -= Refresh;
        user.Events.OnXpChanged -= OnXpChanged;
    }

    /// <summary>A new stage or level may open the events.</summary>
    private void OnXpChanged(int xp) => Refresh();
}
