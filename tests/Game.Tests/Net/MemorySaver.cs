/*
 * Keeps saved values in a dictionary, so that a test can hand the same store to one client after
 * another and look into it. Values are boxed under their own type, and the getters fall back to an
 * empty string or zero when the key is missing or holds another type.
 */
using Ostrel.Logic.Core;

namespace Ostrel.Game.Tests.Net;

/// <summary>A device store without a file, which outlives the clients of one test.</summary>
public sealed class MemorySaver : IDataSaver
{
    private readonly Dictionary<string, object> values = [];

    public void DeleteAll() => values.Clear();
    public void DeleteKey(string key) => values.Remove(key);
    public void Save(string key, string value) => values[key] = value;
    public void Save(string key, float value) => values[key] = value;
    /// <summary>
    /// Stored as an int, because GetBool reads through GetInt and compares with 1.
    /// </summary>
    public void Save(string key, bool value) => values[key] = value ? 1 : 0;
    public void Save(string key, int value) => values[key] = value;
    public void Save(string key, Serializable record) => values[key] = record.Serialize();

    public T GetSerializable<T>(string key, T record) where T : Serializable
    {
        record.Init(GetString(key));
        return record;
    }

    public string GetString(string key) => values.GetValueOrDefault(key) as string ?? "";
    public bool GetBool(string key) => GetInt(key) == 1;
    /// <summary>
    /// The type must match exactly: after Save("a", 5) the value is a boxed int, and GetFloat("a")
    /// gives 0.
    /// </summary>
    public float GetFloat(string key) => values.GetValueOrDefault(key) as float? ?? 0;
    public int GetInt(string key) => values.GetValueOrDefault(key) as int? ?? 0;
    public bool HasKey(string key) => values.ContainsKey(key);
}
