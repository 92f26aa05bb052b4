using System.Runtime.CompilerServices;

namespace Ostrel.Logic.Tests;

/// <summary>The game's own content, as it lies in the project.</summary>
internal static class GameContent
{
    public static string Folder { get; } = Find();

    private static string Find([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../../content"));
}
