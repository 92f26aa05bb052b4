namespace Ostrel.Game.Ui.Events;

/// <summary>The points that the player has come to.</summary>
public sealed class EventScore : UiComponent, IEventPart
{
    public void Show(EventModel model) => Get<Label>()!.Text = Root.Instance.Text.GetText("STR_TOTAL_SCORE", "value", TextUtils.GetNumberWithSpacing(model.Active.Progress));
}

/// <summary>Who stands in the way: another one at each step.</summary>
public sealed class EventOpponent : UiComponent, IEventPart
{
    public List<Sprite> Opponents { get; set; } = [];

    /// <summary>Counts the steps.</summary>
    public Label? lblStep;

    public void Show(EventModel model)
    {
        var (step, last) = (model.Active.Progress, model.GetMaxPoints());
        Object.ActiveSelf = step < last;
        Get<Image>()!.Sprite = Opponents[Math.Min(step, last - 1) % Opponents.Count];
        lblStep?.Text = step < last ? $"{step + 1} / {last}" : "";
    }
}
