using System.Text.RegularExpressions;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Animation;

// Figures that can be dressed: their drawings have {names} in place of what changes.
public sealed partial class AnimationLibrary
{
    private static readonly Vector2 DressedNeck = new(152, 188);

    /// <summary>Every opponent wears something else, and few are met twice.</summary>
    private const int MostLooks = 64;

    /// <summary>Below it, in a figure that is all head, a cape would reach under the ground.</summary>
    private const float LowestNeck = 24;

    private readonly RecentlyUsed<Rig?> dressedRigs = new(MostLooks);
    private readonly RecentlyUsed<Sprite?> dressedPortraits = new(MostLooks);

    /// <summary>The figure with these values filled in; each choice of them is a figure of its own.</summary>
    public Rig? LoadRig(string path, IReadOnlyDictionary<string, string> values)
    {
        var key = KeyOf(path, values);
        return dressedRigs.Get(key, () => ReadFigure(path, values) is { } text ? ReadRig(key, text) : LoadRig(path));
    }

    /// <summary>
    /// The figure with something hung round its neck: a piece over its back, and one on its chest. The pieces are drawn for a neck
    /// at <see cref="DressedNeck"/>.
    /// </summary>
    public Rig? LoadRig(string path, string onBack, string onChest)
    {
        var key = $"{path} {onBack} {onChest}";
        if (rigs.TryGetValue(key, out var known)) return known;
        if (content.ReadText(path + ".svg") is not { } drawing || Head().Match(drawing) is not { Success: true } head) return rigs[key] = LoadRig(path);
        var by = Vector2.Min(new Vector2(Number(head, 1), Number(head, 2)) - DressedNeck, new Vector2(float.MaxValue, LowestNeck));
        drawing = BeforeHead().Replace(drawing, Piece(onChest) + "$0", 1);
        drawing = Root().Replace(drawing, "$0" + Piece(onBack), 1);
        return rigs[key] = ReadRig(key, sketches.WriteOut(Widen(drawing, by.X)));

        string Piece(string name) => FormattableString.Invariant($"<piece name=\"{name}\" at=\"{by.X} {by.Y}\"/>");
    }

    /// <summary>What hangs over the back needs room behind it.</summary>
    private static string Widen(string drawing, float by)
    {
        const float behind = 14;
        return Views().Replace(drawing, view =>
        {
            var more = MathF.Max(0, Number(view, 1) - behind - by);
            return FormattableString.Invariant($"viewBox=\"{Number(view, 1) - more} {Number(view, 2)} {Number(view, 3) + more} {Number(view, 4)}\"");
        }, 1);
    }

    /// <summary>The head and shoulders of such a figure; null without a drawing of its own.</summary>
    /// <param name="isRound">It stands in a round frame.</param>
    public Sprite? LoadPortrait(string path, IReadOnlyDictionary<string, string> values, bool isRound = true)
    {
        var key = KeyOf(path, values);
        return dressedPortraits.Get(key, () => ReadFigure(path, values) is { } text ? CutPortrait(key, text, isRound) : null);
    }

    [GeneratedRegex("<g id=\"root\"[^>]*>")]
    private static partial Regex Root();

    [GeneratedRegex("<g id=\"head\"")]
    private static partial Regex BeforeHead();

    [GeneratedRegex("viewBox=\"([\\d.-]+) ([\\d.-]+) ([\\d.]+) ([\\d.]+)\"")]
    private static partial Regex Views();

    private static string KeyOf(string path, IReadOnlyDictionary<string, string> values) =>
        $"{path} {string.Join(' ', values.OrderBy(static value => value.Key, StringComparer.Ordinal).Select(static value => value.Value))}";
}
