using Ostrel.Game.Core;
using Ostrel.Game.Map;

namespace Ostrel.Game.Ui.Framework;

/// <summary>The ways in which screens leave for the map scene.</summary>
public static class SceneUtils
{
    /// <summary>Data for the map scene: the next battle does not open by itself.</summary>
    public static IReadOnlyDictionary<string, string> StayOnMap { get; } = new Dictionary<string, string> { [MapSceneController.CancelAutomaticActions] = WorldMap.VersusWindow };

    public static void LoadSceneWithSplash(string section, bool skipFade = false) =>
        Load(section, KXUiConfig.Transition.LoadingWithSplash, skipFade);

    /// <summary>The window covers the change of scenes and closes after it.</summary>
    public static void LoadSceneTransparent(string section, string windowToClose, bool skipFade = false) =>
        Load(section, KXUiConfig.Transition.LoadingTransparent, skipFade, () => Close(windowToClose));

    public static void LoadSceneTransparentWithWindow(string section, string windowToClose, bool skipFade, LoadSceneParam.WindowToOpen windowToOpen) =>
        Load(section, KXUiConfig.Transition.LoadingTransparent, skipFade, () => Close(windowToClose), windowToOpen);

    /// <summary>One window closes before the change of scenes, another one opens after it.</summary>
    public static void LoadSceneSplashWithWindow(string section, string windowToClose, bool skipFade, LoadSceneParam.WindowToOpen windowToOpen)
    {
        Close(windowToClose);
        Load(section, KXUiConfig.Transition.LoadingWithSplash, skipFade, null, windowToOpen);
    }

    private static void Close(string window) => Root.Instance.UiManager.WindowManager.CloseWindow(window);

    private static void Load(string section, string mode, bool skipFade, Action? onFinished = null, LoadSceneParam.WindowToOpen? windowToOpen = null) =>
        Root.Instance.UiManager.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam
        {
            UsedTransition = new LoadSceneParam.Transition(mode, skipFade),
            MainFrameSection = section,
            OnFinished = onFinished,
            OpenWindow = windowToOpen,
        });
}
