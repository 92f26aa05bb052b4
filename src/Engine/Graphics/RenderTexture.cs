/*
 * Lets a camera draw into a texture and hands the result on as a sprite, a bitmap or a copy onto
 * the screen. Drawing goes between Begin and End, and the first Begin makes the framebuffer round
 * the texture. Its number is the state the methods share: while it is 0, Read gives null, the
 * sprite has no region and Dispose does nothing.
 */
using System.Runtime.InteropServices;
using Ostrel.Engine.Graphics.Pictures;
using Raylib_cs;
using SkiaSharp;

namespace Ostrel.Engine.Graphics;

/// <summary>A picture that a camera draws into. Without a window it has its size and stays empty.</summary>
public sealed partial class RenderTexture : IDisposable
{
    private uint framebuffer;
    private (int Width, int Height) before;

    public RenderTexture(int width, int height)
    {
        (Width, Height) = (width, height);
        // Width and Height must be set before this, as Shown takes its size from them.
        Sprite = new Sprite("texture", new Shown(this), new Vector2(0.5f));
    }

    public int Width { get; }

    public int Height { get; }

    public Vector2 Size => new(Width, Height);

    /// <summary>Shows what was drawn last.</summary>
    public Sprite Sprite { get; }

    /// <summary>
    /// Made on first use, so the constructor asks for no texture.
    /// </summary>
    internal Texture Texture => field ??= new Texture(Width, Height);

    /// <summary>The pixels as they are now; null before anything was drawn.</summary>
    public unsafe SKBitmap? Read()
    {
        if (framebuffer == 0) return null;
        var pixels = Rlgl.ReadTexturePixels(Texture.Id, Width, Height, PixelFormat.UncompressedR8G8B8A8);
        var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        using (var image = SKImage.FromPixels(bitmap.Info, (nint)pixels))
        {
            // The card keeps the lowest row first.
            canvas.Scale(1, -1, 0, Height / 2f);
            // The scale mirrors about half the height: with a height of 100, y 10 lands on 90.
            canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default);
        }

        // Raylib allocated this buffer, so Raylib frees it, and only after the image that reads
        // from it is gone.
        Raylib.MemFree(pixels);
        return bitmap;
    }

    public void Dispose()
    {
        if (framebuffer == 0) return;
        Rlgl.UnloadFramebuffer(framebuffer);
        Texture.Free();
        framebuffer = 0;
    }

    internal void Begin()
    {
        var isNew = framebuffer == 0;
        if (isNew)
        {
            framebuffer = Rlgl.LoadFramebuffer();
            Rlgl.FramebufferAttach(framebuffer, Texture.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }

        // End sets the viewport back to this size.
        before = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        Rlgl.EnableFramebuffer(framebuffer);
        Rlgl.Viewport(0, 0, Width, Height);
        // Only the first Begin clears; later ones draw over what is already there.
        if (!isNew) return;
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
    }

    internal void End()
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, before.Width, before.Height);
    }

    /// <summary>Puts it in place of what the window shows, which has the same size.</summary>
    internal void CopyToScreen()
    {
        const uint readFramebuffer = 0x8CA8;
        const int colours = 0x4000;
        // Only the reading side is bound here, so the copy goes to whatever is bound for drawing;
        // after End that is the window.
        Rlgl.BindFramebuffer(readFramebuffer, framebuffer);
        Copy(0, 0, Width, Height, 0, 0, Width, Height, colours);
        Rlgl.BindFramebuffer(readFramebuffer, 0);
    }

    /// <summary>The binding has it without its parameters.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void Copy(int left, int bottom, int width, int height, int toLeft, int toBottom, int toWidth, int toHeight, int buffers);

    private sealed class Shown(RenderTexture owner) : Picture
    {
        public override Vector2 Size => owner.Size;

        public override Region? At(float scale) =>
            owner.framebuffer == 0 ? null : new Region(owner.Texture, new Box(Vector2.Zero, Size), Vector2.Zero, Vector2.One);
    }
}
