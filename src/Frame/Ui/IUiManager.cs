using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui;

public interface IUiManager
{
    IWindowManager WindowManager { get; }

    UiContext Context { get; }

    /// <summary>Sprites, materials and templates that screens share.</summary>
    ResourceLists Resources { get; }

    /// <summary>Replaces the scene. Ignored while another one is being loaded.</summary>
    void LoadScene(string scene, LoadSceneParam? param = null);

    void LoadScene(string scene, object? data, bool withTransition, Action? onFinished = null, bool manualTransitionHide = false, string mainFrameSection = "");

    /// <summary>Puts a scene beside the loaded one. Nobody hears of it but the caller, and nothing is covered.</summary>
    void LoadSceneAsync(string sceneName, Action? onFinished = null);

    /// <summary>Takes a scene away that was put beside the loaded one; the caller starts the task.</summary>
    IEnumerator<Wait> UnloadScene(string sceneName, Action? onFinished = null);

    /// <summary>
    /// Blocks all touches until it is hidden again: at once with a dimmed screen and a wheel, with
    /// <paramref name="useDelay"/> these come after 3 seconds, with <paramref name="invisibleMode"/> never. Each owner that
    /// shows it must hide it too; calls without an owner are not counted.
    /// </summary>
    void ShowNetActionLoading(bool invisibleMode = false, string? owner = null, bool useDelay = false);

    void HideNetActionLoading(string? owner = null);

    /// <summary>Lets the target pulse until a rewarded video is ready, and calls then. Ignored while it already runs.</summary>
    void ShowRVLoading(Action onLoadAction, RectTransform onTopOfTransform, Action? onGivenUp = null);

    /// <summary>Makes the main frame, once the player is known.</summary>
    void DoPostInit();

    string CurrentScene();
}
