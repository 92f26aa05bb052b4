using System.Collections.Concurrent;
using System.Numerics;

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

    private readonly ConcurrentQueue<(SvgPicture Picture, float Scale, Raster Raster, StripPart[] Parts)> finished = new();
    private readonly List<(Texture Texture, Shelves Room)> pages = [];
    private int pending;

    /// <summary>Screen pixels for one pixel of the 1280×720 picture.</summary>
    public float ScreenScale { get; set; } = 1;

    public PictureCache? Cache { get; set; }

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
        var most = LargestTexture / MathF.Max(size.X, size.Y);
        if (scale == ScreenScale) return MathF.Min(scale, most);
        var steps = MathF.Ceiling(MathF.Log2(MathF.Max(scale, 0.01f) / ScreenScale) * 4 - 0.25f);
        return MathF.Min(ScreenScale * MathF.Pow(2, steps / 4), most);
    }

    public void Ask(SvgPicture picture, float scale)
    {
        Interlocked.Increment(ref pending);
        ThreadPool.UnsafeQueueUserWorkItem(
            _ =>
            {
                var raster = Make(picture, scale);
                finished.Enqueue((picture, scale, raster, picture.Repeats ? Strip.FindParts(raster.Pixels) : []));
            },
            null);
    }

    /// <summary>Puts what the workers have finished onto textures. With <paramref name="all"/> nothing is left for the next frame.</summary>
    public void Upload(bool all)
    {
        var left = BytesPerFrame;
        while ((all || left > 0) && finished.TryDequeue(out var done))
        {
            left -= done.Raster.Pixels.Bytes.Length;
            done.Picture.Take(done.Scale, done.Picture.Repeats ? Continued(done.Picture, done.Raster, done.Parts) : Place(done.Picture, done.Scale, done.Raster));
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

    private static Region Continued(SvgPicture picture, Raster raster, StripPart[] parts) =>
        new(new Texture(raster.Pixels, repeats: true), new Box(Vector2.Zero, picture.Size), new Vector2(0, 1), new Vector2(1, 0)) { Parts = parts };

    private Region Place(SvgPicture picture, float scale, Raster raster)
    {
        var (pixels, left, top) = raster;
        var area = new Box(
            new Vector2(left, picture.Size.Y * scale - top - pixels.Height) / scale,
            new Vector2(pixels.Width, pixels.Height) / scale);
        if (pixels.Width > PageSize / 2 || pixels.Height > PageSize / 2)
        {
            return new Region(new Texture(pixels), area, new Vector2(0, 1), new Vector2(1, 0));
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

        var added = (Texture: new Texture(PageSize, PageSize), Room: new Shelves(PageSize, PageSize));
        pages.Add(added);
        added.Room.TryPlace(width, height, out var left, out var top);
        return (added.Texture, left, top);
    }
}
