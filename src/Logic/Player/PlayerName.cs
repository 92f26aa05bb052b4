/*
 * Checks a whole name against one pattern generated at build time.
 */
using System.Text.RegularExpressions;

namespace Ostrel.Logic.Player;

/// <summary>What players may call themselves.</summary>
public static partial class PlayerName
{
    public static bool IsAllowed(string name) => Rule().IsMatch(name);

    /// <summary>
    /// Takes two characters or more: "A1" passes, "A" and "1A" do not. Unlike $, \z also refuses a
    /// final line break.
    /// </summary>
    [GeneratedRegex(@"^[A-Za-z][A-Za-z0-9_]+\z")]
    private static partial Regex Rule();
}
