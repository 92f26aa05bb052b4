using System.Diagnostics.CodeAnalysis;
using Ostrel.Frame.Core;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>
/// A window in one class: its public fields are filled with the widgets of its template, which bears the name of the class,
/// and <see cref="Show"/> does the rest. It is opened with <c>GiftWindow.Open(new(…))</c>.
/// </summary>
/// <typeparam name="TSelf">The class itself.</typeparam>
/// <typeparam name="TParam">What it is to show.</typeparam>
public abstract class GameWindow<TSelf, TParam> : WindowController where TSelf : GameWindow<TSelf, TParam>
{
    /// <summary>With what it was opened.</summary>
    protected TParam Param { get; private set; } = default!;

    /// <inheritdoc cref="IWindowManager.OpenWindow"/>
    [SuppressMessage("Design", "CA1000", Justification = "Called on the window's own class.")]
    public static TSelf? Open(TParam param, bool addBG = true, bool toFrontLayer = false) =>
        Root.Instance.UiManager.WindowManager.OpenWindow(typeof(TSelf).Name, param, addBG, toFrontLayer) as TSelf;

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
