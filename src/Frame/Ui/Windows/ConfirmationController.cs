using Ostrel.Engine.Graphics;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Asks whether to do something.</summary>
public sealed class ConfirmationController : WindowController
{
    public override void Init(object? param)
    {
        base.Init(param);
        var view = (ConfirmationView)View;
        var question = (Param)param!;
        view.Text.Text = question.Text;
        view.BtnCancel.RemoveAllListeners();
        view.BtnCancel.Clicked += () =>
        {
            Close();
            question.CancelAction?.Invoke();
        };
        view.BtnOK.RemoveAllListeners();
        view.BtnOK.Clicked += () =>
        {
            if (question.ActionAfterCloseAnim) view.CloseFinished += Confirm;
            Close();
            if (!question.ActionAfterCloseAnim) question.OkAction?.Invoke();
        };

        void Confirm(Window closed)
        {
            closed.CloseFinished -= Confirm;
            question.OkAction?.Invoke();
        }
    }

    public sealed record Param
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
