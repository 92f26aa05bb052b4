namespace Ostrel.Game.Lessons.Staging;

/// <summary>Finds a place beside what is spoken of, at any size of the window. All boxes have the same space.</summary>
/// <param name="Around">Where the place must lie.</param>
/// <param name="Shown">What is spoken of. Only what fits nowhere else covers it.</param>
/// <param name="Faces">What is better seen, too.</param>
public sealed record FreeRoom(Box Around, IReadOnlyList<Box> Shown, IReadOnlyList<Box> Faces)
{
    private const float Gap = 10;

    /// <summary>Units of the way for which it is worth covering one unit of area.</summary>
    private const float PriceOfShown = 10;
    private const float PriceOfFaces = 0.1f;

    /// <summary>How much of what is spoken of a thing there would cover.</summary>
    public float Covers(Box thing) => Common(thing, Shown);

    /// <summary>The best place for something of that size, and what is wrong with it: 0 for the place that was wished.</summary>
    /// <param name="size">Of the thing.</param>
    /// <param name="wish">Where its middle would be if there were nothing else.</param>
    public (Box Place, float Fault) Find(Vector2 size, Vector2 wish)
    {
        var best = (Place: Around, Fault: float.MaxValue);
        foreach (var x in Stops(size.X, wish.X, static point => point.X))
        {
            foreach (var y in Stops(size.Y, wish.Y, static point => point.Y))
            {
                var place = new Box(new Vector2(x, y), size);
                var fault = Vector2.Distance(place.Center, wish) + PriceOfShown * Common(place, Shown) + PriceOfFaces * Common(place, Faces);
                if (fault < best.Fault) best = (place, fault);
            }
        }

        return best;
    }

    private static float Common(Box thing, IReadOnlyList<Box> others)
    {
        var area = 0f;
        foreach (var other in others)
        {
            var common = thing.And(other).Size;
            area += common.X * common.Y;
        }

        return area;
    }

    /// <summary>Where it would stand right beside something, in one direction.</summary>
    private IEnumerable<float> Stops(float size, float wish, Func<Vector2, float> along)
    {
        var (low, high) = (along(Around.Min), MathF.Max(along(Around.Min), along(Around.Max) - size));
        yield return Math.Clamp(wish - size / 2, low, high);
        yield return low;
        yield return high;
        foreach (var thing in Shown.Concat(Faces))
        {
            yield return Math.Clamp(along(thing.Min) - Gap - size, low, high);
            yield return Math.Clamp(along(thing.Max) + Gap, low, high);
        }
    }
}
