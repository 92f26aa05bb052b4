using System.Collections.Concurrent;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>
/// Turns drawings into textures: on worker threads, at the size shown, through the cache on disk, packed onto shared
/// pages.
/// </summary>
internal sealed class PictureStore(IEngineLog log)
{
    private const int PageSize = 2048;
    private const int LargestTexture = 4096;

    /// <summary>Bytes handed to the graphics card per frame while the game runs, so that no frame stalls.</summary>
    private const int BytesPerFrame = 16 << 20;

    /// <summary>On a screen of 1280×720, pictures that are no longer shown are thrown away beyond this much.</summary>
    private const long PixelsBeforeClearing = 12 << 20;

    /// <summary>In pixels of the 1280×720 picture; what grows beyond it grows softer instead.</summary>
    private const float WidestEnlargement = 1280;

    /// <summary>A window that is being resized passes through many sizes.</summary>
    private const int FramesUntilSettled = 20;

    private readonly ConcurrentQueue<Finished> finished = new();
    private readonly HashSet<SvgPicture> shown = [];
    private readonly List<(Texture Texture, Shelves Room)> pages = [];
    private List<Texture> textures = [];
    private List<Texture> outdated = [];
    private long pixelsHeld;
    private long pixelsNeeded;
    private int sinceChange;
    private bool isOtherSize;
    private int pending;

    /// <summary>Screen pixels for one pixel of the 1280×720 picture.</summary>
    public float ScreenScale { get; private set; } = 1;

    /// <summary>Grows when everything is made anew; what is shown stays until it is replaced.</summary>
    public int Round { get; private set; }

    public PictureCache? Cache { get; set; }

    /// <summary>Without one nothing need be drawn ahead.</summary>
    public bool HasWindow { get; set; }

    public bool IsBusy => Volatile.Read(ref pending) > 0;

    /// <summary>What is shown in place of a picture that cannot be read.</summary>
    public Picture Placeholder => field ??= new SvgPicture(this, "placeholder", new Vector2(64), static () =>
        """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect x="4" y="4" width="56" height="56" rx="12" fill="#FA60BA" stroke="#2E1A52" stroke-width="5"/><path d="M22 26a10 10 0 1 1 14 9q-4 2-4 7" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round"/><circle cx="32" cy="51" r="4.500" fill="#FFFFFF"/></svg>
        """);

    /// <summary>
    /// The scale to draw at: exact at the size of the 1280×720 picture, else the next quarter step up, so that a picture
    /// that grows and shrinks is not drawn anew every frame.
    /// </summary>
    public float Fit(float scale, Vector2 size)
    {
        var longest = MathF.Max(size.X, size.Y);
        var most = MathF.Min(LargestTexture / longest, ScreenScale * MathF.Max(1, WidestEnlargement / longest));
        if (scale == ScreenScale) return MathF.Min(scale, most);
        var steps = MathF.Ceiling(MathF.Log2(MathF.Max(scale, 0.01f) / ScreenScale) * 4 - 0.25f);
        return MathF.Min(ScreenScale * MathF.Pow(2, steps / 4), most);
    }

    public void Ask(SvgPicture picture, float scale)
    {
        Interlocked.Increment(ref pending);
        shown.Add(picture);
        var round = Round;
        ThreadPool.UnsafeQueueUserWorkItem(
            _ =>
            {
                var raster = Make(picture, scale);
                finished.Enqueue(new Finished(picture, scale, round, raster, picture.Repeats ? Strip.FindParts(raster.Pixels) : []));
            },
            null);
    }

    /// <summary>The first drawing of a program takes long: done while the window opens, nobody waits for it.</summary>
    public void WarmUp() => ThreadPool.UnsafeQueueUserWorkItem(_ => Make((SvgPicture)Placeholder, 1), null);

    /// <summary>Once a frame: takes a new size of the window, and clears away what it made useless.</summary>
    public void Follow(float screenScale)
    {
        sinceChange++;
        if (screenScale != ScreenScale)
        {
            (ScreenScale, sinceChange, isOtherSize) = (screenScale, 0, textures.Count > 0);
            return;
        }

        if (outdated.Count > 0)
        {
            if (IsBusy || sinceChange < FramesUntilSettled) return;
            shown.RemoveWhere(picture => !picture.KeepsAny(Round));
            foreach (var texture in outdated) texture.Free();
            outdated.Clear();
            pixelsNeeded = pixelsHeld;
        }
        else if ((isOtherSize && sinceChange >= FramesUntilSettled)
            || pixelsHeld > MathF.Max(PixelsBeforeClearing * ScreenScale * ScreenScale, pixelsNeeded * 2f))
        {
            (outdated, textures, isOtherSize) = (textures, outdated, false);
            pages.Clear();

            // What is shown is asked for again in this frame; the old pictures go when that is done.
            (pixelsHeld, sinceChange) = (0, FramesUntilSettled - 2);
            Round++;
        }
    }

    /// <summary>Puts what the workers have finished onto textures. With <paramref name="all"/> nothing is left for the next frame.</summary>
    public void Upload(bool all)
    {
        var left = BytesPerFrame;
        while ((all || left > 0) && finished.TryDequeue(out var done))
        {
            left -= done.Raster.Pixels.Bytes.Length;
            var region = done.Picture.Repeats
                ? new Region(Add(new Texture(done.Raster.Pixels, repeats: true)), new Box(Vector2.Zero, done.Picture.Size), new Vector2(0, 1), new Vector2(1, 0)) { Parts = done.Parts }
                : Place(done.Picture, done.Scale, done.Raster);
            done.Picture.Take(done.Scale, done.Round, region);
            Interlocked.Decrement(ref pending);
        }
    }

    private Raster Make(SvgPicture picture, float scale)
    {
        try
        {
            var text = picture.ReadText();
            if (Cache is not { } cache) return picture.Draw(text, scale);
            var key = PictureCache.KeyOf(text, scale);
            if (cache.Read(key) is { } kept) return kept;
            var made = picture.Draw(text, scale);
            cache.Write(key, made);
            return made;
        }
        catch (Exception error)
        {
            log.Error($"{picture.Name} cannot be drawn", error);
            return picture == Placeholder ? new Raster(new PixelBlock(1, 1, new byte[4]), 0, 0) : Make((SvgPicture)Placeholder, scale);
        }
    }

    private Region Place(SvgPicture picture, float scale, Raster raster)
    {
        var (pixels, left, top) = raster;
        var area = new Box(
            new Vector2(left, picture.Size.Y * scale - top - pixels.Height) / scale,
            new Vector2(pixels.Width, pixels.Height) / scale);
        if (pixels.Width > PageSize / 2 || pixels.Height > PageSize / 2)
        {
            return new Region(Add(new Texture(pixels)), area, new Vector2(0, 1), new Vector2(1, 0));
        }

        var (texture, x, y) = FindRoom(pixels.Width, pixels.Height);
        texture.Write(x, y, pixels.Width, pixels.Height, pixels.Bytes);
        return new Region(
            texture,
            area,
            new Vector2(x, y + pixels.Height) / PageSize,
            new Vector2(x + pixels.Width, y) / PageSize);
    }

    private (Texture Texture, int X, int Y) FindRoom(int width, int height)
    {
        foreach (var page in pages)
        {
            if (page.Room.TryPlace(width, height, out var x, out var y)) return (page.Texture, x, y);
        }

        const int white = 4;
        var added = (Texture: Add(new Texture(PageSize, PageSize) { White = new Vector2(white / 2f / PageSize) }), Room: new Shelves(PageSize, PageSize));
        pages.Add(added);
        added.Room.TryPlace(white + 1, white + 1, out var left, out var top);
        added.Texture.Write(left, top, white, white, [.. Enumerable.Repeat(byte.MaxValue, white * white * 4)]);
        added.Room.TryPlace(width, height, out left, out top);
        return (added.Texture, left, top);
    }

    private Texture Add(Texture texture)
    {
        textures.Add(texture);
        pixelsHeld += texture.Width * texture.Height;
        return texture;
    }

    private readonly record struct Finished(SvgPicture Picture, float Scale, int Round, Raster Raster, StripPart[] Parts);
}
