using System.Globalization;
using System.Xml;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Engine.Graphics;

/// <summary>All sprites by resource path without extension: "Sprites/Ui/button". SVG, PNG and JPEG files.</summary>
public sealed class SpriteLibrary
{
    /// <summary>Some editors write it before the first letter.</summary>
    private const char ByteOrderMark = '\uFEFF';

    private readonly ContentFolder content;
    private readonly Sketches sketches;
    private readonly PictureStore store;
    private readonly IEngineLog log;
    private readonly Dictionary<string, Sprite?> sprites = new(StringComparer.OrdinalIgnoreCase);
    private readonly Lazy<Palette> palette;

    internal SpriteLibrary(ContentFolder content, PictureStore store, IEngineLog log)
    {
        this.content = content;
        sketches = new Sketches(content);
        this.store = store;
        this.log = log;
        palette = new Lazy<Palette>(() => Palette.Read(content.ReadText("Sprites/Ui/palette.txt") ?? ""));
    }

    /// <summary>True while pictures that were asked for are still being made.</summary>
    public bool IsBusy => store.IsBusy;

    /// <summary>Shown in place of what cannot be read.</summary>
    public Sprite Placeholder => field ??= new Sprite("placeholder", store.Placeholder, new Vector2(0.5f));

    /// <summary>The sprite of that path, or null when there is no such file.</summary>
    public Sprite? Load(string path) => Load(path, []);

    /// <summary>The same drawing with its green ramp replaced by another one: "blue", "red", …</summary>
    public Sprite? Load(string path, string ramp)
    {
        try
        {
            return Load(path, ramp.Length == 0 ? [] : palette.Value.From("green", ramp));
        }
        catch (FormatException error)
        {
            log.Error($"{path}: {error.Message}");
            return Load(path);
        }
    }

    /// <summary>A drawing with {names} in place of what changes, filled with these values; "viewBox" shows another part of it.</summary>
    public Sprite? Load(string path, IReadOnlyDictionary<string, string> values)
    {
        var key = $"{path} {string.Join(' ', values.Values)}";
        if (sprites.TryGetValue(key, out var known)) return known;
        return sprites[key] = content.ReadText(path + ".svg") is { } drawing ? FromSvg(key, () => new StringReader(Fill(drawing)), [], repeats: false) : null;

        string Fill(string drawing)
        {
            var root = Sketches.Fill(drawing, values.GetValueOrDefault);
            if (values.TryGetValue("viewBox", out var view)) root.SetAttributeValue("viewBox", view);
            return root.ToString();
        }
    }

    /// <summary>With colours replaced. What repeats continues at its sides.</summary>
    internal Sprite? Load(string path, IReadOnlyList<(string From, string To)> colours, bool repeats = false)
    {
        var key = colours.Count == 0 && !repeats ? path : $"{path} {repeats} {string.Join(' ', colours)}";
        if (sprites.TryGetValue(key, out var known)) return known;
        return sprites[key] = Find(path, colours, repeats);
    }

    /// <summary>A sprite of a PNG or JPEG that came from elsewhere; null when it cannot be read.</summary>
    public Sprite? FromFile(string name, byte[] file, Vector2? pivot = null) =>
        BitmapPicture.Decode(file) is { } picture ? new Sprite(name, picture, pivot ?? new Vector2(0.5f)) : null;

    /// <summary>A sprite of a drawing that came from elsewhere; null when it is no drawing, or more than that.</summary>
    public Sprite? FromDrawing(string name, string drawing)
    {
        drawing = drawing.TrimStart(ByteOrderMark);
        if (sprites.TryGetValue(drawing, out var known)) return known;
        try
        {
            ForeignSketch.Check(drawing);
            return sprites[drawing] = FromSvg(name, () => new StringReader(drawing), [], repeats: false);
        }
        catch (Exception error) when (error is XmlException or FormatException)
        {
            log.Error($"{name} is no drawing that may be shown: {error.Message}");
            return null;
        }
    }

    private Sprite? Find(string path, IReadOnlyList<(string From, string To)> colours, bool repeats)
    {
        if (content.PathOf(path + ".svg") is { } drawing) return FromSvg(path, () => File.OpenText(drawing), colours, repeats);
        foreach (var extension in (ReadOnlySpan<string>)[".png", ".jpg"])
        {
            if (content.PathOf(path + extension) is not { } file) continue;
            if (FromFile(path, File.ReadAllBytes(file)) is { } sprite) return sprite;
            log.Error($"{path}{extension} is no readable picture");
            return Placeholder;
        }

        return null;
    }

    private Sprite FromSvg(string path, Func<TextReader> open, IReadOnlyList<(string From, string To)> colours, bool repeats)
    {
        try
        {
            var head = SvgHead.Read(open);
            var picture = new SvgPicture(
                store,
                path,
                head.Size,
                () => Recolour.Apply(sketches.WriteOut(ReadAll(open)), colours),
                head.Slices != default ? Margins.Kept : repeats ? Margins.Continued : Margins.Cut);
            return new Sprite(path, picture, head.Pivot, head.Slices);
        }
        catch (Exception error) when (error is XmlException or FormatException or IOException)
        {
            log.Error($"{path}.svg: {error.Message}");
            return Placeholder;
        }
    }

    private static string ReadAll(Func<TextReader> open)
    {
        using var text = open();
        return text.ReadToEnd();
    }

    /// <summary>What the first element of a drawing says about it.</summary>
    private readonly record struct SvgHead(Vector2 Size, Vector2 Pivot, Sides Slices)
    {
        public static SvgHead Read(Func<TextReader> open)
        {
            using var text = open();
            using var reader = XmlReader.Create(text, new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore });
            reader.MoveToContent();
            var view = Numbers(reader.GetAttribute("viewBox") ?? $"0 0 {reader.GetAttribute("width")} {reader.GetAttribute("height")}");
            if (view.Length != 4) throw new FormatException("viewBox needs four numbers");
            var size = new Vector2(view[2], view[3]);
            var slices = reader.GetAttribute("data-slice") is { } sides ? Sides.Parse(sides, null) : default;
            var pivot = new Vector2(0.5f);
            if (reader.GetAttribute("data-pivot") is { } point && Numbers(point) is [var x, var y])
            {
                pivot = new Vector2(x - view[0], view[1] + view[3] - y) / size;
            }

            return new SvgHead(size, pivot, slices);
        }

        private static float[] Numbers(string text) => Array.ConvertAll(
            text.Split((char[])[' ', ','], StringSplitOptions.RemoveEmptyEntries),
            static number => float.Parse(number, CultureInfo.InvariantCulture));
    }
}
