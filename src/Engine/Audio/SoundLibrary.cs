using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Raylib_cs;

namespace Ostrel.Engine.Audio;

/// <summary>
/// All sounds by resource path: effects ("Sounds/Effects/sword") and music ("Sounds/Music/menu"), written as text and
/// rendered once. Without a sound device everything works and nothing is heard.
/// </summary>
public sealed class SoundLibrary : IDisposable
{
    /// <summary>Part of the cache's key: raise it whenever the same text would sound different.</summary>
    private const string Version = "1";

    private const string Instruments = "Sounds/Instruments";

    /// <summary>A device does not close any more when its sound server has ended meanwhile.</summary>
    private static readonly TimeSpan PatienceToClose = TimeSpan.FromSeconds(2);

    private readonly ContentFolder content;
    private readonly string cache;
    private readonly IEngineLog log;
    private readonly Dictionary<string, AudioClip?> clips = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<Voice> voices = [];
    private readonly Lazy<Dictionary<string, string>> instruments;

    /// <summary>For this run, when the cache cannot be written.</summary>
    private readonly Lazy<string> passing = new(static () => Directory.CreateTempSubdirectory("ostrel-").FullName);
    private Task inTurn = Task.CompletedTask;

    /// <param name="content">Where the texts are.</param>
    /// <param name="cache">A folder for rendered sounds; when it cannot be written they are rendered for this run only.</param>
    /// <param name="log">Told about texts that cannot be read.</param>
    /// <param name="silent">Leaves the sound device alone.</param>
    public SoundLibrary(ContentFolder content, string cache, IEngineLog log, bool silent = false)
    {
        this.content = content;
        this.cache = cache;
        this.log = log;
        instruments = new(() => content.List(Instruments, ".json")
            .ToDictionary(path => Path.GetFileNameWithoutExtension(path), path => content.ReadText(path)!));
        if (silent) return;
        SystemSound.SetUp();
        Raylib.InitAudioDevice();
        HasDevice = Raylib.IsAudioDeviceReady();

        // Each frame feeds the music, and one that opens a battle can take half a second.
        Raylib.SetAudioStreamBufferSizeDefault(Pcm.Rate);
        if (!HasDevice) log.Warning("There is no sound device; the game plays silently");
    }

    /// <summary>Told of everything that is played, also where nothing is heard: the clip, its volume and its pan.</summary>
    internal Action<AudioClip, float, float>? Played { get; set; }

    internal bool HasDevice { get; }

    /// <summary>The clip of that path, or null when there is none.</summary>
    public AudioClip? Load(string path)
    {
        if (!clips.TryGetValue(path, out var clip)) clips[path] = clip = Find(path);
        return clip;
    }

    /// <summary>Call every frame.</summary>
    public void Update()
    {
        foreach (var voice in voices) voice.Update();
        voices.RemoveAll(static voice => voice.HasEnded);
    }

    public void Dispose()
    {
        foreach (var voice in voices) voice.Stop();
        if (HasDevice) Task.Run(Raylib.CloseAudioDevice).Wait(PatienceToClose);
        try
        {
            if (passing.IsValueCreated) Directory.Delete(passing.Value, recursive: true);
        }
        catch (IOException)
        {
            // A last sound is still being written there.
        }
    }

    /// <summary>
    /// Renders the clip when those asked for before are ready: a first battle wants dozens, and the game and its server
    /// need the processor, too. What is played meanwhile does not wait for its turn.
    /// </summary>
    internal Task RenderInTurn(AudioClip clip) => inTurn = inTurn.ContinueWith(_ => clip.Files, TaskScheduler.Default).Unwrap();

    internal Voice Play(AudioClip clip, float volume, float pan)
    {
        Played?.Invoke(clip, volume, pan);
        var voice = new Voice(clip, volume, pan);
        if (HasDevice)
        {
            // Now, not at the end of a frame that may open a window and take long.
            voice.Update();
            voices.Add(voice);
        }
        else if (!clip.Loops)
        {
            voice.Stop();
        }

        return voice;
    }

    private AudioClip? Find(string path)
    {
        if (content.ReadText(path + ".json") is not { } text) return null;
        try
        {
            using var document = JsonDocument.Parse(text, SoundJson.Options);
            var piece = document.RootElement;
            if (!piece.TryGetProperty("sections", out _))
            {
                return new AudioClip(this, path, isMusic: false, loops: false, () => Guard(path, () => RenderEffect(path, text)));
            }

            var once = piece.TryGetProperty("once", out var value) && value.GetBoolean();
            return new AudioClip(this, path, isMusic: true, loops: !once, () => Guard(path, () => RenderMusic(path, text))) { Phrase = Score.Phrase(piece) };
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            log.Error($"{path}.json", error);
            return null;
        }
    }

    private string[] Guard(string path, Func<string[]> render)
    {
        try
        {
            return render();
        }
        catch (Exception error)
        {
            log.Error($"{path}.json", error);
            return [];
        }
    }

    private string[] RenderEffect(string path, string text)
    {
        var patch = Patch.Parse(text);
        return [.. Enumerable.Range(0, patch.Takes).Select(take => Cached($"{path}-{take}", text, () => patch.Render(take)))];
    }

    private string[] RenderMusic(string path, string text)
    {
        var score = Score.Parse(text);
        var voices = score.Parts.Select(part => part.Voice).Distinct().Order().ToDictionary(voice => voice, Instrument);
        return [Cached(path, text + string.Concat(voices.Values), () => Orchestra.Play(score, voice => Patch.Parse(voices[voice])))];
    }

    private string Instrument(string name) => instruments.Value.GetValueOrDefault(name)
        ?? throw new FormatException($"There is no instrument \"{name}\" in {Instruments}.");

    /// <summary>The file of a sound, rendered now if it is not there yet.</summary>
    private string Cached(string name, string text, Func<Pcm> render)
    {
        const int large = 1 << 20;
        var key = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(Version + name + text)))[..16];
        name = name.Replace('/', '-');
        var path = Path.Combine(cache, $"{name}-{key}.wav");
        var isNew = !File.Exists(path);
        if (isNew) path = Keep(render().ToWav(), path);
        DeleteOthers($"{name}-{new string('?', key.Length)}.wav*", path);

        if (isNew && new FileInfo(path).Length > large) _ = GiveMemoryBack();
        return path;
    }

    /// <summary>What earlier versions of the game have left of a sound, or one that was closed while it wrote.</summary>
    private void DeleteOthers(string pattern, string path)
    {
        try
        {
            foreach (var other in Directory.GetFiles(cache, pattern))
            {
                if (other != path) File.Delete(other);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another time.
        }
    }

    /// <summary>
    /// Music leaves 150 MB behind, which would stay taken as long as the player rests. A single collection gives them back
    /// only if the picture stands still for it; in the background it takes about a dozen, which nobody notices.
    /// </summary>
    private static async Task GiveMemoryBack()
    {
        for (var round = 0; round < 15; round++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            await Task.Delay(200);
        }
    }

    /// <param name="wav">The sound.</param>
    /// <param name="path">Where it belongs.</param>
    /// <returns>Where it is.</returns>
    private string Keep(byte[] wav, string path)
    {
        try
        {
            Write(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.Warning($"{cache} cannot be written: {error.Message}");
            Write(path = Path.Combine(passing.Value, Path.GetFileName(path)));
        }

        return path;

        // Written beside and renamed, so that no half file is ever played.
        void Write(string target)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            var half = $"{target}.{Environment.CurrentManagedThreadId}";
            try
            {
                File.WriteAllBytes(half, wav);
                File.Move(half, target, overwrite: true);
            }
            catch (IOException)
            {
                // The saved game needs the last of a full disk.
                File.Delete(half);
                throw;
            }
        }
    }
}
