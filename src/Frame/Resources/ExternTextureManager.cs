using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Frame.Resources;

/// <summary>
/// Pictures that came from the server while the game ran, kept in the data folder so that they show at once the next time:
/// an index and a folder of image files.
/// </summary>
public sealed class ExternTextureManager
{
    private static readonly BaseLog Log = Logging.Get("default");
    private static readonly JsonSerializerOptions Form = new() { RespectNullableAnnotations = true };

    private readonly SpriteLibrary sprites;
    private readonly string index;
    private readonly string images;

    public ExternTextureManager(string dataFolder, SpriteLibrary sprites)
    {
        this.sprites = sprites;
        index = Path.Combine(dataFolder, "PngCache.txt");
        images = Path.Combine(dataFolder, "Images");
        PngCache = LoadCache();
    }

    /// <summary>What is known by id. Entries never expire.</summary>
    public Dictionary<string, CacheTextureData> PngCache { get; }

    /// <summary>What the server did not have since the game began: it is not asked for again.</summary>
    public HashSet<string> Missing { get; } = [];

    /// <summary>Keeps a picture under its id; without <paramref name="saveToFile"/> for this run only.</summary>
    public void AddTexture(string id, CacheTextureData data, bool saveToFile)
    {
        PngCache[id] = data;
        if (!saveToFile) return;
        try
        {
            if (PathOf(data) is { } path && data.Picture is { } picture) SafeFile.Write(path, file => file.Write(picture));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The picture is asked for again when its file is missing.
        }

        SaveCache();
    }

    /// <summary>The picture of that id, or null when it is not known or its file cannot be read.</summary>
    public Sprite? GetTexture(string id)
    {
        if (!PngCache.TryGetValue(id, out var data)) return null;
        data.Picture ??= ReadPicture(data);
        return data.Texture ??= data.Picture switch
        {
            null => null,
            var drawing when data.FileName.EndsWith(".svg", StringComparison.OrdinalIgnoreCase) => sprites.FromDrawing(id, Encoding.UTF8.GetString(drawing)),
            var picture => sprites.FromFile(id, picture),
        };
    }

    /// <summary>Frees the memory of all pictures; their files stay.</summary>
    public void ClearAllTextureReferences()
    {
        foreach (var data in PngCache.Values) (data.Texture, data.Picture) = (null, null);
    }

    public void SaveCache()
    {
        try
        {
            SafeFile.Write(index, JsonSerializer.Serialize(PngCache));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Can't save PngCache.txt: {error.Message}");
        }
    }

    private Dictionary<string, CacheTextureData> LoadCache()
    {
        try
        {
            Directory.CreateDirectory(images);
            if (File.Exists(index)) return JsonSerializer.Deserialize<Dictionary<string, CacheTextureData>>(File.ReadAllBytes(index), Form) ?? [];
        }
        catch (JsonException error)
        {
            Log.Error($"{index} is damaged and was set aside: {error.Message}");
            SafeFile.SetAside(index);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{images} cannot be used: {error.Message}");
        }

        return [];
    }

    private byte[]? ReadPicture(CacheTextureData data)
    {
        try
        {
            return PathOf(data) is { } path && File.Exists(path) ? File.ReadAllBytes(path) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>The server names the files: only plain names are taken, so that none leads out of the folder.</summary>
    private string? PathOf(CacheTextureData data) =>
        data.FileName.Length > 0 && data.FileName is not ("." or "..") && data.FileName.AsSpan().IndexOfAny('/', '\\', ':') < 0
            ? Path.Combine(images, data.FileName)
            : null;

    public sealed class CacheTextureData
    {
        /// <summary>When it was added, in Unix seconds.</summary>
        public long Timestamp { get; init; }

        public string FileName { get; init; } = "";

        /// <summary>The image file as it came.</summary>
        [JsonIgnore]
        public byte[]? Picture { get; set; }

        [JsonIgnore]
        public Sprite? Texture { get; set; }
    }
}
