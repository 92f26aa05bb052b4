using System.Text.Json;

namespace Ostrel.Engine.Audio;

/// <summary>
/// A number that may change over time: <c>3</c> or <c>[[seconds, value], ...]</c>. Values may be notes ("A4") or
/// multiples of the note being played ("2x").
/// </summary>
internal sealed class Sweep
{
    private readonly Point[] points;
    private readonly bool isPitch;

    public Sweep(float value, bool timesTheNote = false)
    {
        points = [new Point(0, value, timesTheNote)];
        isPitch = timesTheNote;
    }

    /// <param name="isPitch">Pitches glide by ratio, other values in a straight line.</param>
    public Sweep(JsonElement json, bool isPitch)
    {
        this.isPitch = isPitch;
        points = json.ValueKind == JsonValueKind.Array
            ? [.. json.EnumerateArray().Select(point => Point.Read(point[0].GetSingle(), point[1]))]
            : [Point.Read(0, json)];
    }

    public float Max => points.Max(point => point.Value);

    /// <param name="seconds">The moment.</param>
    /// <param name="note">The pitch being played, for values that are multiples of it.</param>
    /// <param name="shift">How far this take is off the written pitch, for all others.</param>
    public float At(float seconds, float note = 1, float shift = 1)
    {
        if (seconds <= points[0].Seconds) return points[0].Of(note, shift);
        if (seconds >= points[^1].Seconds) return points[^1].Of(note, shift);
        var next = 1;
        while (points[next].Seconds < seconds) next++;
        var from = points[next - 1].Of(note, shift);
        var to = points[next].Of(note, shift);
        var way = (seconds - points[next - 1].Seconds) / (points[next].Seconds - points[next - 1].Seconds);
        return isPitch ? from * MathF.Pow(to / from, way) : from + (to - from) * way;
    }

    private readonly record struct Point(float Seconds, float Value, bool TimesTheNote)
    {
        public static Point Read(float seconds, JsonElement json)
        {
            if (json.ValueKind == JsonValueKind.Number) return new(seconds, json.GetSingle(), false);
            var text = json.GetString()!;
            return text.EndsWith('x')
                ? new(seconds, float.Parse(text.AsSpan(0, text.Length - 1)), true)
                : new(seconds, Tone.Hertz(Tone.Number(text)), false);
        }

        public float Of(float note, float shift) => Value * (TimesTheNote ? note : shift);
    }
}
