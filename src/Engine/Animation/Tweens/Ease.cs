namespace Ostrel.Engine.Animation.Tweens;

/// <summary>How a movement spends its time: from 0 to 1, some overshoot on the way.</summary>
public delegate float Ease(float time);

public static class Eases
{
    public static readonly Ease Linear = static t => t;

    public static readonly Ease InQuad = static t => t * t;

    public static readonly Ease OutQuad = static t => t * (2 - t);

    public static readonly Ease InOutQuad = static t => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);

    public static readonly Ease OutCubic = static t => 1 - (1 - t) * (1 - t) * (1 - t);

    public static readonly Ease InOutCubic = static t => t < 0.5f ? 4 * t * t * t : 1 - 4 * (1 - t) * (1 - t) * (1 - t);

    /// <summary>Shoots a little past the end and comes back: windows, tabs, cards.</summary>
    public static readonly Ease OutBack = static t => 1 + 2.4f * (t - 1) * (t - 1) * (t - 1) + 1.4f * (t - 1) * (t - 1);

    public static readonly Ease InOutBack = static t => t < 0.5f ? (1 - OutBack(1 - 2 * t)) / 2 : (1 + OutBack(2 * t - 1)) / 2;
}
