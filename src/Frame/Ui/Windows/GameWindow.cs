using System.Diagnostics.CodeAnalysis;
using System.Reflection;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>
/// Every window of the game: its public fields are filled with the widgets of its template, and <see cref="Show"/> does the
/// rest. It is opened with <c>GiftWindow.Open(new(…))</c>.
/// </summary>
/// <typeparam name="TSelf">The class itself.</typeparam>
/// <typeparam name="TParam">What it is to show.</typeparam>
public abstract class GameWindow<TSelf, TParam> : WindowController where TSelf : GameWindow<TSelf, TParam>
{
    private static readonly string Template = typeof(TSelf).GetCustomAttribute<WindowNameAttribute>()?.Name ?? typeof(TSelf).Name;

    /// <summary>With what it was opened.</summary>
    protected TParam Param { get; private set; } = default!;

    /// <inheritdoc cref="IWindowManager.OpenWindow"/>
    /// <param name="name">Where one class serves several templates: which of them.</param>
    [SuppressMessage("Design", "CA1000", Justification = "Called on the window's own class.")]
    public static TSelf? Open(TParam param, bool addBG = true, bool toFrontLayer = false, string? name = null) =>
        Root.Instance.UiManager.WindowManager.OpenWindow(name ?? Template, param, addBG, toFrontLayer) as TSelf;

    public sealed override void Init(object? param)
    {
        base.Init(param);
        Param = (TParam)param!;
        Show();
    }

    /// <summary>
    /// Writes what <see cref="Param"/> says on the widgets and says what the buttons do; once, before the window is seen.
    /// Whoever comes back from the shop finds it as he left it, unless <see cref="WindowController.OnActive"/> renews it.
    /// </summary>
    protected abstract void Show();
}

/// <summary>A window that needs to be told nothing.</summary>
public abstract class GameWindow<TSelf> : GameWindow<TSelf, object?> where TSelf : GameWindow<TSelf>
{
    /// <inheritdoc cref="IWindowManager.OpenWindow"/>
    [SuppressMessage("Design", "CA1000", Justification = "Called on the window's own class.")]
    public static TSelf? Open() => Open(null);
}

/// <summary>A window that leaves its widgets, and how they move, to a view of its own.</summary>
/// <typeparam name="TSelf">The class itself.</typeparam>
/// <typeparam name="TParam">What it is to show.</typeparam>
/// <typeparam name="TView">Stands in the template in place of the plain <see cref="Window"/>.</typeparam>
public abstract class GameWindow<TSelf, TParam, TView> : GameWindow<TSelf, TParam>
    where TSelf : GameWindow<TSelf, TParam, TView>
    where TView : Window
{
    public new TView View => (TView)base.View;
}

/// <summary>The window's name, which is that of its template, where it is not that of the class.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WindowNameAttribute(string name) : Attribute
{
    public string Name => name;
}
