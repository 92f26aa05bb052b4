namespace Ostrel.Engine.Audio;

/// <summary>A place that sounds: one clip of its own, and any number of effects beside it.</summary>
public sealed class AudioSource : Component
{
    private readonly List<Voice> oneShots = [];
    private Voice? voice;
    private DelayedCall? start;
    private float volume = 1;
    private bool mute;

    public AudioClip? Clip { get; set; }

    public bool PlayOnCreated { get; set; }

    public float Volume
    {
        get => volume;
        set
        {
            volume = Math.Clamp(value, 0, 1);
            if (voice is not null) voice.Volume = Heard;
        }
    }

    /// <summary>Goes on playing unheard.</summary>
    public bool Mute
    {
        get => mute;
        set
        {
            mute = value;
            if (voice is not null) voice.Volume = Heard;
            if (mute) StopOneShots();
        }
    }

    /// <summary>Sounds, or is about to.</summary>
    public bool IsPlaying => start is not null || voice is { HasEnded: false };

    private float Heard => mute ? 0 : volume;

    /// <summary>Starts the own clip from its beginning.</summary>
    public void Play()
    {
        StopSounding();
        voice = Clip?.Play(Heard);
    }

    public void PlayDelayed(float seconds)
    {
        StopSounding();
        start = After(seconds, Play);
    }

    /// <summary>Plays an effect over whatever sounds already; it leaves the own clip alone.</summary>
    public void PlayOneShot(AudioClip clip, float volumeScale = 1, float pan = 0)
    {
        if (mute) return;
        oneShots.RemoveAll(static sound => sound.HasEnded);
        oneShots.Add(clip.Play(volume * volumeScale, pan));
    }

    public void Pause() => voice?.Pause();

    public void Resume() => voice?.Resume();

    /// <summary>Silences the own clip and all effects.</summary>
    public void Stop()
    {
        StopSounding();
        StopOneShots();
    }

    protected override void OnCreated()
    {
        if (PlayOnCreated) Play();
    }

    protected override void OnDestroyed() => Stop();

    private void StopOneShots()
    {
        foreach (var sound in oneShots) sound.Stop();
        oneShots.Clear();
    }

    private void StopSounding()
    {
        start?.Cancel();
        voice?.Stop();
        (start, voice) = (null, null);
    }
}
