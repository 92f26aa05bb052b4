namespace Ostrel.Frame.Ui;

/// <summary>Takes all touches while the game waits for the server, and shows that it does.</summary>
public sealed class NetActionLoading : UiComponent
{
    public const float LongDelay = 3;

    /// <summary>Seconds after which a wait wants to be explained.</summary>
    private const float Patience = 4;

    private const float Dimness = 150 / 255f;
    private const float TurnsPerSecond = 0.8f;

    private readonly List<string> owners = [];

    /// <summary>When it will be seen; null: it is as it was asked for.</summary>
    private double? seenFrom;

    private double seenSince;

    public Image BgImage = null!;

    public Image LoadingWheelImg = null!;

    /// <summary>Says that the server takes long.</summary>
    public SceneObject LongWait = null!;

    /// <summary>While set, nobody can hide it.</summary>
    public bool BlockedHiding { get; set; }

    public bool IsActive => Object.ActiveSelf;

    /// <summary>Whether the player sees that the screen is blocked.</summary>
    public bool IsInvisible { get; private set; }

    /// <param name="invisible">It is never seen.</param>
    /// <param name="owner">Who needs it.</param>
    /// <param name="delay">Seconds after which it is seen.</param>
    public void Show(bool invisible, string? owner, float delay)
    {
        seenFrom = delay > 0 ? Clock.RealTime + delay : null;
        if (!IsActive) SetMode(invisible || delay > 0);
        else if (delay <= 0) SetMode(invisible);
        Object.ActiveSelf = true;
        if (!string.IsNullOrEmpty(owner)) owners.Add(owner);
    }

    public void Hide(string? owner)
    {
        if (BlockedHiding) return;
        if (!string.IsNullOrEmpty(owner)) owners.Remove(owner);
        if (owners.Count > 0)
        {
            Logging.Get("default").Info($"The screen stays covered for {string.Join(", ", owners)}");
            return;
        }

        Object.ActiveSelf = false;
        seenFrom = null;
    }

    protected override void OnCreated() => Object.ActiveSelf = false;

    protected override void OnUpdate()
    {
        LoadingWheelImg.Transform.LocalRotation -= 360 * TurnsPerSecond * Clock.UnscaledDelta;
        LongWait.ActiveSelf = !IsInvisible && Clock.RealTime > seenSince + Patience;
        if (seenFrom is not { } time || Clock.RealTime <= time) return;
        seenFrom = null;
        SetMode(invisible: false);
    }

    private void SetMode(bool invisible)
    {
        (IsInvisible, seenSince) = (invisible, Clock.RealTime);
        BgImage.Color = BgImage.Color.WithAlpha(invisible ? 0 : Dimness);
        LoadingWheelImg.Enabled = !invisible;
    }
}
