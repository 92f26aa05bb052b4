using System.Text;
using System.Text.RegularExpressions;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Server.Content;

namespace Ostrel.Server.Protocol;

/// <summary>What clients download: the world's definitions, the text tables, and the pictures of events, offers and messages.</summary>
internal sealed partial class Downloads(string contentFolder, World gameWorld)
{
    private readonly byte[] world = Encoding.UTF8.GetBytes(gameWorld.Document);
    private readonly Dictionary<string, TextTable> tables = ReadTables(Path.Combine(contentFolder, "Texts"));

    public byte[] World(string? version) => version == gameWorld.Data.Version
        ? world
        : throw new BadHttpRequestException($"The world's version is {gameWorld.Data.Version}.", StatusCodes.Status404NotFound);

    /// <summary>Nothing when the client has the same table already, or there is none in its language.</summary>
    public byte[] Texts(string? language, string? md5) =>
        tables.TryGetValue(language ?? "", out var table) && md5 != table.Md5 ? table.Bytes : [];

    /// <param name="path">A folder and a file in it, such as "Events/party_English.png".</param>
    public (string Type, byte[] Picture) Picture(string path)
    {
        var file = Path.Combine(contentFolder, "Published", path);
        if (!PicturePath().IsMatch(path) || !File.Exists(file))
            throw new BadHttpRequestException("There is no such picture.", StatusCodes.Status404NotFound);
        return (Path.GetExtension(path) switch { ".svg" => "image/svg+xml", ".png" => "image/png", _ => "image/jpeg" }, File.ReadAllBytes(file));
    }

    [GeneratedRegex(@"^[A-Za-z0-9_-]+/[A-Za-z0-9_-]+\.(svg|png|jpg)$")]
    private static partial Regex PicturePath();

    private static Dictionary<string, TextTable> ReadTables(string folder)
    {
        const string prefix = "Texts_";
        return Directory.GetDirectories(folder, prefix + "*").ToDictionary(language => Path.GetFileName(language)[prefix.Length..], language =>
        {
            var table = TextFolder.Join(language);
            return new TextTable(Encoding.UTF8.GetBytes(table), MD5.Md5Sum(table));
        });
    }

    private sealed record TextTable(byte[] Bytes, string Md5);
}
