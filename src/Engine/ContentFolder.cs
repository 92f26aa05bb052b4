namespace Ostrel.Engine;

/// <summary>
/// The files of the game by resource path: "Sprites/Ui/button.svg", whatever the case. They are listed once, when the
/// first one is asked for.
/// </summary>
public sealed class ContentFolder(string root)
{
    private readonly Lazy<Dictionary<string, string>> files = new(() => ListFiles(root));

    /// <summary>What came with the program.</summary>
    public static ContentFolder OfProgram { get; } = new(ProgramContent.Folder);

    public string Root => root;

    public bool Exists(string path) => files.Value.ContainsKey(path);

    /// <summary>The file on disk, or null when there is none.</summary>
    public string? PathOf(string path) => files.Value.GetValueOrDefault(path);

    public Stream? Open(string path) => PathOf(path) is { } file ? File.OpenRead(file) : null;

    public string? ReadText(string path) => PathOf(path) is { } file ? File.ReadAllText(file) : null;

    /// <summary>The resource paths of all files below a folder with that extension (".svg"), in order.</summary>
    public IEnumerable<string> List(string folder, string extension) => files.Value.Keys
        .Where(path => path.StartsWith(folder + "/", StringComparison.OrdinalIgnoreCase) && path.EndsWith(extension, StringComparison.OrdinalIgnoreCase))
        .Order(StringComparer.OrdinalIgnoreCase);

    private static Dictionary<string, string> ListFiles(string root)
    {
        var found = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        if (!Directory.Exists(root)) return found;
        foreach (var file in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories))
        {
            found[Path.GetRelativePath(root, file).Replace('\\', '/')] = file;
        }

        return found;
    }
}
