/*
 * Runs the loading screen through static methods that share one remembered instance. Show opens
 * the window or reuses the living one, and has to come first, since the other methods return
 * quietly without it. Progress, download figures and the Facebook panel then alter that instance
 * in place. Hide closes it from a coroutine, behind a transition.
 */
using Ostrel.Engine.Templates;
using Ostrel.Frame.Resources.Bundles;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui;

/// <summary>The loading screen. There is one at most; its operations do nothing while it is not shown.</summary>
public sealed class LevelLoadingVisual : BehaviourBase
{
    public SceneObject progressBar = null!;
    public SceneObject privacyPolicyText = null!;
    public SceneObject tip = null!;
    public RectTransform loadingFill = null!;
    public Label clientVersion = null!;
    public Label userID = null!;
    public ConnectToFbPanel connectPanel = null!;

    /// <summary>The snail, made when something comes: his picture is large.</summary>
    public Template Downloading = null!;

    private static LevelLoadingVisual? loading;
    private static bool isLeaving;

    private SceneObject? snail;

    public static void Show(bool showProgressBar = true, bool showPrivacyPolicy = false)
    {
        // Also calls off a Hide whose cover is still fading in, because its coroutine reads this
        // flag again before it closes the window.
        isLeaving = false;
        if (!loading.Alive())
        {
            loading = LoadingWindowController.Open(null, addBG: false, toFrontLayer: true)?.Get<LevelLoadingVisual>();
        }

        // Stays null when no window opened or it lacks this component; the later calls then do
        // nothing.
        if (loading is null) return;
        loading.progressBar.ActiveSelf = showProgressBar;
        loading.privacyPolicyText.ActiveSelf = showPrivacyPolicy && !Root.Instance.ServerController.IsJoined;
        // The tip gives way to the privacy text: with both arguments true it shows only once the
        // server is joined.
        loading.tip.ActiveSelf = showProgressBar && !loading.privacyPolicyText.ActiveSelf;
    }

    /// <summary>In place of the bar: the player may have things elsewhere that he wants back first.</summary>
    public static void ShowFacebookConnect(Action connect, Action play)
    {
        if (!loading.Alive()) return;
        loading.connectPanel.SetAction(connect, play);
        loading.progressBar.ActiveSelf = loading.privacyPolicyText.ActiveSelf = loading.tip.ActiveSelf = false;
        loading.connectPanel.Show(true);
    }

    public static void HideFacebookConnect()
    {
        if (!loading.Alive()) return;
        loading.connectPanel.Show(false);
        loading.progressBar.ActiveSelf = true;
    }

    /// <summary>From 0 to 100.</summary>
    public static void SetProgress(float step)
    {
        // FillTo gets a fraction, so a step of 45 fills 0.45.
        if (loading.Alive()) loading.loadingFill.FillTo(step / 100);
    }

    /// <summary>Shows how much has come, in place of the bar.</summary>
    public static void OnDownloadProgress(DownloadAllABProgress progress)
    {
        const float megabyte = 1024 * 1024;
        // A total of zero is skipped, as the division below would give no usable number.
        if (!loading.Alive() || progress.TotalBytesToDowload == 0) return;
        // Only the first report makes the snail; later ones just update its bar and text.
        if (loading.snail is null)
        {
            loading.snail = loading.Downloading.Make(loading.Object);
            loading.tip.ActiveSelf = loading.privacyPolicyText.ActiveSelf = false;
        }

        var (done, total) = (progress.BytesDownloaded, progress.TotalBytesToDowload);
        // The cast comes before the division, so whole byte counts keep their fraction: 50 of 200
        // gives 0.25.
        loading.snail.FindDeep("downloadingFill")!.Rect.FillTo((float)done / total);
        loading.snail.FindDeep("loadingText")!.Get<Label>()!.Text = string.Create(
            TextUtils.Numbers, $"{Root.Instance.Text.GetText("STR_DOWNLOADING_CONTENT")} {done / megabyte:0.00}/{total / megabyte:0.00}MB");
    }

    public static void SetClientAndUserID()
    {
        if (!loading.Alive()) return;
        loading.userID.Text = $"ID: {Root.Instance.Session.User?.Id}";
        loading.clientVersion.Text = Root.GetClientVersionTxt();
    }

    /// <summary>Covers the screen, takes the loading screen away unless it is wanted again, and uncovers what has been loaded.</summary>
    public static void Hide()
    {
        // A second call during the fade is ignored, so the closing is not started twice.
        if (!loading.Alive() || isLeaving) return;
        isLeaving = true;
        var manager = Root.Instance.UiManager;
        manager.StartTask(Change());

        IEnumerator<Wait> Change()
        {
            yield return Wait.For(manager.StartTask(manager.ShowTransition(KXUiConfig.Transition.FadeInFadeOut)));
            // Closes only after the cover's task has ended, and not if Show has cleared the flag
            // meanwhile; the cover is lifted either way.
            if (isLeaving) manager.WindowManager.CloseWindow(KXUiConfig.Window.LoadingWindow, immediately: true);
            yield return Wait.For(manager.StartTask(manager.HideTransition()));
        }
    }
}

[WindowName(KXUiConfig.Window.LoadingWindow)]
public sealed class LoadingWindowController : GameWindow<LoadingWindowController>
{
    protected override void Show() => DestroyOnSceneLoad = false;
}
