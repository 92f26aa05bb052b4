using Ostrel.Frame.Resources;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>What <see cref="IWindowManager"/> knows of each window; all are written as a <see cref="GameWindow{TSelf, TParam}"/>.</summary>
public abstract class WindowController : Controller
{
    /// <summary>Goes with the scene in which it was opened.</summary>
    public bool DestroyOnSceneLoad { get; set; } = true;

    public Window View { get; private set; } = null!;

    /// <summary>Whether the dimmer lies behind it while it is on top.</summary>
    public bool HasBackground { get; internal set; }

    /// <summary>The player's values stay above it.</summary>
    public bool HoldsHud { get; internal set; }

    /// <summary>It says itself who the player is, so that only his riches stay above it.</summary>
    public virtual bool IntroducesPlayer => false;

    /// <summary>Canvases and particles inside it take their places relative to the window's.</summary>
    public bool UseCustomInit { get; set; }

    /// <summary>It is seen again after it was switched off.</summary>
    public virtual void OnActive()
    {
    }

    public void Close() => Context.WindowManager.CloseWindow(Name);

    /// <summary>Without a movement.</summary>
    protected void CloseNow() => Context.WindowManager.CloseWindow(Name, immediately: true);

    /// <inheritdoc cref="ITextManager.GetText(string, IReadOnlyList{string})"/>
    protected string Text(string key, params IReadOnlyList<string> tokens) => Context.TextManager.GetText(key, tokens);

    /// <summary>The player's values stay above it for as long as it is open.</summary>
    protected void KeepHudInSight()
    {
        View.OpenStart += LiftHud;
        View.CloseFinished += LowerHud;
    }

    protected override void OnCreated() => View = Get<Window>()!;

    private static void LiftHud(Window opened)
    {
        opened.OpenStart -= LiftHud;
        UiUtils.AcquireHud(opened.Get<WindowController>()!);
    }

    private static void LowerHud(Window closed)
    {
        closed.CloseFinished -= LowerHud;
        UiUtils.ReleaseHud(closed.Get<WindowController>()!);
    }
}
