using System.Runtime.CompilerServices;

namespace Ostrel.Game.Tests;

/// <summary>The game's own code, for tests that look for names in it.</summary>
internal static class SourceCode
{
    public static string In(string folder) => string.Concat(Directory.EnumerateFiles(Path.Combine(Root(), folder), "*.cs", SearchOption.AllDirectories).Select(File.ReadAllText));

    private static string Root([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../../src"));
}
