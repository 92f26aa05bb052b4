namespace Ostrel.Logic.Definitions;

/// <summary>A table of the world: a map that names the missing key when a read fails. Entries keep the document's order.</summary>
public sealed class DbDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public new TValue this[TKey key]
    {
        get => TryGetValue(key, out var value) ? value : throw new DetailedKeyNotFoundException<TKey>(key);
        set => base[key] = value;
    }
}

public sealed class DetailedKeyNotFoundException<TKey>(TKey key) : KeyNotFoundException($"The key \"{key}\" was not present in the dictionary.")
    where TKey : notnull
{
    public TKey Key { get; } = key;

    public override string ToString() => $"[DetailedKeyNotFoundException: Key={Key}]";
}
