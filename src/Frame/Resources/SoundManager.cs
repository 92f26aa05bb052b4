/*
 * Plays effects by turns on a fixed set of voices, and music on a source of its own. OnCreated
 * makes the music source, Init the voices, and LoadSoundDef brings the table without which names
 * play nothing. PlayMusic(string) finds or loads a clip and hands it to PlayMusic(AudioClip,
 * float), which starts it or, during a fade, leaves it in delayedMusicToStart. ChangeMusic and
 * InviteMusic choose between the section's piece and its guests and change over through FadeTo.
 * They share musicName: a late load or a departing guest changes the music only while its own name
 * stands there.
 */
using Ostrel.Engine.Audio;

namespace Ostrel.Frame.Resources;

public sealed class SoundManager : Component, ISoundManager
{
    public const float MUSIC_FADE_OUT_TIME = 0.35f;
    public const int SFX_AUDIO_SOURCE_CNT = 10;

    private static readonly BaseLog Log = Logging.Get("default");

    private readonly List<(AudioClip Clip, string Name)> musicStack = [];
    /// <summary>
    /// Callbacks of all StopMusic calls that share the running fade; they are called once at its
    /// end.
    /// </summary>
    private readonly List<Action> whenFaded = [];

    /// <summary>When each effect was last begun.</summary>
    private readonly Dictionary<AudioClip, double> started = [];

    /// <summary>What plays in place of the section's music; the latest counts.</summary>
    private readonly List<string> guests = [];
    private AudioSource musicSource = null!;
    private AudioSource[] sfxSources = [];
    private int sfxCounter;
    private bool muteSfx;
    /// <summary>
    /// Null outside a hard pause; during one, the mute state to return to.
    /// </summary>
    private bool? muteBeforePause;
    private bool musicFading;

    /// <summary>What was last asked for by name and not stopped since.</summary>
    private string musicName = "";

    private string sectionMusic = "";
    /// <summary>
    /// Holds one piece only: a later request during the same fade replaces the earlier one.
    /// </summary>
    private DelayedMusic? delayedMusicToStart;
    private IResourceManager resManager = null!;
    private string soundDefPath = "";
    private SoundDef? soundDefs;

    /// <summary>Silences the music, and gives it back as it was.</summary>
    public static HardPause HardPause { get; } = new();

    public float MusicVolume
    {
        get => musicSource.Volume;
        set => musicSource.Volume = value;
    }

    /// <summary>The effect voices take turns.</summary>
    private AudioSource NextSource => sfxSources[sfxCounter++ % SFX_AUDIO_SOURCE_CNT];

    /// <summary>
    /// Can be called again: the old voices are destroyed before new ones are made, and pushed music
    /// is forgotten.
    /// </summary>
    public void Init(string path, IResourceManager resManager)
    {
        (soundDefPath, this.resManager) = (path, resManager);
        foreach (var source in sfxSources) source.DestroyNow();
        sfxSources = [.. Enumerable.Range(0, SFX_AUDIO_SOURCE_CNT).Select(_ => Object.Add<AudioSource>())];
        musicStack.Clear();
    }

    /// <summary>
    /// When the template or its SoundDef is missing, the table loaded before stays in use.
    /// </summary>
    public IEnumerator<Wait> LoadSoundDef() =>
        resManager.LoadTemplate(soundDefPath, template => soundDefs = template?.Get<SoundDef>() ?? soundDefs, localAsync: false);

    public void PlaySfx(AudioClip clip, float pan = 0) => PlaySfx(clip, volume: 1, pan);

    public void PlaySfx(string name)
    {
        if (muteSfx || soundDefs is null || string.IsNullOrEmpty(name)) return;
        // With "hit1", "hit2" and "hit3" in the table, "hit" counts 3 and becomes one of them at
        // random; Next excludes its upper bound, hence the + 1. A count of 1 leaves the name as it
        // is.
        if (soundDefs.GetSfxCount(name) is > 1 and var count) name += Random.Shared.Next(1, count + 1);
        if (soundDefs.GetSfxClipInfo(name) is { Clip: { } clip } sound) PlaySfx(clip, sound.Volume, pan: 0);
    }

    public void StopSfx()
    {
        foreach (var source in sfxSources) Silence(source);
    }

    public void StopSfx(string name, bool useFade)
    {
        if (Array.Find(sfxSources, source => source.Clip?.Name == name) is not { } found) return;
        if (useFade) StartTask(Fade());
        else Silence(found);

        IEnumerator<Wait> Fade()
        {
            var volume = found.Volume;
            foreach (var wait in FadeOut(found)) yield return wait;
            Silence(found);
            // The voice will be used again, so it gets back the volume that the fade took from it.
            found.Volume = volume;
        }
    }

    public void PlayDelayedSfx(AudioClip clip, float delay)
    {
        if (muteSfx) return;
        var source = NextSource;
        source.Clip = clip;
        source.PlayDelayed(delay);
    }

    public bool IsSfxPlaying(string name) => Array.Exists(sfxSources, source => source.IsPlaying && source.Clip?.Name == name);

    public void MuteSfx(bool mute)
    {
        muteSfx = mute;
        foreach (var source in sfxSources) source.Mute = mute;
    }

    /// <summary>
    /// While a guest plays, the new section music is only remembered; it is heard when the last
    /// guest has left.
    /// </summary>
    public void ChangeMusic(string name)
    {
        sectionMusic = name;
        FadeTo(guests.LastOrDefault() ?? name);
    }

    public IDisposable InviteMusic(string name)
    {
        guests.Add(name);
        FadeTo(name);
        return new Undo(() =>
        {
            // The same name may have been invited twice, so just one entry goes, the latest.
            guests.RemoveAt(guests.LastIndexOf(name));

            // A battle that has begun meanwhile plays its own.
            if (musicName == name) FadeTo(guests.LastOrDefault() ?? sectionMusic);
        });
    }

    public void PlayMusic(string name)
    {
        // Noted before the clip is there, so that Play can tell whether something else was asked
        // for while it loaded.
        musicName = name;
        if (string.IsNullOrEmpty(name) || soundDefs?.GetMusicClipInfo(name) is not { } music) return;
        if (music.Clip is { } clip) Play(clip);
        else LoadMusicAsync(music.ClipName, Play);

        void Play(AudioClip? clip)
        {
            // A clip that is already in the source is not begun again, except during a fade: then
            // it has to queue up, or the fade would end in silence.
            if (name == musicName && (clip is null || musicSource.Clip?.Name != clip.Name || musicFading)) PlayMusic(clip, music.Volume);
        }
    }

    public void PrepareMusic(string name) => soundDefs?.GetMusicClip(name)?.Prepare();

    public void LoadMusicAsync(string clipPath, Action<AudioClip?> onFinished) => StartTask(resManager.LoadAsync(clipPath, onFinished));

    public void PlayMusic(AudioClip? clip, float volume)
    {
        if (clip is null) return;
        if (musicFading)
        {
            delayedMusicToStart = new DelayedMusic(clip, volume);
            return;
        }

        musicSource.Clip = clip;
        musicSource.Volume = volume;
        musicSource.Play();
    }

    public void StopMusic(bool useFade, Action? onFinished = null)
    {
        // What was to follow the piece that fades is no longer wanted either.
        (delayedMusicToStart, musicName) = (null, "");
        // Silencing without a fade also ends a running one, as FadeOut stops once the clip is
        // gone.
        if (!useFade || musicSource.Clip is null)
        {
            Silence(musicSource);
            onFinished?.Invoke();
            return;
        }

        if (onFinished is not null) whenFaded.Add(onFinished);
        if (!musicFading) StartTask(Fade());

        IEnumerator<Wait> Fade()
        {
            musicFading = true;
            foreach (var wait in FadeOut(musicSource)) yield return wait;
            // Cleared before the callbacks and the next piece, since PlayMusic would otherwise put
            // that piece back in the queue.
            musicFading = false;
            Silence(musicSource);
            var next = delayedMusicToStart;
            delayedMusicToStart = null;
            // Copied and cleared first, because a callback may itself call StopMusic and add to
            // the list.
            var finished = whenFaded.ToArray();
            whenFaded.Clear();
            foreach (var call in finished) call.Raise();
            if (next is not null) PlayMusic(next.Clip, next.Volume);
        }
    }

    public void PauseMusic()
    {
        Log.Info("Pause music");
        if (musicSource.Clip is not null) musicSource.Pause();
    }

    public void UnPauseMusic()
    {
        Log.Info("UnPause music");
        if (musicSource.Clip is not null) musicSource.Resume();
    }

    public void MuteMusic(bool mute) => musicSource.Mute = mute;

    public void PushMusic()
    {
        if (musicSource.Clip is { } clip) musicStack.Add((clip, musicName));
    }

    /// <summary>
    /// Brings back clip and name together, so that FadeTo and late loads compare with the right
    /// piece. The volume is 1, as the stack holds none.
    /// </summary>
    public void PopMusic()
    {
        if (musicStack.Count == 0) return;
        (var clip, musicName) = musicStack[^1];
        musicStack.RemoveAt(musicStack.Count - 1);
        PlayMusic(clip, 1);
    }

    public bool IsSfxMute() => muteSfx;

    protected override void OnCreated() => musicSource = Object.Add<AudioSource>();

    protected override void OnUpdate()
    {
        // Acts only when the pause begins or ends. Music that was not muted goes from (null,
        // unmuted) to (false, muted) at the beginning, and back to (null, unmuted) at the end.
        if (HardPause.Consume() == muteBeforePause.HasValue) return;
        var before = muteBeforePause;
        muteBeforePause = before is null ? musicSource.Mute : null;
        musicSource.Mute = before ?? true;
    }

    private void PlaySfx(AudioClip clip, float volume, float pan)
    {
        // Several of one sound in the same moment are no more than one, only too loud.
        const double apart = 0.08;
        // A clip begun at 10.00 is dropped at 10.05 and plays again at 10.10. Dropped ones do not
        // move the noted time, and different clips do not hinder each other.
        if (muteSfx || (started.TryGetValue(clip, out var before) && Clock.UnscaledTime - before < apart)) return;
        started[clip] = Clock.UnscaledTime;
        NextSource.PlayOneShot(clip, volume, pan);
    }

    private void FadeTo(string name)
    {
        if (name == musicName) return;
        // Has to come before PlayMusic, as it clears both musicName and the waiting piece.
        StopMusic(useFade: true);
        PlayMusic(name);
    }

    private static void Silence(AudioSource source)
    {
        source.Stop();
        // An empty clip is the sign that a source is idle: FadeOut and StopMusic go by it.
        source.Clip = null;
    }

    /// <summary>
    /// Lowers the volume evenly: from 0.8, with 0.07 of the 0.35 left, it is 0.16. It neither stops
    /// the source nor restores its volume; that is the caller's part.
    /// </summary>
    private IEnumerable<Wait> FadeOut(AudioSource source)
    {
        var volume = source.Volume;
        for (var left = MUSIC_FADE_OUT_TIME; left > 0 && source.Clip is not null; left -= Clock.Delta)
        {
            source.Volume = volume * left / MUSIC_FADE_OUT_TIME;
            yield return Wait.NextFrame;
        }
    }

    private sealed record DelayedMusic(AudioClip Clip, float Volume);
}
