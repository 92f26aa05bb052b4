using System.Text.Json;

namespace Ostrel.Engine.Audio;

/// <summary>One of the sounds that are piled up in a patch.</summary>
internal sealed class Layer
{
    public Layer(JsonElement json)
    {
        foreach (var setting in json.EnumerateObject())
        {
            var value = setting.Value;
            switch (setting.Name)
            {
                case "wave": Wave = value.GetString()!; break;
                case "play": Play = value.GetString(); break;
                case "step": Step = value.GetSingle(); break;
                case "at": At = value.ValueKind == JsonValueKind.Array ? value.Numbers() : [value.GetSingle()]; break;
                case "env": Envelope = value.Numbers(); break;
                case "vibrato": Vibrato = value.Numbers(); break;
                case "pitch": Pitch = new Sweep(value, isPitch: true); break;
                case "vol": Volume = new Sweep(value, isPitch: false); break;
                case "depth": Depth = new Sweep(value, isPitch: false); break;
                case "low": Low = new Sweep(value, isPitch: true); break;
                case "high": High = new Sweep(value, isPitch: true); break;
                case "band": Band = new Sweep(value, isPitch: true); break;
                case "q": Resonance = value.GetSingle(); break;
                case "ratio": Ratio = value.GetSingle(); break;
                case "voices": Voices = value.GetInt32(); break;
                case "detune": Detune = value.GetSingle(); break;
                case "drive": Drive = value.GetSingle(); break;
                case "damp": Damp = value.GetSingle(); break;
                case "scatter": Scatter = value.GetSingle(); break;
                case "width": Width = value.GetSingle(); break;
                default: throw new FormatException($"Unknown layer setting \"{setting.Name}\".");
            }
        }
    }

    public string Wave { get; } = "sine";

    /// <summary>Notes in a row, one each <see cref="Step"/> seconds.</summary>
    public string? Play { get; }

    public float Step { get; } = 0.1f;

    /// <summary>When the layer starts; several times play it several times.</summary>
    public float[] At { get; } = [0];

    /// <summary>Rise, hold, fall in seconds for what is hit; rise, sink, rest, release for what is held.</summary>
    public float[] Envelope { get; } = [0.002f, 0, 0.3f];

    /// <summary>Times a second, semitones, seconds until it starts.</summary>
    public float[] Vibrato { get; } = [0, 0, 0];

    public Sweep Pitch { get; } = new(1, timesTheNote: true);

    public Sweep Volume { get; } = new(1);

    public Sweep Depth { get; } = new(1);

    public Sweep? Low { get; }

    public Sweep? High { get; }

    public Sweep? Band { get; }

    public float Resonance { get; } = 0.7f;

    public float Ratio { get; } = 1;

    public int Voices { get; } = 1;

    /// <summary>Cents between the outermost voices and the middle.</summary>
    public float Detune { get; } = 8;

    public float Drive { get; }

    /// <summary>How soon the overtones die.</summary>
    public float Damp { get; } = 1;

    /// <summary>Semitones by which repeated hits differ.</summary>
    public float Scatter { get; }

    public float Width { get; } = 0.5f;

    public bool IsHeld => Envelope.Length == 4;

    /// <summary>How long the layer sounds when its note is held for so long.</summary>
    public float Life(float held) => IsHeld ? held + Envelope[3] : Envelope.Sum();
}

internal static class SoundJson
{
    public static readonly JsonDocumentOptions Options = new()
    {
        CommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
    };

    public static float[] Numbers(this JsonElement json) => [.. json.EnumerateArray().Select(value => value.GetSingle())];
}
