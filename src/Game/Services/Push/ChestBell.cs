namespace Ostrel.Game.Services.Push;

/// <summary>
/// A desktop gets no push notifications from outside, so the game makes one itself: when a chest has become ready while the
/// player works in another window, it rings and changes the window's title. Coming back counts as a click on it.
/// </summary>
public sealed class ChestBell : Component, IPushService
{
    private readonly HashSet<(int Slot, long Since)> told = [];
    private string? message;
    private double nextLook;

    public event Action<string, IReadOnlyDictionary<string, string>>? NotificationOpened;

    public bool PushEnabled { get; set; }

    public string? PushToken => null;

    protected override void OnUpdate()
    {
        if (message is not null && Stage.Controls.HasFocus) Answer();
        if (Clock.RealTime < nextLook) return;
        nextLook = Clock.RealTime + 1;
        if (Root.Instance.Session.User is not { } user) return;
        var now = Clock.UnixMilliseconds;
        foreach (var slot in user.ChestSlots.Where(slot => slot.ChestStatus == ChestSlot.Status.Unlocking && slot.AvailableFrom <= now))
        {
            if (told.Add((slot.SlotId, slot.AvailableFrom)) && PushEnabled && !Stage.Controls.HasFocus) Ring();
        }
    }

    private void Ring()
    {
        message = Root.Instance.Text.GetText("STR_CHEST_RINGS");
        Root.Instance.Device.SetWindowTitle(message);
        Root.Instance.Sound.PlaySfx("ShopBell");
    }

    private void Answer()
    {
        var answered = message!;
        message = null;
        Root.Instance.Device.SetWindowTitle(null);
        NotificationOpened?.Invoke(answered, new Dictionary<string, string> { ["type"] = "chest_ready" });
    }
}
