/*
 * Turns the text of a landscape into entries in the order of its lines. Read cuts off comments,
 * skips empty lines and hands the words of each other line to Take, which chooses by the first
 * word. The list of recolourings is carried from line to line, so a recolour line counts only for
 * layers and props after it. A line with a wrong or missing word ends the reading with a
 * FormatException.
 */
using System.Globalization;

namespace Ostrel.Engine.Graphics.Scenery;

/// <summary>
/// A place written as a list of pictures, one a line, from back to front: layers, props and where the units stand.
/// Places are pixels of the 1280×720 picture, y down.
/// </summary>
internal sealed class LandscapeFile
{
    public float Lane { get; private set; }

    public float Horizon { get; private set; } = 400;

    public List<Entry> Entries { get; } = [];

    /// <summary>Pictures are named relative to the file's own folder.</summary>
    public static LandscapeFile Read(string path, string text)
    {
        var file = new LandscapeFile();
        var colours = new List<(string From, string To)>();
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var comment = line.IndexOf("//", StringComparison.Ordinal);
            var words = (comment < 0 ? line : line[..comment]).Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try
            {
                file.Take(words, path[..(path.LastIndexOf('/') + 1)], colours);
            }
            catch (Exception error) when (error is FormatException or IndexOutOfRangeException)
            {
                // A missing word shows up as an index out of range, so a line that is too short is
                // reported like one with an unreadable number. Lines count from 1.
                throw new FormatException($"line {number}: \"{line.Trim()}\" is no {words[0]} as it should be: {error.Message}", error);
            }
        }

        return file;
    }

    private void Take(string[] words, string folder, List<(string From, string To)> colours)
    {
        switch (words[0])
        {
            // The word between the two numbers is not read, but it has to be there.
            case "lane":
                (Lane, Horizon) = (Number(1), Number(3));
                break;
            case "recolour":
                colours.AddRange(Colours(1));
                break;
            case "layer":
                // A layer names its factor before its y, and its x stays 0. The colours are
                // copied, so later recolour lines leave this entry alone.
                Entries.Add(new Entry(Kind.Layer, Picture(1), new Vector2(0, Number(3)), Number(2), [.. colours])
                {
                    HangsBelow = words.Contains("bottom"),
                    Above = After("above"),
                    Below = After("below"),
                });
                break;
            case "prop":
                // The prop's own colours stand before the shared ones.
                Entries.Add(new Entry(Kind.Prop, Picture(1), new Vector2(Number(2), Number(3)), Number(4), [.. Colours(5), .. colours]));
                break;
            case "units":
                Entries.Add(new Entry(Kind.Units, "", default, 1, []));
                break;
            default:
                throw new FormatException("a line begins with lane, recolour, layer, prop or units");
        }

        float Number(int at) => float.Parse(words[at], CultureInfo.InvariantCulture);

        // Takes words such as #336699=#204060: seven characters, an equals sign, seven more. Other
        // words are passed over.
        IEnumerable<(string From, string To)> Colours(int from) =>
            words[from..].Where(static word => word.Length == 15 && word[7] == '=').Select(static word => (word[..7], word[8..]));

        // The colour is the word after the given one; without that word it is clear.
        Color After(string word) => Array.IndexOf(words, word) is >= 0 and var at ? Color.Parse(words[at + 1]) : Color.Clear;

        string Picture(int at)
        {
            var name = words[at].EndsWith(".svg", StringComparison.Ordinal) ? words[at][..^4] : throw new FormatException("an .svg file is expected");
            // Starting from the folder lets .. take parts off: in Sprites/Bg/forest/,
            // ../shared/tree.svg becomes Sprites/Bg/shared/tree. With no part left, .. changes
            // nothing.
            var parts = new Stack<string>(folder.Split('/', StringSplitOptions.RemoveEmptyEntries));
            foreach (var part in name.Split('/'))
            {
                if (part == "..") parts.TryPop(out _);
                else parts.Push(part);
            }

            // A stack gives its newest part first, so the order is turned round.
            return string.Join('/', parts.Reverse());
        }
    }

    public enum Kind
    {
        Layer,
        Prop,
        Units,
    }

    /// <summary><paramref name="Factor"/> is a layer's parallax or a prop's size.</summary>
    public sealed record Entry(Kind Kind, string Picture, Vector2 Place, float Factor, IReadOnlyList<(string From, string To)> Colours)
    {
        /// <summary>The layer hangs on the lower edge of the screen.</summary>
        public bool HangsBelow { get; init; }

        /// <summary>What fills the screen over and under the strip.</summary>
        public Color Above { get; init; }

        public Color Below { get; init; }
    }
}
