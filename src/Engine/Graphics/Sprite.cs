using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Engine.Graphics;

/// <summary>A picture with what is known about it without drawing it. The same path gives the same sprite.</summary>
public sealed class Sprite
{
    /// <summary>Art pixels in one unit of the world.</summary>
    public const float PixelsPerUnit = 100;

    internal Sprite(string path, Picture picture, Vector2 pivot, Sides slices = default)
    {
        Path = path;
        Picture = picture;
        Pivot = pivot;
        Slices = slices;
    }

    public string Path { get; }

    /// <summary>The last part of the path.</summary>
    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    /// <summary>In pixels of the drawing.</summary>
    public Vector2 Size => Picture.Size;

    /// <summary>The point that stands on the object's place, from 0 to 1 of the size, y up.</summary>
    public Vector2 Pivot { get; }

    /// <summary>What keeps its size at the edges when the sprite is stretched; all zero: nothing does.</summary>
    public Sides Slices { get; }

    internal Picture Picture { get; }

    /// <summary>Begins to draw it at its own size, so that it is there when it is first shown.</summary>
    public void Prepare() => Picture.Prepare();

    public override string ToString() => Path;
}
