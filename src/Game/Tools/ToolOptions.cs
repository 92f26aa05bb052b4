using System.Globalization;

namespace Ostrel.Game.Tools;

/// <summary>What was written behind a tool on the command line, as in "--size 1920x1080 --at 10".</summary>
public sealed record ToolOptions(params string[] Words)
{
    public bool Has(string name) => Words.Contains(name, StringComparer.OrdinalIgnoreCase);

    /// <summary>What follows the name.</summary>
    public string? Find(string name) => Array.IndexOf(Words, name) is >= 0 and var at && at + 1 < Words.Length ? Words[at + 1] : null;

    /// <summary>A number above 0.</summary>
    public int Number(string name, int otherwise) =>
        int.TryParse(Find(name), NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0 ? number : otherwise;

    public float Seconds(string name, float otherwise) =>
        float.TryParse(Find(name), NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var seconds) ? seconds : otherwise;

    /// <summary>The size of a window, if one was asked for.</summary>
    public (int Width, int Height)? Size(string name) =>
        Find(name)?.Split('x') is [var width, var height]
        && int.TryParse(width, NumberStyles.None, CultureInfo.InvariantCulture, out var x) && int.TryParse(height, NumberStyles.None, CultureInfo.InvariantCulture, out var y)
            ? (x, y)
            : null;
}
