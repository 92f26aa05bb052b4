namespace Ostrel.Frame.Ui;

/// <summary>What the user interface must know of lessons.</summary>
public interface ITutorial
{
    /// <summary>The lesson that runs, or the empty text.</summary>
    string GetActualTutorialStep();
}
