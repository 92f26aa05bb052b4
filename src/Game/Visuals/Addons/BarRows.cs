namespace Ostrel.Game.Visuals.Addons;

/// <summary>Keeps the bars of a crowd apart: where units stand close together, those behind rise above those in front.</summary>
public sealed class BarRows
{
    /// <summary>The room of a bar, in world units.</summary>
    private const float Width = 0.77f;
    private const float Height = 0.16f;

    /// <summary>Higher up nobody sees whose it is.</summary>
    private const float Highest = 1.1f;

    private readonly List<Bar> bars = [];
    private readonly List<(float X, float Y)> taken = [];

    /// <summary>Once a frame.</summary>
    public void Arrange(List<Visual> figures)
    {
        bars.Clear();
        taken.Clear();
        foreach (var figure in figures)
        {
            if (figure.GetAddon<Bar>() is { IsShown: true } bar) bars.Add(bar);
        }

        // Always in the same order, or they would change places.
        bars.Sort(static (one, other) => one.RestingHeight != other.RestingHeight ? one.RestingHeight.CompareTo(other.RestingHeight) : one.Visual.Id.CompareTo(other.Visual.Id));
        foreach (var bar in bars) bar.Rise = Place(bar.Visual.Transform.Position.X, bar.RestingHeight) - bar.RestingHeight;
    }

    /// <summary>The lowest free height at or above the wanted one.</summary>
    private float Place(float x, float wanted)
    {
        var (y, at) = (wanted, 0);
        for (var i = 0; i < taken.Count; i++)
        {
            var (otherX, otherY) = taken[i];
            if (otherY >= y + Height) break;
            if (MathF.Abs(otherX - x) < Width && otherY > y - Height) y = otherY + Height;
        }

        if (y > wanted + Highest) return wanted;
        while (at < taken.Count && taken[at].Y < y) at++;
        taken.Insert(at, (x, y));
        return y;
    }
}
