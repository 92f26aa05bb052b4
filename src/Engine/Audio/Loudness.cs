using System.Runtime.CompilerServices;

namespace Ostrel.Engine.Audio;

/// <summary>Loudness as the ear weighs it (the K curve of ITU-R BS.1770), in dB.</summary>
internal static class Loudness
{
    /// <summary>The loudest fifth of a second: how strong an effect feels.</summary>
    public static float Loudest(float[] samples)
    {
        const int hop = Pcm.Rate / 100;
        const int window = 20;
        var energy = Energy(samples, hop);
        double best = 0, sum = 0;
        for (var i = 0; i < energy.Length; i++)
        {
            sum += energy[i];
            if (i >= window) sum -= energy[i - window];
            best = Math.Max(best, sum);
        }

        return Decibels(best / (hop * window));
    }

    /// <summary>The loudness of a whole piece; silence and very quiet places do not count.</summary>
    public static float Whole(float[] left, float[]? right = null)
    {
        const int hop = Pcm.Rate / 5;
        var energy = Energy(left, hop);
        if (right is not null)
        {
            var other = Energy(right, hop);
            for (var i = 0; i < energy.Length; i++) energy[i] += other[i];
        }

        var heard = energy.Select(sum => sum / hop).Where(power => Decibels(power) > -70).DefaultIfEmpty(0).ToArray();
        var gate = Decibels(heard.Average()) - 10;
        return Decibels(heard.Where(power => Decibels(power) >= gate).DefaultIfEmpty(0).Average());
    }

    private static float Decibels(double power) => (float)(10 * Math.Log10(Math.Max(power, 1e-12)) - 0.691);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static double[] Energy(float[] samples, int hop)
    {
        var sums = new double[samples.Length / hop + 1];
        double shelf1 = 0, shelf2 = 0, high1 = 0, high2 = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            // A shelf of +4 dB above 2 kHz, then nothing below 38 Hz.
            var held = samples[i] + 1e-12 + 1.6636551132560202 * shelf1 - 0.7125954280732254 * shelf2;
            var heard = 1.5308412300503478 * held - 2.6509799951547297 * shelf1 + 1.169079079921587 * shelf2;
            (shelf2, shelf1) = (shelf1, held);
            held = heard + 1.9891696736297957 * high1 - 0.9891990357870394 * high2;
            heard = held - 2 * high1 + high2;
            (high2, high1) = (high1, held);
            sums[i / hop] += heard * heard;
        }

        return sums;
    }
}
