using System.Runtime.InteropServices;
using System.Text;

namespace Ostrel.Engine.Graphics.Text;

internal enum LineLength
{
    /// <summary>As much as there is room for. A word that is written moves none before it.</summary>
    Greedy,

    /// <summary>As much as there is room for, but no word is left alone in the last line.</summary>
    Full,

    /// <summary>All about the same.</summary>
    Even,
}

/// <summary>
/// Finds the lines of a paragraph: of all ways to fill them the one that hurts least. A line that ends within a Japanese word
/// hurts more than one that is not full, or one more.
/// </summary>
internal sealed class LineBreaker
{
    /// <summary>Of a line that leaves a single letter to the next one, or to the next comma.</summary>
    private const float HarmOfLonely = 0.5f;

    /// <summary>Of a line that ends with a word, but not with a phrase.</summary>
    private const float HarmOfSpace = 0.05f;

    /// <summary>Of a line that ends with a word of one letter, such as "a": it belongs to the next one.</summary>
    private const float HarmOfLetter = 0.2f;

    private const float HarmOfHyphen = 0.2f;

    private const float HarmOfLine = 0.2f;

    /// <summary>Of a line for which there is no room.</summary>
    private const float HarmOfTooMany = 100;

    /// <summary>A last line of this share of the width is long enough.</summary>
    private const float LongEnough = 0.4f;

    private const float Tolerance = 0.01f;

    private readonly List<Gap> gaps = [];
    private readonly List<Range> lines = [];

    /// <summary>A word, or a number and what it counts, had no room in a line.</summary>
    public bool HasCutWord { get; private set; }

    /// <summary>Gives each letter its place in its line.</summary>
    /// <param name="letters">Without a line break.</param>
    /// <param name="width">0 for a single line.</param>
    /// <param name="isEastAsian">Lines may end between letters.</param>
    /// <param name="length">How they are filled.</param>
    /// <param name="isTight">There is no room for more lines than the text needs.</param>
    public List<Range> Break(Span<Letter> letters, float width, bool isEastAsian, LineLength length, bool isTight)
    {
        if (width <= 0) width = float.MaxValue;
        FindGaps(letters, width, isEastAsian);
        Choose(width, length, isTight ? HarmOfTooMany : HarmOfLine);
        lines.Clear();
        HasCutWord = false;
        for (var end = gaps.Count - 1; end > 0; end = gaps[end].Before)
        {
            lines.Add(gaps[gaps[end].Before].At..gaps[end].At);
            HasCutWord |= gaps[end].Harm >= EastAsia.HarmOfCut;
        }

        lines.Reverse();
        foreach (var line in lines)
        {
            var start = letters[line] is [var first, ..] ? first.Place.X : 0;
            foreach (ref var letter in letters[line]) letter.Place.X -= start;
        }

        return lines;
    }

    /// <summary>Places the letters as if they were one line.</summary>
    private void FindGaps(Span<Letter> letters, float width, bool isEastAsian)
    {
        gaps.Clear();
        gaps.Add(default);
        var (x, inkEnd) = (0f, 0f);
        for (var i = 0; i < letters.Length; i++)
        {
            ref var letter = ref letters[i];
            var isSpace = letter.Rune.Value == ' ';
            if (i > 0)
            {
                x += letter.Kerning;
                var harm = isSpace ? null : HarmBefore(letters, i, isEastAsian);
                if (harm is null && !isSpace && x + letter.Width > gaps[^1].Start + width + Tolerance) harm = EastAsia.HarmOfCut;
                if (harm is not null) gaps.Add(new Gap { At = i, Start = x, End = inkEnd, Harm = harm.Value });
            }

            letter.Place.X = x;
            x += letter.Width;
            if (!isSpace) inkEnd = x;
        }

        gaps.Add(new Gap { At = letters.Length, Start = x, End = inkEnd });
    }

    /// <summary>What it does to the text when a line begins with that letter; null when none may.</summary>
    private static float? HarmBefore(ReadOnlySpan<Letter> letters, int at, bool isEastAsian)
    {
        var (before, after) = (letters[at - 1].Rune, letters[at].Rune);
        var last = at > 1 ? letters[at - 2].Rune : default;
        if (before.Value == ' ')
        {
            if (EastAsia.EndsPhrase(last)) return 0;
            return Rune.IsLetter(last) && (at == 2 || letters[at - 3].Rune.Value == ' ') ? HarmOfLetter : HarmOfSpace;
        }

        if (before.Value == '-' && Rune.IsLetter(last)) return HarmOfHyphen;
        if (!isEastAsian || EastAsia.HarmOfEnd(last, before, after) is not { } harm) return null;
        return at + 1 == letters.Length || EastAsia.EndsPhrase(letters[at + 1].Rune) ? harm + HarmOfLonely : harm;
    }

    /// <summary>Finds for each gap how the lines before it are best filled. Of equal ways, the first lines take as much as they can.</summary>
    private void Choose(float width, LineLength wanted, float harmOfLine)
    {
        var gaps = CollectionsMarshal.AsSpan(this.gaps);
        for (var end = 1; end < gaps.Length; end++)
        {
            ref var gap = ref gaps[end];
            gap.Sum = float.MaxValue;
            var share = end == gaps.Length - 1 && wanted == LineLength.Full ? LongEnough : 1;
            for (var start = end - 1; start >= 0; start--)
            {
                var length = gap.End - gaps[start].Start;
                if (length > width + Tolerance && start < end - 1) break;
                var free = MathF.Max(0, share - length / width);
                var harm = gaps[start].Sum + harmOfLine + (wanted == LineLength.Greedy ? 0 : gap.Harm + free * free);
                if (harm < gap.Sum) (gap.Sum, gap.Before) = (harm, start);
            }
        }
    }

    /// <summary>Where a line may begin.</summary>
    private struct Gap
    {
        public int At;

        /// <summary>Of the line that begins here, from the beginning of the paragraph.</summary>
        public float Start;

        /// <summary>Of the line that ends here, without its last space.</summary>
        public float End;

        public float Harm;

        /// <summary>Of the best lines up to here.</summary>
        public float Sum;

        /// <summary>Where the last of them begins.</summary>
        public int Before;
    }
}
