namespace Ostrel.Engine.Audio;

/// <summary>Names of notes and the pitches they stand for.</summary>
internal static class Tone
{
    /// <summary>The pitch of a note number; 69 is A4 with 440 Hz.</summary>
    public static float Hertz(float note) => 440 * MathF.Pow(2, (note - 69) / 12);

    /// <summary>"A4" is 69, "C4" (middle C) 60.</summary>
    public static int Number(string name)
    {
        var pitchClass = PitchClass(name, out var used);
        return int.TryParse(name.AsSpan(used), out var octave)
            ? pitchClass + 12 * (octave + 1)
            : throw new FormatException($"\"{name}\" needs an octave, like A4.");
    }

    /// <summary>The step within the octave (C = 0) and how many letters named it.</summary>
    public static int PitchClass(string name, out int used)
    {
        var pitchClass = name.Length == 0 ? -1 : "C D EF G A B".IndexOf(char.ToUpperInvariant(name[0]));
        if (pitchClass < 0 || name[0] == ' ') throw new FormatException($"\"{name}\" is not a note.");
        for (used = 1; used < name.Length && name[used] is '#' or 'b'; used++) pitchClass += name[used] == '#' ? 1 : -1;
        return pitchClass;
    }
}
