using SkiaSharp;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>Something that can be shown; it knows its size without a graphics card.</summary>
internal abstract class Picture
{
    /// <summary>In its own pixels.</summary>
    public abstract Vector2 Size { get; }

    /// <summary>Where it lies on a texture, for so many screen pixels per own pixel. Null while it is being made.</summary>
    public abstract Region? At(float scale);

    /// <summary>It has been made, in whatever size.</summary>
    public virtual bool IsThere => true;

    /// <summary>Has it made for the usual size before it is first shown.</summary>
    public virtual void Prepare()
    {
    }
}

/// <summary>
/// The part of a texture that holds a picture. <paramref name="Area"/> is what it covers, in pixels of the picture from
/// its lower left corner; empty margins are cut.
/// </summary>
internal sealed record Region(Texture Texture, Box Area, Vector2 Low, Vector2 High)
{
    /// <summary>Where a strip that repeats has anything in it, from left to right; empty for other pictures.</summary>
    public StripPart[] Parts { get; init; } = [];

    /// <summary>The place on the texture of a point of the picture.</summary>
    public Vector2 At(Vector2 point) => Low + (High - Low) * (point - Area.Min) / Area.Size;
}

/// <summary>Pixels that came as pixels.</summary>
internal sealed class BitmapPicture(PixelBlock pixels) : Picture
{
    /// <summary>No graphics card needs to take more, and a small file can claim any size.</summary>
    private const int LongestSide = 8192;

    private Region? region;

    public override Vector2 Size { get; } = new(pixels.Width, pixels.Height);

    public static BitmapPicture? Decode(byte[] file)
    {
        var found = SKBitmap.DecodeBounds(file);
        if (found.IsEmpty || Math.Max(found.Width, found.Height) > LongestSide) return null;
        using var bitmap = SKBitmap.Decode(file, new SKImageInfo(found.Width, found.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        return bitmap is null ? null : new BitmapPicture(PixelBlock.Of(bitmap));
    }

    public override Region? At(float scale) =>
        region ??= new Region(new Texture(pixels), new Box(Vector2.Zero, Size), new Vector2(0, 1), new Vector2(1, 0));
}

/// <summary>Rows of pixels from the top, four premultiplied bytes each.</summary>
internal sealed record PixelBlock(int Width, int Height, byte[] Bytes)
{
    public static PixelBlock Of(SKBitmap bitmap) => new(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray());
}
