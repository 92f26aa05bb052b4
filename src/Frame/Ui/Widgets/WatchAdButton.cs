/*
 * Keeps a button in step with the state of the rewarded video. Initialize shows the first state,
 * then OnUpdate asks for the status each time and acts only when it differs from the one
 * remembered. Both go through SetReady or SetNotAvailable, which raise their event and then let
 * Show set the button and its panels.
 */
namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Whether a rewarded video can be watched.</summary>
public enum VideoStatus
{
    None,
    Requesting,
    Ready,
    NotAvailable,
}

/// <summary>Offers a video for a reward, and shows whether there is one.</summary>
public sealed class WatchAdButton : UiComponent
{
    private VideoStatus videoStatus;
    private bool isActive;
    private bool useGrayscale;
    private bool allowsClickWhenNotAvailable;

    public CButton button = null!;
    public SceneObject? pnlLoading;
    public SceneObject? pnlContent;
    public SceneObject? pnlNotAvailable;
    public Label? adMultiplierTF;

    /// <summary>Whether a video is ready.</summary>
    public event Action<bool>? OnStateChange;

    /// <summary>
    /// Raised in place of OnStateChange, so a listener that follows both cases needs both events.
    /// </summary>
    public event Action? OnNotAvailable;

    public bool CanBeWatched => button.Interactable;

    public static VideoStatus GetStatus() => Root.Instance.AdController.GetStatus();

    public void Initialize(bool greyWhenOff)
    {
        (isActive, useGrayscale, videoStatus) = (true, greyWhenOff, GetStatus());
        // SetAllowsClickWhenNotAvailable counts only if called before this, as the flag is read
        // nowhere else. With it, a status of None or NotAvailable shows the content and can be
        // clicked; Requesting still shows the loading panel.
        if (videoStatus is VideoStatus.Ready or VideoStatus.Requesting || allowsClickWhenNotAvailable) SetReady(videoStatus != VideoStatus.Requesting);
        else SetNotAvailable();
    }

    public void SetReady(bool ready)
    {
        // Raised before Show, so a handler that reads CanBeWatched still sees the previous state.
        OnStateChange?.Invoke(ready);
        Show(ready, ready ? pnlContent : pnlLoading);
    }

    public void SetNotAvailable()
    {
        OnNotAvailable?.Invoke();
        Show(false, pnlNotAvailable);
    }

    /// <summary>Follows the status while it is active.</summary>
    public void SetActive(bool state) => isActive = state;

    /// <summary>The click may wait for a video.</summary>
    public void SetAllowsClickWhenNotAvailable(bool allowed) => allowsClickWhenNotAvailable = allowed;

    /// <summary>"+29", where only one of several things is doubled.</summary>
    public void SetGain(int more)
    {
        if (adMultiplierTF is not null) adMultiplierTF.Text = $"+{more}";
    }

    /// <summary>"3x".</summary>
    public void SetMultiplier(int times)
    {
        if (adMultiplierTF is not null) adMultiplierTF.Text = $"{times}x";
    }

    protected override void OnUpdate()
    {
        if (!isActive || GetStatus() is var status && status == videoStatus) return;
        videoStatus = status;
        // A change to None is remembered but leaves the button as it looks.
        if (status is VideoStatus.Ready or VideoStatus.Requesting) SetReady(status == VideoStatus.Ready);
        else if (status == VideoStatus.NotAvailable) SetNotAvailable();
    }

    private void Show(bool canClick, SceneObject? face)
    {
        if (useGrayscale) button.SetGrey(!canClick);
        button.Interactable = canClick;
        foreach (var panel in (ReadOnlySpan<SceneObject?>)[pnlLoading, pnlContent, pnlNotAvailable])
        {
            // Panels other than the face are hidden; if the face is null, all of them are.
            if (panel is not null) panel.ActiveSelf = panel == face;
        }
    }
}
