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
    private const int UsualSize = 2048;

    /// <summary>Chinese and Japanese texts need thousands of letters.</summary>
    private const int LargestSize = 4096;

    private readonly IEngineLog log;
    private readonly SpriteLibrary sprites;
    private readonly Dictionary<string, Font> fonts = new(StringComparer.OrdinalIgnoreCase);
    private readonly ConcurrentQueue<Action> finished = new();
    private SystemFonts systemFonts;
    private Texture? texture;
    private int size = UsualSize;
    private Shelves room = new(UsualSize, UsualSize);
    private int pending;

    internal FontLibrary(SpriteLibrary sprites, IEngineLog log)
    {
        this.sprites = sprites;
        this.log = log;
        systemFonts = new SystemFonts([], log);
    }

    /// <summary>How far apart a font's lines stand; 1 is usual. It is asked when the font is first needed.</summary>
    public Func<string, float> LineSpacingOf { get; set; } = static _ => 1;

    /// <summary>Changes when letters turned out to have other measures than texts were laid out with.</summary>
    internal int Version { get; private set; }

    internal bool IsBusy => Volatile.Read(ref pending) > 0;

    internal Texture Texture => texture ??= new Texture(size, size, isGrey: true);

    /// <summary>Has everything that reads fonts get ready on another thread; the first font takes long.</summary>
    public void WarmUp() => Task.Run(() => Read(TextStyle.ReadingFont)?.Dispose());

    /// <summary>Whose letters serve where ours has none: families that the system may have, the best first.</summary>
    public void Prefer(IReadOnlyList<string> families)
    {
        if (families.SequenceEqual(systemFonts.Preferred)) return;
        systemFonts = new SystemFonts(families, log);
        foreach (var font in fonts.Values) font.ForgetForeign();
        Version++;
    }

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

    /// <param name="letter">Is looked for while the game goes on.</param>
    /// <param name="own">Serves when the language has no font here.</param>
    /// <param name="isHeavy">For titles.</param>
    internal Glyph FindElsewhere(Rune letter, Glyph? own, bool isHeavy)
    {
        if (own is not null && systemFonts.Preferred.Count == 0) return own;
        var glyph = Glyph.Unknown(letter);
        var asked = systemFonts;
        Work(() =>
        {
            if ((asked.Find(letter, isHeavy, onlyPreferred: own is not null) ?? own) is not { } found) return static () => { };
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
            if (size < LargestSize)
            {
                size = LargestSize;
                texture?.Free();
                texture = null;
            }

            room = new Shelves(size, size);
            foreach (var font in fonts.Values) font.ForgetFields();
            room.TryPlace(glyph.Width, glyph.Height, out x, out y);
        }

        Texture.Write(x, y, glyph.Width, glyph.Height, field);
        glyph.PlaceAt(x, y, size);
    }

    private Font Open(string name)
    {
        if (Read(name) is { } typeface) return new Font(this, name, typeface) { LineSpacing = LineSpacingOf(name) };
        if (name == TextStyle.ReadingFont) throw new InvalidDataException($"the font {name} cannot be read");
        log.Error($"there is no font {name}");
        return Load(TextStyle.ReadingFont);
    }

    private static SKTypeface? Read(string name)
    {
        using var file = typeof(FontLibrary).Assembly.GetManifestResourceStream($"{name}.ttf");
        return file is null ? null : SKTypeface.FromStream(file);
    }
}
