using System.Collections.Concurrent;
using System.Text;
using Ostrel.Engine.Graphics.Pictures;
using SkiaSharp;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>
/// The engine's fonts by name, and the texture that holds the distance fields of all letters in use. Letters
/// that a font lacks come from the system's fonts.
/// </summary>
public sealed class FontLibrary
{
    internal const int TextureSize = 2048;

    private readonly IEngineLog log;
    private readonly SpriteLibrary sprites;
    private readonly Dictionary<string, Font> fonts = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<Rune, Glyph> foreign = [];
    private readonly ConcurrentQueue<Action> finished = new();
    private readonly Lazy<List<SKTypeface>> systemFonts = new(OpenSystemFonts);
    private Shelves room = new(TextureSize, TextureSize);
    private int pending;

    internal FontLibrary(SpriteLibrary sprites, IEngineLog log)
    {
        this.sprites = sprites;
        this.log = log;
    }

    /// <summary>Changes when letters turned out to have other measures than texts were laid out with.</summary>
    internal int Version { get; private set; }

    internal bool IsBusy => Volatile.Read(ref pending) > 0;

    internal Texture Texture => field ??= new Texture(TextureSize, TextureSize, isGrey: true);

    /// <summary>Has everything that reads fonts get ready on another thread; the first font takes long.</summary>
    public void WarmUp() => Task.Run(() => Read(TextStyle.ReadingFont)?.Dispose());

    /// <summary>The font of that name; when it is missing, the log says so and another one serves.</summary>
    public Font Load(string name)
    {
        if (fonts.TryGetValue(name, out var known)) return known;
        return fonts[name] = Open(name);
    }

    /// <summary>The sprite that texts call by this name; null when there is none.</summary>
    internal Sprite? FindSprite(string name) => sprites.Load($"Sprites/Text/{name}");

    /// <summary>True when all letters can be drawn; otherwise they will be there soon.</summary>
    internal bool AreReady(ReadOnlySpan<Letter> letters)
    {
        var missing = 0;
        foreach (ref readonly var letter in letters)
        {
            if (letter.Glyph is not { IsMissing: true } glyph) continue;
            missing++;
            if (!glyph.WasAsked) Ask(glyph);
        }

        return missing == 0;
    }

    internal Glyph FindElsewhere(Rune letter)
    {
        if (foreign.TryGetValue(letter, out var known)) return known;
        var glyph = foreign[letter] = Glyph.Unknown();
        Work(() =>
        {
            Glyph? found;
            lock (systemFonts) found = systemFonts.Value.Select(font => Glyph.Of(font, letter)).FirstOrDefault(static glyph => glyph is not null);
            if (found is null)
            {
                log.Warning($"no font here has the letter \"{letter}\"; it stays empty");
                return static () => { };
            }

            return () =>
            {
                glyph.Become(found);
                Version++;
            };
        });
        return glyph;
    }

    /// <summary>Takes over what the workers have finished.</summary>
    internal void Upload()
    {
        while (finished.TryDequeue(out var take))
        {
            take();
            Interlocked.Decrement(ref pending);
        }
    }

    private void Ask(Glyph glyph)
    {
        glyph.WasAsked = true;
        Work(() =>
        {
            var field = glyph.MakeField();
            return () => Place(glyph, field);
        });
    }

    private void Work(Func<Action> work)
    {
        Interlocked.Increment(ref pending);
        ThreadPool.UnsafeQueueUserWorkItem(
            _ =>
            {
                try
                {
                    finished.Enqueue(work());
                }
                catch (Exception error)
                {
                    log.Error("a letter cannot be drawn", error);
                    finished.Enqueue(static () => { });
                }
            },
            null);
    }

    private void Place(Glyph glyph, byte[] field)
    {
        if (!room.TryPlace(glyph.Width, glyph.Height, out var x, out var y))
        {
            // The texture is full of letters that may long be gone: begin anew with those that are asked for now.
            room = new Shelves(TextureSize, TextureSize);
            foreach (var font in fonts.Values) font.ForgetFields();
            foreach (var other in foreign.Values) other.ForgetField();
            room.TryPlace(glyph.Width, glyph.Height, out x, out y);
        }

        Texture.Write(x, y, glyph.Width, glyph.Height, field);
        glyph.PlaceAt(x, y, TextureSize);
    }

    private Font Open(string name)
    {
        if (Read(name) is { } typeface) return new Font(this, name, typeface);
        if (name == TextStyle.ReadingFont) throw new InvalidDataException($"the font {name} cannot be read");
        log.Error($"there is no font {name}");
        return Load(TextStyle.ReadingFont);
    }

    private static SKTypeface? Read(string name)
    {
        using var file = typeof(FontLibrary).Assembly.GetManifestResourceStream($"{name}.ttf");
        return file is null ? null : SKTypeface.FromStream(file);
    }

    /// <summary>Sans serif and bold ones first.</summary>
    private static List<SKTypeface> OpenSystemFonts()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders =
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
            "/usr/share/fonts",
            "/usr/local/share/fonts",
            Path.Combine(home, ".local/share/fonts"),
            "/System/Library/Fonts",
            "/Library/Fonts",
        ];
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return folders
            .Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.*", options))
            .Where(static file => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .OrderByDescending(static file => Score(Path.GetFileName(file)))
            .Select(static file => SKTypeface.FromFile(file))
            .OfType<SKTypeface>()
            .ToList();

        static int Score(string name) =>
            (name.Contains("Sans") ? 4 : 0) + (name.Contains("Bold") ? 2 : 0) - (name.Contains("Italic") || name.Contains("Oblique") || name.Contains("Mono") ? 5 : 0);
    }
}
