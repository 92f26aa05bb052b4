using Ostrel.Frame.Ui;

namespace Ostrel.Frame.Core;

/// <summary>Moves the loading bar through the start: each tick sets it to the next point, from where it creeps towards the one after.</summary>
public sealed class BootLoadingProgress(params float[] points) : Component
{
    /// <summary>Seconds in which the bar would creep from one end to the other.</summary>
    private const float ExpectedTime = 3;

    /// <summary>The rest of the bar belongs to the battle in which a new player begins.</summary>
    private const float BeginnersShare = 50;

    private SceneTask? creeping;
    private int tickCounter;

    public void TickLoading()
    {
        creeping?.Stop();
        var from = points[tickCounter];
        Show(from);
        tickCounter = Math.Min(tickCounter + 1, points.Length - 1);
        if (tickCounter < points.Length - 1) creeping = StartTask(Creep(from, points[tickCounter]));
    }

    /// <summary>In whole steps: while the bar stands still, the machine need not draw.</summary>
    private static void Show(float progress)
    {
        if (progress > BeginnersShare && Root.Setup.Features.BeginsInBattle(Root.Instance)) return;
        LevelLoadingVisual.SetProgress(MathF.Floor(progress));
    }

    private IEnumerator<Wait> Creep(float from, float to)
    {
        for (var at = from; at < to; at += Clock.UnscaledDelta * 100 / ExpectedTime)
        {
            Show(at);
            yield return Wait.NextFrame;
        }
    }
}
