namespace Ostrel.Tools.Debugging;

/// <summary>How fast something comes, interval by interval.</summary>
/// <param name="watchInterval">Seconds.</param>
public sealed class DataWatcher(double watchInterval)
{
    private double began;
    private long before;

    /// <summary>Bytes a second in the last interval.</summary>
    public double DownloadSpeed { get; private set; }

    /// <summary>To be called in each frame.</summary>
    /// <param name="total">All bytes that have come so far.</param>
    /// <param name="time">Now, in seconds.</param>
    public void UpdateData(long total, double time)
    {
        if (time - began < watchInterval) return;
        DownloadSpeed = Math.Max(0, total - before) / (time - began);
        (began, before) = (time, total);
    }
}
