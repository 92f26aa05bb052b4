/*
 * Turns resource paths into rigs, portrait sprites and animator controllers, and keeps each result
 * so that a later request reads no file. The three Load methods share one shape: look in their
 * dictionary, read the text, build the object and store it, null included. Figures pass through
 * ReadFigure and then either Rig.Read or CutPortrait, which crops the same drawing by rewriting
 * its viewBox. Controllers come from JSON and may load one another through LoadController while
 * being read. When reading fails on malformed text the error is logged; a rig then shows the
 * Broken drawing, while a portrait or controller is null.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Engine.Animation;

/// <summary>Figures ("Rigs/Knight1") and animator controllers ("Animations/Units") by resource path.</summary>
public sealed partial class AnimationLibrary
{
    /// <summary>The side of the square that shows a figure's head and shoulders.</summary>
    private const float PortraitSize = 176;

    /// <summary>From the corner of that square to the neck.</summary>
    private static readonly Vector2 Neck = new(82, 140);

    private readonly ContentFolder content;
    private readonly Sketches sketches;
    private readonly PictureStore pictures;
    private readonly IEngineLog log;
    /// <summary>
    /// A stored null means that the path was tried and gave nothing. TryGetValue still finds it, so
    /// a missing file is not looked for again; the same holds for the two dictionaries below.
    /// </summary>
    private readonly Dictionary<string, Rig?> rigs = [];
    private readonly Dictionary<string, Sprite?> portraits = [];
    private readonly Dictionary<string, AnimatorController?> controllers = [];

    internal AnimationLibrary(ContentFolder content, PictureStore pictures, IEngineLog log)
    {
        this.content = content;
        sketches = new Sketches(content);
        this.pictures = pictures;
        this.log = log;
    }

    /// <summary>
    /// Null when there is no such file. A broken drawing is logged, and a mark stands in its place.
    /// </summary>
    public Rig? LoadRig(string path)
    {
        if (rigs.TryGetValue(path, out var known)) return known;
        return rigs[path] = ReadFigure(path) is { } text ? ReadRig(path, text) : null;
    }

    /// <summary>
    /// ReadFigure has already caught the errors of reading the sketch; these are the ones that
    /// Rig.Read finds in the finished text. The second attempt keeps the path and stands outside
    /// the try, so an error in Broken itself would reach the caller.
    /// </summary>
    private Rig ReadRig(string path, string text)
    {
        try
        {
            return Rig.Read(path, text, pictures);
        }
        catch (Exception error) when (error is XmlException or FormatException)
        {
            log.Error($"{path}.svg: {error.Message}");
            return Rig.Read(path, Broken, pictures);
        }
    }

    /// <summary>The head and shoulders of a figure; null without a figure that has a head.</summary>
    public Sprite? LoadPortrait(string path)
    {
        if (portraits.TryGetValue(path, out var known)) return known;
        return portraits[path] = ReadFigure(path) is { } text ? CutPortrait(path, text) : null;
    }

    private Sprite? CutPortrait(string path, string text, bool isRound = false)
    {
        // A data-face gives corner and size itself: "60 20 90" shows the square from (60, 20) to
        // (150, 110). Otherwise the head's pivot is laid on Neck and the size stays 176: a pivot
        // of "100 150" puts the corner at (18, 10). Broken has neither mark, so it yields null.
        var (corner, size) = (default(Vector2), PortraitSize);
        if (Face().Match(text) is { Success: true } face) (corner, size) = (new Vector2(Number(face, 1), Number(face, 2)), Number(face, 3));
        else if (Head().Match(text) is { Success: true } head) corner = new Vector2(Number(head, 1), Number(head, 2)) - Neck;
        else return null;
        // The parts stay where they are drawn; only the window onto them moves. The count of 1
        // leaves any later viewBox in the drawing alone.
        var bust = ViewBox().Replace(text, FormattableString.Invariant($"viewBox=\"{corner.X} {corner.Y} {size} {size}\""), 1);
        if (isRound) bust = CutRound(bust, corner, size);
        return new Sprite($"{path} portrait", new SvgPicture(pictures, $"{path} portrait", new Vector2(size), () => bust), new Vector2(0.5f));
    }

    /// <summary>
    /// SVG numbers use a point, so the culture of the machine must not decide how "1.5" is read.
    /// The Invariant strings that write numbers back keep the same rule.
    /// </summary>
    private static float Number(Match match, int group) => float.Parse(match.Groups[group].ValueSpan, CultureInfo.InvariantCulture);

    /// <summary>For a round frame: the shoulders end on its line, while the head may rise out of it.</summary>
    private static string CutRound(string drawing, Vector2 corner, float size)
    {
        // The search for '>' begins at "<svg", so an XML declaration before it is not taken for
        // the end of the opening tag.
        var start = drawing.IndexOf('>', drawing.IndexOf("<svg", StringComparison.Ordinal)) + 1;
        var end = drawing.LastIndexOf("</svg>", StringComparison.Ordinal);
        // With corner (0, 0) and size 176 the line runs across the top, 88 down the right side,
        // then in a half circle of radius 88 through the bottom to the left side. The upper half
        // thus stays a full rectangle.
        var shape = FormattableString.Invariant($"M{corner.X} {corner.Y}h{size}v{size / 2}a{size / 2} {size / 2} 0 0 1 {-size} 0z");
        return $"{drawing[..start]}<clipPath id=\"bust\"><path d=\"{shape}\"/></clipPath><g clip-path=\"url(#bust)\">{drawing[start..end]}</g></svg>";
    }

    /// <summary>Null when there is no such file, or when it cannot be read, which is logged.</summary>
    public AnimatorController? LoadController(string path)
    {
        if (controllers.TryGetValue(path, out var known)) return known;
        if (content.ReadText(path + ".json") is not { } text) return controllers[path] = null;
        // The null entry stops endless recursion when files are "like" each other. If A needs B
        // and B needs A, the inner request for A finds this null and throws, B is logged and null,
        // and then A is too.
        controllers[path] = null;
        try
        {
            return controllers[path] = AnimatorController.Read(path, text, other => LoadController(other) ?? throw new FormatException($"\"{other}\" is missing"));
        }
        catch (FormatException error)
        {
            log.Error($"{path}.json: {error.Message}");
            return controllers[path] = null;
        }
    }

    private string? ReadFigure(string path, IReadOnlyDictionary<string, string>? values = null)
    {
        try
        {
            return sketches.Read(path + ".svg", values);
        }
        catch (Exception error) when (error is XmlException or FormatException)
        {
            log.Error($"{path}.svg: {error.Message}");
            return Broken;
        }
    }

    [GeneratedRegex("data-face=\"([\\d.-]+) ([\\d.-]+) ([\\d.]+)\"")]
    private static partial Regex Face();

    /// <summary>
    /// The pivot has to follow the id inside the same tag, since [^&gt;]* cannot cross the tag's
    /// end.
    /// </summary>
    [GeneratedRegex("id=\"head\"[^>]*data-pivot=\"([\\d.-]+) ([\\d.-]+)")]
    private static partial Regex Head();

    [GeneratedRegex("viewBox=\"[^\"]*\"")]
    private static partial Regex ViewBox();

    private const string Broken =
        """
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200"><g id="root" data-pivot="100 200" data-points="pivot 100 200; center 100 100; bar 100 0"><circle cx="100" cy="110" r="80" fill="#FA60BA" stroke="#2E1A52" stroke-width="8"/><path d="M72 84a28 28 0 1 1 38 26q-10 6-10 20" fill="none" stroke="#FFFFFF" stroke-width="16" stroke-linecap="round"/><circle cx="100" cy="156" r="10" fill="#FFFFFF"/></g></svg>
        """;
}
