using Ostrel.Engine.Audio;

namespace Ostrel.Frame.Resources;

/// <summary>One voice of music and ten of effects. What is asked for by name comes from the sound table; unknown names are silent.</summary>
public interface ISoundManager
{
    float MusicVolume { get; set; }

    /// <summary>Loads the sound table again; the old one serves until then.</summary>
    IEnumerator<Wait> LoadSoundDef();

    void Init(string path, IResourceManager resManager);

    /// <param name="clip">The effect.</param>
    /// <param name="pan">Where it is heard, from -1 (left) to 1 (right).</param>
    void PlaySfx(AudioClip clip, float pan = 0);

    /// <summary>One of the variants "name1", "name2" …, or the effect of that very name.</summary>
    void PlaySfx(string name);

    void StopSfx();

    /// <summary>Stops the delayed effect with a clip of that name.</summary>
    void StopSfx(string name, bool useFade);

    void PlayDelayedSfx(AudioClip clip, float delay);

    /// <summary>Whether a delayed effect with a clip of that name is still to be heard.</summary>
    bool IsSfxPlaying(string name);

    /// <summary>Effects asked for while muted are never heard.</summary>
    void MuteSfx(bool mute);

    /// <summary>The same piece plays on from where it is.</summary>
    void PlayMusic(string name);

    /// <summary>Lets the piece that plays fade, then plays that one; the same goes on.</summary>
    void ChangeMusic(string name);

    /// <summary>Plays that piece in place of what <see cref="ChangeMusic"/> wants, until the guest is disposed; "" is silence.</summary>
    IDisposable InviteMusic(string name);

    /// <summary>Has a piece rendered that may never have been heard, so that it begins on time.</summary>
    void PrepareMusic(string name);

    void LoadMusicAsync(string clipPath, Action<AudioClip?> onFinished);

    void PlayMusic(AudioClip? clip, float volume);

    void StopMusic(bool useFade, Action? onFinished = null);

    void PauseMusic();

    void UnPauseMusic();

    void MuteMusic(bool mute);

    /// <summary>Remembers the piece that plays for <see cref="PopMusic"/>.</summary>
    void PushMusic();

    void PopMusic();

    bool IsSfxMute();
}
