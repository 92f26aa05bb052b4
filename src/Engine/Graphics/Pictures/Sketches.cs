/*
 * Expands a compact XML drawing language into plain SVG text. WriteOut first fills in the values
 * in braces, then hands the tree to a Pen, which walks it in document order and appends to one
 * text, so later elements cover earlier ones. Known short elements are spelled out as paths and
 * circles, while others are copied with their colour names resolved. Colours come from a palette
 * that is read on first use, and pieces are read from the content folder and drawn in place. A Pen
 * holds the state of one drawing, so each call of WriteOut needs a new one.
 */
using System.Globalization;
using System.Security;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>
/// Reads drawings. One without a namespace is a sketch: its short elements (a shape with its two tones and its outline, an
/// arm, a pair of eyes) are written out here, so that every line is drawn by the same hand.
/// </summary>
public sealed partial class Sketches(ContentFolder content)
{
    private const string Ink = "#2E1A52";
    private const string Pieces = "Rigs/Kit/";

    /// <summary>
    /// Read when the first named tone is looked up. Without a palette file there are no names, and
    /// only tones given as two colours can be found.
    /// </summary>
    private readonly Lazy<Dictionary<string, Tone>> tones = new(() => ReadTones(content.ReadText("Sprites/Ui/palette.txt") ?? ""));

    /// <summary>
    /// The drawing at that path as plain SVG; null when there is none. What it has {in braces} is filled with the values,
    /// and where there are none with the attributes of its first element.
    /// </summary>
    public string? Read(string path, IReadOnlyDictionary<string, string>? values = null) =>
        content.ReadText(path) is { } text ? WriteOut(text, values) : null;

    /// <summary>
    /// Text that declares a namespace counts as finished SVG and is returned untouched, braces
    /// included. For the rest, Open, Draw and Close must run in this order on the same root.
    /// </summary>
    public string WriteOut(string text, IReadOnlyDictionary<string, string>? values = null)
    {
        if (text.Contains("xmlns=", StringComparison.Ordinal)) return text;
        var root = Fill(text, name => values?.GetValueOrDefault(name));
        // Decided by the text of the drawing itself; a data-pivot inside a piece it uses does not
        // count.
        var pen = new Pen(this) { ShowsParts = text.Contains("data-pivot", StringComparison.Ordinal) };
        pen.Open(root, "xmlns=\"http://www.w3.org/2000/svg\"");
        pen.Draw(root.Nodes());
        return pen.Close(root);
    }

    /// <summary>What stands {in braces} is filled with its value, or with that attribute of the first element.</summary>
    public static XElement Fill(string drawing, Func<string, string?> values)
    {
        // Parsed once with the braces still in it, to get at the defaults, and again after
        // filling. Braces can therefore stand only where the text is well-formed XML without their
        // values, as in an attribute.
        var root = XDocument.Parse(drawing).Root!;
        if (!drawing.Contains('{', StringComparison.Ordinal)) return root;
        return XDocument.Parse(Value().Replace(drawing, match =>
            values(match.Groups[1].Value) ?? root.Attribute(match.Groups[1].Value)?.Value ?? throw new FormatException($"{match.Value} is filled with nothing"))).Root!;
    }

    /// <summary>
    /// A bare name is looked for in the kit, one with a slash from the root of the content: "hat"
    /// means Rigs/Kit/hat.svg, "Other/hat" means Other/hat.svg.
    /// </summary>
    private XElement ReadPiece(string name, Func<string, string?> values) =>
        Fill(content.ReadText($"{(name.Contains('/', StringComparison.Ordinal) ? "" : Pieces)}{name}.svg") ?? throw new FormatException($"there is no piece \"{name}\""), values);

    /// <summary>
    /// A line counts when it begins with "tone" and has a name and two colours; further words are
    /// ignored. A name given twice throws, as the dictionary takes each only once.
    /// </summary>
    private static Dictionary<string, Tone> ReadTones(string palette) => palette.Split('\n')
        .Select(static line => line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        .Where(static words => words is ["tone", _, _, _, ..])
        .ToDictionary(static words => words[1], static words => new Tone(words[2], words[3]));

    /// <summary>"lime", "lime far" for what lies in the shade of the body, or two colours of its own.</summary>
    private Tone Find(string name)
    {
        if (name.Split(' ') is [['#', ..] light, var shade]) return new Tone(light, shade);
        var isFar = name.EndsWith(" far", StringComparison.Ordinal);
        if (!tones.Value.TryGetValue(isFar ? name[..^4] : name, out var tone)) throw new FormatException($"there is no tone \"{name}\"");
        // The far tone is one step deeper: the shade becomes the light, and a darker colour is
        // made for the shade.
        return isFar ? new Tone(tone.Shade, Darken(tone.Shade)) : tone;
    }

    /// <summary>
    /// Three parts of the colour to one part ink, rounded down for each channel: #FFFFFF becomes
    /// #CAC5D3.
    /// </summary>
    private static string Darken(string colour)
    {
        var (from, to) = (SKColor.Parse(colour), SKColor.Parse(Ink));
        return $"#{Mix(from.Red, to.Red):X2}{Mix(from.Green, to.Green):X2}{Mix(from.Blue, to.Blue):X2}";

        static int Mix(byte from, byte to) => (from * 3 + to) / 4;
    }

    [GeneratedRegex(@"\$(\w+)(-?)")]
    private static partial Regex ToneInText();

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Value();

    private readonly record struct Tone(string Light, string Shade);

    /// <summary>Writes one drawing.</summary>
    private sealed class Pen(Sketches sketches)
    {
        private readonly StringBuilder text = new();
        /// <summary>
        /// The pieces being drawn right now, from the outermost to the innermost, so that one
        /// inside itself is noticed before it recurses without end.
        /// </summary>
        private readonly HashSet<string> openPieces = [];
        /// <summary>
        /// Counts over the whole drawing, pieces included, because the id of a clip path must be
        /// unique in it.
        /// </summary>
        private int clips;

        /// <summary>Only a figure that moves needs its parts by name, and those that clips bring to light; in a picture they only cost time.</summary>
        public bool ShowsParts { get; init; }

        public void Open(XElement element, string more = "")
        {
            text.Append(CultureInfo.InvariantCulture, $"<{element.Name.LocalName} {more}");
            foreach (var attribute in element.Attributes()) text.Append(CultureInfo.InvariantCulture, $" {attribute.Name.LocalName}=\"{Filled(attribute.Value)}\"");
            text.Append('>');
        }

        /// <summary>
        /// Only the caller that closes the root uses the returned text; for inner elements the
        /// appending is what matters.
        /// </summary>
        public string Close(XElement element) => text.Append(CultureInfo.InvariantCulture, $"</{element.Name.LocalName}>").ToString();

        public void Draw(IEnumerable<XNode> nodes)
        {
            foreach (var node in nodes)
            {
                if (node is XElement element) Draw(element);
                else if (node is XText words) text.Append(SecurityElement.Escape(words.Value));
            }
        }

        private void Draw(XElement element)
        {
            switch (element.Name.LocalName)
            {
                case "form": Form(element); break;
                case "mark": Line(Of(element, "d"), Of(element, "width", 5), Filled(Of(element, "fill", Ink))); break;
                case "limb": Limb(Of(element, "d"), Of(element, "width", 20), Tone(element, "fill")); break;
                case "eyes": Eyes(element); break;
                case "hand": Hand(Point(element, "at"), Of(element, "r", 20), Tone(element, "fill")); break;
                case "leg": Leg(element); break;
                case "arm": Arm(element); break;
                case "weapon": Weapon(element); break;
                case "shadow": Part("shadow", new Vector2(150, 300), () => Add($"<ellipse cx=\"150\" cy=\"300\" rx=\"{Of(element, "r", 62)}\" ry=\"11\" fill=\"{Ink}\" opacity=\".3\"/>")); break;
                case "piece": Piece(element); break;
                // Reached for groups inside pieces when the drawing itself has no parts. The
                // group's own tag and attributes are left out and its children drawn directly; one
                // with opacity 0 would not be seen, so it is skipped altogether.
                case "g" when !ShowsParts && element.Attribute("data-pivot") is not null:
                    if (element.Attribute("opacity") is not { Value: "0" }) Draw(element.Nodes());
                    break;
                default:
                    Open(element);
                    Draw(element.Nodes());
                    Close(element);
                    break;
            }
        }

        /// <summary>The shade, the light moved up and left, what is drawn on it, and the outline.</summary>
        private void Form(XElement element)
        {
            var (d, tone) = (Of(element, "d"), Tone(element, "fill"));
            using var path = SKPath.ParseSvgPathData(d) ?? throw new FormatException($"\"{d}\" is no path");
            // How far the light is moved grows with the shorter side of the shape, within 2 to 10.
            // A shape of 50 by 100 gives 7.5, which moves the light 7.5 to the left and 6.75 up.
            var by = Of(element, "by", Math.Clamp(1.5f + 0.12f * MathF.Min(path.Bounds.Width, path.Bounds.Height), 2, 10));
            var clip = $"k{clips++}";
            Add($"<clipPath id=\"{clip}\"><path d=\"{d}\"/></clipPath><path d=\"{d}\" fill=\"{tone.Shade}\"/>");
            // The group stays open while the children are drawn, so that they are cut off at the
            // edge of the shape just as the light is.
            Add($"<g clip-path=\"url(#{clip})\"><path d=\"{d}\" transform=\"translate({-by} {-0.9f * by})\" fill=\"{tone.Light}\"/>");
            Draw(element.Nodes());
            Add($"</g>");
            // Comes after the clipped group, since half of the line lies outside the shape and the
            // other half covers the cut edge. A "line" of 0 leaves the outline away.
            if (Of(element, "line", 7) is > 0 and var line) Line(d, line, Filled(Of(element, "ink", Ink)));
        }

        /// <summary>
        /// The ink is a wider stroke under the coloured one and shows 6.5 on either side. A width
        /// of 20 gives strokes of 33 in ink, 20 in shade and 12.4 in light.
        /// </summary>
        private void Limb(string d, float width, Tone tone)
        {
            Line(d, width + 13, Ink);
            Sleeve(d, width, tone);
        }

        /// <summary>
        /// The colour of a limb without its ink, apart from Limb so that Arm can lay other things
        /// between the two.
        /// </summary>
        private void Sleeve(string d, float width, Tone tone)
        {
            Line(d, width, tone.Shade);
            Add($"<g transform=\"translate(-2 -3)\">");
            Line(d, 0.62f * width, tone.Light);
            Add($"</g>");
        }

        /// <summary>The near eye and, to the right of it, the far one.</summary>
        private void Eyes(XElement element)
        {
            var (at, size) = (Point(element, "at"), Point(element, "size", new Vector2(12, 15)));
            var (look, white) = (Point(element, "look", new Vector2(3, 1)), Filled(Of(element, "white", "#FFFFFF")));
            Eye(at, size);
            // The far eye sits 1 higher and has smaller radii, 10 and 14 instead of the usual 12
            // and 15. An "apart" of 0 draws a single eye.
            if (Of(element, "apart", 29) is not 0 and var apart) Eye(at + new Vector2(apart, -1), size - new Vector2(2, 1));

            void Eye(Vector2 eye, Vector2 round)
            {
                // "look" moves the pupil away from the middle of the eye, and the glint goes with
                // it, up and to the left.
                var (pupil, glint) = (eye + look, eye + look - new Vector2(2, 4));
                Add($"<ellipse cx=\"{eye.X}\" cy=\"{eye.Y}\" rx=\"{round.X}\" ry=\"{round.Y}\" fill=\"{white}\" stroke=\"{Ink}\" stroke-width=\"4\"/>");
                Add($"<ellipse cx=\"{pupil.X}\" cy=\"{pupil.Y}\" rx=\"{0.58f * round.X}\" ry=\"{0.58f * round.Y}\" fill=\"{Ink}\"/>");
                Add($"<circle cx=\"{glint.X}\" cy=\"{glint.Y}\" r=\"2.6\" fill=\"#FFFFFF\"/>");
            }
        }

        private void Hand(Vector2 at, float r, Tone tone)
        {
            Round(at, r, tone);
            Line(FormattableString.Invariant($"M{at.X + 3} {at.Y - 5}q7 0 9 5M{at.X + 2} {at.Y + 5}q6 0 8 4"), 4, Ink);
        }

        /// <summary>
        /// Ink, shade and light are full circles on top of each other. With r 20 the radii are
        /// 23.5, 16.5 and 15, so the ink shows as a ring about 7 wide around r, like the usual
        /// outline of a form.
        /// </summary>
        private void Round(Vector2 at, float r, Tone tone)
        {
            Add($"<circle cx=\"{at.X}\" cy=\"{at.Y}\" r=\"{r + 3.5f}\" fill=\"{Ink}\"/><circle cx=\"{at.X}\" cy=\"{at.Y}\" r=\"{r - 3.5f}\" fill=\"{tone.Shade}\"/>");
            Add($"<circle cx=\"{at.X - 1.5f}\" cy=\"{at.Y - 1.5f}\" r=\"{r - 5}\" fill=\"{tone.Light}\"/>");
        }

        private void Leg(XElement element)
        {
            var (at, foot) = (Point(element, "at"), Point(element, "foot"));
            Part(Of(element, "id"), at, () =>
            {
                Limb(Path(at, foot), Of(element, "width", 20), Tone(element, "fill"));
                // The boot is built as an element so that Form gives it the same tones and outline
                // as a drawn shape. Its path is relative to the foot, and it covers the lower end
                // of the limb.
                var boot = new XElement("form", new XAttribute("fill", Of(element, "boot", "leather")));
                boot.SetAttributeValue("d", FormattableString.Invariant($"M{foot.X - 15} {foot.Y - 1}h28q4 9 17 11q9 3 8 14h-54q-3-12 1-25z"));
                Form(boot);
                Draw(element.Nodes());
            });
        }

        /// <summary>
        /// It bends at the elbow: the upper arm lies above the line of the lower one. What it holds lies under the hand; a
        /// shoulder piece comes last.
        /// </summary>
        private void Arm(XElement element)
        {
            var (id, at, elbow, hand) = (Of(element, "id"), Point(element, "at"), Point(element, "elbow"), Point(element, "hand"));
            var (width, tone) = (Of(element, "width", 20), Tone(element, "fill"));
            Part(id, at, () =>
            {
                // The ink of the upper arm goes under the forearm and its colour over it, so no
                // outline crosses the elbow.
                Line(Path(at, elbow), width + 13, Ink);
                // Nested in the part of the whole arm, so that the forearm follows when the arm is
                // turned and can still bend about the elbow by itself.
                Part("fore" + id, elbow, () =>
                {
                    Limb(Path(elbow, hand), width, element.Attribute("fore") is null ? tone : Tone(element, "fore"));
                    // Shoulder pieces are held back for the end. Without a "palm" no hand is drawn
                    // over what is held.
                    Draw(element.Elements().Where(static one => one.Name.LocalName != "shoulder"));
                    if (element.Attribute("palm") is not null) Hand(hand, Of(element, "r", 20), Tone(element, "palm"));
                });
                Sleeve(Path(at, elbow), width, tone);
                Draw(element.Elements("shoulder").Nodes());
            });
        }

        /// <summary>Drawn upright with the hand at 0 0, then turned.</summary>
        private void Weapon(XElement element)
        {
            var (at, turn, tip) = (Point(element, "at"), Of(element, "turn", 0), Point(element, "tip", new Vector2(0, -100)));
            // The tip is given in the upright weapon's own coordinates and must be turned and
            // moved like the drawing to be the point of attack. With "at" 200 150 and "turn" 90,
            // the usual tip 0 -100 ends up at 300 150.
            var end = at + Vector2.Transform(tip, Matrix3x2.CreateRotation(float.DegreesToRadians(turn)));
            Part(Of(element, "id", "weapon"), at, FormattableString.Invariant($" data-points=\"attack {end.X:0} {end.Y:0}\""), () =>
            {
                Add($"<g transform=\"translate({at.X} {at.Y}) rotate({turn})\">");
                Draw(element.Nodes());
                Add($"</g>");
            });
        }

        /// <summary>A drawing from the kit with its {values} filled in; its own attributes are their defaults.</summary>
        private void Piece(XElement element)
        {
            var name = Of(element, "name");
            // The name is taken out again after drawing, so a piece may be used many times side by
            // side, only not within itself.
            if (!openPieces.Add(name)) throw new FormatException($"the piece \"{name}\" contains itself");
            // Attributes of the using element win over those on the root of the piece. That root
            // serves for defaults only and is not written out; its children are.
            var piece = sketches.ReadPiece(name, value => element.Attribute(value)?.Value);
            var isPlaced = element.Attribute("at") is not null;
            if (isPlaced)
            {
                var at = Point(element, "at");
                // SVG applies these from right to left: the piece is scaled, then turned about its
                // own origin, then moved. Without "at" there is no group, and "turn" and "size"
                // have no effect.
                Add($"<g transform=\"translate({at.X} {at.Y}) rotate({Of(element, "turn", 0)}) scale({Of(element, "size", 1)})\">");
            }

            Draw(piece.Nodes());
            if (isPlaced) Add($"</g>");
            openPieces.Remove(name);
        }

        private void Part(string id, Vector2 pivot, Action draw) => Part(id, pivot, "", draw);

        /// <summary>
        /// Draws the content either way; only the group around it depends on ShowsParts. The pivot
        /// is given in the coordinates of the surrounding drawing, the point about which the part
        /// turns.
        /// </summary>
        private void Part(string id, Vector2 pivot, string more, Action draw)
        {
            if (ShowsParts) Add($"<g id=\"{id}\" data-pivot=\"{pivot.X} {pivot.Y}\"{more}>");
            draw();
            if (ShowsParts) Add($"</g>");
        }

        private void Line(string d, float width, string colour) =>
            Add($"<path d=\"{d}\" fill=\"none\" stroke=\"{colour}\" stroke-width=\"{width}\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>");

        /// <summary>
        /// Takes a FormattableString so that numbers get a decimal point whatever the culture of
        /// the machine. That is why even fixed text is passed with a $ in front.
        /// </summary>
        private void Add(FormattableString written) => text.Append(FormattableString.Invariant(written));

        private static string Path(Vector2 from, Vector2 to) => FormattableString.Invariant($"M{from.X} {from.Y}L{to.X} {to.Y}");

        /// <summary>"$lime" is the light tone, "$lime-" the shade.</summary>
        private string Filled(string value) => ToneInText().Replace(value, match =>
            match.Groups[2].Length == 0 ? sketches.Find(match.Groups[1].Value).Light : sketches.Find(match.Groups[1].Value).Shade);

        /// <summary>
        /// The attribute is required here and holds a tone as Find reads it, without the $ that
        /// Filled looks for.
        /// </summary>
        private Tone Tone(XElement element, string name) => sketches.Find(Of(element, name));

        private static string Of(XElement element, string name) =>
            element.Attribute(name)?.Value ?? throw new FormatException($"<{element.Name.LocalName}> needs \"{name}\"");

        private static string Of(XElement element, string name, string otherwise) => element.Attribute(name)?.Value ?? otherwise;

        /// <summary>
        /// A missing attribute gives the default, but one that is present and not a number throws.
        /// </summary>
        private static float Of(XElement element, string name, float otherwise) =>
            element.Attribute(name) is { } given ? float.Parse(given.Value, CultureInfo.InvariantCulture) : otherwise;

        private static Vector2 Point(XElement element, string name, Vector2 otherwise) =>
            element.Attribute(name) is null ? otherwise : Point(element, name);

        private static Vector2 Point(XElement element, string name)
        {
            // Only spaces separate the two numbers: "10 20" is read, while "10,20" is one word and
            // is refused.
            var words = Of(element, name).Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length != 2) throw new FormatException($"<{element.Name.LocalName}> {name}: two numbers are needed");
            return new Vector2(float.Parse(words[0], CultureInfo.InvariantCulture), float.Parse(words[1], CultureInfo.InvariantCulture));
        }
    }
}
