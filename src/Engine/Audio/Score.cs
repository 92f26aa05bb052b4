/*
 * Turns the JSON of a piece into a flat list of notes with times in beats. The constructor reads
 * the settings first, then adds the sections in the order of "play"; AddSection matches each
 * part's bars with the chords, AddBar turns words into notes, and Pitches turns a word into note
 * numbers. Length grows with each section and is the start of the next. Beats become seconds only
 * in Seconds, which also applies the swing.
 */
using System.Text.Json;

namespace Ostrel.Engine.Audio;

/// <summary>A piece of music, read from its text into notes.</summary>
public sealed class Score
{
    private static readonly int[] Major = [0, 2, 4, 5, 7, 9, 11];
    private static readonly int[] Minor = [0, 2, 3, 5, 7, 8, 10];

    /// <summary>
    /// Semitones above the root, keyed by what follows the root's name. The order matters: Step
    /// takes the second, third and fourth entries as the chord's own 3, 5 and 7.
    /// </summary>
    private static readonly Dictionary<string, int[]> ChordTones = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["dim"] = [0, 3, 6],
        ["dim7"] = [0, 3, 6, 9],
        ["m7b5"] = [0, 3, 6, 10],
        ["sus4"] = [0, 5, 7],
        ["sus2"] = [0, 2, 7],
        ["5"] = [0, 7],
        ["add9"] = [0, 4, 7, 14],
        ["7b9"] = [0, 4, 10, 13],
    };

    private readonly List<Part> parts = [];
    private readonly List<Note> notes = [];
    /// <summary>
    /// The pitch classes of the key, 0 to 11. Step uses them to bend notes that the chord leaves
    /// open.
    /// </summary>
    private readonly int[] scale = Major;
    private readonly float tempo = 120;
    private readonly float swing = 0.5f;

    private Score(JsonElement json)
    {
        // Held back until the loop is done, because sections need the parts, key and beats, which
        // may come later in the text.
        var play = "";
        JsonElement sections = default;
        foreach (var setting in json.EnumerateObject())
        {
            var value = setting.Value;
            switch (setting.Name)
            {
                case "about": break;
                case "tempo": tempo = value.GetSingle(); break;
                case "beats": BeatsPerBar = value.GetInt32(); break;
                case "swing": swing = value.GetSingle(); break;
                case "level": Level = value.GetSingle(); break;
                case "room": RoomSize = value.GetSingle(); break;
                case "echo": Echo = value.Numbers(); break;
                case "key": scale = ReadKey(value.GetString()!); break;
                case "parts": parts = [.. value.EnumerateObject().Select(part => new Part(part.Name, part.Value))]; break;
                case "sections": sections = value; break;
                case "once": Once = value.GetBoolean(); break;
                case "play": play = value.GetString()!; break;
                default: throw new FormatException($"Unknown music setting \"{setting.Name}\".");
            }
        }

        // A name that occurs twice is added twice, each time after what is already there.
        foreach (var name in play.Split(' ', StringSplitOptions.RemoveEmptyEntries)) AddSection(name, sections);
    }

    /// <summary>A jingle: it ends instead of going round.</summary>
    public bool Once { get; }

    internal int BeatsPerBar { get; } = 4;

    internal float Level { get; } = -16;

    internal float RoomSize { get; } = 0.5f;

    /// <summary>Beats until it comes back, and how much of it comes back again.</summary>
    internal float[] Echo { get; } = [0.75f, 0.35f];

    internal float BeatSeconds => 60 / tempo;

    /// <summary>The length in beats.</summary>
    internal double Length { get; private set; }

    internal IReadOnlyList<Part> Parts => parts;

    internal IReadOnlyList<Note> Notes => notes;

    /// <summary>How many seconds eight bars of a piece take.</summary>
    internal static float Phrase(JsonElement piece)
    {
        const int bars = 8;
        // Reads the piece without building it, so these defaults must match those of the fields: 8
        // bars of 4 beats at 120 take 16 s.
        var beats = piece.TryGetProperty("beats", out var value) ? value.GetSingle() : 4;
        return bars * beats * 60 / (piece.TryGetProperty("tempo", out value) ? value.GetSingle() : 120);
    }

    public static Score Parse(string text)
    {
        // The document is disposed of on return, so the constructor must have read all it needs by
        // then.
        using var document = JsonDocument.Parse(text, SoundJson.Options);
        return new Score(document.RootElement);
    }

    /// <summary>When a beat falls; with swing the second half of each comes later.</summary>
    internal double Seconds(double beat)
    {
        var whole = Math.Floor(beat);
        var rest = beat - whole;
        // A swing of 0.5 is straight. At two thirds, beat 1.5 falls at 1.667 beats, which is 0.833
        // s at tempo 120. Whole beats do not move, so bars keep their length.
        rest = rest < 0.5 ? rest * 2 * swing : swing + (rest - 0.5) * 2 * (1 - swing);
        return (whole + rest) * BeatSeconds;
    }

    private static int[] ReadKey(string key)
    {
        var words = key.Split(' ');
        var tonic = Tone.PitchClass(words[0], out _);
        var steps = words[^1] == "minor" ? Minor : Major;
        // A tonic of 2 turns the major steps into 2 4 6 7 9 11 1. Adding 12 keeps a negative tonic
        // in range.
        return [.. steps.Select(step => (step + tonic + 12) % 12)];
    }

    /// <summary>The lines of a section, those of the section it is like first.</summary>
    private static Dictionary<string, JsonElement> Lines(string name, JsonElement sections)
    {
        if (!sections.TryGetProperty(name, out var section)) throw new FormatException($"There is no section \"{name}\".");
        // The lines of the other section come first, so that those given here replace them by
        // name.
        var lines = section.TryGetProperty("like", out var like) ? Lines(like.GetString()!, sections) : [];
        foreach (var line in section.EnumerateObject())
        {
            if (line.Name != "like") lines[line.Name] = line.Value;
        }

        return lines;
    }

    /// <summary>The words of each bar; "%" repeats the bar before.</summary>
    private static string[][] Bars(JsonElement line)
    {
        // The entries of an array are joined with bar lines, so each entry may itself hold several
        // bars.
        var text = line.ValueKind == JsonValueKind.Array
            ? string.Join(" | ", line.EnumerateArray().Select(part => part.GetString()))
            : line.GetString()!;
        string[][] bars = [.. text.Split('|').Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries))];
        // Going forwards lets a row of "%" carry the same bar along: "A4 | % | %" is three equal
        // bars.
        for (var i = 1; i < bars.Length; i++)
        {
            if (bars[i] is ["%"]) bars[i] = bars[i - 1];
        }

        return bars;
    }

    private static Chord ReadChord(string name)
    {
        var halves = name.Split('/');
        var root = (Tone.PitchClass(halves[0], out var used) + 12) % 12;
        // PitchClass reports how many characters it used, and the rest names the chord: "Am7/G"
        // looks up "m7". Nothing left means a major chord.
        if (!ChordTones.TryGetValue(halves[0][used..], out var tones)) throw new FormatException($"Unknown chord \"{name}\".");
        // Without a slash the bass is the root.
        return new Chord(root, halves.Length > 1 ? (Tone.PitchClass(halves[1], out _) + 12) % 12 : root, tones);
    }

    private void AddSection(string name, JsonElement sections)
    {
        var lines = Lines(name, sections);
        Chord[][] harmony = [.. Bars(lines["chords"]).Select(bar => bar.Select(ReadChord).ToArray())];
        // The curve runs over the bars of this section, not over seconds: AddBar reads it at bar
        // numbers. Without one, no loudness is added.
        var loud = lines.TryGetValue("loud", out var curve) ? new Sweep(curve, isPitch: false) : new Sweep(0);
        foreach (var (partName, line) in lines)
        {
            if (partName is "chords" or "loud") continue;
            var part = parts.Find(part => part.Name == partName)
                ?? throw new FormatException($"Section {name}: there is no part \"{partName}\".");
            var bars = Bars(line);
            // A part may be shorter than the chords and is repeated: 2 bars fit 8 bars of chords
            // four times, but 3 do not fit.
            if (harmony.Length % bars.Length != 0)
            {
                throw new FormatException(
                    $"Section {name}, {partName}: {bars.Length} bars do not fit the {harmony.Length} bars of the chords.");
            }

            // Lives for one part in one section, so a "-" at the start of a bar still holds notes
            // from the bar before, but not from another section.
            var open = new List<int>();
            for (var bar = 0; bar < harmony.Length; bar++)
            {
                try
                {
                    AddBar(part, bars[bar % bars.Length], bar, harmony[bar], loud, open);
                }
                catch (FormatException error)
                {
                    // Adds the place to the message, with bars counted from 1 as a writer counts
                    // them; the first error is kept inside.
                    throw new FormatException($"Section {name}, {partName}, bar {bar + 1}: {error.Message}", error);
                }
            }
        }

        // Only after all parts are in, because AddBar uses Length as the start of the section.
        Length += harmony.Length * BeatsPerBar;
    }

    /// <summary>The words of a bar share it equally; <paramref name="open"/> are the notes that a "-" goes on holding.</summary>
    private void AddBar(Part part, string[] words, int bar, Chord[] chords, Sweep loud, List<int> open)
    {
        // Eight words in a bar of 4 beats get half a beat each. In an empty bar the loop does not
        // run, and open notes stay open.
        var step = (double)BeatsPerBar / words.Length;
        for (var i = 0; i < words.Length; i++)
        {
            var word = words[i];
            if (word == "-")
            {
                // Notes are immutable records, so each is replaced by a longer copy at the same
                // index.
                foreach (var held in open) notes[held] = notes[held] with { Beats = notes[held].Beats + step };
                continue;
            }

            // Any word but "-" ends what was held, so a "-" after a "." holds nothing.
            open.Clear();
            if (word == ".") continue;
            var beat = i * step;
            // The first beat of a bar gets 1 dB more, other whole beats nothing, and places
            // between beats 1.2 dB less.
            var emphasis = beat == 0 ? 1 : beat % 1 == 0 ? 0 : -1.2f;
            var decibels = loud.At((float)(bar + beat / BeatsPerBar)) + emphasis;
            if (word.EndsWith('!')) decibels += 3.5f;
            if (word.EndsWith('?')) decibels -= 5;
            // The chords share the bar equally: with two in 4 beats, beat 2 gives index 1. The
            // small addition keeps a beat that rounding left just short from picking the chord
            // before.
            var chord = chords[(int)(beat / BeatsPerBar * chords.Length + 1e-6)];
            foreach (var pitch in Pitches(word.TrimEnd('!', '?'), chord, part.Lowest))
            {
                // The index in the list becomes the seed, so putting in a note changes the luck of
                // those after it. The count of open notes is its place in the chord.
                notes.Add(new Note(part, pitch, Length + bar * BeatsPerBar + beat, step, decibels, notes.Count, open.Count));
                open.Add(notes.Count - 1);
            }
        }
    }

    /// <summary>
    /// <c>x</c> a drum; <c>A4</c>, <c>A4+C5</c> notes; <c>1 3 5 8</c> steps above the chord's root; <c>*</c> the whole
    /// chord, <c>*1 *2 *3</c> its notes from the lowest.
    /// </summary>
    private IEnumerable<int?> Pitches(string word, Chord chord, int lowest)
    {
        if (word == "x") return [null];
        var name = word.TrimEnd('\'', ',');
        // Each "'" lifts by an octave and each "," lowers by one, so "A4''" is 24 semitones up.
        var octaves = word[name.Length..].Sum(mark => mark == ',' ? -12 : 12);
        if (name.StartsWith('*'))
        {
            // Each tone is moved into the octave above lowest and then sorted, so the root need
            // not be at the bottom: C major from 55 gives 55, 60, 64.
            int[] voiced = [.. chord.Tones.Select(tone => Place(chord.Root + tone) + octaves).Order()];
            if (name.Length == 1) return voiced.Cast<int?>();
            // Numbers beyond the chord go on an octave higher: with those three tones, "*4" is 55
            // + 12 = 67.
            var index = int.Parse(name.AsSpan(1)) - 1;
            return [voiced[index % voiced.Length] + 12 * (index / voiced.Length)];
        }

        if (char.IsDigit(name[0])) return [Step(int.Parse(name) - 1) + octaves];
        return name.Split('+').Select(note => (int?)(Tone.Number(note) + octaves));

        // Gives a note from lowest to lowest + 11. The second remainder is needed because % keeps
        // the sign of a negative number.
        int Place(int pitchClass) => lowest + ((pitchClass - lowest) % 12 + 12) % 12;

        int Step(int number)
        {
            // The number counts from 0 here, so "8" arrives as 7 and becomes step 0, one octave
            // up.
            var step = number % 7;
            var up = number / 7 * 12;
            // The first step plays the bass, which a slash chord sets apart from its root; the
            // other steps count from the root.
            if (step == 0) return Place(chord.Bass) + up;
            var interval = step switch
            {
                2 => chord.Tones[1],
                4 => chord.Tones.Length > 2 ? chord.Tones[2] : 7,
                6 when chord.Tones.Length > 3 => chord.Tones[3],
                _ => Major[step],
            };
            var isFree = step is 1 or 3 or 5 || (step == 6 && chord.Tones.Length <= 3);
            // Steps that the chord does not fix are lowered to suit the key. Over an E chord in C
            // major, "2" would be F sharp, so the interval drops from 2 to 1 and gives F.
            if (isFree && !scale.Contains((chord.Root + interval) % 12)) interval--;
            return Place(chord.Root) + interval + up;
        }
    }

    /// <summary>
    /// Root and Bass are pitch classes from 0 to 11; Tones are semitones above the root and may go
    /// past 12.
    /// </summary>
    internal sealed record Chord(int Root, int Bass, int[] Tones);

    /// <param name="Part">Who plays.</param>
    /// <param name="Pitch">The note number; null for drums, which have one pitch.</param>
    /// <param name="Beat">When, in beats from the start.</param>
    /// <param name="Beats">How long.</param>
    /// <param name="Decibels">How loud against the part's own loudness.</param>
    /// <param name="Seed">The note's luck.</param>
    /// <param name="Strum">Its place within a chord, from the lowest.</param>
    internal sealed record Note(Part Part, int? Pitch, double Beat, double Beats, float Decibels, int Seed, int Strum);

    /// <summary>One player: an instrument with its loudness and place.</summary>
    internal sealed class Part
    {
        public Part(string name, JsonElement json)
        {
            Name = name;
            foreach (var setting in json.EnumerateObject())
            {
                var value = setting.Value;
                switch (setting.Name)
                {
                    case "voice": Voice = value.GetString()!; break;
                    case "vol": Volume = value.GetSingle(); break;
                    case "pan": Pan = value.GetSingle(); break;
                    case "room": Room = value.GetSingle(); break;
                    case "echo": Echo = value.GetSingle(); break;
                    case "gate": Gate = value.GetSingle(); break;
                    case "wide": Wide = value.GetSingle(); break;
                    case "strum": Strum = value.GetSingle(); break;
                    case "from": Lowest = Tone.Number(value.GetString()!); break;
                    default: throw new FormatException($"Unknown setting \"{setting.Name}\" of part \"{name}\".");
                }
            }
        }

        public string Name { get; }

        /// <summary>
        /// The name by which Orchestra looks up the patch.
        /// </summary>
        public string Voice { get; } = "";

        /// <summary>Measured loudness in dB, so that parts are balanced by number.</summary>
        public float Volume { get; }

        /// <summary>
        /// From -1 on the left to 1 on the right.
        /// </summary>
        public float Pan { get; }

        /// <summary>
        /// How much of the part goes to the room, measured before panning, so it does not change
        /// with Pan.
        /// </summary>
        public float Room { get; } = 0.2f;

        public float Echo { get; }

        /// <summary>How much of its time a note is held.</summary>
        public float Gate { get; } = 0.92f;

        /// <summary>
        /// Seconds between neighbouring notes of a chord: at 0.02 the third note comes 0.04 s after
        /// the first.
        /// </summary>
        public float Strum { get; }

        /// <summary>Makes one player sound like a row of them.</summary>
        public float Wide { get; }

        /// <summary>
        /// The bottom of the octave into which chord tones and roots are placed. Notes written by
        /// name ignore it.
        /// </summary>
        public int Lowest { get; } = 48;
    }
}
