using System.Runtime.InteropServices;

namespace Ostrel.Engine.Graphics;

// What differs from the frame before, so that only that much of the screen is drawn again.
public sealed partial class Batcher
{
    /// <summary>So many parts of the screen are looked after one by one.</summary>
    private const int MostChanges = 16;

    /// <summary>From this share of the screen on, all of it is drawn.</summary>
    private const float MostOfScreen = 0.4f;

    private readonly List<Box> changes = [];
    private readonly TriangleBuffer changedBuffer = new();
    private readonly Pass changed = new();
    private Vertex[] changedVertices = new Vertex[1 << 10];
    private int changedCount;

    /// <summary>
    /// The parts of the screen that differ from the frame before, in whole pixels. Null when another number of things is
    /// drawn, a texture is drawn into, or much of the screen is new.
    /// </summary>
    internal List<Box>? FindChanges(Vector2 size)
    {
        if (count != countBefore || !CollectionsMarshal.AsSpan(runs).SequenceEqual(CollectionsMarshal.AsSpan(runsBefore))) return null;
        changes.Clear();
        for (var i = 0; i < runs.Count; i++)
        {
            var (first, end) = (runs[i].First, runs[i].First + runs[i].Count);
            if (IsSame(first, end)) continue;
            if (i < runs.Count - screen.Runs.Count) return null;
            for (var at = first; at < end; at += 3)
            {
                if (IsSame(at, at + 3)) continue;
                AddChange(PixelsOf(vertices, at, size));
                AddChange(PixelsOf(verticesBefore, at, size));
            }
        }

        return changes.Sum(static part => part.Size.X * part.Size.Y) < size.X * size.Y * MostOfScreen ? changes : null;

        bool IsSame(int from, int to) => MemoryMarshal.AsBytes(vertices.AsSpan(from..to)).SequenceEqual(MemoryMarshal.AsBytes(verticesBefore.AsSpan(from..to)));
    }

    /// <summary>Draws these parts of the screen, each with whatever reaches into it.</summary>
    internal void Flush(List<Box> parts, Vector2 size, uint background)
    {
        changed.Runs.Clear();
        changedCount = 0;
        foreach (var part in parts)
        {
            Clear(part, background, size);
            foreach (ref readonly var one in CollectionsMarshal.AsSpan(screen.Runs))
            {
                var first = changedCount;
                for (var at = one.First; at < one.First + one.Count; at += 3)
                {
                    if (PixelsOf(vertices, at, size).Overlaps(part)) vertices.AsSpan(at, 3).CopyTo(AddChanged(3));
                }

                if (changedCount > first) changed.Runs.Add(one with { Cut = one.Cut?.And(part) ?? part, First = first, Count = changedCount - first });
            }
        }

        changedBuffer.Begin(changedVertices, changedCount);
        changedBuffer.Draw(changed);
        TriangleBuffer.End();
    }

    private void Clear(Box part, uint background, Vector2 size)
    {
        changed.Runs.Add(new Run { Blend = Blend.Replace, Texture = White.Id, Shader = Material.Plain.Shader, Cut = part, First = changedCount, Count = 6 });
        var added = AddChanged(6);
        ReadOnlySpan<Vector2> corners = [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.Zero, Vector2.One, Vector2.UnitY];
        for (var i = 0; i < corners.Length; i++)
        {
            added[i] = new Vertex { Position = (part.Min + corners[i] * part.Size) / size * 2 - Vector2.One, Uv = White.White!.Value, Color = background };
        }
    }

    private Span<Vertex> AddChanged(int number)
    {
        if (changedCount + number > changedVertices.Length) Array.Resize(ref changedVertices, changedVertices.Length * 2);
        changedCount += number;
        return changedVertices.AsSpan(changedCount - number, number);
    }

    /// <summary>The whole pixels that a triangle touches.</summary>
    private static Box PixelsOf(Vertex[] of, int triangle, Vector2 size)
    {
        var (a, b, c) = (of[triangle].Position, of[triangle + 1].Position, of[triangle + 2].Position);
        var low = (Vector2.Min(a, Vector2.Min(b, c)) + Vector2.One) / 2 * size;
        var high = (Vector2.Max(a, Vector2.Max(b, c)) + Vector2.One) / 2 * size;
        return Box.Between(new Vector2(MathF.Floor(low.X), MathF.Floor(low.Y)), new Vector2(MathF.Ceiling(high.X), MathF.Ceiling(high.Y)));
    }

    /// <summary>Joins it with those that it touches, and with the nearest one when there are many.</summary>
    private void AddChange(Box change)
    {
        for (var i = changes.Count - 1; i >= 0; i--)
        {
            if (!changes[i].Overlaps(change)) continue;
            change = Both(changes[i], change);
            changes.RemoveAt(i);
            i = changes.Count;
        }

        if (changes.Count < MostChanges)
        {
            changes.Add(change);
            return;
        }

        var nearest = changes.MinBy(other => Vector2.DistanceSquared(other.Center, change.Center));
        changes.Remove(nearest);
        AddChange(Both(nearest, change));

        static Box Both(Box one, Box other) => Box.Between(Vector2.Min(one.Min, other.Min), Vector2.Max(one.Max, other.Max));
    }
}
