/*
 * Fills the window from its parameter and wires both buttons to close it and run the caller's
 * action, which for OK can be put off until the closing has finished.
 */
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Asks whether to do something.</summary>
[WindowName(KXUiConfig.Window.ConfirmationWindow)]
public sealed class ConfirmationController : GameWindow<ConfirmationController, ConfirmationController.Params, ConfirmationView>
{
    protected override void Show()
    {
        var question = Param;
        View.Text.Text = question.Text;
        // A cached window passes through here again at its next opening; without this, the actions
        // of the earlier question would run too.
        View.BtnCancel.RemoveAllListeners();
        View.BtnCancel.Clicked += () =>
        {
            Close();
            question.CancelAction?.Invoke();
        };
        View.BtnOK.RemoveAllListeners();
        View.BtnOK.Clicked += () =>
        {
            // Subscribed before the close, because a close without animation raises CloseFinished
            // before it returns.
            if (question.ActionAfterCloseAnim) View.CloseFinished += Confirm;
            Close();
            if (!question.ActionAfterCloseAnim) question.OkAction?.Invoke();
        };

        void Confirm(Window closed)
        {
            // Detached first, so that a cached window does not repeat this answer at a later
            // close.
            closed.CloseFinished -= Confirm;
            question.OkAction?.Invoke();
        }
    }

    public sealed record Params
    {
        public string Text { get; init; } = "";

        public Action? OkAction { get; init; }

        public Action? CancelAction { get; init; }

        /// <summary><see cref="OkAction"/> waits until the window has gone.</summary>
        public bool ActionAfterCloseAnim { get; init; }
    }
}

public sealed class ConfirmationView : Window
{
    public CButton BtnCancel = null!;

    public CButton BtnOK = null!;

    public Label Text = null!;
}
