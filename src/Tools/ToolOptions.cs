using System.Globalization;
using Ostrel.Engine;
using Ostrel.Frame.Resources;

namespace Ostrel.Tools;

/// <summary>What was written behind a tool on the command line, as in "--battle MISSION --size 1920x1080".</summary>
/// <param name="Given">What belongs to the tool's own word: the mission.</param>
public sealed record ToolOptions(params string[] Given)
{
    private readonly Dictionary<string, string> named = [];

    /// <summary>Takes down what stands behind an option; nothing must.</summary>
    public void Add(string name, string value) => named[name] = value;

    public bool Has(string name) => named.ContainsKey(name);

    public string? Find(string name) => named.GetValueOrDefault(name);

    /// <summary>A number above 0.</summary>
    public int Number(string name, int otherwise) =>
        int.TryParse(Find(name), NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0 ? number : otherwise;

    public float Seconds(string name, float otherwise) =>
        float.TryParse(Find(name), NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var seconds) ? seconds : otherwise;

    /// <summary>That of the desktop, unless another one was asked for.</summary>
    public DeviceLanguage Language(string name) =>
        Enum.TryParse<DeviceLanguage>(Find(name), out var language) ? language : DeviceLanguages.Of(SystemLanguage.Setting);

    /// <summary>The size of a window, if one was asked for.</summary>
    public (int Width, int Height)? Size(string name) => Find(name) is { } size ? ReadSize(size) : null;

    /// <exception cref="FormatException">It is none.</exception>
    public static (int Width, int Height) ReadSize(string text) =>
        text.Split('x') is [var width, var height]
        && int.TryParse(width, NumberStyles.None, CultureInfo.InvariantCulture, out var x) && int.TryParse(height, NumberStyles.None, CultureInfo.InvariantCulture, out var y)
            ? (x, y)
            : throw new FormatException($"\"{text}\" is no size; one looks like 1920x1080.");
}
