namespace Ostrel;

/// <summary>Where the program has everything that is not code. Engine and server, which know nothing of each other, both ask here.</summary>
internal static class ProgramContent
{
    /// <summary>
    /// The nearest folder "content". A published program has its own beside itself; builds copy nothing, and while the game
    /// is being made its programs read what lies further up, in the project.
    /// </summary>
    public static string Folder { get; } = Find(AppContext.BaseDirectory);

    private static string Find(string program)
    {
        for (var folder = new DirectoryInfo(program); folder is not null; folder = folder.Parent)
        {
            var content = Path.Combine(folder.FullName, "content");
            if (Directory.Exists(content) && Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories).Any()) return content;
        }

        return Path.Combine(program, "content");
    }
}
