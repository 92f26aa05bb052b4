/*
 * Keeps a single world document for each folder and prefix, and reads the built-in one from its
 * own place.
 */
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Frame.Net;

/// <summary>The world document that was downloaded last, beside the one that came with the game.</summary>
public sealed class WorldCache(string folder, string prefix, string builtInWorld) : IWorldSource
{
    /// <summary>
    /// The prefix goes straight before the file name: "a-" gives a-currentdb.json.
    /// </summary>
    private readonly string path = Path.Combine(folder, prefix + "currentdb.json");

    public void SaveWorldToCache(string document) => SafeFile.Write(path, document);

    public string? ReadCachedWorld()
    {
        // A file that cannot be read counts as no file, so the caller handles one case: null.
        try
        {
            return File.Exists(path) ? File.ReadAllText(path) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>
    /// Does nothing when the file is not there.
    /// </summary>
    public void DeleteCachedWorld() => File.Delete(path);

    public string ReadBuiltInWorld() => WorldFolder.Join(builtInWorld);
}
