namespace Ostrel.Engine.Scenes;

/// <summary>
/// The layers that objects stand on, by which cameras choose what they show. Rectangles begin on "UI", everything else
/// on "Default".
/// </summary>
public static class ObjectLayers
{
    public const int Default = 0;

    public const int UI = 1;

    private static readonly string[] Names =
    [
        "Default", "UI", "UI2", "UI_Top", "Loading", "Activity", "Disclaimer", "Restart", "Video",
        "Bg0", "Bg1", "Bg2", "Bg3", "Bg4", "Bg5", "Fg0", "Fg1", "Ren2Tex",
    ];

    /// <summary>The layer's number, or -1 when there is none of that name.</summary>
    public static int Find(string name) => Array.IndexOf(Names, name);

    /// <summary>The layers of these names.</summary>
    public static LayerMask Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0u;
        foreach (var name in names)
        {
            mask |= 1u << (Find(name) is >= 0 and var layer ? layer : throw new FormatException($"layers out of {string.Join(", ", Names)}"));
        }

        return new LayerMask(mask);
    }
}

/// <summary>Some of the layers, one bit for each. Written as their names, or as "not" and the names of all others.</summary>
public readonly record struct LayerMask(uint Bits)
{
    public static LayerMask All => new(uint.MaxValue);

    public static LayerMask operator ~(LayerMask mask) => new(~mask.Bits);

    public static LayerMask Parse(string text, IFormatProvider? culture = null)
    {
        var names = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return names is ["not", .. var others] ? ~ObjectLayers.Mask(others) : ObjectLayers.Mask(names);
    }

    public bool Has(int layer) => (Bits >> layer & 1) != 0;
}
