using System.Runtime.InteropServices;
using Ostrel.Engine.Audio;

namespace Ostrel.Bench;

/// <summary>Many sounds as one, the way the sound device adds them up, and what can still be told apart in it.</summary>
internal sealed class Mixdown
{
    /// <summary>Loudness is compared in steps of ten milliseconds.</summary>
    private const int Hop = Pcm.Rate / 100;

    /// <summary>An effect is judged by its loudest tenth of a second.</summary>
    private const int Window = 10;

    /// <summary>The middles of the octaves in which the ear tells sounds apart.</summary>
    private static readonly float[] Octaves = [125, 250, 500, 1000, 2000, 4000, 8000];

    private readonly float[][] ears;

    private Mixdown(int seconds) => ears = [new float[seconds * Pcm.Rate], new float[seconds * Pcm.Rate]];

    /// <summary>Of the highest sample, in dB of full scale.</summary>
    public float Peak { get; private set; }

    /// <summary>What had begun just before that sample.</summary>
    public IEnumerable<string> Loudest { get; private set; } = [];

    /// <summary>How many moments are louder than the device can play.</summary>
    public int Cuts { get; private set; }

    public float Loudness { get; private set; }

    public IReadOnlyList<CrowdedMinute.Standing> Standings { get; private set; } = [];

    /// <summary>Cut off where the device does it.</summary>
    public Pcm Sound => new(Array.ConvertAll(ears[0], Cut), Array.ConvertAll(ears[1], Cut));

    public static Mixdown Of(CrowdedMinute.Played music, IReadOnlyList<CrowdedMinute.Played> effects, int seconds)
    {
        var mix = new Mixdown(seconds);
        var piece = Read(music.Clip.Files.Result[0], channels: 2);
        mix.Add(piece, 0, GainsOf(music), loops: true);

        // Takes follow each other, as in the game.
        var takes = new Dictionary<AudioClip, Take[]>();
        var turns = new Dictionary<AudioClip, int>();
        var heard = new List<(string Name, Take Take, int Hop, float[] Gains)>();
        foreach (var effect in effects)
        {
            if (!takes.TryGetValue(effect.Clip, out var choice)) takes[effect.Clip] = choice = Array.ConvertAll(effect.Clip.Files.Result, static file => new Take(Read(file, channels: 1)[0]));
            if (choice.Length == 0) continue;
            turns[effect.Clip] = turns.GetValueOrDefault(effect.Clip) + 1;
            var sound = (effect.Clip.Name, Take: choice[turns[effect.Clip] % choice.Length], Hop: (int)(effect.Second * Pcm.Rate / Hop), Gains: GainsOf(effect));
            heard.Add(sound);
            mix.Add([sound.Take.Samples, sound.Take.Samples], sound.Hop * Hop, sound.Gains);
        }

        var peak = mix.Measure();
        mix.Loudest = heard.Where(sound => peak - sound.Hop * Hop is >= 0 and < Pcm.Rate / 5).Select(static sound => sound.Name).Distinct();
        var octaves = Array.ConvertAll(mix.ears, EnergyByOctave);
        mix.Standings = heard.ConvertAll(sound => new CrowdedMinute.Standing(sound.Name, sound.Take.StandsOver(octaves, sound.Hop, sound.Gains)));
        return mix;
    }

    private void Add(float[][] sound, int start, float[] gains, bool loops = false)
    {
        for (var ear = 0; ear < ears.Length; ear++)
        {
            var (mix, samples, gain) = (ears[ear], sound[ear], gains[ear]);
            var end = loops ? mix.Length : Math.Min(mix.Length, start + samples.Length);
            for (var i = start; i < end; i++) mix[i] += gain * samples[(i - start) % samples.Length];
        }
    }

    /// <summary>Returns the place of the highest sample.</summary>
    private int Measure()
    {
        // What is cut off twice within a twentieth of a second is heard as one crack.
        const int apart = Pcm.Rate / 20;
        var (highest, at, last) = (0f, 0, -apart);
        for (var i = 0; i < ears[0].Length; i++)
        {
            var height = MathF.Max(MathF.Abs(ears[0][i]), MathF.Abs(ears[1][i]));
            if (height > highest) (highest, at) = (height, i);
            if (height <= 1) continue;
            if (i - last >= apart) Cuts++;
            last = i;
        }

        Peak = 20 * MathF.Log10(highest);
        Loudness = Engine.Audio.Loudness.Whole(ears[0], ears[1]);
        return at;
    }

    private static float[] GainsOf(CrowdedMinute.Played sound)
    {
        var (left, right) = Voice.Ears(sound.Pan);
        return [sound.Volume * left, sound.Volume * right];
    }

    /// <summary>The channels of a file that the game has rendered.</summary>
    private static float[][] Read(string file, int channels)
    {
        const int header = 44;
        var samples = MemoryMarshal.Cast<byte, short>(File.ReadAllBytes(file).AsSpan(header));
        var sound = new float[channels][];
        for (var channel = 0; channel < channels; channel++)
        {
            var one = sound[channel] = new float[samples.Length / channels];
            for (var i = 0; i < one.Length; i++) one[i] = samples[i * channels + channel] / (float)short.MaxValue;
        }

        return sound;
    }

    private static float Cut(float sample) => Math.Clamp(sample, -1, 1);

    /// <summary>The energy of each octave in each hop.</summary>
    private static double[][] EnergyByOctave(float[] samples) => Array.ConvertAll(Octaves, middle =>
    {
        // A band pass as wide as an octave.
        const double q = 1.414;
        var turn = 2 * Math.PI * middle / Pcm.Rate;
        var alpha = Math.Sin(turn) / (2 * q);
        var (gain, back1, back2) = (alpha / (1 + alpha), -2 * Math.Cos(turn) / (1 + alpha), (1 - alpha) / (1 + alpha));
        var sums = new double[samples.Length / Hop + 1];
        double in1 = 0, in2 = 0, out1 = 0, out2 = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            var heard = gain * (samples[i] - in2) - back1 * out1 - back2 * out2 + 1e-20;
            (in2, in1, out2, out1) = (in1, samples[i], out1, heard);
            sums[i / Hop] += heard * heard;
        }

        return sums;
    });

    /// <summary>One rendering of an effect.</summary>
    private sealed class Take
    {
        /// <summary>Octaves that carry less than this share of the strongest do not make a sound.</summary>
        private const double Audible = 0.1;

        private readonly double[] energy;
        private readonly int loudest;

        public Take(float[] samples)
        {
            Samples = samples;
            var octaves = EnergyByOctave(samples);
            loudest = Enumerable.Range(0, Math.Max(1, octaves[0].Length - Window)).MaxBy(hop => octaves.Sum(octave => Sum(octave, hop)));
            energy = Array.ConvertAll(octaves, octave => Sum(octave, loudest));
        }

        public float[] Samples { get; }

        /// <summary>The rest is what the mix has besides it; the better ear and the best octave count.</summary>
        public float StandsOver(double[][][] mix, int hop, float[] gains)
        {
            var best = double.MinValue;
            for (var octave = 0; octave < energy.Length; octave++)
            {
                if (energy[octave] < Audible * energy.Max()) continue;
                for (var ear = 0; ear < gains.Length; ear++)
                {
                    var own = energy[octave] * gains[ear] * gains[ear];
                    var rest = Math.Max(Sum(mix[ear][octave], hop + loudest) - own, own / 1000);
                    best = Math.Max(best, own / rest);
                }
            }

            return (float)(10 * Math.Log10(best));
        }

        private static double Sum(double[] hops, int start)
        {
            var sum = 0.0;
            for (var hop = start; hop < Math.Min(start + Window, hops.Length); hop++) sum += hops[hop];
            return sum;
        }
    }
}
