/*
 * Quitting closes this window immediately and then ends the game, while cancelling only closes the
 * window.
 */
using Ostrel.Game.Core;

namespace Ostrel.Game.Ui.Framework.Windows;

/// <summary>Asks before the game ends.</summary>
public sealed class QuitController : WindowController
{
    public void QuitApplication()
    {
        Context.WindowManager.CloseWindow(Name, immediately: true);
        Root.Instance.Quit();
    }

    public void Cancel() => Close();
}
