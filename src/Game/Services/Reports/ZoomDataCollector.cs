namespace Ostrel.Game.Services.Reports;

/// <summary>How far the player zooms during a battle: a sample a second, as a part of what was seen at first.</summary>
public sealed class ZoomDataCollector
{
    private const int FewestSamples = 4;

    private readonly List<float> samples = [];
    private double next;
    private float first;

    /// <param name="time">Game time in seconds.</param>
    /// <param name="size">How much the camera shows.</param>
    public void Sample(double time, float size)
    {
        if (samples.Count > 0 && time < next) return;
        if (samples.Count == 0) (first, next) = (size, time);
        samples.Add(size / first);
        next++;
    }

    /// <summary>The mean and how far the samples lie from it; null when the battle was too short to tell.</summary>
    public (float Mean, float Deviation)? Finish()
    {
        if (samples.Count < FewestSamples) return null;
        var mean = samples.Average();
        return (mean, MathF.Sqrt(samples.Average(sample => (sample - mean) * (sample - mean))));
    }
}
