/*
 * Renders one layer of a patch to samples. Render picks a generator by the name of the wave, then
 * filters, shapes with the envelope, distorts and finally scales to the layer's volume, all in the
 * same array. Pitch, cutoff and envelope are mostly read once per block of 16 samples, while
 * phases and filter states run on across the blocks so that no clicks arise. The dice are passed
 * by reference and drawn from in a fixed order, so adding or removing a draw changes the sounds
 * that come after it.
 */
using System.Runtime.CompilerServices;

namespace Ostrel.Engine.Audio;

/// <summary>Turns one layer into samples. Values that move are read once per block.</summary>
internal static class Oscillator
{
    /// <summary>
    /// Sixteen samples are about 0.36 ms, short enough for moving values to change in small steps.
    /// </summary>
    private const int Block = 16;
    private const float Rate = Pcm.Rate;

    /// <summary>
    /// One turn is 4096 entries. Two more are needed because Sine reads the entry after its own,
    /// and a tiny negative phase can round up to a place of exactly 4096.
    /// </summary>
    private static readonly float[] Sines = [.. Enumerable.Range(0, 4098).Select(i => MathF.Sin(i * MathF.Tau / 4096))];

    /// <summary>
    /// Falls from 1 to exactly 0 along an exponential curve: halfway it is already at about 0.043.
    /// The extra entries serve the interpolation in Fall.
    /// </summary>
    private static readonly float[] Falls =
    [
        .. Enumerable.Range(0, 1026)
            .Select(i => (MathF.Exp(-6.2f * MathF.Min(1, i / 1024f)) - MathF.Exp(-6.2f)) / (1 - MathF.Exp(-6.2f))),
    ];

    /// <summary>The overtones of things that are struck: times the pitch, strength.</summary>
    private static readonly Dictionary<string, (float Ratio, float Gain)[]> Bodies = new()
    {
        ["mallet"] = [(1, 1), (3.98f, 0.28f), (9.6f, 0.1f)],
        ["wood"] = [(1, 1), (2.57f, 0.6f), (4.9f, 0.35f), (7.6f, 0.2f)],
        ["bell"] = [(0.5f, 0.35f), (1, 1), (1.19f, 0.4f), (1.5f, 0.3f), (2, 0.7f), (2.66f, 0.3f), (3.01f, 0.25f), (4.17f, 0.2f)],
        ["glass"] = [(1, 1), (2.32f, 0.5f), (4.25f, 0.3f), (6.63f, 0.15f)],
        ["metal"] =
        [
            (1, 0.8f), (1.47f, 1), (2.09f, 0.8f), (2.56f, 0.9f), (3.39f, 0.7f), (4.08f, 0.6f), (5.22f, 0.5f), (6.63f, 0.4f),
            (8.1f, 0.3f),
        ],
        ["skin"] = [(1, 1), (1.59f, 0.6f), (2.14f, 0.45f), (2.3f, 0.3f), (2.65f, 0.3f), (2.92f, 0.2f), (3.5f, 0.15f)],
    };

    private enum Keep
    {
        Low,
        Band,
        High,
    }

    /// <param name="layer">What sounds.</param>
    /// <param name="note">The pitch being played.</param>
    /// <param name="held">How long the note is held.</param>
    /// <param name="tone">Brightness of this take; 1 is as written.</param>
    /// <param name="shift">How far this take is off the written pitch.</param>
    /// <param name="dice">The take's luck.</param>
    public static float[] Render(Layer layer, float note, float held, float tone, float shift, ref Dice dice)
    {
        var life = layer.Life(held);
        // The added sample keeps the array from being empty when the life is 0.
        var samples = new float[(int)(life * Rate) + 1];
        // Names that match neither a special wave nor a body go on to Voices, and Cycle rejects
        // the unknown ones.
        if (layer.Wave == "noise") Noise(samples, ref dice);
        else if (layer.Wave == "dust") Dust(layer, note, samples, ref dice);
        else if (layer.Wave == "pluck") Pluck(layer, layer.Pitch.At(0, note, shift), tone, samples, ref dice);
        else if (Bodies.TryGetValue(layer.Wave, out var body)) Struck(layer, note, shift, body, samples, life);
        else Voices(layer, note, shift, samples, ref dice);

        // The filters run one after another, so a layer can have more than one. Only band and low
        // follow the resonance and the brightness of the take.
        if (layer.Band is not null) Filter(samples, layer.Band, note, layer.Resonance, tone, Keep.Band);
        if (layer.Low is not null) Filter(samples, layer.Low, note, layer.Resonance, tone, Keep.Low);
        if (layer.High is not null) Filter(samples, layer.High, note, 0.7f, 1, Keep.High);
        // Shaping comes after the filters, so their ringing is faded too, and before the
        // distortion, so that the drive acts on the envelope's louder and softer stretches.
        Shape(layer, held, samples);
        if (layer.Drive > 0) Signal.Distort(samples, layer.Drive);

        // The volume is the layer's true peak, whatever its wave and filters.
        var peak = 1e-6f;
        foreach (var sample in samples) peak = MathF.Max(peak, MathF.Abs(sample));
        // A peak of 0.25 with a highest volume of 0.5 gives a gain of 2. The floor of 1e-6 avoids
        // dividing by zero for a silent layer.
        var gain = layer.Volume.Max / peak;
        for (var i = 0; i < samples.Length; i++) samples[i] *= gain;
        return samples;
    }

    private static void Noise(float[] samples, ref Dice dice)
    {
        for (var i = 0; i < samples.Length; i++) samples[i] = dice.Signed();
    }

    /// <summary>Random grains; the pitch is how many fall in a second.</summary>
    private static void Dust(Layer layer, float note, float[] samples, ref Dice dice)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            // The first draw decides whether a grain falls and the second how strong it is. A
            // pitch of 441 gives a threshold of 0.01; samples without a grain stay 0.
            if (MathF.Abs(dice.Signed()) < layer.Pitch.At(i / Rate, note) / Rate) samples[i] = dice.Signed();
        }
    }

    private static void Voices(Layer layer, float note, float shift, float[] samples, ref Dice dice)
    {
        for (var voice = 0; voice < layer.Voices; voice++)
        {
            // Spreads the voices evenly from -1 to 1: three of them stand at -1, 0 and 1 times the
            // detune in cents. A single voice is handled apart because it would divide by zero.
            var aside = layer.Voices == 1 ? 0 : voice / (layer.Voices - 1f) * 2 - 1;
            // The first voice starts at phase 0 without a draw; the others start at random places
            // so that they do not move in step.
            var phase = voice == 0 ? 0 : 0.5f + 0.5f * dice.Signed();
            Cycle(layer, note, shift, MathF.Pow(2, aside * layer.Detune / 1200), phase, samples);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Cycle(Layer layer, float note, float shift, float detune, float phase, float[] samples)
    {
        // Checked before the loop because the switch below treats whatever is left over as "fm".
        if (layer.Wave is not ("sine" or "triangle" or "saw" or "square" or "fm"))
        {
            throw new FormatException($"Unknown wave \"{layer.Wave}\".");
        }

        var second = 0f;
        for (var start = 0; start < samples.Length; start += Block)
        {
            var time = start / Rate;
            var pitch = layer.Pitch.At(time, note, shift) * detune;
            if (layer.Vibrato[1] != 0)
            {
                // The vibrato waits for its third number in seconds, then grows for a quarter of a
                // second: with 0.3 it is at half depth at 0.425 s. The depth is in semitones, as
                // 0.0595 is about one semitone up.
                var fadeIn = Math.Clamp((time - layer.Vibrato[2]) * 4, 0, 1);
                pitch *= 1 + layer.Vibrato[1] * 0.0595f * Sine(time * layer.Vibrato[0]) * fadeIn;
            }

            // The step is the part of a cycle per sample, 0.01 for 441 Hz. The cap keeps it below
            // half the sample rate, and below 1, which Next relies on.
            var step = MathF.Min(pitch / Rate, 0.45f);
            var end = Math.Min(samples.Length, start + Block);
            switch (layer.Wave)
            {
                case "sine":
                    for (var i = start; i < end; i++, phase = Next(phase, step)) samples[i] += Sine(phase);
                    break;
                case "triangle":
                    for (var i = start; i < end; i++, phase = Next(phase, step)) samples[i] += 1 - 4 * MathF.Abs(phase - 0.5f);
                    break;
                case "saw":
                    for (var i = start; i < end; i++, phase = Next(phase, step)) samples[i] += 2 * phase - 1 - Edge(phase, step);
                    break;
                case "square":
                    for (var i = start; i < end; i++, phase = Next(phase, step))
                    {
                        // Shifts the phase so that it wraps just where the wave drops at Width;
                        // the second Edge then smooths the drop as the first smooths the rise.
                        var falling = Next(phase, 1 - layer.Width);
                        samples[i] += (phase < layer.Width ? 1 : -1) + Edge(phase, step) - Edge(falling, step);
                    }

                    break;
                default:
                    // The depth is in radians and is turned into cycles, the unit that Sine takes.
                    var depth = layer.Depth.At(time) / MathF.Tau;
                    for (var i = start; i < end; i++, phase = Next(phase, step))
                    {
                        samples[i] += Sine(phase + depth * Sine(second));
                        second += step * layer.Ratio;
                        // Floor rather than Next, because a large ratio can move this phase by
                        // more than one cycle per sample.
                        second -= MathF.Floor(second);
                    }

                    break;
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Struck(
        Layer layer, float note, float shift, (float Ratio, float Gain)[] body, float[] samples, float life)
    {
        foreach (var (ratio, gain) in body)
        {
            var phase = 0f;
            var strength = gain;
            // Higher overtones die sooner. At ratio 1 or below the factor is 1, so only the
            // envelope fades them; ratio 4 with a damp of 1 falls by about exp(-10) over the life.
            var keep = MathF.Exp(-5 / life / Rate * layer.Damp * MathF.Max(0, MathF.Pow(ratio, 0.8f) - 1));
            for (var start = 0; start < samples.Length && strength > 4e-4f; start += Block)
            {
                var step = layer.Pitch.At(start / Rate, note, shift) * ratio / Rate;
                // Stops an overtone at about 18.5 kHz, before it could fold back as a false tone;
                // it stays out for the rest of the note.
                if (step > 0.42f) break;
                var end = Math.Min(samples.Length, start + Block);
                for (var i = start; i < end; i++, phase = Next(phase, step))
                {
                    samples[i] += strength * Sine(phase);
                    strength *= keep;
                }
            }
        }
    }

    /// <summary>A string: one period goes round a delay line and loses its brightness on the way.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Pluck(Layer layer, float pitch, float tone, float[] samples, ref Dice dice)
    {
        var soft = Math.Clamp(0.28f * layer.Damp, 0.02f, 0.5f);
        // The averaging in the loop delays by about soft samples, so that is taken off the period.
        // For 441 Hz and a damp of 1: 100 - 0.28 = 99.72, a line of 99, and 0.72 left for the
        // all-pass. Without that remainder the string would be out of tune.
        var period = Rate / pitch - soft;
        var line = new float[(int)(period - 0.2f)];
        var rest = period - line.Length;
        var allPass = (1 - rest) / (1 + rest);
        // The loss per round that brings the string down by 60 dB in 2.5 s if held, or else in the
        // envelope's third time.
        var loss = MathF.Pow(10, -3 / pitch / (layer.IsHeld ? 2.5f : layer.Envelope[2]));
        var dull = Math.Clamp(0.25f * tone / layer.Damp, 0.05f, 1);
        var smooth = 0f;

        // Twice round, so that the smoothing has no seam.
        for (var pass = 0; pass < 2; pass++)
        {
            for (var i = 0; i < line.Length; i++)
            {
                // A bump over the first 18% and a shallow dip over the rest nearly cancel out:
                // 0.18 - 0.82 * 0.22 is about 0. The noise roughens it.
                smooth += dull * ((i < line.Length * 0.18f ? 1 : -0.22f) + 0.25f * dice.Signed() - smooth);
                line[i] = smooth;
            }
        }

        // The remaining offset is taken off when reading and put back when writing, so it neither
        // reaches the output nor goes through the filters.
        var mean = line.Average();
        float last = 0, allIn = 0, allOut = 0;
        for (int i = 0, at = 0; i < samples.Length; i++)
        {
            var value = line[at] - mean;
            samples[i] = value;
            var filtered = (value * (1 - soft) + last * soft) * loss;
            last = value;
            allOut = allPass * (filtered - allOut) + allIn;
            allIn = filtered;
            line[at] = allOut + mean;
            if (++at == line.Length) at = 0;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Filter(float[] samples, Sweep cut, float note, float resonance, float tone, Keep keep)
    {
        float state1 = 0, state2 = 0;
        var damping = 1 / resonance;
        for (var start = 0; start < samples.Length; start += Block)
        {
            // Kept between about 18 Hz and 19.8 kHz, since the tangent below runs away as the
            // cutoff nears half the sample rate.
            var at = Math.Clamp(cut.At(start / Rate, note) * tone / Rate, 0.0004f, 0.45f);
            var g = MathF.Tan(MathF.PI * at);
            var a1 = 1 / (1 + g * (g + damping));
            var a2 = g * a1;
            var a3 = g * a2;
            var end = Math.Min(samples.Length, start + Block);
            for (var i = start; i < end; i++)
            {
                var rest = samples[i] - state2;
                var band = a1 * state1 + a2 * rest;
                var low = state2 + a2 * state1 + a3 * rest;
                state1 = 2 * band - state1;
                state2 = 2 * low - state2;
                // The three outputs add up to the input, so high is what the other two leave.
                // Scaling the band by the damping holds its centre at the input's strength
                // whatever the resonance.
                samples[i] = keep switch
                {
                    Keep.Low => low,
                    Keep.Band => damping * band,
                    _ => samples[i] - damping * band - low,
                };
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Shape(Layer layer, float held, float[] samples)
    {
        var level = Level(layer, held, 0);
        for (var start = 0; start < samples.Length; start += Block)
        {
            var next = Level(layer, held, (start + Block) / Rate);
            var step = (next - level) / Block;
            var end = Math.Min(samples.Length, start + Block);
            for (var i = start; i < end; i++, level += step) samples[i] *= level;
            // Takes the exact value again, so that rounding errors in the added steps do not pile
            // up from block to block.
            level = next;
        }
    }

    private static float Level(Layer layer, float held, float time)
    {
        // For a held layer the numbers are attack, time to sink, level to stay at, and release;
        // otherwise attack, time at full level, and time to fall. An attack of 0 skips the
        // division below, because time is not less than 0.
        var envelope = layer.Envelope;
        var volume = layer.Volume.At(time);
        if (time < envelope[0]) return volume * time / envelope[0] * Release();
        if (layer.IsHeld)
        {
            var sinking = Fall(MathF.Min(1, (time - envelope[0]) / MathF.Max(envelope[1], 0.001f)));
            return volume * (envelope[2] + (1 - envelope[2]) * sinking) * Release();
        }

        // A string falls by itself; only its end is cut softly.
        return layer.Wave == "pluck"
            ? volume * MathF.Min(1, (envelope.Sum() - time) * 20)
            : volume * Fall(MathF.Max(0, (time - envelope[0] - envelope[1]) / envelope[2]));

        // Multiplies into the attack as well, so a note let go before its attack is over fades
        // from where it stands.
        float Release() => layer.IsHeld && time > held ? Fall((time - held) / envelope[3]) : 1;
    }

    /// <summary>
    /// Takes off one cycle at most, so phase and step must each lie below 1.
    /// </summary>
    private static float Next(float phase, float step)
    {
        phase += step;
        return phase >= 1 ? phase - 1 : phase;
    }

    /// <summary>
    /// Takes a phase in cycles, of any size or sign, which the "fm" wave needs.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Sine(float phase)
    {
        var place = (phase - MathF.Floor(phase)) * 4096;
        var i = (int)place;
        return Sines[i] + (Sines[i + 1] - Sines[i]) * (place - i);
    }

    private static float Fall(float way)
    {
        if (way >= 1) return 0;
        var place = way * 1024;
        var i = (int)place;
        return Falls[i] + (Falls[i + 1] - Falls[i]) * (place - i);
    }

    /// <summary>Softens the step of a saw or square wave, so that it does not fold back as false tones.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Edge(float phase, float step)
    {
        // Just after the wrap this runs from -1 to 0, and just before it the lower branch runs
        // from 0 to 1. Subtracted from the saw, it makes the jump pass through 0 instead of
        // leaping from 1 to -1.
        if (phase < step)
        {
            phase /= step;
            return phase + phase - phase * phase - 1;
        }

        if (phase <= 1 - step) return 0;
        phase = (phase - 1) / step;
        return phase * phase + phase + phase + 1;
    }
}
