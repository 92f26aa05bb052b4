/*
 * Turns a bitmap into the bytes of one image file, entirely in memory. Encode chooses the way: PNG
 * and JPEG end in AnimatedPng.Encode, while TGA and EXR are written field by field. In those two
 * the order and width of every write make up the file format, and both rely on BinaryWriter
 * putting the low byte first.
 */
using System.Text;
using Ostrel.Engine.Graphics.Pictures;
using SkiaSharp;

namespace Ostrel.Tools.Recorder;

/// <summary>
/// AnimationSampler uses the names in lower case as file endings, so renaming one renames its
/// files.
/// </summary>
public enum ImageFormat
{
    PNG,
    JPG,
    TGA,
    EXR,
}

/// <summary>Writes single pictures for other programs.</summary>
public static class ImageEncoder
{
    /// <summary>
    /// A value outside the enum also ends up as PNG.
    /// </summary>
    public static byte[] Encode(SKBitmap picture, ImageFormat format) => format switch
    {
        ImageFormat.JPG => EncodeOnWhite(picture),
        ImageFormat.TGA => EncodeTga(picture),
        ImageFormat.EXR => EncodeExr(picture),
        _ => AnimatedPng.Encode(picture),
    };

    /// <summary>It has no transparency.</summary>
    private static byte[] EncodeOnWhite(SKBitmap picture)
    {
        using var ground = new SKBitmap(picture.Info);
        using var canvas = new SKCanvas(ground);
        using var drawn = SKImage.FromBitmap(picture);
        // Must come before the picture, so that clear pixels turn white and half-transparent black
        // becomes a middle grey.
        canvas.Clear(SKColors.White);
        canvas.DrawImage(drawn, 0, 0, SKSamplingOptions.Default);
        canvas.Flush();
        return AnimatedPng.Encode(ground, SKEncodedImageFormat.Jpeg);
    }

    private static byte[] EncodeTga(SKBitmap picture)
    {
        const byte trueColour = 2;
        const byte bits = 32;
        const byte fromTheTopWithAlpha = 0x28;
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        // Twelve bytes, then two sizes of two bytes and the two bytes below make the 18 of the
        // header. The sizes have 16 bits, so a side can be 65535 at most.
        writer.Write([0, 0, trueColour, 0, 0, 0, 0, 0, 0, 0, 0, 0]);
        writer.Write((ushort)picture.Width);
        writer.Write((ushort)picture.Height);
        writer.Write([bits, fromTheTopWithAlpha]);
        // The colour is 0xAARRGGBB, and with the low byte first it lands as blue, green, red,
        // alpha, the order that TGA wants.
        foreach (var colour in picture.Pixels) writer.Write((uint)colour);
        return file.ToArray();
    }

    /// <summary>Linear light in half floats, line by line and not compressed.</summary>
    private static byte[] EncodeExr(SKBitmap picture)
    {
        const int magic = 20000630;
        const int version = 2;
        const int half = 1;
        var (width, height, pixels) = (picture.Width, picture.Height, picture.Pixels);
        // Undoes the sRGB curve once for each byte value, so that pixels need only a lookup: 0
        // gives 0, 128 about 0.216 and 255 gives 1.
        var light = Enumerable.Range(0, 256).Select(static value => value / 255f).Select(static value => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f)).ToArray();
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(magic);
        writer.Write(version);
        // EXR wants channels sorted by name, and the pixel data below must follow the same order.
        // Each entry is a name, its zero byte and four ints; one more zero ends the list.
        Tell("channels", "chlist", [.. "ABGR".SelectMany(static channel => (byte[])[(byte)channel, 0, .. Numbers(half, 0, 1, 1)]), 0]);
        Tell("compression", "compression", [0]);
        // The bounds are inclusive: a width of 100 runs from 0 to 99.
        Tell("dataWindow", "box2i", Numbers(0, 0, width - 1, height - 1));
        Tell("displayWindow", "box2i", Numbers(0, 0, width - 1, height - 1));
        Tell("lineOrder", "lineOrder", [0]);
        Tell("pixelAspectRatio", "float", BitConverter.GetBytes(1f));
        Tell("screenWindowCenter", "v2f", Numbers(0, 0));
        Tell("screenWindowWidth", "float", BitConverter.GetBytes(1f));
        // An empty name ends the header.
        writer.Write((byte)0);

        var lineSize = width * 4 * 2;
        // The table of line offsets comes first, eight bytes a line, so the first line begins
        // right behind it.
        var first = file.Position + height * sizeof(long);
        // Each line is preceded by two ints, its number and its size. At a width of 10 a line has
        // 80 bytes, so offsets lie 88 apart.
        for (var y = 0; y < height; y++) writer.Write(first + y * (lineSize + 2L * sizeof(int)));
        for (var y = 0; y < height; y++)
        {
            writer.Write(y);
            writer.Write(lineSize);
            var line = pixels.AsSpan(y * width, width);
            foreach (var pixel in line) writer.Write((Half)(pixel.Alpha / 255f));
            // Colours are multiplied by alpha after the change to linear light, as EXR expects:
            // full blue at alpha 128 gives about 0.5.
            foreach (var pixel in line) writer.Write((Half)(light[pixel.Blue] * pixel.Alpha / 255f));
            foreach (var pixel in line) writer.Write((Half)(light[pixel.Green] * pixel.Alpha / 255f));
            foreach (var pixel in line) writer.Write((Half)(light[pixel.Red] * pixel.Alpha / 255f));
        }

        return file.ToArray();

        // Writes one header attribute: name and type, each closed by a zero byte, then the value's
        // length in bytes and the value.
        void Tell(string name, string type, byte[] value)
        {
            writer.Write(Encoding.ASCII.GetBytes($"{name}\0{type}\0"));
            writer.Write(value.Length);
            writer.Write(value);
        }

        static byte[] Numbers(params int[] numbers) => [.. numbers.SelectMany(BitConverter.GetBytes)];
    }
}
