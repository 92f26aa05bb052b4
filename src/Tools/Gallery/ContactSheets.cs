/*
 * Lays out figures, portraits and sprites in grids and saves each full grid as a numbered PNG.
 * Write opens a window on its own stage and sets up one camera for all pages. WritePages then
 * fills a page through the given add action, runs frames until the picture is taken, and empties
 * the stage for the next page. AddFigure and AddSprite get the centre of a cell in world units,
 * while cell and sprite sizes are in pixels.
 */
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Tools.Gallery;

/// <summary>Everything that is drawn, side by side on a few pictures: a new drawing should look as if the same hand drew its neighbours.</summary>
internal sealed class ContactSheets(ContentFolder content, IEngineLog log)
{
    private const int Width = 1600;
    private const int Height = 900;

    private readonly Stage stage = new(log);

    /// <summary>Writes a PNG file for each page: figures at the size of a battle, their faces, and each folder of sprites.</summary>
    public void Write(string folder)
    {
        Directory.CreateDirectory(folder);
        using var window = new NativeWindow(stage, "Ostrel: contact sheets", (Width, Height));
        // Half the picture's height in world units, so that one pixel of a sprite at scale 1 is
        // one pixel of the page. The layout in WritePages counts on this.
        new SceneObject(stage, "camera").Add(new Camera { HalfHeight = Height / 2f / Sprite.PixelsPerUnit, Background = Color.Parse("#6B54C0", null) });
        var figures = Paths("Rigs", ".svg").Where(static path => !path.Contains("/Kit/", StringComparison.Ordinal)).ToList();
        WritePages("figures", figures, cell: 180, (path, place) => AddFigure(path, place, stars: 1));
        WritePages("stars", figures, cell: 180, (path, place) => AddFigure(path, place, stars: 5));
        WritePages("faces", figures, cell: 110, (path, place) => AddSprite(stage.Painter.Animations.LoadPortrait(path), place, 100));
        // Grouped by the folder right below Sprites, the second part of the path; deeper folders
        // fall into the same group.
        foreach (var group in Paths("Sprites", ".svg").Where(static path => !path.Contains("/Kit/", StringComparison.Ordinal)).GroupBy(static path => path.Split('/')[1]))
        {
            WritePages(group.Key.ToLowerInvariant(), [.. group], cell: 110, (path, place) => AddSprite(stage.Painter.Sprites.Load(path), place, 100));
        }

        void WritePages(string name, IReadOnlyList<string> paths, int cell, Action<string, Vector2> add)
        {
            // Whole cells only: 180 gives 8 columns and 5 rows, 40 to a page; 110 gives 14 and 8,
            // 112 to a page.
            var (columns, rows) = (Width / cell, Height / cell);
            var number = 0;
            foreach (var page in paths.Chunk(columns * rows))
            {
                for (var i = 0; i < page.Length; i++)
                {
                    var (column, row) = (i % columns, i / columns);
                    // The world's origin is the middle of the page and y points up, so row 0 is at
                    // the top. With cells of 180 the first centre is at (-710, 360) pixels, then
                    // divided into units.
                    add(page[i], new Vector2((column + 0.5f) * cell - Width / 2f, Height / 2f - (row + 0.5f) * cell) / Sprite.PixelsPerUnit);
                }

                // SavePicture only asks for the picture; the frames run below take it. The objects
                // may be destroyed only after that, and must be, or they would show on the next
                // page too.
                stage.Painter.SavePicture(Path.Combine(folder, $"{name}-{++number}.png"));
                while (stage.Painter.PictureIsWanted) window.Frame();
                foreach (var shown in stage.FindAll<Renderer>()) shown.Object.DestroyNow();
            }
        }
    }

    private IEnumerable<string> Paths(string folder, string extension) => content.List(folder, extension).Select(path => path[..^extension.Length]);

    private void AddFigure(string path, Vector2 place, int stars)
    {
        var figure = Place(path, place - new Vector2(0.1f, 0.7f));
        figure.Add(new RigRenderer { Rig = StarDress.Find(stage, path, stars), Scale = new Vector2(0.46f) });
        figure.Add<Animator>().Controller = stage.Painter.Animations.LoadController("Animations/Units");
    }

    private void AddSprite(Sprite? sprite, Vector2 place, float size)
    {
        // The cell stays empty, and the others keep their places, as these follow from the index.
        if (sprite is null) return;
        // The longer side becomes size: 200 by 50 is scaled by 0.5 to 100 by 50, and smaller
        // sprites are enlarged.
        var scale = size / MathF.Max(sprite.Size.X, sprite.Size.Y);
        // Moves the pivot away from the centre so that the drawing itself is centred: with its
        // pivot at (0.5, 0), that sprite is placed 12.5 pixels lower.
        var thing = Place(sprite.Name, place + (sprite.Pivot - new Vector2(0.5f)) * sprite.Size * scale / Sprite.PixelsPerUnit);
        thing.Transform.LocalScale = new Vector3(scale);
        thing.Add(new SpriteRenderer { Sprite = sprite });
    }

    private SceneObject Place(string name, Vector2 place)
    {
        var thing = new SceneObject(stage, name);
        thing.Transform.LocalPosition = new Vector3(place, 0);
        return thing;
    }
}
