using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui;

/// <summary>What the user interface is given by the game.</summary>
public sealed record UiConfig
{
    /// <summary>Asked before every window opens; none admits all.</summary>
    public IPreOpenWindowChecker? PreOpenWindowChecker { get; init; }

    public required IReadOnlyList<SceneState> StateMachinesBehavs { get; init; }

    /// <summary>The scene that battles and other screens return to.</summary>
    public string HomeScene { get; init; } = KXUiConfig.Scene.Map;

    public required IReadOnlyDictionary<Type, UiFactory.CompFactory> CompFactories { get; init; }

    public required IMainFrameHandler MainFrameHandler { get; init; }

    public required IMainFrameContentFactory MainFrameContentFactory { get; init; }

    public required ResourceLists Resources { get; init; }

    /// <summary>Runs for windows that ask for it, once they have their place on the stack.</summary>
    public Action<WindowController>? CustomWindowOpenInit { get; init; }
}

/// <summary>How the user interface treats one scene.</summary>
public sealed record SceneState(string StateName)
{
    /// <summary>The template of the scene's own user interface; empty: it has none.</summary>
    public string SceneUi { get; init; } = "";

    /// <summary>Played from when the scene's user interface stands; empty: none.</summary>
    public string MusicName { get; init; } = "";

    /// <summary>It is reached through the loading scene.</summary>
    public bool LoadingSceneFlag { get; init; }

    /// <summary>Its music fades out before the next scene is loaded.</summary>
    public bool StopMusicOnLeave { get; init; }

    public bool DestroyMainFrame { get; init; }

    public bool ShowMainFrame { get; init; } = true;

    public MainFrameHudController.HudMode HudMode { get; init; } = MainFrameHudController.HudMode.HM_ALL_VISIBLE;
}
