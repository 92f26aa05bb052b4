/*
 * Carries finished sound from the renderers and packs it into a WAV file in memory; ToWav goes by
 * the length of Left, so Right must be at least as long.
 */
using System.Runtime.InteropServices;

namespace Ostrel.Engine.Audio;

/// <summary>Finished sound: samples from -1 to 1. <paramref name="Right"/> is null for mono.</summary>
public sealed record Pcm(float[] Left, float[]? Right = null)
{
    /// <summary>Samples a second, everywhere.</summary>
    public const int Rate = 44100;

    /// <summary>The sound as a 16-bit WAV file.</summary>
    public byte[] ToWav()
    {
        const int header = 44;
        var channels = Right is null ? 1 : 2;
        var size = Left.Length * channels * sizeof(short);
        var bytes = new byte[header + size];
        using var writer = new BinaryWriter(new MemoryStream(bytes));
        writer.Write("RIFF"u8);
        // The size leaves out the first 8 bytes: one second of stereo is 176400 bytes of data and
        // gives 176436 here.
        writer.Write(header - 8 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(Rate);
        writer.Write(Rate * channels * sizeof(short));
        writer.Write((short)(channels * sizeof(short)));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        var samples = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(header));
        for (var i = 0; i < Left.Length; i++)
        {
            // Channels alternate, so frame 3 in stereo fills places 6 and 7. Values must lie
            // within -1 to 1 to fit a short.
            samples[i * channels] = (short)MathF.Round(Left[i] * short.MaxValue);
            if (Right is not null) samples[i * channels + 1] = (short)MathF.Round(Right[i] * short.MaxValue);
        }

        return bytes;
    }
}
