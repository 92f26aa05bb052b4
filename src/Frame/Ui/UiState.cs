/*
 * Keeps at most two scene sessions, newest last; opening a scene starts one with an empty window
 * list, and later window calls here touch that one alone.
 */
namespace Ostrel.Frame.Ui;

/// <summary>Remembers how this scene and the one before it were loaded and which windows stood open in them.</summary>
public sealed class UiState
{
    private readonly List<SceneSession> sceneSessionStack = [];

    public SceneSession? CurrentSceneSession() => sceneSessionStack.LastOrDefault();

    public SceneSession? PreviousSceneSession() => sceneSessionStack.Count < 2 ? null : sceneSessionStack[^2];

    public void OnSceneOpen(Scene scene)
    {
        sceneSessionStack.Add(new SceneSession(scene));
        // Opening A, B, then C drops A, leaving B as the previous session and C as the current.
        if (sceneSessionStack.Count > 2) sceneSessionStack.RemoveAt(0);
    }

    public void OnWindowOpen(Window window) => CurrentSceneSession()?.Windows.Add(window);

    public void OnWindowClose(string name)
    {
        // Of two windows with the same name, the one opened first goes; without a session or match
        // nothing happens.
        if (CurrentSceneSession()?.Windows is { } windows && windows.Find(window => window.Name == name) is { } closed) windows.Remove(closed);
    }

    public sealed record Scene(string Name, object? Data, bool WithTransition);

    public sealed record Window(string Name, object? Param, bool AddBG, bool ToFrontLayer);

    public sealed record SceneSession(Scene Scene)
    {
        public List<Window> Windows { get; } = [];
    }
}
