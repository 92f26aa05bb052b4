namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Keeps its object only when a feature flag passes, or only when it does not.</summary>
public sealed class ExperimentActivator : BehaviourBase
{
    public string ExperimentName { get; set; } = "";

    public bool ActiveIfPassed { get; set; } = true;

    protected override void OnCreated() => Object.ActiveSelf = Root.Instance.Experimentation.Passes(ExperimentName) == ActiveIfPassed;
}
