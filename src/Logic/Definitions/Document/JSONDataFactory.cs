using System.Collections;

namespace Ostrel.Logic.Definitions.Document;

public interface IDataFactory
{
    /// <summary>Loads the world that this device has. The mapping is for variants of the document and not in use.</summary>
    IData Create(ABDbMapping? mapping = null);
}

/// <summary>Where the text of the world comes from.</summary>
public interface IWorldSource
{
    /// <summary>The document that was downloaded last; null or empty when there is none.</summary>
    string? ReadCachedWorld();

    void DeleteCachedWorld();

    /// <summary>The document that came with the game.</summary>
    string ReadBuiltInWorld();
}

/// <summary>Turns the text of the world document into definitions.</summary>
public sealed class JSONDataFactory(IWorldSource source) : IDataFactory
{
    /// <summary>A downloaded document that does not load is thrown away, so that the built-in one serves until the next download.</summary>
    public IData Create(ABDbMapping? mapping = null)
    {
        if (source.ReadCachedWorld() is { Length: > 0 } cached)
        {
            try
            {
                return Load(cached);
            }
            catch (WorldDocumentException)
            {
                source.DeleteCachedWorld();
            }
        }
        return Load(source.ReadBuiltInWorld());
    }

    /// <summary>Reads the world of a content folder.</summary>
    public static Data LoadFrom(string contentFolder) => Load(WorldFolder.Join(WorldFolder.In(contentFolder)));

    /// <summary>Reads a whole document; one that breaks a rule is logged and refused with a <see cref="WorldDocumentException"/>.</summary>
    public static Data Load(string text)
    {
        try
        {
            var document = WorldJson.Read<JsonDb>(text);
            RefuseEmptyRows(document);
            return DbConverter.Convert(document);
        }
        catch (Exception e)
        {
            var refusal = e as WorldDocumentException ?? new WorldDocumentException($"The document cannot be used: {e.Message}", e);
            Logging.Get("default").Error(refusal.Message);
            throw refusal;
        }
    }

    /// <summary>JSON allows null in place of any row; no table does.</summary>
    private static void RefuseEmptyRows(JsonDb document)
    {
        foreach (var table in typeof(JsonDb).GetProperties())
        {
            var rows = table.GetValue(document) switch
            {
                IDictionary named => named.Keys.Cast<object>().Select(key => (Key: key, Row: named[key])),
                IList listed => listed.Cast<object?>().Select((row, at) => (Key: (object)at, Row: row)),
                _ => [],
            };
            foreach (var (key, row) in rows)
            {
                if (row is null) throw new WorldDocumentException($"Table {table.Name}, row {key}: expected a row, found null");
            }
        }
    }
}
