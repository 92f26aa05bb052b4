/*
 * Reads a patch from JSON and plays it in one of two ways. Render makes a finished mono effect: it
 * calls Play, then adds drive, echo and room and lets Finish set loudness and ends. An instrument
 * uses Play alone, with pitch, length and dice from the caller. Oscillator renders each note of
 * each layer, and Play only places and sums the results. One set of dice runs through a whole
 * play, so the order of the draws decides how a take sounds.
 */
using System.Text.Json;

namespace Ostrel.Engine.Audio;

/// <summary>An effect or an instrument, written as layers of simple sounds.</summary>
public sealed class Patch
{
    private readonly List<Layer> layers = [];
    private readonly float level = -18;
    private readonly float drive;
    /// <summary>
    /// Seconds between repeats, strength of the repeat, and amount. The room below holds size and
    /// amount. An amount of 0 turns either off.
    /// </summary>
    private readonly float[] echo = [0, 0, 0];
    private readonly float[] room = [0, 0];
    private readonly float varyPitch;
    private readonly float varyTone;
    private readonly float varyTime;

    private Patch(JsonElement json)
    {
        foreach (var setting in json.EnumerateObject())
        {
            var value = setting.Value;
            switch (setting.Name)
            {
                case "about": break;
                case "level": level = value.GetSingle(); break;
                case "note": Pitch = Tone.Hertz(Tone.Number(value.GetString()!)); break;
                case "drive": drive = value.GetSingle(); break;
                case "echo": echo = value.Numbers(); break;
                case "room": room = value.Numbers(); break;
                // The spread builds the layers at once, while the JSON document that Parse
                // disposes of is still open.
                case "layers": layers = [.. value.EnumerateArray().Select(layer => new Layer(layer))]; break;
                case "vary":
                    foreach (var variation in value.EnumerateObject())
                    {
                        switch (variation.Name)
                        {
                            case "takes": Takes = variation.Value.GetInt32(); break;
                            case "pitch": varyPitch = variation.Value.GetSingle(); break;
                            case "tone": varyTone = variation.Value.GetSingle(); break;
                            case "time": varyTime = variation.Value.GetSingle(); break;
                            default: throw new FormatException($"Unknown variation \"{variation.Name}\".");
                        }
                    }

                    break;
                default: throw new FormatException($"Unknown patch setting \"{setting.Name}\".");
            }
        }
    }

    /// <summary>How many versions of the effect there are, so that repeated sounds do not tire.</summary>
    public int Takes { get; } = 1;

    /// <summary>The pitch that the patch is written in.</summary>
    internal float Pitch { get; } = 440;

    public static Patch Parse(string text)
    {
        using var document = JsonDocument.Parse(text, SoundJson.Options);
        return new Patch(document.RootElement);
    }

    /// <summary>One play of an effect. Takes differ a little in pitch, tone, timing and noise.</summary>
    public Pcm Render(int take = 0)
    {
        // The seed depends on the take alone, so a take sounds the same each time. Take 0 keeps
        // the written pitch, tone and timing but still draws for noise and scatter.
        var dice = new Dice((uint)(take * 7919 + 17));
        var shift = take == 0 ? 1 : MathF.Pow(2, dice.Signed() * varyPitch / 12);
        var tone = take == 0 ? 1 : 1 + dice.Signed() * varyTone;
        var dry = Play(Pitch * shift, 0.2f, tone, shift, take == 0 ? 0 : varyTime, ref dice);

        var (echoSeconds, echoRepeat, echoAmount) = (echo[0], echo[1], echo[2]);
        var (roomSize, roomAmount) = (room[0], room[1]);
        // Room for the ringing: an echo of 0.25 s adds 1.5 s, and a room of size 0.5 adds 1.3 s.
        var tail = (roomAmount > 0 ? Room.Seconds(roomSize) : 0) + (echoAmount > 0 ? echoSeconds * 6 : 0);
        var mix = new float[dry.Length + (int)(tail * Pcm.Rate)];
        dry.CopyTo(mix, 0);
        // Distorting before the echo and room lets them repeat the distorted sound instead of
        // being crushed together with it.
        if (drive > 0) Signal.Distort(mix, drive);
        if (echoAmount > 0) Signal.AddEcho(mix, echoSeconds, echoRepeat, echoAmount);
        if (roomAmount > 0)
        {
            // The room rings into its own buffer so that its amount can be set when mixing. The
            // right side is dropped because effects are mono.
            var ringing = new float[mix.Length];
            new Room(roomSize).Add(mix, ringing, new float[mix.Length]);
            Signal.Mix(ringing, mix, 0, roomAmount);
        }

        Signal.RemoveRumble(mix, 28);
        return new Pcm(Finish(mix));
    }

    /// <summary>All layers for one note, without echo and room: what an instrument plays.</summary>
    internal float[] Play(float pitch, float held, float tone, float shift, float jitter, ref Dice dice)
    {
        var parts = new List<(int At, float[] Samples)>();
        foreach (var layer in layers)
        {
            foreach (var at in layer.At)
            {
                // A layer that starts at 0 is not jittered, so the effect still begins at once.
                // Melody layers take neither the jitter nor the pitch and length of the note.
                if (layer.Play is null) Add(layer, at + (at > 0 ? jitter * dice.Signed() : 0), pitch, held, ref dice);
                else AddMelody(layer, layer.Play, at, ref dice);
            }
        }

        // A single sound at the start is handed over as it is, which saves a copy. With no sounds
        // at all, the mix below is one silent sample.
        if (parts is [(0, var only)]) return only;
        var mix = new float[parts.Count == 0 ? 1 : parts.Max(part => part.At + part.Samples.Length)];
        foreach (var (at, samples) in parts) Signal.Mix(samples, mix, at, 1);
        return mix;

        void AddMelody(Layer layer, string melody, float at, ref Dice dice)
        {
            var words = melody.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            for (var i = 0; i < words.Length; i++)
            {
                if (words[i] is "." or "-") continue;
                // Each "-" directly after a word lengthens it by a step: "A4 - . C5" with steps of
                // 0.1 s holds A4 for 0.2 s and starts C5 at 0.3 s.
                var steps = 1 + words.Skip(i + 1).TakeWhile(word => word == "-").Count();
                foreach (var name in words[i].Split('+'))
                {
                    Add(layer, at + i * layer.Step, Tone.Hertz(Tone.Number(name)) * shift, steps * layer.Step, ref dice);
                }
            }
        }

        void Add(Layer layer, float when, float note, float hold, ref Dice dice)
        {
            // Scatter is in semitones and also softens the note, by up to half. Both draws are
            // made even when it is 0, so they stay in the sequence.
            var off = MathF.Pow(2, layer.Scatter * dice.Signed() / 12);
            var soft = 1 - MathF.Min(0.5f, layer.Scatter * 0.12f) * MathF.Abs(dice.Signed());
            var samples = Oscillator.Render(layer, note * off, hold, tone, shift * off, ref dice);
            for (var i = 0; layer.Scatter > 0 && i < samples.Length; i++) samples[i] *= soft;
            // Jitter can push a start below 0, where there is nowhere to mix it.
            parts.Add(((int)(MathF.Max(0, when) * Pcm.Rate), samples));
        }
    }

    /// <summary>Brings the effect to its loudness, cuts the silence behind it and softens both ends.</summary>
    private float[] Finish(float[] mix)
    {
        // Never lean on the limiter by more than about 2.5 dB.
        var gain = Signal.Gain(level - Loudness.Loudest(mix));
        var peak = mix.Max(MathF.Abs);
        // A peak of 0.5 allows a gain of at most 2.4, even if the loudness asks for more. The 1e-6
        // guards against silence.
        gain = MathF.Min(gain, 1.2f / MathF.Max(peak, 1e-6f));

        var end = mix.Length;
        while (end > 1 && MathF.Abs(mix[end - 1] * gain) < 0.0006f) end--;
        var result = mix[..end];
        // At most 400 samples, about 9 ms, and at least 1, since a very short sound would
        // otherwise divide by zero.
        var fade = MathF.Max(1, Math.Min(end / 4, 400));
        for (var i = 0; i < end; i++)
        {
            // The fades come after the limiter, so the first and last samples are exactly 0 and do
            // not click.
            result[i] = Signal.Limit(result[i] * gain) * MathF.Min(1, (end - 1 - i) / fade) * MathF.Min(1, i / 16f);
        }

        return result;
    }
}
