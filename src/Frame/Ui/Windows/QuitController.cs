using Ostrel.Frame.Core;

namespace Ostrel.Frame.Ui.Windows;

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
