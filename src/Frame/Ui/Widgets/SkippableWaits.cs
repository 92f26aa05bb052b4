namespace Ostrel.Frame.Ui.Widgets;

/// <summary>The pauses of a sequence that the player can cut short: the one that runs and all that follow.</summary>
public sealed class SkippableWaits(Clock clock)
{
    public bool Skipped { get; private set; }

    public void Skip() => Skipped = true;

    public Wait Seconds(float seconds)
    {
        var end = clock.Time + seconds;
        return Wait.Until(() => Skipped || clock.Time >= end);
    }
}
