/*
 * Turns the text of one SVG into parts, their pictures and named points, which RigRenderer poses
 * and draws. Read takes the canvas first, because Walk measures pivots and points from its corner;
 * Walk then goes through the groups depth first and fills the lists in document order. Pictures,
 * points and child parts refer to a part by its index, so the order of the part list must not
 * change afterwards.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using System.Xml.Linq;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Engine.Animation.Rigs;

/// <summary>A figure of parts that turn round their pivots, read from one drawing.</summary>
public sealed class Rig
{
    private readonly List<RigPart> parts = [];
    private readonly List<RigPicture> pictures = [];
    private readonly Dictionary<string, RigPoint> points = [];
    /// <summary>
    /// From the name asked for to the clip played. The key "family" holds the ending that ClipFor
    /// appends, and its answers are kept here too.
    /// </summary>
    private readonly Dictionary<string, string> clips = [];

    /// <summary>Where the canvas begins.</summary>
    private Vector2 corner;

    private Rig(string path) => Path = path;

    public string Path { get; }

    /// <summary>The canvas of the drawing.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Parents stand before their children.</summary>
    internal ReadOnlySpan<RigPart> Parts => CollectionsMarshal.AsSpan(parts);

    /// <summary>From back to front.</summary>
    internal ReadOnlySpan<RigPicture> Pictures => CollectionsMarshal.AsSpan(pictures);

    internal IEnumerable<string> Points => points.Keys;

    /// <inheritdoc cref="IPosed.Slots"/>
    internal Dictionary<AnimationClip, int[]> Slots { get; } = [];

    /// <summary>Where the figure stands.</summary>
    internal Vector2 Feet { get; private set; }

    internal static Rig Read(string path, string text, PictureStore store)
    {
        var root = XDocument.Parse(text).Root!;
        var rig = new Rig(path);
        if (root.Attribute("viewBox")?.Value is not { } view || Numbers(view) is not [var left, var top, var width, var height])
        {
            throw new FormatException("viewBox needs four numbers");
        }

        rig.Size = new Vector2(width, height);
        rig.corner = new Vector2(left, top);
        foreach (var (name, other) in Entries(root, "data-clips", ':')) rig.clips[name] = other;
        // Each picture is a document by itself, so the root's styles and definitions are repeated
        // in it. All share one viewBox, which lets them lie on each other without shifting.
        var shared = string.Concat(root.Elements().Where(IsShared).Select(Text));
        rig.Walk(root, -1, run => new SvgPicture(
            store,
            path,
            rig.Size,
            () => $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"{view}\">{shared}{run}</svg>"));
        // RigRenderer falls back on part 0 for an unknown point, so there has to be one.
        if (rig.parts.Count == 0) throw new FormatException("no group has a data-pivot");
        // Places count from the canvas corner, so left and top play no role here: without a
        // "pivot", a canvas of 100 by 200 stands on (50, 200).
        rig.Feet = rig.FindPoint("pivot") is { } feet ? feet.Place : new Vector2(width / 2, height);
        return rig;
    }

    /// <summary>The clip that this figure plays in place of the one named: its own, or that of its family ("attack-heavy").</summary>
    internal string ClipFor(string name)
    {
        if (!clips.TryGetValue(name, out var own)) clips[name] = own = clips.TryGetValue("family", out var family) ? $"{name}-{family}" : name;
        return own;
    }

    internal int FindPart(string name) => parts.FindIndex(part => part.Name == name);

    /// <summary>A marked point, or the pivot of the part of that name.</summary>
    internal RigPoint? FindPoint(string name)
    {
        if (points.TryGetValue(name, out var point)) return point;
        return FindPart(name) is >= 0 and var part ? new RigPoint(part, parts[part].Pivot) : null;
    }

    /// <summary>Shapes before and after a child part become pictures of their own, so that the order in the file holds.</summary>
    private void Walk(XElement group, int part, Func<string, Picture> picture)
    {
        var run = new StringBuilder();
        foreach (var element in group.Elements())
        {
            if (IsShared(element)) continue;
            if (element.Attribute("data-pivot") is not { } pivot)
            {
                // Copied whole: a data-pivot deeper inside such an element makes no part.
                run.Append(Text(element));
                continue;
            }

            // Closes what came before the child, so that it lies behind it.
            EndRun();
            if (Numbers(pivot.Value) is not [var x, var y]) throw new FormatException($"{element.Attribute("id")?.Value}: data-pivot needs two numbers");
            // The group's own tag goes into no picture, only its content does, so its opacity
            // travels with the part.
            var alpha = element.Attribute("opacity") is { } opacity ? Numbers(opacity.Value)[0] : 1;
            // Taken before the part is added. Its own children get higher numbers, so RigRenderer
            // can pose the list in one pass, with each parent already placed.
            var child = parts.Count;
            parts.Add(new RigPart(element.Attribute("id")?.Value ?? "", part, new Vector2(x, y) - corner, alpha));
            foreach (var (name, place) in Entries(element, "data-points", ' '))
            {
                if (Numbers(place) is not [var pointX, var pointY]) throw new FormatException($"the point {name} needs two numbers");
                points[name] = new RigPoint(child, new Vector2(pointX, pointY) - corner);
            }

            Walk(element, child, picture);
        }

        EndRun();

        void EndRun()
        {
            // Shapes outside all parts, where part is -1, are dropped.
            if (run.Length > 0 && part >= 0) pictures.Add(new RigPicture(part, picture(run.ToString())));
            run.Clear();
        }
    }

    private static bool IsShared(XElement element) => element.Name.LocalName is "style" or "defs";

    private static string Text(XElement element) => element.ToString(SaveOptions.DisableFormatting);

    /// <summary>
    /// Splits each entry at its first separator: "hand 10 20; head 5 6" gives ("hand", "10 20") and
    /// ("head", "5 6"). A missing attribute gives nothing.
    /// </summary>
    private static IEnumerable<(string Name, string Value)> Entries(XElement element, string attribute, char separator)
    {
        foreach (var entry in (element.Attribute(attribute)?.Value ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var at = entry.IndexOf(separator);
            if (at < 0) throw new FormatException($"{attribute}: \"{entry}\" needs a name and a value");
            yield return (entry[..at].Trim(), entry[(at + 1)..].Trim());
        }
    }

    private static float[] Numbers(string text) => Array.ConvertAll(
        text.Split((char[])[' ', ','], StringSplitOptions.RemoveEmptyEntries),
        static number => float.Parse(number, CultureInfo.InvariantCulture));
}

/// <summary>
/// Parent is an index into Rig.Parts, or -1 for a part that hangs on none.
/// </summary>
internal readonly record struct RigPart(string Name, int Parent, Vector2 Pivot, float Alpha);

internal readonly record struct RigPicture(int Part, Picture Picture);

/// <summary>A place on the drawing that moves with a part.</summary>
internal readonly record struct RigPoint(int Part, Vector2 Place);
