using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using System.Text.RegularExpressions;
using Ostrel.Logic.Core;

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
public sealed partial class JSONDataFactory(IWorldSource source) : IDataFactory
{
    private static readonly BaseLog Log = Logging.Get("default");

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

    /// <summary>Reads a whole document; one that breaks a rule is logged and refused with a <see cref="WorldDocumentException"/>.</summary>
    public static Data Load(string text)
    {
        try
        {
            return DbConverter.Convert(Read(text, WorldJson.Default.JsonDb));
        }
        catch (WorldDocumentException e)
        {
            Log.Error(e.Message);
            throw;
        }
    }

    internal static T Read<T>(string text, JsonTypeInfo<T> type) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize(text, type) ?? throw new WorldDocumentException("The document is null.");
        }
        catch (JsonException e)
        {
            throw new WorldDocumentException(Describe(e), e);
        }
    }

    /// <summary>A path such as $.Minions.Knight1.Stars becomes the table, the row and the member.</summary>
    private static string Describe(JsonException e)
    {
        var reason = e.Message.Split(" Path: ")[0];
        var steps = PathStep().Matches(e.Path ?? "").Select(m => m.Groups.Values.Skip(1).First(g => g.Success).Value).ToList();
        var place = steps switch
        {
            [] => $"The document, line {e.LineNumber + 1}",
            [var table] => $"Table {table}",
            [var table, var row] => $"Table {table}, row {row}",
            [var table, var row, .. var member] => $"Table {table}, row {row}, member {string.Join('.', member)}",
        };
        return $"{place}: {reason}";
    }

    [GeneratedRegex(@"\['(.*?)'\]|\[(\d+)\]|\.([^.\[]+)")]
    private static partial Regex PathStep();
}

[JsonSourceGenerationOptions(
    GenerationMode = JsonSourceGenerationMode.Metadata,
    PropertyNameCaseInsensitive = true,
    UseStringEnumConverter = true,
    Converters = [typeof(CustomIntConverter), typeof(CustomByteConverter), typeof(NumberConverter), typeof(FlagConverter), typeof(TextConverter)])]
[JsonSerializable(typeof(JsonDb))]
internal sealed partial class WorldJson : JsonSerializerContext;
