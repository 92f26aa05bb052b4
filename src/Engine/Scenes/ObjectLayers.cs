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

    /// <summary>One bit for each of the layers.</summary>
    public static uint Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0u;
        foreach (var name in names) mask |= 1u << Find(name);
        return mask;
    }
}
