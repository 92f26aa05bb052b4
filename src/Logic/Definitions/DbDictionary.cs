namespace Ostrel.Logic.Definitions;

/// <summary>A table of the world: a map that names the missing key when a read fails. Entries keep the document's order.</summary>
public sealed class DbDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull
{
    public DbDictionary() { }

    public DbDictionary(IEnumerable<KeyValuePair<TKey, TValue>> entries) : base(entries) { }

    public new TValue this[TKey key]
    {
        get => TryGetValue(key, out var value)
            ? value
            : throw new DetailedKeyNotFoundException<TKey>(key, $"The given key '{key}' was not present in the dictionary.", null);
        set => base[key] = value;
    }
}

public class DetailedKeyNotFoundException<TKey> : KeyNotFoundException where TKey : notnull
{
    public TKey Key { get; set; }

    public DetailedKeyNotFoundException(TKey key, string message) : base(message) => Key = key;

    public DetailedKeyNotFoundException(TKey key, string message, Exception? inner)
        : base($"The key \"{key}\" was not present in the dictionary.", inner) => Key = key;

    public override string ToString() => $"[DetailedKeyNotFoundException: Key={Key}]";
}
