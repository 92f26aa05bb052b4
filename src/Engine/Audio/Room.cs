/*
 * Adds a ringing tail to left and right without the direct sound. In each sample Add reads eight
 * delays, dulls and weakens them, sends them to the two sides and writes a blend of them with the
 * new input back. The state outlives the call, so a second Add goes on ringing from the first.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Ostrel.Engine.Audio;

/// <summary>The echo of a small room: eight delay lines that feed one another.</summary>
internal sealed class Room
{
    /// <summary>
    /// A power of two, so that a mask can wrap the position. It must exceed the longest delay,
    /// about 4687 samples at size 1.
    /// </summary>
    private const int Span = 8192;
    private const int Lines = 8;

    private static readonly float[] Lengths = [0.0171f, 0.0229f, 0.0307f, 0.0389f, 0.0463f, 0.0547f, 0.0641f, 0.0733f];
    private static readonly Vector256<float> ToLeft = Vector256.Create(0.62f, 0, -0.62f, 0, 0.62f, 0, -0.62f, 0);
    private static readonly Vector256<float> ToRight = Vector256.Create(0, 0.62f, 0, -0.62f, 0, 0.62f, 0, -0.62f);
    private static readonly Vector256<float> Signs = Vector256.Create(0.5f, 0.5f, -0.5f, -0.5f, 0.5f, 0.5f, -0.5f, -0.5f);

    private readonly float[] memory = new float[Span * Lines];
    private readonly int[] delays;
    private readonly Vector256<float> keep;
    private Vector256<float> dull;
    private float low;
    private int now;

    /// <param name="size">0 a cupboard, 1 a cathedral.</param>
    public Room(float size)
    {
        delays = [.. Lengths.Select(length => (int)(length * (0.35f + 1.1f * size) * Pcm.Rate) | 1)];
        // Longer lines lose more per round, so that all fall by 60 dB in the same time.
        keep = Vector256.Create([.. delays.Select(delay => MathF.Pow(10, -3f * delay / Pcm.Rate / Seconds(size)))]);
    }

    /// <summary>How long a room of that size rings.</summary>
    public static float Seconds(float size) => 0.2f + 2.2f * size;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Add(ReadOnlySpan<float> input, Span<float> left, Span<float> right)
    {
        Span<float> back = stackalloc float[Lines];
        for (var i = 0; i < input.Length; i++, now++)
        {
            for (var line = 0; line < Lines; line++) back[line] = memory[((now - delays[line]) & (Span - 1)) * Lines + line];
            dull += (Vector256.Create<float>(back) - dull) * 0.68f;
            var ringing = dull * keep;
            left[i] += Vector256.Sum(ringing * ToLeft);
            right[i] += Vector256.Sum(ringing * ToRight);

            // No bass goes into the room: it would only boom.
            low += 0.022f * (input[i] - low);
            // Taking off a quarter of the sum mixes the lines without adding energy: eight ones
            // become eight times -1.
            var fed = ringing - Vector256.Create(Vector256.Sum(ringing) * 0.25f) + Signs * (input[i] - low);
            fed.CopyTo(memory, (now & (Span - 1)) * Lines);
        }
    }
}
