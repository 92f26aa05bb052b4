/*
 * Joins finished PNG files into one animated PNG by copying their compressed pixels, without
 * decoding them. Write takes signature and header from the first picture, then adds a frame
 * control chunk and the pixel data of each picture in turn. Chunks walks through the pieces of an
 * input, and WriteChunk frames each output piece with its length and checksum. Encode turns a
 * bitmap into bytes that can serve as such an input.
 */
using System.Buffers.Binary;
using System.Text;
using SkiaSharp;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>Pictures of one size as a single PNG file that moves. Programs that only know still ones show the first.</summary>
public static class AnimatedPng
{
    private const int SignatureLength = 8;

    /// <summary>
    /// The CRC-32 step for each byte value, worked out once so that WriteChunk needs one lookup per
    /// byte.
    /// </summary>
    private static readonly uint[] CrcTable = [.. Enumerable.Range(0, 256).Select(static value =>
    {
        var crc = (uint)value;
        for (var bit = 0; bit < 8; bit++) crc = (crc & 1) == 0 ? crc >> 1 : 0xEDB88320 ^ crc >> 1;
        return crc;
    })];

    /// <param name="file">Where to.</param>
    /// <param name="pictures">PNG files of the same size and kind.</param>
    /// <param name="milliseconds">For which each is seen.</param>
    public static void Write(Stream file, IReadOnlyList<byte[]> pictures, int milliseconds)
    {
        file.Write(pictures[0].AsSpan(0, SignatureLength));
        var header = Chunks(pictures[0]).First(static chunk => chunk.Type == "IHDR").Data;
        WriteChunk(file, "IHDR", header.Span);
        // The 0 asks for endless repetition.
        WriteChunk(file, "acTL", Numbers(pictures.Count, 0));
        // fcTL and fdAT share this count, which must rise without gaps in file order. Two pictures
        // with one IDAT each give fcTL 0, fcTL 1, fdAT 2.
        var sequence = 0;
        for (var i = 0; i < pictures.Count; i++)
        {
            // Place and size, how long it is seen, and that it replaces the one before.
            WriteChunk(file, "fcTL", [.. Numbers(sequence++), .. header.Span[..8], .. Numbers(0, 0), (byte)(milliseconds >> 8), (byte)milliseconds, 1000 >> 8, 1000 & 0xFF, 0, 0]);
            foreach (var (type, data) in Chunks(pictures[i]))
            {
                // A picture's own header and end are left out here, as the file may hold them only
                // once.
                if (type != "IDAT") continue;
                if (i == 0) WriteChunk(file, "IDAT", data.Span);
                else WriteChunk(file, "fdAT", [.. Numbers(sequence++), .. data.Span]);
            }
        }

        WriteChunk(file, "IEND", []);
    }

    public static byte[] Encode(SKBitmap picture, SKEncodedImageFormat format = SKEncodedImageFormat.Png)
    {
        using var data = picture.Encode(format, 95);
        return data.ToArray();
    }

    private static IEnumerable<(string Type, ReadOnlyMemory<byte> Data)> Chunks(byte[] png)
    {
        for (var at = SignatureLength; at < png.Length;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(png.AsSpan(at));
            yield return (Encoding.ASCII.GetString(png, at + 4, 4), png.AsMemory(at + 8, length));
            // Besides its data a chunk has 4 bytes of length, 4 of type and 4 of checksum.
            at += length + 12;
        }
    }

    private static byte[] Numbers(params ReadOnlySpan<int> numbers)
    {
        var bytes = new byte[numbers.Length * 4];
        for (var i = 0; i < numbers.Length; i++) BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(i * 4), numbers[i]);
        return bytes;
    }

    private static void WriteChunk(Stream file, string type, ReadOnlySpan<byte> data)
    {
        // The checksum covers type and data but not the length, so these two are joined first.
        byte[] named = [.. Encoding.ASCII.GetBytes(type), .. data];
        var crc = uint.MaxValue;
        foreach (var value in named) crc = CrcTable[(byte)(crc ^ value)] ^ crc >> 8;
        file.Write(Numbers(data.Length));
        file.Write(named);
        file.Write(Numbers((int)~crc));
    }
}
