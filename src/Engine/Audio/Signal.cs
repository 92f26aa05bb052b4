/*
 * Works on float samples in place, except for the last two methods, which only return a number.
 * Nothing is kept between calls, so echo and rumble filter start from silence each time and need a
 * sound whole, not in blocks.
 */
using System.Runtime.CompilerServices;

namespace Ostrel.Engine.Audio;

/// <summary>What is done to finished samples.</summary>
internal static class Signal
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Mix(ReadOnlySpan<float> from, float[] to, int at, float gain)
    {
        // What would pass the end of the target is dropped; a start beyond it makes this negative
        // and neither loop runs.
        var count = Math.Min(from.Length, to.Length - at);
        var i = 0;
        for (; i <= count - Vector<float>.Count; i += Vector<float>.Count)
        {
            (new Vector<float>(to, at + i) + new Vector<float>(from[i..]) * gain).CopyTo(to, at + i);
        }

        for (; i < count; i++) to[at + i] += from[i] * gain;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Distort(float[] samples, float drive)
    {
        var gain = 1 + drive * 12;
        // Keeps a sample of 1 at 1 whatever the drive; quieter ones are raised.
        var norm = 1 / MathF.Tanh(gain);
        for (var i = 0; i < samples.Length; i++) samples[i] = MathF.Tanh(samples[i] * gain) * norm;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void AddEcho(float[] samples, float seconds, float repeat, float amount, float dry = 1)
    {
        // At least one slot, as the loop reads the line even for 0 seconds.
        var line = new float[Math.Max(1, (int)(seconds * Pcm.Rate))];
        var dull = 0f;
        for (int i = 0, at = 0; i < samples.Length; i++)
        {
            // A low-pass inside the feedback, so each repeat is duller than the last. Echoes end
            // with the array; room for them must already be there.
            dull += 0.45f * (line[at] - dull);
            line[at] = samples[i] + dull * repeat;
            samples[i] = samples[i] * dry + dull * amount;
            if (++at == line.Length) at = 0;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void RemoveRumble(float[] samples, float below)
    {
        // Share of the way to each sample that the low-pass moves; 0 Hz gives 0 and changes
        // nothing.
        var follow = 1 - MathF.Exp(-MathF.Tau * below / Pcm.Rate);
        var low = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            low += follow * (samples[i] - low);
            samples[i] -= low;
        }
    }

    /// <summary>Straight up to 0.62, then bends so that nothing passes 0.89 (-1 dB).</summary>
    public static float Limit(float sample)
    {
        const float straight = 0.62f;
        const float bend = 0.27f;
        var size = MathF.Abs(sample);
        // Both pieces meet at 0.62 with the same slope, so there is no kink; 1 becomes about 0.86.
        return size <= straight
            ? sample
            : MathF.CopySign(straight + bend * MathF.Tanh((size - straight) / bend), sample);
    }

    /// <summary>
    /// 0 dB gives 1, -20 dB gives 0.1.
    /// </summary>
    public static float Gain(float decibels) => MathF.Pow(10, decibels / 20);
}
