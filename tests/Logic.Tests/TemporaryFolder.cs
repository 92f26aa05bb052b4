/*
 * Makes a fresh temporary directory on construction and deletes it with its contents on Dispose,
 * so hold it in a using.
 */
namespace Ostrel.Logic.Tests;

/// <summary>A folder that goes away with the test.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("ostrel").FullName;

    public string Write(string file, string text)
    {
        // Path alone would mean the property above.
        var path = System.IO.Path.Combine(Path, file);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return path;
    }

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
