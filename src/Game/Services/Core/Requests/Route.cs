using System.Text.RegularExpressions;

namespace Ostrel.Game.Services.Core.Requests;

/// <summary>A path on a server with places for values.</summary>
/// <param name="pattern">Such as "come/{code}".</param>
/// <param name="parameters">The values, each under its place: "{code}". They are written so that they stay one part of the path.</param>
public sealed partial class Route(string pattern, IReadOnlyDictionary<string, string>? parameters = null)
{
    /// <exception cref="KeyNotFoundException">A place has no value.</exception>
    public string Build() => Places().Replace(pattern, found => parameters?.TryGetValue(found.Value, out var value) == true ? Uri.EscapeDataString(value) : throw new KeyNotFoundException($"{pattern} needs {found.Value}."));

    public override string ToString() => Build();

    [GeneratedRegex(@"\{\w+\}")]
    private static partial Regex Places();
}
