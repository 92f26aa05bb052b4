namespace Ostrel.Logic.Core;

/// <summary>What the game remembers on this device. Every write is on disk when the call returns; an absent key reads as the type's default.</summary>
public interface IDataSaver
{
    void DeleteAll();
    void DeleteKey(string key);
    void Save(string key, string value);
    void Save(string key, float value);
    void Save(string key, bool value);
    void Save(string key, int value);
    void Save(string key, Serializable record);

    /// <summary>Fills the record from the stored text (empty when absent) and returns it.</summary>
    T GetSerializable<T>(string key, T record) where T : Serializable;

    string GetString(string key);

    /// <summary>True only for a stored 1.</summary>
    bool GetBool(string key);

    float GetFloat(string key);
    int GetInt(string key);
    bool HasKey(string key);
}

/// <summary>A record that is stored as one text; the empty text means that nothing was stored.</summary>
public interface Serializable
{
    string Serialize();
    void Init(string text);
}

public static class DataSaverExtensions
{
    /// <summary>Null where nothing was saved.</summary>
    public static string? FindString(this IDataSaver saver, string key) => saver.HasKey(key) ? saver.GetString(key) : null;

    /// <inheritdoc cref="FindString"/>
    public static int? FindInt(this IDataSaver saver, string key) => saver.HasKey(key) ? saver.GetInt(key) : null;
}
