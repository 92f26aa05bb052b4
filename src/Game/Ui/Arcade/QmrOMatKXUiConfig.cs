/*
 * Builds the arcade's UI configuration from the standard one: Create takes what KXUiConfig.Create
 * returns and replaces only its home scene and its list of scenes. QmrOMatRoot.Begin puts Create
 * into Root.Setup. The names below tie scenes and windows together, as in the WindowName
 * attributes of the window controllers.
 */
using Ostrel.Frame.Resources;
using Ostrel.Frame.Ui.MainFrame;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>The scenes and windows of the arcade.</summary>
public static class QmrOMatKXUiConfig
{
    public static UiConfig Create(IResourceManager resManager, IMainFrameHandler mainFrameHandler) =>
        KXUiConfig.Create(resManager, mainFrameHandler) with
        {
            HomeScene = Scene.QmrOMatLanding,
            StateMachinesBehavs =
            [
                new(Scene.QmrOMatLanding) { SceneUi = "UiSceneQmrOMat", MusicName = "MenuMusic", LoadingSceneFlag = true, ShowMainFrame = false },
                new(Scene.Loading) { SceneUi = "UiSceneLoading", ShowMainFrame = false },
                new(Scene.Game) { SceneUi = "UiSceneQmrOMatGame", DestroyMainFrame = true, LoadingSceneFlag = true, StopMusicOnLeave = true },
            ],
        };

    public static class Scene
    {
        /// <summary>
        /// The landing scene is the arcade's own; the other two take over the standard names.
        /// </summary>
        public const string QmrOMatLanding = "QmrOMatLanding";
        public const string Loading = KXUiConfig.Scene.Loading;
        public const string Game = KXUiConfig.Scene.Game;
    }

    public static class Window
    {
        public const string QmrOMatVersusWindow = "QmrOMatVersusWindow";
        public const string QmrOMatWinLoseWindow = "QmrOMatWinLoseWindow";
    }
}
