/*
 * Writes the given texts as files into a fresh temporary directory and opens that directory as a
 * ContentFolder, until Dispose deletes it with everything in it.
 */
namespace Ostrel.Engine.Tests;

/// <summary>A content folder of a test's own.</summary>
internal sealed class TempContent : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("ostrel-content").FullName;

    public TempContent(params (string Path, string Text)[] files)
    {
        foreach (var (path, text) in files)
        {
            var file = Path.Combine(root, path);
            // WriteAllText makes no folders, so a path such as "a/b.xml" needs its folder first.
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, text);
        }
    }

    public ContentFolder Folder => new(root);

    public void Dispose() => Directory.Delete(root, recursive: true);
}
