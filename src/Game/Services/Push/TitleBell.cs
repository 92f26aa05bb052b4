using Ostrel.Game.Services.Core.Analytics;

namespace Ostrel.Game.Services.Push;

/// <summary>While the player works in another window, the title of the game's own tells what has rung. Coming back counts as a click on it.</summary>
public sealed class TitleBell : Component, IPushService
{
    private readonly IFirebaseMessagingService messages;
    private IReadOnlyDictionary<string, string>? rung;

    public TitleBell(IFirebaseMessagingService messages)
    {
        this.messages = messages;
        messages.MessageReceived += Ring;
    }

    public event Action<string, IReadOnlyDictionary<string, string>>? NotificationOpened;

    public bool PushEnabled { get; set; }

    public string? PushToken => messages.PushToken;

    protected override void OnUpdate()
    {
        if (rung is not { } answered || !Stage.Controls.HasFocus) return;
        rung = null;
        Root.Instance.Device.SetWindowTitle(null);
        NotificationOpened?.Invoke(answered["message"], answered);
    }

    protected override void OnDestroyed() => messages.MessageReceived -= Ring;

    private void Ring(IReadOnlyDictionary<string, string> message)
    {
        if (!PushEnabled || Stage.Controls.HasFocus) return;
        rung = message;
        Root.Instance.Device.SetWindowTitle(message["message"]);
    }
}
