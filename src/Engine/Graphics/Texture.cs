using Ostrel.Engine.Graphics.Pictures;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>Pixels on the graphics card. Only made while a window is open.</summary>
internal sealed unsafe class Texture
{
    private readonly PixelFormat format;

    /// <summary>What stands in it before the first <see cref="Write"/> is left open: to empty a whole page takes longer than a frame.</summary>
    public Texture(int width, int height, bool isGrey = false, bool repeats = false)
        : this(width, height, isGrey, repeats, null)
    {
    }

    public Texture(PixelBlock pixels, bool repeats = false)
        : this(pixels.Width, pixels.Height, false, repeats, pixels.Bytes)
    {
    }

    private Texture(int width, int height, bool isGrey, bool repeats, byte[]? bytes)
    {
        format = isGrey ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;
        (Width, Height) = (width, height);
        fixed (byte* data = bytes)
        {
            Id = Rlgl.LoadTexture(data, width, height, format, 1);
        }

        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_MAG_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_WRAP_S, repeats ? Rlgl.TEXTURE_WRAP_REPEAT : Rlgl.TEXTURE_WRAP_CLAMP);
        Rlgl.TextureParameters(Id, Rlgl.TEXTURE_WRAP_T, Rlgl.TEXTURE_WRAP_CLAMP);
    }

    /// <summary>Goes up whenever pixels are written, into whichever texture.</summary>
    public static int Writes { get; private set; }

    public uint Id { get; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>A place in it, from 0 to 1, that is white all round.</summary>
    public Vector2? White { get; init; }

    /// <summary>Replaces a part; the bytes are as dense as the texture's own.</summary>
    public void Write(int x, int y, int width, int height, byte[] bytes)
    {
        Writes++;
        fixed (byte* data = bytes) Rlgl.UpdateTexture(Id, x, y, width, height, format, data);
    }

    public void Free() => Rlgl.UnloadTexture(Id);
}
