using Raylib_cs;

namespace Ostrel.Engine.Audio;

/// <summary>One playing of a clip.</summary>
public sealed class Voice
{
    /// <summary>How far a pan of 1 is from the middle, for a device that goes from 0 (right) to 1 (left).</summary>
    private const float PanToDevice = 0.35f;

    private readonly AudioClip clip;
    private readonly float pan;
    private readonly long asked = Environment.TickCount64;
    private Sound? sound;
    private Music? music;
    private float volume;
    private bool isPaused;

    internal Voice(AudioClip clip, float volume, float pan)
    {
        this.clip = clip;
        this.volume = volume;
        this.pan = pan;
    }

    public bool HasEnded { get; private set; }

    public float Volume
    {
        get => volume;
        set
        {
            volume = Math.Clamp(value, 0, 1);
            if (sound is { } effect) Raylib.SetSoundVolume(effect, volume * Balance(pan));
            if (music is { } stream) Raylib.SetMusicVolume(stream, volume);
        }
    }

    public void Pause()
    {
        isPaused = true;
        if (sound is { } effect) Raylib.PauseSound(effect);
        if (music is { } stream) Raylib.PauseMusicStream(stream);
    }

    public void Resume()
    {
        isPaused = false;
        if (sound is { } effect) Raylib.ResumeSound(effect);
        if (music is { } stream) Raylib.ResumeMusicStream(stream);
    }

    public void Stop()
    {
        if (HasEnded) return;
        HasEnded = true;
        if (sound is { } effect) Raylib.StopSound(effect);
        if (music is { } stream)
        {
            clip.Leave(Raylib.GetMusicTimePlayed(stream), Raylib.GetMusicTimeLength(stream));
            Raylib.UnloadMusicStream(stream);
        }

        (sound, music) = (null, null);
    }

    /// <summary>How loud each ear hears what is played at full volume.</summary>
    internal static (float Left, float Right) Ears(float pan) => (Balance(pan) * Ear(DevicePan(pan)), Balance(pan) * Ear(1 - DevicePan(pan)));

    /// <summary>Once a frame: starts what has been rendered, feeds music, notices the end.</summary>
    internal void Update()
    {
        if (HasEnded || isPaused) return;
        if (music is { } stream)
        {
            Raylib.UpdateMusicStream(stream);
        }
        else if (sound is { } effect)
        {
            HasEnded = !Raylib.IsSoundPlaying(effect);
        }
        else if (clip.Files.IsCompleted)
        {
            Start();
        }
    }

    private static float DevicePan(float pan) => 0.5f - pan * PanToDevice;

    /// <summary>The device makes the near ear louder; here it hears what it would from the middle, and crowds are not cut off.</summary>
    private static float Balance(float pan) => Ear(0.5f) / Ear(0.5f + MathF.Abs(pan) * PanToDevice);

    /// <summary>What the device gives to an ear.</summary>
    private static float Ear(float share) => 0.5f * share * (3 - share * share);

    private void Start()
    {
        // An effect that comes too late is worse than none.
        const int latest = 250;
        var isLate = !clip.IsMusic && Environment.TickCount64 - asked > latest;
        if (isLate || !clip.Files.IsCompletedSuccessfully || clip.Files.Result.Length == 0)
        {
            HasEnded = true;
            return;
        }

        if (clip.Loops)
        {
            var stream = Raylib.LoadMusicStream(clip.Files.Result[0]);
            music = stream;
            Raylib.PlayMusicStream(stream);
            if (clip.Entry > 0) Raylib.SeekMusicStream(stream, clip.Entry);
        }
        else
        {
            var effect = clip.NextSound();
            sound = effect;
            Raylib.SetSoundPan(effect, DevicePan(pan));
            Raylib.PlaySound(effect);
        }

        Volume = volume;
    }
}
