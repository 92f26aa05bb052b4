using System.Text.Json;

namespace Ostrel.Frame.Core;

/// <summary>
/// The device store: one file in the data folder, replaced as a whole at every write. A file that cannot be read is set
/// aside and the store begins anew. Keys of one server never meet those of another, thanks to the prefix.
/// </summary>
public sealed class DeviceDataSaver : IDataSaver
{
    /// <summary>Whoever has played before has one.</summary>
    public const string FileName = "device.json";

    private static readonly BaseLog Log = Logging.Get("default");

    private readonly string path;
    private readonly string prefix;
    private readonly Dictionary<string, JsonElement> values;

    public DeviceDataSaver(string folder, string prefix = "")
    {
        Directory.CreateDirectory(folder);
        path = Path.Combine(folder, FileName);
        this.prefix = prefix;
        values = Load();
    }

    /// <summary>Empties the store, for every prefix.</summary>
    public void DeleteAll()
    {
        values.Clear();
        Flush();
    }

    public void DeleteKey(string key)
    {
        if (values.Remove(prefix + key)) Flush();
    }

    public void Save(string key, string value) => Store(key, value);

    public void Save(string key, float value) => Store(key, value);

    public void Save(string key, bool value) => Store(key, value ? 1 : 0);

    public void Save(string key, int value) => Store(key, value);

    public void Save(string key, Serializable record) => Store(key, record.Serialize());

    public T GetSerializable<T>(string key, T record) where T : Serializable
    {
        record.Init(GetString(key));
        return record;
    }

    public string GetString(string key) => Find(key) is { ValueKind: JsonValueKind.String } value ? value.GetString()! : "";

    public bool GetBool(string key) => GetInt(key) == 1;

    public float GetFloat(string key) => Find(key) is { ValueKind: JsonValueKind.Number } value ? value.GetSingle() : 0;

    public int GetInt(string key) => Find(key) is { ValueKind: JsonValueKind.Number } value && value.TryGetInt32(out var number) ? number : 0;

    public bool HasKey(string key) => values.ContainsKey(prefix + key);

    private JsonElement Find(string key) => values.GetValueOrDefault(prefix + key);

    private void Store<T>(string key, T value)
    {
        values[prefix + key] = JsonSerializer.SerializeToElement(value);
        Flush();
    }

    private Dictionary<string, JsonElement> Load()
    {
        try
        {
            if (!File.Exists(path)) return [];
            return JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(File.ReadAllText(path)) ?? throw new JsonException("The file is null");
        }
        catch (JsonException error)
        {
            Log.Error($"{path} is damaged and was set aside; this device starts anew: {error.Message}");
            SafeFile.SetAside(path);
            return [];
        }
    }

    /// <summary>A store that cannot be written serves on for as long as the game runs.</summary>
    private void Flush()
    {
        try
        {
            SafeFile.Write(path, JsonSerializer.Serialize(values));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be written: {error.Message}");
        }
    }
}
