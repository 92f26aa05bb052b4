using Ostrel.Engine.Graphics;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Asks a question with two answers, or offers a way to what the player lacks.</summary>
public sealed class QuestionController : WindowController
{
    private QuestionParams question = new();

    public override void Init(object? param)
    {
        base.Init(param);
        question = param as QuestionParams ?? new QuestionParams();
        ((QuestionView)View).lblQuestion.Text = question.LblQuestion;
    }

    public void Confirm()
    {
        question.OnConfirm?.Invoke();
        Close();
    }

    public void Cancel()
    {
        Close();
        question.OnCancel?.Invoke();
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
