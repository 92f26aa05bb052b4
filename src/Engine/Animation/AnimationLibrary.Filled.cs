using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Animation;

// Figures that can be dressed: their drawings have {names} in place of what changes.
public sealed partial class AnimationLibrary
{
    /// <summary>The figure with these values filled in; each choice of them is a figure of its own.</summary>
    public Rig? LoadRig(string path, IReadOnlyDictionary<string, string> values)
    {
        var key = KeyOf(path, values);
        if (rigs.TryGetValue(key, out var known)) return known;
        return rigs[key] = ReadFigure(path, values) is { } text ? ReadRig(key, text) : LoadRig(path);
    }

    /// <summary>The head and shoulders of such a figure for a round frame; null without a drawing of its own.</summary>
    public Sprite? LoadPortrait(string path, IReadOnlyDictionary<string, string> values)
    {
        var key = KeyOf(path, values);
        if (portraits.TryGetValue(key, out var known)) return known;
        return portraits[key] = ReadFigure(path, values) is { } text ? CutPortrait(key, text, isRound: true) : null;
    }

    private static string KeyOf(string path, IReadOnlyDictionary<string, string> values) =>
        $"{path} {string.Join(' ', values.OrderBy(static value => value.Key, StringComparer.Ordinal).Select(static value => value.Value))}";
}
