/*
 * Closes the window without its animation and then ends the game on OK, or just closes it on
 * Cancel, with both buttons wired in Show before it is seen.
 */
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Asks before the game ends.</summary>
[WindowName(KXUiConfig.Window.QuitWindow)]
public sealed class QuitController : GameWindow<QuitController>
{
    public CButton BtnOK = null!;
    public CButton BtnCancel = null!;

    public void QuitApplication()
    {
        CloseNow();
        Root.Instance.Quit();
    }

    protected override void Show()
    {
        BtnOK.Clicked += QuitApplication;
        BtnCancel.Clicked += Close;
    }
}
