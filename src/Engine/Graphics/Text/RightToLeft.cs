using System.Text;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>What Hebrew, Arabic and their relatives need: letters that join, and lines that run the other way.</summary>
internal static class RightToLeft
{
    private const char First = '\u0590';
    private const char Last = '\u08FF';
    private const char FirstForm = '\uFB1D';
    private const char LastForm = '\uFEFC';
    private const char Lam = '\u0644';

    /// <summary>Each letter with the first of its forms: alone, at the end, at the beginning and in the middle of a word; some have only one or two.</summary>
    private static readonly Dictionary<char, (char Alone, int Forms)> Joining = FindForms();

    /// <summary>A lam with these is written as one letter.</summary>
    private static readonly Dictionary<char, char> WithLam = new() { ['\u0622'] = '\uFEF5', ['\u0623'] = '\uFEF7', ['\u0625'] = '\uFEF9', ['\u0627'] = '\uFEFB' };

    /// <summary>Gives the letters of a text the forms in which they join their neighbours.</summary>
    public static string Join(string text)
    {
        if (text.AsSpan().IndexOfAnyInRange('\u0620', '\u06FF') < 0) return text;
        var joined = new StringBuilder(text.Length);
        var isLinked = false;
        for (var i = 0; i < text.Length; i++)
        {
            if (!Joining.TryGetValue(text[i], out var letter))
            {
                joined.Append(text[i]);
                isLinked &= IsMark(text[i]);
                continue;
            }

            if (text[i] == Lam && i + 1 < text.Length && WithLam.TryGetValue(text[i + 1], out var pair))
            {
                joined.Append((char)(pair + (isLinked ? 1 : 0)));
                isLinked = false;
                i++;
                continue;
            }

            var next = i + 1;
            while (next < text.Length && IsMark(text[next])) next++;
            var links = letter.Forms == 4 && next < text.Length && Joining.TryGetValue(text[next], out var following) && following.Forms > 1;
            joined.Append((char)(letter.Alone + (isLinked && letter.Forms > 1 ? 1 : 0) + (links ? 2 : 0)));
            isLinked = links;
        }

        return $"{joined}";

        static bool IsMark(char letter) => letter is >= '\u064B' and <= '\u065F' or '\u0670';
    }

    /// <summary>Moves the letters of a line to where they are read; words of other scripts and numbers keep their direction.</summary>
    public static void Arrange(Span<Letter> line)
    {
        while (line is [.. var before, { Rune.Value: ' ' or '\n' }]) line = before;
        var isAny = false;
        foreach (ref readonly var letter in line) isAny |= Runs(letter) == true;
        if (!isAny) return;

        var levels = LevelsOf(line);
        var order = new int[line.Length];
        for (var i = 0; i < order.Length; i++) order[i] = i;
        for (var level = 2; level > 0; level--)
        {
            for (var start = 0; start < order.Length; start++)
            {
                var end = start;
                while (end < order.Length && levels[order[end]] >= level) end++;
                if (end > start) Array.Reverse(order, start, end - start);
                start = end;
            }
        }

        var x = line[0].Place.X;
        foreach (var index in order)
        {
            line[index].Place.X = x;
            x += line[index].Width;
        }
    }

    /// <summary>Odd ones run to the left. What has no direction follows its neighbours, or else the line; numbers belong to the words before them.</summary>
    private static int[] LevelsOf(ReadOnlySpan<Letter> line)
    {
        var isLineRtl = false;
        foreach (ref readonly var letter in line)
        {
            if (Runs(letter) is not { } way) continue;
            isLineRtl = way;
            break;
        }

        var ways = new bool?[line.Length];
        var before = isLineRtl;
        for (var i = 0; i < line.Length; i++)
        {
            ways[i] = Runs(line[i]) ?? (!before && Rune.IsDigit(line[i].Rune) ? false : null);
            before = ways[i] ?? before;
        }

        var levels = new int[line.Length];
        before = isLineRtl;
        for (var i = 0; i < line.Length; i++)
        {
            var next = i;
            while (next < line.Length && ways[next] is null) next++;
            var after = next < line.Length ? ways[next]!.Value : isLineRtl;
            var way = next == i || before == after ? after : isLineRtl;
            if (next == i) before = way;
            levels[i] = way ? (Rune.IsDigit(line[i].Rune) ? 2 : 1) : isLineRtl ? 2 : 0;
        }

        return levels;
    }

    /// <summary>True to the left, false to the right, null where its neighbours want.</summary>
    private static bool? Runs(in Letter letter) =>
        letter.Rune.Value is >= First and <= Last or >= FirstForm and <= LastForm ? true : Rune.IsLetter(letter.Rune) ? false : null;

    private static Dictionary<char, (char Alone, int Forms)> FindForms()
    {
        var found = new Dictionary<char, (char Alone, int Forms)>
        {
            ['\u067E'] = ('\uFB56', 4), ['\u0686'] = ('\uFB7A', 4), ['\u0698'] = ('\uFB8A', 2), ['\u06A9'] = ('\uFB8E', 4), ['\u06AF'] = ('\uFB92', 4), ['\u06CC'] = ('\uFBFC', 4),
        };

        // So many forms has each letter of the Arabic alphabet; they follow each other.
        const string counts = "122224242444442222444444440000004444444224";
        var form = '\uFE80';
        for (var i = 0; i < counts.Length; i++)
        {
            var count = counts[i] - '0';
            if (count > 0) found[(char)('\u0621' + i)] = (form, count);
            form += (char)count;
        }

        return found;
    }
}
