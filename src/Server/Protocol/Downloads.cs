using System.Text;
using System.Text.RegularExpressions;
using Ostrel.Server.Content;

namespace Ostrel.Server.Protocol;

/// <summary>What clients download: the world's definitions, the text tables, and the pictures of events, offers and messages.</summary>
internal sealed partial class Downloads(string contentFolder, World gameWorld)
{
    private static readonly Dictionary<string, string> MediaTypes = new()
    {
        [".svg"] = "image/svg+xml",
        [".png"] = "image/png",
        [".jpg"] = "image/jpeg",
        [".json"] = "application/json",
        [".html"] = "text/html",
    };

    private readonly byte[] world = Encoding.UTF8.GetBytes(gameWorld.Document);

    public byte[] World(string? version) => version == gameWorld.Data.Version
        ? world
        : throw new BadHttpRequestException($"The world's version is {gameWorld.Data.Version}.", StatusCodes.Status404NotFound);

    /// <summary>Nothing when the client has the same table already, or there is none in its language.</summary>
    public byte[] Texts(string? language, string? md5) =>
        gameWorld.Texts.Find(language ?? "") is { } table && md5 != table.Md5 ? table.Bytes : [];

    /// <param name="path">A folder and a file in it, such as "Events/party_English.png".</param>
    public (string Type, byte[] Picture) Picture(string path) =>
        PicturePath().IsMatch(path) ? Read("Published", path) : throw new BadHttpRequestException("There is no such picture.", StatusCodes.Status404NotFound);

    /// <summary>What the game's services ask for: remote values and files.</summary>
    public (string Type, byte[] File) Remote(string path) => Read(Path.Combine("Data", "Server", "Remote"), path);

    /// <summary>Only plain names lead into the folder, and none out of it.</summary>
    private (string Type, byte[] File) Read(string folder, string path)
    {
        var file = Path.Combine(contentFolder, folder, path);
        if (!FilePath().IsMatch(path) || !File.Exists(file)) throw new BadHttpRequestException("There is no such file.", StatusCodes.Status404NotFound);
        return (MediaTypes.GetValueOrDefault(Path.GetExtension(path), "application/octet-stream"), File.ReadAllBytes(file));
    }

    [GeneratedRegex(@"^([A-Za-z0-9_-]+/)*[A-Za-z0-9_-]+(\.[A-Za-z0-9]+)?\z")]
    private static partial Regex FilePath();

    [GeneratedRegex(@"^[A-Za-z0-9_-]+/[A-Za-z0-9_-]+\.(svg|png|jpg)\z")]
    private static partial Regex PicturePath();
}
