using Raylib_cs;

namespace Ostrel.Engine.Audio;

/// <summary>
/// A sound by its resource path: an effect with its takes, or a piece of music. It is rendered in the background when
/// first asked for and kept as files in the cache.
/// </summary>
public sealed class AudioClip
{
    private readonly SoundLibrary library;
    private readonly Lazy<Task<string[]>> files;
    private readonly List<Sound> sounds = [];
    private int lastTake;

    internal AudioClip(SoundLibrary library, string path, bool isMusic, bool loops, Func<string[]> render)
    {
        this.library = library;
        Path = path;
        IsMusic = isMusic;
        Loops = loops;
        files = new Lazy<Task<string[]>>(() => Task.Run(render));
    }

    public string Path { get; }

    /// <summary>The last part of the path.</summary>
    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    public bool IsMusic { get; }

    public bool Loops { get; }

    /// <summary>Seconds from one phrase of a piece to the next.</summary>
    internal float Phrase { get; init; } = 1;

    /// <summary>
    /// The second at which a piece begins: the phrase after the one in which it was left. Who comes back every minute
    /// would otherwise know nothing but its first bars.
    /// </summary>
    internal float Entry { get; private set; }

    /// <summary>The rendered files, one for each take.</summary>
    internal Task<string[]> Files => files.Value;

    /// <summary>Has the clip rendered in its turn, so that its first play is on time. Where nothing is heard, nothing is rendered.</summary>
    public void Prepare()
    {
        if (library.HasDevice && !files.IsValueCreated) library.RenderInTurn(this);
    }

    /// <summary>Starts the clip once it is rendered; with no sound device nothing is heard.</summary>
    public Voice Play(float volume = 1, float pan = 0) => library.Play(this, volume, pan);

    /// <summary>Remembers where a piece was left.</summary>
    internal void Leave(float played, float length)
    {
        var next = (MathF.Floor(played / Phrase) + 1) * Phrase;
        Entry = next < length - 1 ? next : 0;
    }

    /// <summary>A free copy of one of the takes, never the same twice in a row while there is a choice.</summary>
    internal Sound NextSound()
    {
        const int most = 12;
        if (sounds.Count == 0) sounds.AddRange(Files.Result.Select(Raylib.LoadSound));
        var takes = Files.Result.Length;
        lastTake = (lastTake + 1 + Random.Shared.Next(Math.Max(1, takes - 1))) % takes;
        for (var i = lastTake; i < sounds.Count; i += takes)
        {
            if (!Raylib.IsSoundPlaying(sounds[i])) return sounds[i];
        }

        if (sounds.Count >= most) return sounds[lastTake];
        for (var take = 0; take < takes; take++) sounds.Add(Raylib.LoadSoundAlias(sounds[take]));
        return sounds[sounds.Count - takes + lastTake];
    }
}
