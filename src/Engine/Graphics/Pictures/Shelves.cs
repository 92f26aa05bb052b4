/*
 * Packs rectangles into a fixed area without moving what is already placed. TryPlace appends an
 * item to the lowest row that suits it, or opens a new row after those in use. Single items cannot
 * be given back; Clear empties the whole area.
 */
namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>Finds room for rectangles on a page: rows of similar height, filled from the left.</summary>
internal sealed class Shelves(int width, int height)
{
    private readonly List<Shelf> shelves = [];
    private int used;

    public bool TryPlace(int itemWidth, int itemHeight, out int x, out int y)
    {
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            // Much taller rows would waste space: an item 20 high takes rows from 20 to 38.
            if (shelf.Height < itemHeight || shelf.Height > itemHeight * 3 / 2 + 8 || shelf.Filled + itemWidth > width) continue;
            if (best < 0 || shelf.Height < shelves[best].Height) best = i;
        }

        if (best < 0)
        {
            if (used + itemHeight > height || itemWidth > width)
            {
                (x, y) = (0, 0);
                return false;
            }

            best = shelves.Count;
            // A row keeps the height of its first item.
            shelves.Add(new Shelf(used, itemHeight, 0));
            used += itemHeight;
        }

        var chosen = shelves[best];
        (x, y) = (chosen.Filled, chosen.Top);
        shelves[best] = chosen with { Filled = chosen.Filled + itemWidth };
        return true;
    }

    public void Clear()
    {
        shelves.Clear();
        used = 0;
    }

    private readonly record struct Shelf(int Top, int Height, int Filled);
}
