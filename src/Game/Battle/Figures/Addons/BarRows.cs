namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>Keeps the bars of a crowd apart: where units stand close together, those behind rise above those in front.</summary>
public sealed class BarRows
{
    // The room of a bar round its place, in world units; each mark of a status needs some more.
    private const float ToLeft = 0.41f;
    private const float ToRight = 0.36f;
    private const float Mark = 0.25f;
    private const float Height = 0.16f;

    /// <summary>Higher up nobody sees whose it is.</summary>
    private const float Highest = 1.1f;

    private readonly List<Bar> bars = [];
    private readonly List<(float Left, float Right, float Y)> taken = [];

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
        foreach (var bar in bars)
        {
            var x = bar.Visual.Transform.Position.X;
            bar.Rise = Place(x - ToLeft, x + ToRight + Mark * bar.StatusRow.Children.Count, bar.RestingHeight) - bar.RestingHeight;
        }
    }

    /// <summary>The lowest free height at or above the wanted one.</summary>
    private float Place(float left, float right, float wanted)
    {
        var (y, at) = (wanted, 0);
        foreach (var other in taken)
        {
            if (other.Y >= y + Height) break;
            if (other.Left < right && left < other.Right && other.Y > y - Height) y = other.Y + Height;
        }

        if (y > wanted + Highest) return wanted;
        while (at < taken.Count && taken[at].Y < y) at++;
        taken.Insert(at, (left, right, y));
        return y;
    }
}
