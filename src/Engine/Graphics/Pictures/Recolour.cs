using System.Text;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>Replaces colours in the text of a drawing.</summary>
internal static class Recolour
{
    /// <summary>All at once: a colour that was put in is not replaced again.</summary>
    public static string Apply(string svg, IReadOnlyList<(string From, string To)> colours)
    {
        if (colours.Count == 0) return svg;
        var result = new StringBuilder(svg);
        for (var at = svg.IndexOf('#'); at >= 0 && at + 7 <= svg.Length; at = svg.IndexOf('#', at + 1))
        {
            foreach (var (from, to) in colours)
            {
                if (string.Compare(svg, at, from, 0, 7, StringComparison.OrdinalIgnoreCase) != 0) continue;
                for (var i = 0; i < 7; i++) result[at + i] = to[i];
                break;
            }
        }

        return result.ToString();
    }
}

/// <summary>The colour ramps of the user interface, each from light to deep.</summary>
internal sealed class Palette
{
    private readonly Dictionary<string, string[]> ramps = new(StringComparer.OrdinalIgnoreCase);

    public static Palette Read(string text)
    {
        var palette = new Palette();
        foreach (var line in text.Split('\n'))
        {
            if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries) is ["ramp", var name, .. var colours])
            {
                palette.ramps[name] = colours;
            }
        }

        return palette;
    }

    public IReadOnlyList<(string From, string To)> From(string ramp, string other)
    {
        if (!ramps.TryGetValue(other, out var to)) throw new FormatException($"there is no colour ramp \"{other}\"");
        return ramps.TryGetValue(ramp, out var from) ? [.. from.Zip(to)] : [];
    }
}
