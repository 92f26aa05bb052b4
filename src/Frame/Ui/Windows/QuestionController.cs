/*
 * Shows a question and runs one of two optional actions, before the close for yes and after its
 * start for no; a missing parameter gives an empty text and two answers that only close.
 */
namespace Ostrel.Frame.Ui.Windows;

/// <summary>Asks a question with two answers, or offers a way to what the player lacks.</summary>
[WindowName(KXUiConfig.Window.QuestionWindow)]
public sealed class QuestionController : GameWindow<QuestionController, QuestionController.QuestionParams?, QuestionView>
{
    protected override void Show() => View.lblQuestion.Text = Param?.LblQuestion ?? "";

    public void Confirm()
    {
        // Runs while the question is still on the stack, so a window opened here starts above it
        // without waiting for it to close.
        Param?.OnConfirm?.Invoke();
        Close();
    }

    public void Cancel()
    {
        Close();
        Param?.OnCancel?.Invoke();
    }

    public sealed record QuestionParams
    {
        public string LblQuestion { get; init; } = "";

        public Action? OnConfirm { get; init; }

        public Action? OnCancel { get; init; }
    }
}

public sealed class QuestionView : Window
{
    public Label lblQuestion = null!;
}
