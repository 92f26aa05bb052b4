namespace Ostrel.Frame.Ui;

/// <summary>How a scene is to be loaded, and what happens then.</summary>
public sealed record LoadSceneParam
{
    /// <summary>Given to the controller of the scene's user interface.</summary>
    public object? Data { get; init; }

    /// <summary>Called once when the scene stands and, unless it is hidden by hand, the cover is gone.</summary>
    public Action? OnFinished { get; init; }

    /// <summary>The cover stays until someone runs <see cref="UiManager.HideTransition"/>.</summary>
    public bool ManualTransitionHide { get; init; }

    /// <summary>The button of the main frame whose section is to open.</summary>
    public string MainFrameSection { get; init; } = "";

    public WindowToOpen? OpenWindow { get; init; }

    /// <summary>What covers the screen meanwhile; none: nothing does.</summary>
    public Transition? UsedTransition { get; init; }

    public sealed record WindowToOpen(string Name, object? Param = null, bool AddBg = true);

    /// <param name="Mode">One of <see cref="KXUiConfig.Transition"/>.</param>
    /// <param name="SkipFadeOnHide">The cover vanishes at once.</param>
    public sealed record Transition(string Mode, bool SkipFadeOnHide = false);
}
