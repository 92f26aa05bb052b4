using Ostrel.Frame.Resources;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Logic.Player;

namespace Ostrel.Frame.Ui;

/// <summary>The services that every controller gets. There is one for the whole user interface.</summary>
public sealed class UiContext
{
    public required ITextManager TextManager { get; init; }

    public required IResourceManager ResourceManager { get; init; }

    public required ISoundManager SoundManager { get; init; }

    public required IComponentResolver ComponentResolver { get; init; }

    public required BaseLog Log { get; init; }

    public IUIFactory Factory { get; internal set; } = null!;

    public IWindowManager WindowManager { get; internal set; } = null!;

    /// <summary>The player; there is none until the game has booted.</summary>
    public IUser User { get; internal set; } = null!;
}

public interface IComponentResolver
{
    /// <summary>Whether the object is on the layer that the player can use now: the top window, else the open section, else the scene.</summary>
    /// <param name="go">The object.</param>
    /// <param name="ignoreTutorial">Whether it counts also during a lesson and while the screen is covered.</param>
    bool IsComponentActive(SceneObject? go, bool ignoreTutorial);

    /// <summary>True for the first who asks after the back key was pressed: one press goes back one step.</summary>
    bool TakeBackKey();
}
