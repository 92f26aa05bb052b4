namespace Ostrel.Tools.Debugging;

/// <summary>Counts frames, interval by interval.</summary>
/// <param name="measureInterval">Seconds.</param>
/// <param name="remembered">So many intervals count for the mean.</param>
public sealed class FrameMeasure(double measureInterval, int remembered)
{
    private readonly Queue<float> fps = [];
    private double timer = double.NaN;
    private int frames;

    /// <summary>In the last interval; 0 during the first.</summary>
    public float Fps { get; private set; }

    public float AvgFps => fps.Count > 0 ? fps.Average() : 0;

    /// <summary>To be called in each frame.</summary>
    public void Count(double time)
    {
        if (double.IsNaN(timer)) timer = time;
        else frames++;
        var elapsed = time - timer;
        if (elapsed < measureInterval) return;
        fps.Enqueue(Fps = (float)(frames / elapsed));
        if (fps.Count > remembered) fps.Dequeue();
        (timer, frames) = (time, 0);
    }
}
