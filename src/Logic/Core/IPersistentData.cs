namespace Ostrel.Logic.Core;

/// <summary>What one screen hands to the next, by name.</summary>
public interface IPersistentData
{
    /// <summary>An object already there stays unless <paramref name="overwrite"/> is set.</summary>
    void PushData(string name, object? data, bool overwrite);

    /// <summary>Takes the object out; null when there is none.</summary>
    object? PopData(string name);

    /// <summary>Reads the object and leaves it there; null when there is none.</summary>
    object? GetData(string name);
}

public sealed class PersistentData : IPersistentData
{
    private readonly Dictionary<string, object?> entries = [];

    public void PushData(string name, object? data, bool overwrite)
    {
        if (overwrite) entries[name] = data;
        else entries.TryAdd(name, data);
    }

    public object? PopData(string name) => entries.Remove(name, out var data) ? data : null;

    public object? GetData(string name) => entries.GetValueOrDefault(name);
}
