using Ostrel.Game.Map;
using Ostrel.Game.Ui.Home;

namespace Ostrel.Game.Ui;

/// <summary>The ways in which screens leave for the map scene. Who asks during another change of scenes goes after it.</summary>
public static class SceneUtils
{
    /// <summary>Data for the map scene: the next battle does not open by itself.</summary>
    public static IReadOnlyDictionary<string, string> StayOnMap { get; } = new Dictionary<string, string> { [MapSceneController.CancelAutomaticActions] = WorldMap.VersusWindow };

    public static void LoadSceneWithSplash(
        string section, bool skipFade = false, object? data = null, LoadSceneParam.WindowToOpen? windowToOpen = null, Action? onFinished = null) =>
        Load(section, KXUiConfig.Transition.LoadingWithSplash, skipFade, windowToOpen: windowToOpen, data: data, onFinished: onFinished);

    /// <summary>The window covers the change of scenes and closes after it.</summary>
    public static void LoadSceneTransparent(string section, string windowToClose, bool skipFade = false, LoadSceneParam.WindowToOpen? windowToOpen = null, object? data = null, Action? onFinished = null) =>
        Load(section, KXUiConfig.Transition.LoadingTransparent, skipFade, windowToClose, windowToOpen, data, onFinished);

    /// <summary>One window closes before the change of scenes, another one opens after it.</summary>
    public static void LoadSceneSplashWithWindow(string section, string windowToClose, bool skipFade, LoadSceneParam.WindowToOpen windowToOpen)
    {
        Close(windowToClose);
        Load(section, KXUiConfig.Transition.LoadingWithSplash, skipFade, windowToOpen: windowToOpen);
    }

    /// <summary>Shows how the rest of the game comes, and then the map.</summary>
    public static void LoadAssetBundlesDownload(string windowToClose) =>
        Root.Instance.UiManager.LoadScene(KXUiConfig.Scene.DownloadAssets, data: null, withTransition: true, () => Close(windowToClose));

    private static void Close(string window) => Root.Instance.UiManager.WindowManager.CloseWindow(window);

    private static void Load(
        string section, string mode, bool skipFade, string? windowToClose = null, LoadSceneParam.WindowToOpen? windowToOpen = null, object? data = null, Action? onFinished = null) =>
        Root.Instance.StartTask(Leave(windowToClose, new LoadSceneParam
        {
            Data = data,
            UsedTransition = new LoadSceneParam.Transition(mode, skipFade),

            // A newcomer whom a friend has called to a battle has no arena yet.
            MainFrameSection = section == ObjectNames.MainFrame.YVArena && !Root.User.IsArenaUnlocked ? UiManager.HomeSection : section,
            OnFinished = windowToClose is null ? onFinished : () =>
            {
                Close(windowToClose);
                onFinished?.Invoke();
            },
            OpenWindow = windowToOpen,
        }));

    private static IEnumerator<Wait> Leave(string? window, LoadSceneParam param)
    {
        var ui = Root.Instance.UiManager;
        if (ui.IsLoadingScene)
        {
            yield return Wait.Until(() => !ui.IsLoadingScene);

            // The change before has taken the window with it.
            if (window is not null && !ui.WindowManager.IsOpen(window)) yield break;
        }

        ui.LoadScene(ui.Config.HomeScene, param);
    }
}
