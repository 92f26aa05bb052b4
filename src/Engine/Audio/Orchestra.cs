/*
 * Renders a whole score into one stereo buffer. Play takes the parts in turn: Perform mixes a
 * part's notes onto the shared stage, then Seat measures that stage and adds it to the left,
 * right, room and echo sums. The echo comes before the room because it also feeds the room, and
 * both come before the final loudness is measured. A looping piece gets a buffer of exactly its
 * own length, so what rings past the end is wrapped to the start; a jingle gets extra time and is
 * trimmed instead.
 */
namespace Ostrel.Engine.Audio;

/// <summary>Plays a score with its instruments into finished sound. A piece that is not a jingle loops without a seam.</summary>
public sealed class Orchestra
{
    private readonly Score score;
    private readonly Func<string, Patch> instrument;

    /// <summary>One part plays at a time: a piece of two minutes takes 20 MB for each of these.</summary>
    private readonly float[] stage;
    private readonly float[] left;
    private readonly float[] right;
    private readonly float[] room;
    private readonly float[] echo;

    private Orchestra(Score score, Func<string, Patch> instrument)
    {
        const float RingOut = 4;
        this.score = score;
        this.instrument = instrument;
        // Sixteen beats at tempo 120 last 8 s, so a loop gets 352800 frames; a jingle gets 4 s
        // more for its last notes to die away.
        var frames = (int)Math.Round(score.Seconds(score.Length) * Pcm.Rate) + (score.Once ? (int)(RingOut * Pcm.Rate) : 0);
        stage = new float[frames];
        left = new float[frames];
        right = new float[frames];
        room = new float[frames];
        // Stays empty when no part sends to the echo; AddEcho takes the zero length as its sign to
        // do nothing.
        echo = score.Parts.Any(part => part.Echo > 0) ? new float[frames] : [];
    }

    private bool Loops => !score.Once;

    /// <param name="score">The piece.</param>
    /// <param name="instrument">Finds the patch of a voice by its name.</param>
    public static Pcm Play(Score score, Func<string, Patch> instrument) => new Orchestra(score, instrument).Play();

    private Pcm Play()
    {
        foreach (var part in score.Parts)
        {
            Perform(part);
            Seat(part);
        }

        AddEcho();
        AddRoom();
        AsIfPlayingAlready(left, static samples => Signal.RemoveRumble(samples, 25));
        AsIfPlayingAlready(right, static samples => Signal.RemoveRumble(samples, 25));
        var gain = Signal.Gain(score.Level - Loudness.Whole(left, right));
        for (var i = 0; i < left.Length; i++)
        {
            left[i] = Signal.Limit(left[i] * gain);
            right[i] = Signal.Limit(right[i] * gain);
        }

        return Loops ? new Pcm(left, right) : CutSilence();
    }

    /// <summary>All notes of one part on an empty stage.</summary>
    private void Perform(Score.Part part)
    {
        var patch = instrument(part.Voice);
        Array.Clear(stage);
        // Notes that agree in pitch, held milliseconds, force and take share one rendered sound.
        // The cache lasts for one part only, because the key does not name the patch.
        var ready = new Dictionary<(int? Pitch, int Milliseconds, int Force, int Take), float[]>();
        foreach (var note in score.Notes)
        {
            if (note.Part != part) continue;
            // Seeding from the note makes timing and loudness the same each time the score is
            // played. The first draw is thrown away, so removing it would shift the two that
            // follow.
            var dice = new Dice((uint)note.Seed + 1);
            dice.Signed();
            var late = (int)((dice.Signed() * 0.004 + note.Strum * part.Strum) * Pcm.Rate);
            // An early draw on the first beat would give a negative position, hence the floor at
            // 0.
            var at = Math.Max(0, (int)Math.Round(score.Seconds(note.Beat) * Pcm.Rate) + late);
            var decibels = note.Decibels + dice.Signed() * 0.8f;
            var held = (float)note.Beats * score.BeatSeconds * part.Gate;
            // With a flat loud curve, "!" on the first beat gives 4.5 dB and the hard sound, but
            // between beats only 2.3 dB and the middle one.
            var force = note.Decibels > 2.4f ? 2 : note.Decibels < -4.5f ? 0 : 1;
            var take = held > 0.5f ? 0 : note.Seed % (note.Pitch is null ? 4 : 2);

            var key = (note.Pitch, (int)(held * 1000), force, take);
            if (!ready.TryGetValue(key, out var sound))
            {
                // Seeded from take and pitch, not from the note, so a shared sound does not depend
                // on which note asked for it first.
                var luck = new Dice((uint)(take * 977 + (note.Pitch ?? -1) + 5));
                var pitch = note.Pitch is { } number ? Tone.Hertz(number) : patch.Pitch;
                var tone = force switch { 0 => 0.7f, 1 => 1, _ => 1.35f };
                ready[key] = sound = patch.Play(pitch, held, tone, shift: 1, jitter: 0, ref luck);
            }

            Put(sound, at, Signal.Gain(decibels));
        }
    }

    /// <summary>What rings past the end of a loop sounds at its start.</summary>
    private void Put(float[] sound, int at, float gain)
    {
        if (Loops) at %= stage.Length;
        Signal.Mix(sound, stage, at, gain);
        // With a stage of 100, a start at 90 and a sound of 250, the pieces begin at samples 0,
        // 10, 110 and 210 of the sound.
        for (var done = stage.Length - at; Loops && done < sound.Length; done += stage.Length)
        {
            Signal.Mix(sound.AsSpan(done), stage, 0, gain);
        }
    }

    private void Seat(Score.Part part)
    {
        const float Centre = 1.414f;
        // The part's own loudness is subtracted, so a volume of 0 lands at -20 dB however loud its
        // patch is.
        var level = Signal.Gain(part.Volume - 20 - Loudness.Whole(stage));
        // Pan -1 gives angle 0 and only the left side; pan 0 gives 45 degrees, where 0.707 times
        // Centre leaves both sides at about 1.
        var angle = (part.Pan + 1) * MathF.PI / 4;
        Signal.Mix(stage, left, 0, level * MathF.Cos(angle) * Centre);
        Signal.Mix(stage, right, 0, level * MathF.Sin(angle) * Centre);
        Signal.Mix(stage, room, 0, level * part.Room);
        if (part.Echo > 0) Signal.Mix(stage, echo, 0, level * part.Echo);
        if (part.Wide <= 0) return;

        // A late, softer copy on the other side.
        const int late = Pcm.Rate * 17 / 1000;
        var far = part.Pan > 0 ? left : right;
        Signal.Mix(stage, far, late, level * part.Wide);
        if (Loops) Signal.Mix(stage.AsSpan(stage.Length - late), far, 0, level * part.Wide);
    }

    private void AddEcho()
    {
        if (echo.Length == 0) return;
        // With dry at 0 only the repeats come back, since Seat has already put the direct sound
        // into left and right.
        AsIfPlayingAlready(
            echo,
            samples => Signal.AddEcho(samples, score.Echo[0] * score.BeatSeconds, score.Echo[1], amount: 1, dry: 0));
        Signal.Mix(echo, left, 0, 1);
        Signal.Mix(echo, right, 0, 1);
        Signal.Mix(echo, room, 0, 0.4f);
    }

    private void AddRoom()
    {
        var space = new Room(score.RoomSize);
        if (Loops)
        {
            // The room still rings from the end of the loop.
            var lead = Math.Min(room.Length, (int)(Room.Seconds(score.RoomSize) * Pcm.Rate));
            // The outputs are thrown away; the run only fills the delay lines of the same Room
            // that plays the loop next.
            space.Add(room.AsSpan(room.Length - lead), new float[lead], new float[lead]);
        }

        space.Add(room, left, right);
    }

    /// <summary>Runs an effect that remembers what came before, as if the loop had been round once.</summary>
    private void AsIfPlayingAlready(float[] samples, Action<float[]> effect)
    {
        if (!Loops)
        {
            effect(samples);
            return;
        }

        // The end of the loop, and how it rings on in silence.
        var end = Math.Min(samples.Length, 4 * Pcm.Rate);
        // The first half holds the end of the loop, copied before the effect changes it; the
        // second half is silence that catches the ring. Adding that ring to the start is only
        // right for linear effects.
        var ringing = new float[2 * end];
        samples.AsSpan(samples.Length - end).CopyTo(ringing);
        effect(ringing);
        effect(samples);
        Signal.Mix(ringing.AsSpan(end), samples, 0, 1);
    }

    private Pcm CutSilence()
    {
        var end = left.Length;
        while (end > 1 && MathF.Abs(left[end - 1]) + MathF.Abs(right[end - 1]) < 0.001f) end--;
        var fade = Math.Min(end, 2000);
        // Counts back from the end: the last sample is scaled by 1/fade and the one furthest back
        // by 1.
        for (var i = 1; i <= fade; i++)
        {
            left[end - i] *= i / (float)fade;
            right[end - i] *= i / (float)fade;
        }

        return new Pcm(left[..end], right[..end]);
    }
}
